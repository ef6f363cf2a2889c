#pragma once

#include <array>
#include <cstddef>
#include <tuple>
#include <type_traits>

#include "engine/base/Math.h"

namespace engine {

/// What a finger or the mouse does. Positions are pixels from the lower left.
struct PointerEvent {
    int pointer = 0;  // the finger; 0 is also the mouse
    Vector2 position{0};
    Vector2 delta{0};  // since the last frame
    Vector2 pressPosition{0};
    float wheel = 0;
    /// Nobody let go: the system took the finger away, or the component went inactive.
    bool canceled = false;
};

/// In the order of the methods below.
enum class PointerHook { Down, Up, Click, Enter, Exit, BeginDrag, Drag, EndDrag, Drop, Scroll };

/// The second base of a component that takes pointer events. An event goes to the nearest object,
/// from the one that was hit upwards, on which an active component overrides its method, and there
/// to all components that do; nobody above hears of it. A component that goes inactive meanwhile
/// hears at once of the release and of the end of its drag. When a tap has closed the window
/// that it hit, a quick second one at the same place goes to nobody. The overrides must be public.
class PointerHandler {
    using Method = void (PointerHandler::*)(const PointerEvent&);
    template <class T>
    static constexpr auto Methods() {
        return std::tuple(&T::OnPointerDown, &T::OnPointerUp, &T::OnPointerClick,
                          &T::OnPointerEnter, &T::OnPointerExit, &T::OnBeginDrag, &T::OnDrag,
                          &T::OnEndDrag, &T::OnDrop, &T::OnScroll);
    }

public:
    virtual void OnPointerDown(const PointerEvent&) {}
    /// Goes to those that could hear of the press, wherever the finger is now.
    virtual void OnPointerUp(const PointerEvent&) {}
    /// Pressed and released on this object, with nothing else dragged meanwhile.
    virtual void OnPointerClick(const PointerEvent&) {}
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}
    /// The finger has clearly left the place of the press. All three go to one object, found at the
    /// press; when that goes, the one around it is dragged on.
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
    /// Something else was dragged here and let go.
    virtual void OnDrop(const PointerEvent&) {}
    virtual void OnScroll(const PointerEvent&) {}

    void Call(PointerHook hook, const PointerEvent& event) {
        constexpr auto kMethods =
            std::apply([](auto... method) { return std::array{Method(method)...}; },
                       Methods<PointerHandler>());
        (this->*kMethods[static_cast<std::size_t>(hook)])(event);
    }

    static constexpr unsigned Flag(PointerHook hook) { return 1u << (8 + static_cast<int>(hook)); }

    /// The flags of the methods that a class overrides, beside those of its frame hooks.
    template <class T>
    static constexpr unsigned Overridden() {
        unsigned flags = 0;
        unsigned flag = Flag(PointerHook::Down);
        const auto add = [&]<class M>(M) {
            if (!std::is_same_v<M, Method>) flags |= flag;
            flag <<= 1;
        };
        std::apply([&](auto... method) { (add(method), ...); }, Methods<T>());
        return flags;
    }

protected:
    ~PointerHandler() = default;
};

}  // namespace engine
