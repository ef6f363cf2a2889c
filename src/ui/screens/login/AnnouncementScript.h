#pragma once

#include <cstdint>

#include "core/config/AnnounceItem.h"
#include "core/events/DataPacket.h"
#include "engine/ui/Label.h"
#include "ui/screens/login/LoginPanel.h"

namespace game {

/// What the makers of the game have to say: a column of titles, and the text of the one that is
/// chosen.
class AnnouncementScript : public LoginPanel {
public:
    static bool IsAnnounceMentInit() { return static_cast<bool>(goPanel); }
    static bool IsAnnounceMentOpen() { return goPanel && goPanel->ActiveInHierarchy(); }

    /// The step of the login to go on with; and, for a panel in play, whether the world is covered.
    static void ShowWnd(const engine::Args& param = nullptr);
    void HideWnd(bool needEarse);
    void InitPanel(const engine::Args& param);
    void ClosePanel(bool needEarse) override;

    void PressAnnounceItem(engine::SceneObject* entry);

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

    // Of the template.
    engine::Handle<engine::Transform> tranAnnounceContent;  // the column
    engine::Handle<engine::Label> txtAnnounceText, txtSubTitle;
    engine::Handle<engine::SceneObject> goItemPrf;  // an entry of the column

private:
    void InitAnnounceList();
    engine::SceneObject* LoadAnnounceItem();
    static void SetAnnounceItemInfo(engine::SceneObject& entry, const AnnounceItem& item,
                                    std::size_t number);

    void HandleAnnouncementState(std::int64_t state, std::int64_t data);
    void HandleScriptState(const DataPacket::Pointer& packet);
    void HandleUIShowEvent() { HideWnd(false); }

    static inline engine::Handle<engine::SceneObject> goPanel;

    engine::Handle<engine::SceneObject> curSel_;
    engine::Handle<engine::SceneObject> goInGameUI_;  // hidden behind the panel
};

}  // namespace game
