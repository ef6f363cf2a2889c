/*
 * Turns input that arrives at odd moments into a steady picture for each frame. The Post functions
 * queue events; NextFrame clears what lasts one frame and then takes events in order until one
 * would hide a change that this frame must still show. That one and all behind it wait. Finger 0
 * and the left mouse button are one: a press of the button is posted as a touch, and a touch moves
 * the mouse. Readers see the resulting State or, through InputEvent::OfFrame, its list of events.
 * Nothing is locked, so posting, stepping and reading belong on one thread.
 */
#include "engine/system/Input.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <utility>

#include "engine/system/InputEvent.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

/// A mouse button or a key.
struct Switch {
    bool held = false;
    bool changed = false;  // in this frame

    /// False when the change has to wait for the next frame.
    bool Turn(bool down) {
        if (held == down) return true;  // a repeat
        // One change a frame: when a key goes down and up between two frames, the up waits, so
        // WentDown is seen in one frame and WentUp in the next.
        if (changed) return false;
        held = down;
        return changed = true;
    }
    bool WentDown() const { return changed && held; }
    bool WentUp() const { return changed && !held; }
};

// Found by name in a list, which holds no entry for a key at rest.
struct Key : Switch {
    std::string name;
};

struct Event {
    enum class Kind {
        Touch,
        Mouse,
        MouseLeave,
        Button,
        Wheel,
        Key,
        Text,
        Composed,
        Release,
        Resize
    };

    // Tells which of the other members count; the rest keep their defaults. The Post functions
    // name members in the order of declaration, as C++ demands.
    Kind kind;
    int number = 0;  // of the finger or button
    TouchPhase phase = TouchPhase::Moved;
    bool down = false;
    // Marks a touch that stands for the left button. It keeps the mouse hovering, and PostRelease
    // leaves its lift as it is.
    bool byMouse = false;
    Vector2 position{0};
    float ticks = 0;
    std::string text;
};

struct State {
    // Oldest first. What a frame could not take stays here for the next one.
    std::vector<Event> posted;
    std::vector<InputEvent> events;  // of this frame
    std::vector<Touch> touches;
    // Button 0 follows finger 0; the other two have events of their own.
    std::array<Switch, 3> buttons;
    std::vector<Key> keys;  // those that are held or went up in this frame
    std::string typed;
    std::string composed;
    Vector2 mouse{0};
    Vector2 mouseDelta{0};
    float wheel = 0;
    bool hovers = false;
    std::vector<int> misplaced;  // fingers whose place was counted in another size of the window

    void StartFrame();
    /// False when the event has to wait for the next frame, and all behind it too.
    bool Take(const Event& event);

private:
    bool TakeTouch(int finger, TouchPhase phase, Vector2 position, bool byMouse);
    bool TakeMouse(Vector2 position);
    bool TakeKey(const std::string& name, bool down);
    bool TakeRelease();
    bool TurnButton(int button, bool down);
    /// By how much a finger, or the mouse as finger 0, has moved.
    Vector2 Delta(int finger, Vector2 from, Vector2 to);
    void MoveMouse(Vector2 position, Vector2 delta);
    void Record(InputEvent event);
};

State& TheState() {
    static State& state = *new State;
    return state;
}

