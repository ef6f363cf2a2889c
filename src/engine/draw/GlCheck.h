#pragma once

#include <initializer_list>

namespace engine {

/// What the driver is asked and told beside drawing. Only sources that draw include this.
class GlCheck {
public:
    /// Logs what keeps the bound framebuffer from being drawn to. Once, when it is made.
    static void Framebuffer();
    /// Logs the first error of each kind. Once per frame; a release has no other sign of them.
    static void Errors();

    /// Nobody reads these attachments of the bound framebuffer before they are drawn anew, so a
    /// phone need not move them between its two memories. In a debug context they really change,
    /// since many drivers keep them and would hide a mistake.
    static void Invalidate(std::initializer_list<unsigned> attachments);
};

}  // namespace engine
