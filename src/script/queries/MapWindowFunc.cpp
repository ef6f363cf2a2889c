/*
 * Collects the map window's data from the scripts and hands it over as boxed C++ containers.
 * GetData picks the collector by the name in the first parameter. Each collector asks for a count,
 * then queries entry by entry with indexes from 1, and appends a single boxed value to the result.
 * Receivers get the container back through SpotsOf or WorldOf, which must match the kind of
 * request that was made.
 */
#include "script/queries/MapWindowFunc.h"

#include <memory>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/base/Class.h"
#include "script/queries/Query.h"

namespace game {

namespace {

std::string Text(const DataPacket& packet, std::int16_t cell) {
    return packet.GetString(cell).value_or("");
}

template <class T>
engine::Value Boxed(T data) {
    // The record stores the class descriptor beside the data, which is how Unboxed recognises the
    // type later.
    return engine::SharedRecord{std::make_shared<T>(std::move(data)), &engine::Class::Of<T>()};
}
template <class T>
const T& Unboxed(const engine::Value& value) {
    const auto* record = value.If<engine::SharedRecord>();
    // Descriptors are compared by address. Without this check, a box of spots read as a world
    // would be cast to the wrong type.
    if (record == nullptr || record->type != &engine::Class::Of<T>()) {
        throw engine::BadValue("not an entry of the map's data");
    }
    return *static_cast<const T*>(record->data.get());
}

/// All answers come in one packet, so all of it is read before the next question.
std::optional<GuajiInfo> SpotOf(int index) {
    const DataPacket::Pointer answer = Query("onGetMapGuaJiInfoData", index);
    // GetMonsterData leaves such a spot out, so positions in its list need not match the scripts'
    // indexes.
    if (!answer) return std::nullopt;
    GuajiInfo spot;
    spot.Name = Text(*answer, 0);
    spot.dir = answer->GetInt(1);
    spot.def = answer->GetInt(2);
    spot.minLv = answer->GetInt(3);
    const int places = answer->GetInt(4);
    spot.reward1 = Text(*answer, 5);
    spot.reward2 = Text(*answer, 6);
    spot.rewardExp = Text(*answer, 7);
    spot.maxLv = answer->GetInt(8);
    spot.monsterid = answer->GetInt(9);
    for (int place = 1; place <= places; ++place) {
        const DataPacket::Pointer point = Query("onGetMapGuaJiInfoPossData", index, place);
        // A place without an answer still adds a zero vector, which keeps the numbering: with
        // three places and no answer for the second, Pos has three elements and the third place is
        // still Pos[2].
        spot.Pos.push_back(point ? engine::Vector2(point->GetFloat(0), point->GetFloat(1))
                                 : engine::Vector2(0));
    }
    return spot;
}

WorldMapDataInfo BlockOf(int index) {
    const DataPacket::Pointer answer = Query("gdWorldMapDataInfo", index);
    // Unlike a missing spot, a missing block ends the whole request with an error.
    if (!answer) throw std::runtime_error("the map of the world has a gap");
    WorldMapDataInfo block;
    block.mapId = answer->GetInt(0);
    block.mapName = Text(*answer, 1);
    block.mapImage = Text(*answer, 2);
    block.posx = answer->GetFloat(3);
    block.posy = answer->GetFloat(4);
    block.sortIdx = answer->GetInt(5);
    block.isFake = answer->GetBool(6);
    block.questId = answer->GetInt(7);
    block.playerX = answer->GetFloat(8);
    block.playerY = answer->GetFloat(9);
    block.sqName = Text(*answer, 10);
    block.touch_width = answer->GetFloat(11);
    block.touch_heigth = answer->GetFloat(12);
    block.touch_posx = answer->GetFloat(13);
    block.touch_posy = answer->GetFloat(14);
    block.bgImg_posx = answer->GetFloat(15);
    block.bgImg_posy = answer->GetFloat(16);
    block.img_lock = Text(*answer, 17);
    block.img_open = Text(*answer, 18);
    return block;
}

}  // namespace

const MapWindowFunc::Spots& MapWindowFunc::SpotsOf(const engine::Value& boxed) {
    // The reference points into the shared record, so keep the boxed value, or a copy of it, for
    // as long as the reference is used.
    return Unboxed<Spots>(boxed);
}
const MapWindowFunc::World& MapWindowFunc::WorldOf(const engine::Value& boxed) {
    return Unboxed<World>(boxed);
}

engine::Args MapWindowFunc::GetData() {
    // No request and an unknown name both give null; only a first parameter that is not a text is
    // an error.
    if (!mFuncParam || mFuncParam->empty() || mFuncParam->front().IsNull()) return nullptr;
    const auto* request = mFuncParam->front().If<std::string>();
    if (request == nullptr) throw engine::BadValue("a request begins with its name");
    if (*request == "GetMonsterData") return GetMonsterData();
    if (*request == "GetWorldMapData") return GetWorldMapData();
    return nullptr;
}

engine::Args MapWindowFunc::GetMonsterData() {
    Spots spots;
    const int count = QueryInt("onGetMapGuaJiCountData");
    for (int index = 1; index <= count; ++index) {
        if (auto spot = SpotOf(index)) spots.push_back(std::move(*spot));
    }
    // Appended even when there are no spots, so the receiver gets an empty list and not null.
    mGetData->push_back(Boxed(std::move(spots)));
    return mGetData;
}

engine::Args MapWindowFunc::GetWorldMapData() {
    const DataPacket::Pointer answer = Query("gdWorldMapDataCount");
    // No answer gives null, whereas a count of 0 gives an empty world.
    if (!answer) return nullptr;
    World world;
    const int count = answer->GetInt(0);
    for (int index = 1; index <= count; ++index) {
        WorldMapDataInfo block = BlockOf(index);
        // This query may reuse the packet that BlockOf read from, which is fine because the block
        // already holds copies of its cells.
        const DataPacket::Pointer details = Query("getDuplicateInfoById", block.mapId);
        // A scene without details is dropped unless it is marked as fake; a fake one stays and
        // keeps the default needLvl.
        if (!details && !block.isFake) continue;
        if (details) block.needLvl = details->GetInt(0);
        // Copied out first, so that the key does not refer into the block that is being moved.
        const int id = block.mapId;
        // try_emplace keeps the first block of an id and reports the second, so two kept blocks
        // with the mapId 5 end the request.
        if (!world.try_emplace(id, std::move(block)).second) {
            throw std::runtime_error("the map of the world has a scene twice");
        }
    }
    // Reached only when every block was read, so an error above leaves the result without a
    // partial world.
    mGetData->push_back(Boxed(std::move(world)));
    return mGetData;
}

}  // namespace game
