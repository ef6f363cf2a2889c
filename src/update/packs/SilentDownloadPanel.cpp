#include "update/packs/SilentDownloadPanel.h"

#include <fmt/format.h>

#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/pointer/ActivityButton.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "update/packs/SilentDownloadManager.h"

namespace game {

using engine::Action;
using ProgressAction = SilentDownloadManager::ProgressAction;

void SilentDownloadPanel::OnAwake() {
    BaseUI::OnAwake();
    for (const auto& caption : {m_goFontDownloading, m_goFontCompDownload}) {
        if (auto* image = caption ? caption->Get<engine::Image>() : nullptr) image->SetNativeSize();
    }
    if (m_goBG) ActivityButton::Get(*m_goBG).SetAction(Action::To<&OnClickBG>());
}

void SilentDownloadPanel::OnShow(const engine::Args& param) {
    BaseUI::OnShow(param);
    StopListening();
    SilentDownloadManager& manager = SilentDownloadManager::Instance();
    manager.AddCompFileChange(ProgressAction::To<&SilentDownloadPanel::ActionChange>(this));
    manager.AddZipIDChange(Action::To<&SilentDownloadPanel::CompZipData>(this));
}

void SilentDownloadPanel::OnHide() {
    BaseUI::OnHide();
    StopListening();
}

void SilentDownloadPanel::StopListening() {
    lastPercent_ = -1;
    SilentDownloadManager& manager = SilentDownloadManager::Instance();
    manager.RmvCompFileChange(ProgressAction::To<&SilentDownloadPanel::ActionChange>(this));
    manager.RmvZipIDChange(Action::To<&SilentDownloadPanel::CompZipData>(this));
}

void SilentDownloadPanel::CompZipData() {
    const bool isRunning = SilentDownloadManager::Instance().IsNeedSilent();
    if (m_goFontDownloading) m_goFontDownloading->SetActive(isRunning);
    if (m_goFontCompDownload) m_goFontCompDownload->SetActive(!isRunning);
    if (isRunning) return;
    StopListening();
    ActionChange(0, 0, 1, 1);
}

void SilentDownloadPanel::ActionChange(int, int, std::int64_t totalBytes, std::int64_t curBytes) {
    const float rate =
        static_cast<float>(curBytes) / static_cast<float>(totalBytes == 0 ? 1 : totalBytes);
    const int percent = static_cast<int>(rate * 100);
    if (std::exchange(lastPercent_, percent) == percent) return;
    if (m_imageProgress) m_imageProgress->SetFillAmount(rate);
    if (m_txtRate) m_txtRate->SetContent(fmt::format("{0}%", percent));
}

void SilentDownloadPanel::OnClickBG() {
    UIMgr::Instance().PushUIEx(UINameEnum::SilentDownloadAwardPanel, UIWindowShowMode::HideOther);
}

}  // namespace game
