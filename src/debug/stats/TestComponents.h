#pragma once

#include <string>

#include "core/frame/Singleton.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

// Small aids for test scenes.
namespace game {

/// Shows the frame rate in the upper left corner, without a canvas or a template.
class FPSView final : public engine::Component {
public:
    void OnCreated() override;
    void OnFrame() override;

    float updateInterval = 0.5f;  // seconds of game time
    float fps = 1;

private:
    float intervalStart_ = 0;
    int frames_ = 0;
};

/// Shows a button that does nothing.
class testMemory final : public engine::Component {
public:
    void OnFrame() override;
};

/// Passes a test light at its object's position to all shaders.
class TestLightPos final : public engine::Component {
public:
    void OnFrame() override;

    float fRange = 75;
    float fIntensity = 0.23f;
};

/// A debug text on the screen: "Text/Text" below the UI root.
class Test : public Singleton<Test> {
public:
    /// Appends a line; nothing when there is no such text.
    void Print(const std::string& str);

private:
    friend class Singleton<Test>;
    Test() = default;

    engine::Handle<engine::Label> text_;
};

}  // namespace game