bool HasLeft(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

// Ended touches and released keys were kept for one frame so that they could be seen, and go now.
// The mouse position, hovering, the unfinished word and the misplaced fingers carry over.
void State::StartFrame() {
    std::erase_if(touches, HasLeft);
    for (Touch& touch : touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = Vector2(0);
    }
    std::erase_if(keys, [](const Key& key) { return !key.held; });
    for (Key& key : keys) key.changed = false;
    for (Switch& button : buttons) button.changed = false;
    events.clear();
    typed.clear();
    mouseDelta = Vector2(0);
    wheel = 0;
}

bool State::Take(const Event& event) {
    switch (event.kind) {
        case Event::Kind::Touch:
            return TakeTouch(event.number, event.phase, event.position, event.byMouse);
        case Event::Kind::Mouse:
            return TakeMouse(event.position);
        case Event::Kind::MouseLeave:
            hovers = false;
            return true;
        case Event::Kind::Button:
            return TurnButton(event.number, event.down);
        case Event::Kind::Wheel:
            // Ticks add up for Wheel(), while each event is also recorded by itself, with the sign
            // turned: two events of 1 give a wheel of 2 and two scrolls of -1.
            wheel += event.ticks;
            Record({.kind = InputEvent::Kind::Scroll, .delta = {0, -event.ticks}});
            return true;
        case Event::Kind::Key:
            return TakeKey(event.text, event.down);
        case Event::Kind::Text:
            typed += event.text;
            // Finished text takes the place of the word that was being composed.
            composed.clear();
            return true;
        case Event::Kind::Composed:
            composed = event.text;
            return true;
        case Event::Kind::Release:
            return TakeRelease();
        case Event::Kind::Resize:
            // The 0 stands for the mouse even when no finger is down. A finger 0 that is down is
            // then listed twice, which does no harm, as Delta removes all equal entries at once.
            misplaced = {0};
            for (const Touch& touch : touches) misplaced.push_back(touch.finger);
            return true;
    }
    return true;
}

bool State::TakeTouch(int finger, TouchPhase phase, Vector2 position, bool byMouse) {
    const auto touch = std::find_if(touches.begin(), touches.end(),
                                    [&](const Touch& each) { return each.finger == finger; });
    Vector2 delta(0);
    if (phase == TouchPhase::Began) {
        // A finger that left in this frame must first be seen leaving, so its return waits. A
        // second Began for one that is still down is dropped.
        if (touch != touches.end()) return !HasLeft(*touch);  // it is down already
        touches.push_back({finger, position, Vector2(0), phase});
        std::erase(misplaced, finger);
    } else {
        // Moves and lifts of an unknown finger are dropped, which also covers the rest of a touch
        // that Ignore has removed.
        if (touch == touches.end()) return true;
        // Without this a report of the same place would turn Stationary into Moved.
        if (phase == TouchPhase::Moved && position == touch->position) return true;
        // The places where a finger came down and where it left are seen as they were.
        if (touch->phase == TouchPhase::Began || HasLeft(*touch)) return false;
        delta = Delta(finger, touch->position, position);
        // Moves within a frame add up: 3 and then 4 to the right make a delta of 7, with the last
        // position.
        touch->delta += delta;
        touch->position = position;
        touch->phase = phase;
    }
    if (finger != 0) return true;

    // A finger that comes down elsewhere is no movement.
    if (phase != TouchPhase::Began) MoveMouse(position, delta);
    // Set ahead of the button, since Record copies the mouse position into the MouseDown event.
    mouse = position;
    hovers = byMouse;
    // The result is not needed: where button 0 could not turn, the touch checks above have already
    // made the event wait.
    if (phase != TouchPhase::Moved) TurnButton(0, phase == TouchPhase::Began);
    return true;
}

bool State::TakeMouse(Vector2 position) {
    const bool isFinger = std::any_of(touches.begin(), touches.end(),
                                      [](const Touch& touch) { return touch.finger == 0; });
    // While finger 0 is in the list, a mouse move is a move of that finger, so touch and mouse
    // show the same place.
    if (isFinger) return TakeTouch(0, TouchPhase::Moved, position, true);
    MoveMouse(position, Delta(0, mouse, position));
    hovers = true;
    return true;
}

Vector2 State::Delta(int finger, Vector2 from, Vector2 to) {
    // The first step after a resize mixes two scales and counts as none; erasing the mark lets the
    // next one count. Finger 2 going from 100 to 80 gives 0, then from 80 to 85 gives 5.
    return std::erase(misplaced, finger) > 0 ? Vector2(0) : to - from;
}

void State::MoveMouse(Vector2 position, Vector2 delta) {
    if (position == mouse) return;
    mouseDelta += delta;
    mouse = position;
    // With several buttons held, the lowest number is named in the drag.
    const auto held = std::ranges::find(buttons, true, &Switch::held);
    if (held == buttons.end()) return Record({.kind = InputEvent::Kind::MouseMove});
    Record(
        {.kind = InputEvent::Kind::MouseDrag, .button = static_cast<int>(held - buttons.begin())});
}

bool State::TurnButton(int button, bool down) {
    Switch& turned = buttons[static_cast<std::size_t>(button)];
    // Turn would accept a repeat as well, but then a second event would be recorded for it.
    if (turned.held == down) return true;
    if (!turned.Turn(down)) return false;
    Record(
        {.kind = down ? InputEvent::Kind::MouseDown : InputEvent::Kind::MouseUp, .button = button});
    return true;
}

void State::Record(InputEvent event) {
    // Turns y over: in a window 720 high, a mouse y of 0 becomes 719 and 719 becomes 0.
    event.position = {mouse.x, static_cast<float>(Window::Height() - 1) - mouse.y};
    // Read at the moment of recording, so each event carries the modifiers that the events before
    // it in the queue have left.
    event.control = Input::KeyHeld("Left Ctrl") || Input::KeyHeld("Right Ctrl");
    event.shift = Input::KeyHeld("Left Shift") || Input::KeyHeld("Right Shift");
    events.push_back(std::move(event));
}

bool State::TakeKey(const std::string& name, bool down) {
    // Ctrl is still held in the frame in which Return goes down, however fast the player is.
    if (!down &&
        std::any_of(keys.begin(), keys.end(), [](const Key& key) { return key.WentDown(); })) {
        // With Ctrl down, Return down and Ctrl up in the queue, the last one waits for the next
        // frame. This holds for any key that goes up while another has just gone down.
        return false;
    }
    const auto key =
        std::find_if(keys.begin(), keys.end(), [&](const Key& each) { return each.name == name; });
    if (key == keys.end()) {
        // A key that is not listed is not held, so there is nothing to release.
        if (!down) return true;
        // Starts as held and changed, so KeyDown is true in this frame.
        keys.push_back({{true, true}, name});
    } else if (!key->Turn(down)) {
        return false;
    }
    // A repeat of a held key gets this far too: it adds another KeyDown event, though
    // Input::KeyDown stays true for the first frame only. The key is turned first, so the event
    // for Ctrl itself already has control set.
    Record({.kind = down ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .key = name});
    return true;
}

bool State::TakeRelease() {
    const auto changed = [](const Switch& each) { return each.changed; };
    // Waits for a frame in which nothing has changed yet. Only then can every step below succeed,
    // which is why their results are not looked at.
    if (std::any_of(keys.begin(), keys.end(), changed) ||
        std::any_of(buttons.begin(), buttons.end(), changed) ||
        std::any_of(touches.begin(), touches.end(), [](const Touch& touch) {
            return touch.phase == TouchPhase::Began || HasLeft(touch);
        })) {
        return false;
    }
    for (const Touch& touch : touches) {
        // Changes the entry in place and neither adds nor removes one, so the loop stays valid.
        // Passing hovers on leaves it as it was.
        TakeTouch(touch.finger, TouchPhase::Canceled, touch.position, hovers);
    }
    // Button 0 has already gone up with finger 0 if that was down; turning it again does nothing.
    for (int button = 0; button < std::ssize(buttons); ++button) TurnButton(button, false);
    for (const Key& key : keys) TakeKey(key.name, false);
    composed.clear();  // the input method drops an unfinished word, and does not always say so
    return true;
}

// The pointer goes into the list of keys, so it must not be kept past the call that asked for it.
const Key* FindKey(std::string_view name) {
    const std::vector<Key>& keys = TheState().keys;
    const auto key =
        std::find_if(keys.begin(), keys.end(), [&](const Key& each) { return each.name == name; });
    return key == keys.end() ? nullptr : &*key;
}

const Switch& Button(int button) {
    static const Switch none;
    const auto& buttons = TheState().buttons;
    // A negative number becomes a huge index, so it too ends at the switch that is never held.
    const auto index = static_cast<std::size_t>(button);
    return index < buttons.size() ? buttons[index] : none;
}

void Post(Event event) { TheState().posted.push_back(std::move(event)); }

}  // namespace

