/*
 * Pushes key and text events into SDL's queue and checks which name and which text Input gets from
 * them. PollEvents passes them on to Input and NextFrame makes them visible, so the steps have to
 * keep this order.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/system/Input.h"
#include "engine/system/Window.h"

namespace engine {
namespace {

TEST(Window, KeysAreCalledAlikeOnAllKeyboardsAndShortcutsWriteNothing) {
    // A Latin letter names its key by the layout, a Cyrillic one by the place of the key. Ctrl
    // keeps a text from being typed, but together with the right Alt it is AltGr, which writes the
    // third letter.
    const struct {
        const char* name;
        SDL_Keysym key;
        const char* text;
        const char* called;
        const char* typed;
    } cases[] = {
        {"a Latin letter", {SDL_SCANCODE_Q, SDLK_a, KMOD_NONE, 0}, "a", "A", "a"},
        {"one with a mark", {SDL_SCANCODE_SEMICOLON, 0xF6, KMOD_NONE, 0}, "ö", "ö", "ö"},
        {"a Cyrillic one", {SDL_SCANCODE_C, 0x441, KMOD_NONE, 0}, "с", "C", "с"},
        {"the number pad's Enter",
         {SDL_SCANCODE_KP_ENTER, SDLK_KP_ENTER, KMOD_NUM, 0},
         "",
         "Return",
         ""},
        {"a phone's back key",
         {SDL_SCANCODE_AC_BACK, SDLK_AC_BACK, KMOD_NONE, 0},
         "",
         "Escape",
         ""},
        {"a shortcut", {SDL_SCANCODE_A, 0x444, KMOD_LCTRL, 0}, "ф", "A", ""},
        {"a third letter of a key",
         {SDL_SCANCODE_Q, SDLK_q, KMOD_LCTRL | KMOD_RALT, 0},
         "@",
         "Q",
         "@"},
    };
    Window::Open({.width = 16, .height = 16, .offscreen = true});
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        SDL_Event key{.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .keysym = c.key}};
        SDL_PushEvent(&key);
        SDL_Event text{.text = {.type = SDL_TEXTINPUT}};
        SDL_strlcpy(text.text.text, c.text, sizeof(text.text.text));
        SDL_PushEvent(&text);
        Window::PollEvents();
        Input::NextFrame();
        EXPECT_TRUE(Input::KeyDown(c.called));
        EXPECT_EQ(Input::Typed(), c.typed);
        // No event lets the key go, so this does; otherwise "A", which comes twice in the table,
        // would still be held the second time.
        Input::PostRelease();
        Input::NextFrame();
    }
    Window::Close();
}

}  // namespace
}  // namespace engine
