#pragma once

#include <cstdint>

#include "ui/framework/windows/BaseUI.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace game {

/// The small window that shows how far the background download is. A tap opens the details.
class SilentDownloadPanel : public BaseUI {
public:
    void OnAwake() override;
    void OnShow(const engine::Args& param) override;
    void OnHide() override;

    // Parts of the template.
    engine::Handle<engine::Image> m_imageProgress;
    engine::Handle<engine::Label> m_txtRate;
    engine::Handle<engine::SceneObject> m_goBG;
    engine::Handle<engine::SceneObject> m_goFontDownloading;
    engine::Handle<engine::SceneObject> m_goFontCompDownload;

private:
    void ActionChange(int, int, std::int64_t totalBytes, std::int64_t curBytes);
    void CompZipData();
    void StopListening();
    static void OnClickBG();

    int lastPercent_ = -1;
};

}  // namespace game