// The view holds until NextFrame or Ignore changes the list.
std::span<const InputEvent> InputEvent::OfFrame() { return TheState().events; }

const std::vector<Touch>& Input::Touches() { return TheState().touches; }
Vector2 Input::MousePosition() { return TheState().mouse; }
bool Input::MouseHovers() { return TheState().hovers; }
bool Input::MouseHeld(int button) { return Button(button).held; }
bool Input::MouseDown(int button) { return Button(button).WentDown(); }
bool Input::MouseUp(int button) { return Button(button).WentUp(); }
float Input::Wheel() { return TheState().wheel; }
Vector2 Input::MouseDelta() { return TheState().mouseDelta; }
const std::string& Input::Typed() { return TheState().typed; }
const std::string& Input::Composed() { return TheState().composed; }

bool Input::KeyHeld(std::string_view key) {
    const Key* found = FindKey(key);
    return found != nullptr && found->held;
}
bool Input::KeyDown(std::string_view key) {
    const Key* found = FindKey(key);
    return found != nullptr && found->WentDown();
}
bool Input::KeyUp(std::string_view key) {
    const Key* found = FindKey(key);
    return found != nullptr && found->WentUp();
}

void Input::PostTouch(int finger, TouchPhase phase, Vector2 position) {
    if (phase == TouchPhase::Stationary) return;  // nothing happens
    Post({.kind = Event::Kind::Touch, .number = finger, .phase = phase, .position = position});
}

