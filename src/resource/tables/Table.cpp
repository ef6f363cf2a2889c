#include "resource/tables/Table.h"

#include <utility>

#include "core/events/DataPacketPool.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "engine/asset/Asset.h"
#include "engine/base/Text.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"
#include "resource/tables/ThreadTableParseEventHelper.h"

namespace game {

std::string TableBase::GetCurTableName() const {
    return strNewTableName_.empty() ? tableName() : strNewTableName_;
}

bool TableBase::NeedsLoad(bool bCoerce, const std::string& newTableName) const {
    return bCoerce || !bParsed_ || (!newTableName.empty() && newTableName != strNewTableName_);
}

void TableBase::Init(bool bCoerce, const std::string& newTableName) {
    if (!NeedsLoad(bCoerce, newTableName)) return;
    strNewTableName_ = newTableName;
    notNeedStep_ = true;
    ExecuteParse(Load());
    Complete();
}

std::string TableBase::Load() {
    const std::string name = GetCurTableName();
    engine::Object* asset = ResourceManager::Instance().LoadBundle(name, bIsHotDir(), true);
    if (asset == nullptr) Debuger::LogErrorFormat("项目中不存在表格{0}.velt", name);
    return TakeText(asset);
}

void TableBase::StepInit(engine::Action actionStepComp, bool bCoerce,
                         const std::string& newTableName) {
    BeginStepLoad(std::move(actionStepComp), bCoerce, newTableName, false);
}

void TableBase::ThreadInit(engine::Action actionStepComp, bool bCoerce,
                           const std::string& newTableName) {
    BeginStepLoad(std::move(actionStepComp), bCoerce, newTableName, true);
}

void TableBase::BeginStepLoad(engine::Action actionStepComp, bool bCoerce,
                              const std::string& newTableName, bool isThreaded) {
    notNeedStep_ = false;
    if (isStepLoading_) return;
    if (!NeedsLoad(bCoerce, newTableName)) {
        actionStepComp();
        return;
    }
    actionStepComp_ = std::move(actionStepComp);
    isStepLoading_ = true;
    strNewTableName_ = newTableName;
    const auto loaded = isThreaded
                            ? ResourceManager::LoadComp::To<&TableBase::ThreadStepLoadComp>(this)
                            : ResourceManager::LoadComp::To<&TableBase::StepLoadComp>(this);
    if (!ResourceManager::Instance().StepLoadBundle(GetCurTableName(), loaded, 0, bIsHotDir(),
                                                    true)) {
        loaded(nullptr, 0);
    }
}

void TableBase::StepLoadComp(engine::Object* asset, int /*dataPacketIdx*/) {
    isStepLoading_ = false;
    if (notNeedStep_) return;
    if (asset == nullptr) Debuger::LogErrorFormat("项目中不存在表格{0}.txt", GetCurTableName());
    ExecuteParse(TakeText(asset));
    Complete();
}

void TableBase::ThreadStepLoadComp(engine::Object* asset, int /*dataPacketIdx*/) {
    const std::string name = GetCurTableName();
    const bool isNeeded = !notNeedStep_ && asset != nullptr;
    if (asset == nullptr) Debuger::LogErrorFormat("项目中不存在表格{0}.txt", name);
    std::string text = TakeText(asset);  // closes the bundle of a damaged table, too
    if (isNeeded) {
        ThreadTableParseEventHelper::Instance().AddParseData(name, std::move(text), *this);
    } else {
        isStepLoading_ = false;
        if (!notNeedStep_) ExecuteParse({});
    }
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_STEP_LOAD_TABLE_COMP,
                                       isNeeded ? 1 : 0);
    if (!isNeeded && !notNeedStep_) Complete();
}

std::vector<std::string_view> TableBase::Lines(std::string_view content) {
    std::vector<std::string_view> lines;
    for (const std::string_view part : engine::Split(content, '\n')) {
        for (const std::string_view line : engine::Split(part, '\r')) lines.push_back(line);
    }
    return lines;
}

std::string TableBase::TakeText(engine::Object* asset) const {
    std::string text;
    if (const auto* found = dynamic_cast<const engine::TextAsset*>(asset)) {
        text = engine::WithoutMark(found->Bytes());
    }
    // The text is a copy, so a bundle of its own has done its work. That of a folder may have more
    // for others.
    ResLoadDataManager::Instance().Unload(BundlePath::Of(GetCurTableName()), true);
    return text;
}

TableBase::TakeOver TableBase::ParseCourse(const std::string& /*name*/, const std::string& content,
                                           const Progress& /*progress*/) {
    return [this, content] { ExecuteParse(content); };
}

void TableBase::ThreadCallBack(const std::string& name, const TakeOver& takeOver) {
    isStepLoading_ = false;
    if (takeOver) {
        takeOver();
    } else {
        Debuger::LogErrorFormat("the table {0} cannot be parsed", name);
    }
    Complete();
}

void TableBase::Complete() {
    bParsed_ = true;
    std::exchange(actionStepComp_, nullptr)();
}

}  // namespace game
