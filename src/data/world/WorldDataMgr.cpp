/*
 * Keeps the latest world data by wid and shows the server's floating notices. One message handler
 * serves three messages: a single record, a list of records and a notice. Both kinds of record go
 * through SetWorldData, which stores them and raises an event, while a notice is shown and not
 * kept.
 */
#include "data/world/WorldDataMgr.h"

#include <string>
#include <string_view>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "data/Notices.h"
#include "net/messages/ListEntries.h"
#include "net/messages/NetMsgEventManager.h"
#include "net/messages/WorldMessages.h"

namespace game {

namespace {

constexpr const char* kOwner = "WorldDataMgr";

/// Returns the first piece that is not empty when the text is split at its function tags.
std::string_view FirstPiece(std::string_view text) {
    // "Hi[func:a" gives "Hi", and "[func:a[func:b" gives "a". Leading tags are removed in a loop
    // because each would otherwise produce an empty first piece. Text without a tag is returned
    // whole.
    constexpr std::string_view kTag = "[func:";
    while (text.starts_with(kTag)) text.remove_prefix(kTag.size());
    return text.substr(0, text.find(kTag));
}

void Announce(const MsgSyncFloatNoticeNotify& message) {
    const std::string text = NotifyMgr::Instance().GetLanguageText(message.basestring);
    // FirstPiece returns a view into text, so text must be a named variable that outlives it; the
    // piece is then copied.
    const std::string piece(FirstPiece(text));
    // Reached for empty text and for text that consists of tags alone.
    if (piece.empty()) return;
    ShowNotice(static_cast<NotifyType>(message.type),
               {piece, kServerNoticeColor, message.prorioty});
}

}  // namespace

void WorldDataMgr::Init() {
    NetMsgEventManager::Instance().RegistEvent(
        MC_World, kOwner, NetMsgEventHandler::To<&WorldDataMgr::HandleMessage_MC_World>(this));
}

void WorldDataMgr::OnDestroy() {
    NetMsgEventManager::Instance().RemoveEvent(
        MC_World, kOwner, NetMsgEventHandler::To<&WorldDataMgr::HandleMessage_MC_World>(this));
}

void WorldDataMgr::HandleMessage_MC_World(MsgPacket& netParam) {
    switch (netParam.msgID) {
        case MsgSyncWorldDataNotify::Id: {
            const auto m = Pop<MsgSyncWorldDataNotify>(netParam);
            // The single message supplies no version, so storing it resets the record's version to
            // 0.
            return SetWorldData({m.wid, /*version=*/0, m.datax, m.datay, m.dataz, m.datas});
        }
        case MsgSyncWorldDataListNotify::Id:
            // Raises one event for each entry, not one for the whole list.
            return ForEachEntry<WorldDataInfo>(
                netParam, [this](const WorldDataInfo& entry) { SetWorldData(entry); });
        case MsgSyncFloatNoticeNotify::Id:
            // A notice that arrives in another state is dropped, not queued.
            if (GameStateMgr::getState() != GameState::InGame) return;
            return Announce(Pop<MsgSyncFloatNoticeNotify>(netParam));
        default:
            return;
    }
}

void WorldDataMgr::SetWorldData(const WorldDataInfo& data) {
    // Stored before the event is sent, because the event carries only the wid and a listener has
    // to look up the new record.
    mWorldDataDic[data.wid] = data;
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_WORLD_DATA_UPDATE_NOTIFY, data.wid);
}

}  // namespace game
