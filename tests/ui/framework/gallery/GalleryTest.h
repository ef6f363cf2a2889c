#pragma once

#include <string>
#include <utility>

#include "engine/system/Files.h"
#include "engine/system/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "resource/bundles/ResourceManager.h"
#include "tests/support/ClientTest.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

/// Shows Gallery.json, which has one of each widget, or another template of this folder in front of
/// the client's windows.
class GalleryTest : public ClientTest {
protected:
    explicit GalleryTest(bool isDrawn = false, const std::string& file = "Gallery.json")
        : ClientTest(Stage::NotStarted,
                     {{"hot_fix_file/ResFile/UI/Window/Gallery.json", Source(file)},
                      {kScripts + "Window.velt3d/Gallery.lua", Source("Gallery.lua")}}) {
        options.engine.windowless = !isDrawn;
        Start();
        FinishStartUp();
        // The gallery is as large as the screen, so that a unit is a pixel.
        UIRootManager::Instance().mUIRoot().Get<engine::Canvas>()->referenceSize = {1280, 720};
        const engine::Handle source(ResourceManager::Instance().LoadBundle<engine::SceneObject>(
            "ResFile/UI/Window/Gallery", /*isHotRes=*/true, /*isCompUnload=*/false));
        gallery_ = &Instantiate(*source, &UIRootManager::Instance().LoadUI().GetTransform());
        RunSeconds(0.6f);
    }

    engine::SceneObject& Part(const std::string& path) const {
        return engine::Handle(gallery_->GetTransform().FindChild(path))->Owner();
    }
    template <class T>
    T& Get(const std::string& path) const {
        return *ComponentAt<T>(gallery_->GetTransform(), path);
    }
    std::string TextOf(const std::string& path) const { return Get<engine::Label>(path).Content(); }
    float HeightOf(const std::string& path) const {
        return Get<engine::RectTransform>(path).Size().y;
    }
    float ScaleOf(const std::string& path) const {
        return Part(path).GetTransform().LocalScale().x;
    }

    /// Returns what the script's callbacks have noted since the last call, as in "A;main 2;".
    static std::string Heard() {
        return RunScript("local all = Heard Heard = '' return all").Text();
    }

    /// In screen pixels.
    engine::Vector2 MiddleOf(const engine::SceneObject& object) const {
        return UIRootManager::Instance()
            .mUIRoot()
            .Get<engine::Canvas>()
            ->worldCamera->WorldToScreen(object.GetTransform().ToWorld(
                {object.Get<engine::RectTransform>()->Rect().Center(), 0}));
    }
    engine::Vector2 MiddleOf(const std::string& path) const { return MiddleOf(Part(path)); }

    static void Touch(engine::TouchPhase phase, engine::Vector2 point, int finger = 0) {
        engine::Input::PostTouch(finger, phase, point);
        RunFrames();
    }
    /// Moves the finger in ten steps, and rests before it lets go, so that nothing glides on.
    static void Drag(engine::Vector2 from, engine::Vector2 way, int finger = 0) {
        Touch(engine::TouchPhase::Began, from, finger);
        for (float step = 1; step <= 10; ++step) {
            Touch(engine::TouchPhase::Moved, from + way * step / 10.0f, finger);
        }
        RunSeconds(1);
        Touch(engine::TouchPhase::Ended, from + way, finger);
    }
    template <class Where>
    void TapOn(const Where& where) const {
        const engine::Vector2 point = MiddleOf(where);
        Touch(engine::TouchPhase::Began, point);
        Touch(engine::TouchPhase::Ended, point);
        RunFrames();
    }

private:
    static std::string Source(const std::string& name) {
        return std::string(engine::ReadFile("tests/ui/framework/gallery/" + name).value().View());
    }

    engine::Handle<engine::SceneObject> gallery_;
};

}  // namespace game
