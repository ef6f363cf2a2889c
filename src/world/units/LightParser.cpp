#include "world/units/LightParser.h"

#include "engine/scene/SceneObject.h"
#include "world/assets/BinaryReader.h"
#include "world/assets/BinaryWriter.h"
#include "world/scene/GameScene.h"
#include "world/units/GameObjectUnit.h"

namespace game {

namespace {

/// Copies what a parser and a light both have under the same names.
template <class To, class From>
void CopySettings(To& to, const From& from) {
    to.color = from.color;
    to.intensity = from.intensity;
    to.shadows = from.shadows;
    to.shadowStrength = from.shadowStrength;
    to.shadowBias = from.shadowBias;
    to.range = from.range;
    to.spotAngle = from.spotAngle;
    to.cullingMask = from.cullingMask;
}

}  // namespace

void LightParser::Read(BinaryReader& br) {
    firstRun = false;
    type = static_cast<engine::LightKind>(br.ReadInt32());
    color = br.ReadRgba();
    intensity = br.ReadSingle();
    shadows = static_cast<engine::LightShadows>(br.ReadInt32());
    for (float* value :
         {&shadowStrength, &shadowBias, &shadowSoftness, &shadowSoftnessFade, &range, &spotAngle}) {
        *value = br.ReadSingle();
    }
    cullingMask = static_cast<unsigned>(br.ReadInt32());
}

void LightParser::Write(BinaryWriter& bw) const {
    if (unit && unit->ins && unit->ins->Get<engine::Light>() == nullptr) return;
    bw.WriteInt32(static_cast<std::int32_t>(type));
    for (const float value : {color.r, color.g, color.b, color.a, intensity}) bw.WriteSingle(value);
    bw.WriteInt32(static_cast<std::int32_t>(shadows));
    for (const float value :
         {shadowStrength, shadowBias, shadowSoftness, shadowSoftnessFade, range, spotAngle}) {
        bw.WriteSingle(value);
    }
    bw.WriteInt32(static_cast<std::int32_t>(cullingMask));
}

void LightParser::Update(engine::SceneObject& ins) {
    const auto* found = ins.Get<engine::Light>();
    if (found == nullptr) return;
    light = found;
    firstRun = false;
    type = found->kind;
    CopySettings(*this, *found);
}

engine::SceneObject* LightParser::InstantiatePool(engine::Object* model) {
    engine::SceneObject* ins = UnitParser::InstantiatePool(model);
    light = ins != nullptr ? ins->Get<engine::Light>() : nullptr;
    if (!light) return ins;
    if (!firstRun) {
        light->kind = type;
        CopySettings(*light, *this);
    }
    if (!GameScene::isPlaying) MakeSphere(*ins);
    if (GameScene::mainScene && GameScene::mainScene->lightmapCount > 0) {
        light->SetEnabled(false);
        ins->SetActive(false);
    }
    return ins;
}

std::unique_ptr<UnitParser> LightParser::Clone() const {
    auto copy = std::make_unique<LightParser>(*this);
    copy->Destroy();  // only the settings
    copy->firstRun = false;
    return copy;
}

void LightParser::Destroy() {
    light = nullptr;
    UnitParser::Destroy();
}

}  // namespace game
