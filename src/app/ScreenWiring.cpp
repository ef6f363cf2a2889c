#include "app/ScreenWiring.h"

#include <memory>
#include <string>

#include "app/OpenDoor.h"
#include "audio/SoundManager.h"
#include "core/Doors.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "ui/framework/WindowDoors.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/screens/ScreenDoors.h"
#include "ui/screens/login/AnnouncementScript.h"
#include "ui/screens/login/LoginUIMgr.h"
#include "ui/screens/login/XieyiScript.h"
#include "ui/screens/notice/NoticeChannels.h"
#include "update/StartupDoors.h"

namespace game {

namespace {

using Event = EventNameDefine;

engine::Args List(engine::ValueList values) {
    return std::make_shared<engine::ValueList>(std::move(values));
}

class HeardMusic : public Music {
public:
    void Play(const std::string& path) override { SoundManager::Instance().AddBgm(path); }
    void Play(int sound) override { SoundManager::Instance().AddBgm(sound); }
    void Stop(int sound) override { SoundManager::Instance().DelBgm(sound, 0); }
    bool IsSceneHeard() const override { return SoundManager::Instance().CanPlayScene; }
    void SetSceneHeard(bool isHeard) override { SoundManager::Instance().RefSoundSet(isHeard); }
};

void ShowWaitNotify() { NotifyMgr::Instance().ShowWaitNotify(); }

// ---- buttons of the start ----

void ShowAnnouncements() {
    if (LoginUIMgr* login = LoginUIMgr::Instance()) {
        login->runStep(LoginShowStep::AnnouncementPanel, List({LoginShowStep::Login}));
    } else if (!AnnouncementScript::IsAnnounceMentInit()) {
        AnnouncementScript::ShowWnd();
    } else {
        EventManager::Instance().SendEvent(Event::EVENT_CHANGE_ANNOUNCE_PANEL, 1, -1);
    }
}

void ShowAgreement() {
    if (LoginUIMgr* login = LoginUIMgr::Instance()) {
        login->runStep(LoginShowStep::Xieyi, List({LoginShowStep::Login, 1}));
    } else if (!XieyiScript::IsXieyiInit()) {
        XieyiScript::ShowWnd();
    } else {
        EventManager::Instance().SendEvent(Event::EVENT_CHANGE_XIEYI_PANEL, 1, -1);
    }
}

}  // namespace

void OpenScreenDoors() {
    NotifyMgr::makeChannel.Set(&MakeNoticeChannel);
    ScreenDoors::music = std::make_unique<HeardMusic>();
    OpenDoor<&ShowWaitNotify>(Doors::showWaitNotify);
    OpenDoor<&AnnouncementScript::IsAnnounceMentOpen>(WindowDoors::isAnnouncementOpen);
    OpenDoor<&LoginUIMgr::InitDLBJ>(StartupDoors::loginScene);
    OpenDoor<&ShowAnnouncements>(StartupDoors::announcements);
    OpenDoor<&ShowAgreement>(StartupDoors::agreement);
}

}  // namespace game
