#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {
class Label;
class RectTransform;
}  // namespace engine

namespace game {

/// What the player sees of the start; each has a page of its own.
enum class eStartupPanelType {
    ForceChangePackage = 0,
    RepairClient = 1,
    Necessary = 2,
    ConnectAMS = 3,
    CheckHotFix = 4,
    HotFix = 5,
    EnvironmentConfig = 6,
    Max = 7
};

/// The window of the start, with one bar for the progress of whatever is under way. There is one,
/// made when it is first shown.
class StartupProgressPanel : public engine::Component {
public:
    static void ShowWnd(eStartupPanelType type);
    /// The pages `Necessary` and `HotFix` tell how much is to be downloaded. The second one begins
    /// the download, after a question where it may cost the player money.
    static void ShowWnd(eStartupPanelType type, int totalFiles, std::int64_t totalBytes,
                        engine::Action executeDown = {});
    /// The page `RepairClient` asks first.
    static void ShowWnd(eStartupPanelType type, engine::Action ok, engine::Action cancel);
    static void HideWnd();
    static void DestroyWnd();

    /// A button of the row: "GongGao" (announcements), "Xieyi" (agreement), "UserCenter" or "Kefu"
    /// (help).
    void OnClick(const std::string& name);

    void OnCreated() override;
    void OnDestroyed() override;

    // Parts of the template.
    engine::Handle<engine::SceneObject> tranProgressParent;  // bar and text; goes from page to page
    engine::Handle<engine::RectTransform> rectProgress;      // the bar's filling
    engine::Handle<engine::Label> txtProgress;
    std::vector<engine::Handle<engine::SceneObject>> goChildPanel;  // the pages, by their type

private:
    static StartupProgressPanel* Open();
    void Show(eStartupPanelType type);
    engine::SceneObject* Page() const;

    void InitForceChangePackage();
    void InitRepairClient(const engine::Action& ok, const engine::Action& cancel);
    void InitDownload(int totalFiles, std::int64_t totalBytes);
    void InitHotFix(engine::Action executeDown);
    void Agree();
    void ExecuteDown();
    static void OpenNewPackage();

    void InitBtnList();
    /// Those that this edition does not have, and those that a store may not see.
    void HideButtons();
    void FollowProgress();
    void FollowDownload();
    void StopFollowing();
    void PregressChangeHandle(std::int64_t value, std::int64_t max);
    void DownChangeHandle(std::int64_t files, std::int64_t bytes);

    static inline engine::Handle<engine::SceneObject> g_goPanel_;

    eStartupPanelType curShowType_ = eStartupPanelType::Max;
    engine::Vector2 fullSize_{0};  // of the bar's filling
    engine::Action executeDown_;
    int totalFiles_ = 0;
    std::int64_t agreedBytes_ = 0;  // that the player has agreed to download on mobile data
    std::int64_t totalBytes_ = 0;
};

}  // namespace game
