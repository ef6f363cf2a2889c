/*
 * Gives widget tests a canvas, short ways to place widgets on it and simulated touches. Touches go
 * through the engine's shared input and each runs a frame, so a test can check the effect right
 * after the call.
 */
#pragma once

#include "engine/input/PointerTarget.h"
#include "engine/system/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/engine/draw/DrawingTest.h"

namespace engine {

/// A canvas over a picture of 200 x 100 pixels, with a unit for each pixel.
class WidgetTest : public DrawingTest {
protected:
    explicit WidgetTest(int width = 200, int height = 100) : DrawingTest(width, height) {
        canvas = &SceneObject::Create("Canvas").Add<Canvas>();
        canvas->referenceSize = Vector2(0);
        // No frame has run since the canvas was made, so it is brought up to date here, before a
        // test places widgets.
        Canvas::UpdateAll();
    }
    // Input outlives the fixture, so a finger still down is released and frames run to handle that
    // before the next test.
    ~WidgetTest() override {
        Input::PostRelease();
        Engine::RunFrame();
        Engine::RunFrame();
    }

    /// A widget with its middle there, in pixels from the lower left of the canvas.
    template <class T>
    static T& Add(const char* name, Transform& parent, Vector2 middle, Vector2 size) {
        SceneObject& object = SceneObject::Create(name, &parent);
        auto& rect = object.Add<RectTransform>();
        // With both anchors in the lower left corner, the size delta is the size itself: middle
        // (40, 75) and size (40, 30) cover x 20 to 60 and y 60 to 90.
        rect.SetAnchorMin(Vector2(0));
        rect.SetAnchorMax(Vector2(0));
        rect.SetSizeDelta(size);
        rect.SetAnchoredPosition(middle);
        return object.GetOrAdd<T>();
    }
    template <class T>
    T& Add(const char* name, Vector2 middle, Vector2 size) {
        return Add<T>(name, canvas->GetTransform(), middle, size);
    }
    Image& AddBox(const char* name, Vector2 middle, Vector2 size, const Color& color = {}) {
        auto& image = Add<Image>(name, middle, size);
        image.SetColor(color);
        return image;
    }

    static void Touch(TouchPhase phase, Vector2 position, int finger = 0) {
        Input::PostTouch(finger, phase, position);
        Engine::RunFrame();
    }
    static void Tap(Vector2 position) {
        Touch(TouchPhase::Began, position);
        Touch(TouchPhase::Ended, position);
    }

    Handle<Canvas> canvas;
};

}  // namespace engine
