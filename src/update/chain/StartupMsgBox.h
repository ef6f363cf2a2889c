#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/text/TextSettings.h"

namespace engine {
class Button;
class Image;
class Label;
class Sprite;
}  // namespace engine

namespace game {

enum class eStartupMsgBoxBtnType { OK = 0, Both = 1 };

/// Asks the player something while the game starts. There is one, made when it is first shown. Each
/// time it has its usual texts and images again, and does nothing but close.
class StartupMsgBox : public engine::Component {
public:
    /// Null when nothing can be shown: before the splash is over, and while another window tells
    /// that the service cannot be reached.
    static StartupMsgBox* ShowWnd(eStartupMsgBoxBtnType type);
    // Texts of `LoginLanguageTableManager` for the player.
    static constexpr int kDamagedPackage = 38;
    static constexpr int kDamagedFiles = 39;
    static constexpr int kNotRepaired = 40;
    static constexpr int kCannotWrite = 41;
    static constexpr int kNotRepairedYet = 43;
    /// Shows a text that only leaves the player to quit.
    static void ShowLast(int text);
    /// Asks whether to try again or to quit.
    static void AskToRetry(int text, engine::Action retry);
    /// Goes on when the player has read the text; at once when it cannot be shown.
    static void Tell(int text, engine::Action goOn);
    static bool IsShow();
    static void HideWnd();
    static void DestroyWnd();

    void SetTtile(const std::string& title);
    void SetContent(const std::string& text);
    /// One of the texts above. In a game that lacks it, one that says nearly the same, with its
    /// number as the code.
    void SetFailure(int text);
    void SetContentAlingnment(engine::TextAnchor anchor);
    /// An empty name leaves that of the button.
    void SetBtnName(const std::string& ok, const std::string& cancel);
    void SetAction(engine::Action ok, engine::Action cancel);
    void SetSprite(engine::Sprite* ok, engine::Sprite* cancel);

    void OnCreated() override;

    // Parts of the template.
    engine::Handle<engine::Label> m_txtCancel;
    engine::Handle<engine::Button> m_btnCancel;
    engine::Handle<engine::Label> m_txtOK;
    engine::Handle<engine::Button> m_btnOK;
    engine::Handle<engine::Label> m_txtContent;
    engine::Handle<engine::Label> m_txtTitle;

private:
    void Show(eStartupMsgBoxBtnType type);
    void OnOKBtnClick();
    void OnCancelBtnClick();

    static inline engine::Handle<engine::SceneObject> g_goPanel_;

    engine::Action actionOK_;
    engine::Action actionCancel_;
    engine::Handle<engine::Sprite> spriteOK_;
    engine::Handle<engine::Sprite> spriteCancel_;
};

}  // namespace game
