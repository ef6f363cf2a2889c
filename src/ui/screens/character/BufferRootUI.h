#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// Flashes the icon of a buff for a second. It may also be a part of a window, which nobody shows.
class BufferRootUI final : public BaseUI {
public:
    void OnAwake() override;
    void OnHide() override;
    void OnFrame() override;

    /// Does nothing for an index without a sprite.
    void addEffect(int index);
    /// Takes the buff off `m_lEffect`. When it was the first there, the next one's icon is shown.
    void clearEffect(int index);

    // Of the template.
    std::vector<engine::Handle<engine::Sprite>> m_lEffSprite;  // by the buff's index
    engine::Handle<engine::Image> curSprite;
    /// For the window's script to fill.
    std::vector<int> m_lEffect;

private:
    /// Returns false for an index without a sprite.
    bool ShowIcon(int index) const;
    void setBufferImage(const std::string& name, float t);

    bool isFlashing_ = false;
};

/// A window without behaviour of its own, which templates may name.
class BuildPanelUI final : public BaseUI {};

}  // namespace game
