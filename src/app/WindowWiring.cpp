#include "app/WindowWiring.h"

#include <memory>
#include <vector>

#include "app/OpenDoor.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Font.h"
#include "resource/bundles/InternalResManager.h"
#include "script/ScriptDoors.h"
#include "session/SessionDoors.h"
#include "session/SessionWindows.h"
#include "ui/framework/WindowDoors.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UIRootManager.h"
#include "ui/screens/login/LoginUIMgr.h"

namespace game {

namespace {

class ManagedWindows : public Windows {
public:
    void Show(int window, int mode, const engine::ValueList& parameters) override {
        // Return asks for the game masters' console, which no player has.
        if (window == SessionWindows::kConsole) return;
        UIMgr::Instance().PushUIEx(window, mode, std::make_shared<engine::ValueList>(parameters));
    }
    void Close(int window) override { UIMgr::Instance().PopUIEx(window); }
    void Kill(int window) override { UIMgr::Instance().KillWindow(window); }
    bool IsShown(int window) const override { return UIMgr::Instance().GetUIStateEx(window); }
    void ClearStack(const std::set<int>& keep) override {
        UIMgr::Instance().ClearStackUI(std::vector<int>(keep.begin(), keep.end()));
    }
    bool CloseLast() override {
        // A question takes the back key itself, and so does each step of the login but the first.
        UIMgr& windows = UIMgr::Instance();
        const bool isInLogin = windows.GetUIStateEx(UINameEnum::LoginUI) &&
                               !windows.GetUIStateEx(UINameEnum::LoginInterim);
        return isInLogin || windows.GetUIStateEx(UINameEnum::NorPopPanel) ||
               windows.ReturnLastPanel();
    }

    void AddNotice(float delay, int type, const std::string& text) override {
        NotifyMgr::Instance().AddNotifyDelay(
            delay, static_cast<NotifyType>(type),
            std::make_shared<engine::ValueList>(engine::ValueList{text}));
    }
    void ClearNotices() override { NotifyMgr::Instance().clear(); }

    void ShowStillWorld(bool isShown) override {
        UIRootManager& root = UIRootManager::Instance();
        // Without a picture the world itself stays to be seen.
        const engine::RawImage* picture = root.CaptureImage();
        const bool hasPicture = picture != nullptr && picture->GetTexture() != nullptr;
        root.ScreenCapture().SetActive(isShown && hasPicture);
    }
    void ShowHeadTitles(bool isShown) override {
        UIRootManager::Instance().SetTitleRootState(isShown);
    }

    bool HasLogin() const override { return LoginUIMgr::Instance() != nullptr; }
    void EndLoginScene() override { LoginUIMgr::DestroyDLBJ(); }
};

engine::SceneObject* ObjectOf(int window) {
    BaseUI* loaded = UIMgr::Instance().GetUI(window);
    return loaded != nullptr ? &loaded->Owner() : nullptr;
}
bool IsShown(int window) { return SessionDoors::windows->IsShown(window); }

void TellPlayer(const std::string& text) {
    SessionDoors::windows->AddNotice(0, SessionWindows::kFunctionNotice, text);
}
int SceneType() { return SessionDoors::surroundings->SceneType(); }

/// Texts are needed before any update can bring a font.
void LoadFont() {
    auto& resources = InternalResManager::Instance();
    engine::Object* font = resources.LoadBundle("InternalRes/Font/Text", 1, false, false);
    resources.SetDontUnload("InternalRes/Font");
    engine::Font::SetDefault(dynamic_cast<engine::Font*>(font));
}

}  // namespace

void OpenWindowDoors() {
    LoadFont();
    SessionDoors::windows = std::make_unique<ManagedWindows>();
    OpenDoor<&ObjectOf>(ScriptDoors::window);
    OpenDoor<&IsShown>(ScriptDoors::isWindowShown);
    OpenDoor<&TellPlayer>(WindowDoors::notice);
    OpenDoor<&SceneType>(WindowDoors::sceneType);
}

}  // namespace game