void Input::PostMouse(Vector2 position) {
    Post({.kind = Event::Kind::Mouse, .position = position});
}

void Input::PostMouseLeave() { Post({.kind = Event::Kind::MouseLeave}); }

void Input::PostButton(int button, bool down, Vector2 position) {
    if (button < 0 || button > 2) return;
    // Goes first because a Button event carries no position: the mouse must be in place when the
    // button turns.
    PostMouse(position);
    if (button == 0) {
        Post({.kind = Event::Kind::Touch,
              .phase = down ? TouchPhase::Began : TouchPhase::Ended,
              .byMouse = true,
              .position = position});
    } else {
        Post({.kind = Event::Kind::Button, .number = button, .down = down});
    }
}

void Input::PostWheel(float ticks) { Post({.kind = Event::Kind::Wheel, .ticks = ticks}); }

void Input::PostKey(std::string_view key, bool down) {
    Post({.kind = Event::Kind::Key, .down = down, .text = std::string(key)});
}

void Input::PostText(std::string_view text) {
    Post({.kind = Event::Kind::Text, .text = std::string(text)});
}

void Input::PostComposed(std::string_view text) {
    Post({.kind = Event::Kind::Composed, .text = std::string(text)});
}

void Input::DropComposed() {
    State& state = TheState();
    state.composed.clear();
    // Without this a composed text still in the queue would bring the word back with the next
    // frame. Finished text stays queued.
    std::erase_if(state.posted,
                  [](const Event& event) { return event.kind == Event::Kind::Composed; });
}

void Input::PostRelease() {
    // Phones report the touches that they take away as lifted, perhaps just before the focus goes.
    for (Event& event : TheState().posted) {
        const bool isLifted = event.kind == Event::Kind::Touch && event.phase == TouchPhase::Ended;
        // Reaches only lifts that no frame has taken yet, so they are not seen as taps. Lifts by
        // the mouse stay what they are.
        if (isLifted && !event.byMouse) event.phase = TouchPhase::Canceled;
    }
    // Goes to the end of the queue, so everything posted earlier is still seen first.
    Post({.kind = Event::Kind::Release});
}
void Input::PostResize() { Post({.kind = Event::Kind::Resize}); }

void Input::Ignore(int finger) {
    State& state = TheState();
    // Works on the current frame, after NextFrame. Later moves and the lift of this finger find no
    // entry and are dropped until it comes down again.
    std::erase_if(state.touches, [&](const Touch& touch) { return touch.finger == finger; });
    if (finger != 0) return;
    // Finger 0 has pressed the left button as well, so the button and its recorded press go too;
    // the mouse position remains.
    state.buttons[0] = {};
    std::erase_if(state.events, [](const InputEvent& event) {
        return event.kind == InputEvent::Kind::MouseDown && event.button == 0;
    });
}

void Input::NextFrame() {
    State& state = TheState();
    state.StartFrame();
    // Stops at the first event that has to wait, to keep the order. Of A down, A up, B down, this
    // frame takes the first, and the next takes the other two.
    std::size_t taken = 0;
    while (taken < state.posted.size() && state.Take(state.posted[taken])) ++taken;
    state.posted.erase(state.posted.begin(),
                       state.posted.begin() + static_cast<std::ptrdiff_t>(taken));
}

}  // namespace engine
