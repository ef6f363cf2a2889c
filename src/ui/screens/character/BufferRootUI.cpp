#include "ui/screens/character/BufferRootUI.h"

#include "core/time/TimeMgr.h"

namespace game {

namespace {

constexpr char kTimer[] = "BufferImage";

}  // namespace

void BufferRootUI::OnAwake() {
    BaseUI::OnAwake();
    if (curSprite) curSprite->SetEnabled(false);
}

/// The end of a session drops all timers without a last call.
void BufferRootUI::OnFrame() {
    BaseUI::OnFrame();
    if (isFlashing_ && TimeMgr::Instance().GetTime(kTimer) == 0) setBufferImage(kTimer, 0);
}

void BufferRootUI::OnHide() {
    BaseUI::OnHide();
    curSprite->SetEnabled(false);
}

bool BufferRootUI::ShowIcon(int index) const {
    const auto at = static_cast<std::size_t>(index);
    if (at >= m_lEffSprite.size() || !m_lEffSprite[at]) return false;
    curSprite->SetEnabled(true);
    curSprite->SetSprite(m_lEffSprite[at].get());
    return true;
}

void BufferRootUI::addEffect(int index) {
    if (!ShowIcon(index)) return;
    isFlashing_ = true;
    TimeMgr::Instance().AddTimeInterval(
        kTimer, TimerStruct::Once(1, TimeInterval::To<&BufferRootUI::setBufferImage>(this)));
}

void BufferRootUI::setBufferImage(const std::string&, float) {
    isFlashing_ = false;
    curSprite->SetEnabled(false);
}

void BufferRootUI::clearEffect(int index) {
    const bool wasFirst = !m_lEffect.empty() && m_lEffect.front() == index;
    std::erase(m_lEffect, index);
    if (m_lEffect.empty()) return curSprite->SetEnabled(false);
    if (wasFirst) ShowIcon(m_lEffect.front());
}

}  // namespace game
