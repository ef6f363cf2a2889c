#include "ui/framework/notice/NotifyMgr.h"

#include <cstddef>
#include <utility>

#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "core/frame/Updater.h"
#include "script/queries/LanguageMnager.h"
#include "script/queries/LuaColorManager.h"
#include "script/queries/Query.h"
#include "ui/framework/windows/PopWindowType.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

namespace {

using Event = EventNameDefine;

constexpr char kOwner[] = "NotifyMgr";

engine::Args List(engine::ValueList values) {
    return std::make_shared<engine::ValueList>(std::move(values));
}

/// A text and the number of a colour, as scripts send them.
engine::Args TextAndColor(const DataPacket& packet, std::int16_t at) {
    const DataPacket::Text text = packet.GetString(at);
    const auto color = static_cast<LuaColorEnum>(packet.GetInt(static_cast<std::int16_t>(at + 1)));
    const bool isColor =
        (color >= LuaColorEnum::White && color <= LuaColorEnum::TransparentYellow) ||
        color == LuaColorEnum::Gray || color == LuaColorEnum::GoodPink;
    return List({text ? engine::Value(*text) : engine::Value(),
                 isColor ? LuaColorManager::ColorX(color) : engine::Color{1, 1, 1, 1}});
}

/// A code of the server may be meant to say nothing, and a plate without text would puzzle players.
bool IsSilent(NotifyType kind, const engine::Value& text) {
    const bool showsMore = kind == NotifyType::BossWarning || kind == NotifyType::RollNum;
    return text.IsNull() || (!showsMore && text.Text().empty());
}

std::uint32_t BitOf(int kind) { return 1U << (static_cast<std::uint32_t>(kind) % 32); }

void AskForName() { EventConnLua::Instance().SendEvent(Event::EVENT_RAND_NAME); }

}  // namespace

NotifyMgr::NotifyMgr() {
    for (std::size_t kind = 0; kind < channels_.size(); ++kind) {
        channels_[kind] = makeChannel(static_cast<NotifyType>(kind));
        if (channels_[kind]) channels_[kind]->Initialize();
    }

    Updater::Instance().onUpdate.Add(engine::Action::To<&NotifyMgr::CheckDelayShow>(this));
    EventConnLua& scripts = EventConnLua::Instance();
    scripts.RegistEvent(Event::EVENT_SEND_NOTIFY_MESSAGE, kOwner,
                        EventConnLuaHandler::To<&NotifyMgr::OnGetNotifyMsg>(this));
    scripts.RegistEvent(Event::EVENT_SEND_DELAY_NOTIFY_MESSAGE, kOwner,
                        EventConnLuaHandler::To<&NotifyMgr::OnLuaAddDelayNotifyMsg>(this));
    EventManager::Instance().RegistEvent(Event::EVENT_SCENE_CHANGED, kOwner,
                                         EventHandler::To<&NotifyMgr::OnSceneChange>(this));
}

NoticeChannel* NotifyMgr::ChannelOf(NotifyType kind) const {
    const auto index = static_cast<std::size_t>(kind);
    return index < channels_.size() ? channels_[index].get() : nullptr;
}

// ---- raising ----

void NotifyMgr::Tell(int text) { Tell(LanguageMnager::Get(text)); }

void NotifyMgr::Tell(const std::string& text) {
    Instance().AddNotify(NotifyType::Function, List({text}));
}

void NotifyMgr::AddNotify(NotifyType kind, const engine::Args& param) {
    if (CheckIgnoreType(static_cast<int>(kind))) return;
    if (!param || param->empty() || IsSilent(kind, param->front())) return;
    const GameState state = GameStateMgr::getState();
    // A loading window covers the notices, and a camera flight hides their layers.
    if (state == GameState::Loading || state == GameState::GameStory) {
        mWaitToShow_[kind].push_back({kind, param});
    } else if (NoticeChannel* channel = ChannelOf(kind)) {
        channel->AddNotify(param);
    }
}

void NotifyMgr::AddNotifyDelay(float delay, NotifyType kind, engine::Args param) {
    if (delay == 0) return AddNotify(kind, param);
    mDelayToShow_.push_back({kind, std::move(param), delay});
}

void NotifyMgr::CheckDelayShow() {
    constexpr float kFrame = 0.1f;
    for (std::size_t i = mDelayToShow_.size(); i-- > 0;) {
        mDelayToShow_[i].delay -= kFrame;
        if (mDelayToShow_[i].delay >= 0) continue;
        const NotifyData due = mDelayToShow_[i];
        mDelayToShow_.erase(mDelayToShow_.begin() + static_cast<std::ptrdiff_t>(i));
        AddNotify(due.type, due.param);
    }
}

void NotifyMgr::ShowWaitNotify() {
    // Called while a scene loads or a story plays, it holds them back once more.
    for (const auto& [kind, notices] : std::exchange(mWaitToShow_, {})) {
        for (const NotifyData& notice : notices) AddNotify(kind, notice.param);
    }
}

void NotifyMgr::OnGetNotifyMsg(const DataPacket::Pointer& packet) {
    if (packet) AddNotify(static_cast<NotifyType>(packet->GetInt(0)), TextAndColor(*packet, 1));
}

void NotifyMgr::OnLuaAddDelayNotifyMsg(const DataPacket::Pointer& packet) {
    if (!packet) return;
    AddNotifyDelay(packet->GetFloat(0), static_cast<NotifyType>(packet->GetInt(1)),
                   TextAndColor(*packet, 2));
}

// ---- taking away ----

void NotifyMgr::RmvNotifyByType(NotifyType kind) {
    if (NoticeChannel* channel = ChannelOf(kind)) channel->RmvAllNotify();
    if (kind == NotifyType::Barrage) return;
    mWaitToShow_.erase(kind);
    std::erase_if(mDelayToShow_, [&](const NotifyData& notice) { return notice.type == kind; });
}

void NotifyMgr::RmvNotify(const engine::SceneObject* go, NotifyType kind,
                          bool /*canRefreshState*/) {
    if (kind == NotifyType::Barrage) return;
    if (NoticeChannel* channel = ChannelOf(kind)) channel->RmvNotify(go);
}

void NotifyMgr::RmvAllNotify() {
    for (const auto& channel : channels_) {
        if (channel) channel->RmvAllNotify();
    }
    mWaitToShow_.clear();
    mDelayToShow_.clear();
}

void NotifyMgr::clear() {
    RmvAllNotify();
    ignoreType_ = 0;
}

void NotifyMgr::SetIgnoreType(int kind, bool state) {
    ignoreType_ = state ? ignoreType_ | BitOf(kind) : ignoreType_ & ~BitOf(kind);
}

bool NotifyMgr::CheckIgnoreType(int kind) const { return (ignoreType_ & BitOf(kind)) != 0; }

// ---- errors and texts ----

void NotifyMgr::ShowWindowOrNotify(const ErrStruct& err, NotifyType notype, int /*name*/,
                                   int /*mode*/, const engine::Args& param) {
    constexpr int kGrave = 4;
    if (err.type != kGrave) return AddNotify(notype, List({err.msg, param}));
    UIMgr::Instance().PushUIEx(
        UINameEnum::NorPopPanel, UIWindowShowMode::NoNeedBack,
        List({err.msg, PopWindowType::OK, {}, engine::Action::To<&AskForName>()}));
}

std::string NotifyMgr::GetLanguageText(const std::string& msg) const {
    const auto answer = Query("GetLanguageText", msg);
    return answer ? answer->GetString(0).value_or("") : msg;
}

}  // namespace game
