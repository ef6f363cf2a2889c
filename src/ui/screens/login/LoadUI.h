#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RawImage.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// Covers the world while a scene loads, and shows how far it is. When all is there it opens the
/// game; when nothing moves for ten seconds it leads back to the login server.
class LoadUI : public BaseUI {
public:
    static LoadUI* Instance() { return instance_.get(); }

    void OnAwake() override;
    /// The scene that loads, as a 16-bit number; without it the one that is known.
    void OnShow(const engine::Args& param) override;
    void OnUpdate() override;
    void OnHide() override;
    PanelLvlEnum GetLvl() const override { return PanelLvlEnum::LoadUI; }

    /// All is loaded; the next frame enters.
    void CheckEnterGame();
    void OnSceneChangeComplete();

    /// Takes the image that the scripts choose.
    void SetTexture2D();
    void UpdateBgImage();
    void UpdateDescText();
    void CheckTimeTexture(const std::string& name, float time);
    void setImageSizeDelta(float rate);
    /// The name of an image for others that load something.
    static std::string GetLoadUIBG();

    // Of the template; what it leaves out is looked up by name.
    engine::Handle<engine::Label> ratetext, descText;
    engine::Handle<engine::RawImage> loadBgImage;
    engine::Handle<engine::Image> verBg, imageBG;
    engine::Handle<engine::SceneObject> mImageRectProgress;  // the bar, as wide as what is done

private:
    void FindParts();
    /// A fast switch shows the blurred world in place of the image and the bar.
    void ShowSwitchMode();
    void BackToServer();
    void EnterGame();
    void OpenGame();
    void ShowRate(float rate);
    void ReleaseImage();
    /// The window may take another shape meanwhile.
    void FitImage();
    void PlayEntrance();

    static inline engine::Handle<LoadUI> instance_;

    // Ten for each thing that has to be loaded.
    float fRunStep_ = 0;  // shown
    float fAllPos_ = 0;
    float laststep_ = 0;     // shown when it last moved
    float m_beginTime_ = 0;  // of the present step
    bool m_bBackToCS_ = false;
    bool isFast_ = false;
    std::int16_t curSceneId_ = -1;
    std::optional<bool> tagCanPlaySound_;  // as it was before this window
    std::string strRamdomLoadingImages_;
};

}  // namespace game
