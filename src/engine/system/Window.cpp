#include "engine/system/Window.h"

#include <GLES3/gl32.h>
#include <SDL.h>
#include <SDL_image.h>
#include <fmt/format.h>
#include <malloc.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/sound/SoundDevice.h"
#include "engine/system/Device.h"
#include "engine/system/Input.h"
#include "engine/system/Preferences.h"

#if __has_feature(address_sanitizer)
// The leak checker must not blame us for what drivers keep, and it knows them only while they stay
// loaded.
extern "C" int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libEGL\nleak:libdbus\n";
}

// The sanitizer guesses where a loaded library's thread-local storage lies. After a wrong guess the
// leak check reads unmapped memory and dies. It reaches that storage through the loader anyway.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif

namespace engine {

namespace {

/// In a debug context the driver's complaints go to the log. Runs that no display paces are tests.
bool WantsDebugContext([[maybe_unused]] const Window::Options& options) {
#if !defined(NDEBUG) || __has_feature(address_sanitizer)
    return true;
#else
    return !options.waitForDisplay;
#endif
}

struct State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::string title;
    int width = 1280;
    int height = 720;
    bool offscreen = false;
    bool full = false;
    bool software = false;
    int samples = 0;
    bool reports = false;
    bool isDrawn = false;  // to, since the last `Present`
    bool isPaced = false;  // asked for
    bool waits = false;
    bool closed = false;
    bool minimized = false;
    bool isShortcut = false;  // the latest key, which writes nothing
    // The system's names of the fingers that are down. Their places are our numbers.
    std::array<std::optional<SDL_FingerID>, 10> fingers;
};

State state;
int contexts = 0;  // made so far
/// Of the present one, and 0 when there is none. Other threads ask for it.
std::atomic<int> contextNumber = 0;

void StartVideo(bool offscreen) {
    const auto isSet = [](const char* name) {
        const char* value = std::getenv(name);
        return value != nullptr && *value != '\0';
    };
    const bool hasDisplay = isSet("DISPLAY") || isSet("WAYLAND_DISPLAY");
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER,
                            hasDisplay && !offscreen ? "x11,wayland,offscreen" : "offscreen",
                            offscreen ? SDL_HINT_OVERRIDE : SDL_HINT_NORMAL);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // or the system leaves the client
    if (SDL_Init(SDL_INIT_VIDEO) != 0) {
        throw std::runtime_error(fmt::format("the display cannot be used: {}", SDL_GetError()));
    }
    state.offscreen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
}

/// Taskbars call a program by its class, which by itself would be the name of the file.
void NameProgram(const std::string& title) {
    for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) {
        setenv(name, title.c_str(), /*overwrite=*/0);
    }
}

void ShowIcon(const std::string& file) {
    SDL_Surface* icon = IMG_Load(file.c_str());
    if (icon == nullptr) return;
    SDL_SetWindowIcon(state.window, icon);
    SDL_FreeSurface(icon);
}

SDL_Window* MakeWindow(int width, int height) {
    return SDL_CreateWindow(state.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                            width, height,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

/// Whether the main processor draws: then each sample of a pixel costs as much as a pixel.
bool DrawsSlowly() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const std::string_view text = name != nullptr ? name : "";
    return text.find("llvmpipe") != text.npos || text.find("softpipe") != text.npos;
}

/// A software renderer allocates and frees megabytes for each draw call. By default the heap would
/// hand them back to the system every time, and fault them in again.
void KeepFreedMemory() {
    constexpr int kMegabyte = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, 16 * kMegabyte);
    mallopt(M_TRIM_THRESHOLD, 64 * kMegabyte);
}

void MakeContext(const Window::Options& options) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    if (WantsDebugContext(options)) {
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_FLAGS, SDL_GL_CONTEXT_DEBUG_FLAG);
    }
    // The one with smooth edges and the newest version that there is.
    for (const int samples : {4, 0}) {
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0 ? 1 : 0);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
        if (state.window != nullptr) SDL_DestroyWindow(state.window);
        state.window = MakeWindow(options.width, options.height);
        for (const int minor : {2, 0}) {
            if (state.window == nullptr) break;
            SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, minor);
            state.context = SDL_GL_CreateContext(state.window);
            if (state.context == nullptr) continue;
            if (samples > 0 && options.waitForDisplay && DrawsSlowly()) {
                SDL_GL_DeleteContext(std::exchange(state.context, nullptr));
                break;
            }
            return;
        }
    }
    throw std::runtime_error(
        fmt::format("this machine gives no OpenGL ES 3 drawing context ({}); it needs a graphics "
                    "driver, for example the packages libegl1, libgles2 and libgl1-mesa-dri",
                    SDL_GetError()));
}

void GL_APIENTRY LogMessage(GLenum, GLenum type, GLuint, GLenum severity, GLsizei length,
                            const GLchar* text, const void*) {
    if (severity == GL_DEBUG_SEVERITY_NOTIFICATION) return;
    const std::string_view message(text, static_cast<std::size_t>(length));
    // The others are hints, such as that a call waits.
    const bool isFault = type == GL_DEBUG_TYPE_ERROR || type == GL_DEBUG_TYPE_UNDEFINED_BEHAVIOR;
    const std::string entry = fmt::format("drawing: {}", message);
    isFault ? Log::Error(entry) : Log::Info(entry);
}

void ReportMessages() {
    using SetCallback = void(GL_APIENTRY*)(decltype(&LogMessage), const void*);
    const auto setCallback = reinterpret_cast<SetCallback>(
        SDL_GL_GetProcAddress(state.full ? "glDebugMessageCallback" : "glDebugMessageCallbackKHR"));
    if (setCallback == nullptr) return;
    setCallback(&LogMessage, nullptr);
    glEnable(GL_DEBUG_OUTPUT);
    glEnable(GL_DEBUG_OUTPUT_SYNCHRONOUS);
}

/// What has to be asked or set anew in each drawing context.
void StartContext() {
    GLint minor = 0;
    glGetIntegerv(GL_MINOR_VERSION, &minor);
    glGetIntegerv(GL_SAMPLES, &state.samples);
    state.full = minor >= 2;
    state.software = DrawsSlowly();
    contextNumber = ++contexts;
    state.isDrawn = false;
    if (state.reports) ReportMessages();
    state.waits = SDL_GL_SetSwapInterval(state.isPaced ? 1 : 0) == 0 && state.isPaced;
}

/// The system has destroyed the context while the window was hidden, as phones do.
void ForgetContext() {
    if (state.context != SDL_GL_GetCurrentContext()) SDL_GL_DeleteContext(state.context);
    state.context = nullptr;
    contextNumber = 0;
}

/// Takes the context that SDL has made in the place of the lost one, or makes one. Without success
/// nothing is drawn, and the next frame tries again.
void RestoreContext() {
    state.context = SDL_GL_GetCurrentContext();
    if (state.context == nullptr) state.context = SDL_GL_CreateContext(state.window);
    if (state.context == nullptr) {
        Log::ErrorOnce(fmt::format("the lost drawing context is not replaced: {}", SDL_GetError()));
        return;
    }
    StartContext();
    Log::Info("the system has replaced the drawing context");
}

void TakeSize(int width, int height) {
    if (width == state.width && height == state.height) return;
    state.width = width;
    state.height = height;
    Input::PostResize();
}

/// A window that is as large as the display would, with its title bar, reach beyond the desktop.
void FitDesktop() {
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(state.window), &room) != 0) return;
    int top = 0;
    int left = 0;
    int bottom = 0;
    int right = 0;
    SDL_GetWindowBordersSize(state.window, &top, &left, &bottom, &right);
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(state.window, &width, &height);
    const float across = static_cast<float>(room.w - left - right) / static_cast<float>(width);
    const float down = static_cast<float>(room.h - top - bottom) / static_cast<float>(height);
    const float scale = std::min(across, down);
    if (scale >= 1 || scale <= 0) return;
    width = static_cast<int>(static_cast<float>(width) * scale);
    height = static_cast<int>(static_cast<float>(height) * scale);
    SDL_SetWindowSize(state.window, width, height);
    SDL_SetWindowPosition(state.window, room.x + left + (room.w - left - right - width) / 2,
                          room.y + top);
}

void ReadSize() {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(state.window, &width, &height);
    TakeSize(width, height);
}

/// From the window's points, which a fine display divides further, with y downwards.
Vector2 Pixel(int x, int y) {
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(state.window, &width, &height);
    const Vector2 pixels(state.width, state.height);
    const Vector2 point = Vector2(x, y) * pixels / Vector2(width, height);
    return {point.x, pixels.y - 1 - point.y};
}

void PostFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
    auto finger = std::ranges::find(state.fingers, std::optional(event.fingerId));
    if (finger == state.fingers.end()) {
        // One that was forgotten with the focus has to come down anew.
        if (phase != TouchPhase::Began) return;
        finger = std::ranges::find(state.fingers, std::optional<SDL_FingerID>());
        if (finger == state.fingers.end()) return;  // more than ten fingers
        *finger = event.fingerId;
    }
    if (phase == TouchPhase::Ended) finger->reset();
    const Vector2 last(state.width - 1, state.height - 1);
    Input::PostTouch(static_cast<int>(finger - state.fingers.begin()), phase,
                     Vector2(event.x, 1 - event.y) * last);
}

void PostButton(const SDL_MouseButtonEvent& event) {
    const int button = event.button == SDL_BUTTON_LEFT     ? 0
                       : event.button == SDL_BUTTON_RIGHT  ? 1
                       : event.button == SDL_BUTTON_MIDDLE ? 2
                                                           : -1;
    Input::PostButton(button, event.state == SDL_PRESSED, Pixel(event.x, event.y));
}

/// What is printed on the key. A letter of another script is called like the Latin one at its
/// place, the number pad has a second Return, and a phone's back key is its Escape.
const char* NameOf(const SDL_Keysym& key) {
    constexpr SDL_Keycode kLastLatin = 0x24F;
    if (key.sym == SDLK_KP_ENTER) return "Return";
    if (key.sym == SDLK_AC_BACK) return "Escape";
    const bool isForeign = key.sym > kLastLatin && (key.sym & SDLK_SCANCODE_MASK) == 0;
    return isForeign ? SDL_GetScancodeName(key.scancode) : SDL_GetKeyName(key.sym);
}

void PostKey(const SDL_KeyboardEvent& event) {
    // Both together write letters on some keyboards.
    const int modifiers = event.keysym.mod;
    state.isShortcut = (modifiers & KMOD_CTRL) != 0 && (modifiers & KMOD_ALT) == 0;
    Input::PostKey(NameOf(event.keysym), event.state == SDL_PRESSED);
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
    if (event.windowID != SDL_GetWindowID(state.window)) return;  // of one that was replaced
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            ReadSize();
            break;
        case SDL_WINDOWEVENT_LEAVE:
            Input::PostMouseLeave();
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            Input::PostRelease();
            state.fingers = {};  // no event reports when they are lifted
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            state.minimized = true;
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_SHOWN:
            state.minimized = false;
            break;
        default:
            break;
    }
}

void Take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            state.closed = true;
            break;
        case SDL_WINDOWEVENT:
            TakeWindowEvent(event.window);
            break;
        case SDL_MOUSEMOTION:
            Input::PostMouse(Pixel(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            PostButton(event.button);
            break;
        case SDL_MOUSEWHEEL:
            Input::PostWheel(event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN:
            PostFinger(event.tfinger, TouchPhase::Began);
            break;
        case SDL_FINGERMOTION:
            PostFinger(event.tfinger, TouchPhase::Moved);
            break;
        case SDL_FINGERUP:
            PostFinger(event.tfinger, TouchPhase::Ended);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            PostKey(event.key);
            break;
        case SDL_TEXTINPUT:
            if (!state.isShortcut) Input::PostText(event.text.text);
            break;
        case SDL_TEXTEDITING:
            Input::PostComposed(event.edit.text);
            break;
        case SDL_RENDER_DEVICE_RESET:
            ForgetContext();
            break;
        case SDL_APP_LOWMEMORY:
            Device::LowMemory()();
            break;
        default:
            break;
    }
}

/// In the background a phone may end the client without a word, and before `PollEvents` runs again.
/// Until then no frame runs, but the speakers would go on with what they have got.
int SaveForBackground(void*, SDL_Event* event) {
    if (event->type == SDL_APP_WILLENTERBACKGROUND) {
        SoundDevice::SetPaused(true);
        Preferences::Save();
    }
    if (event->type == SDL_APP_DIDENTERFOREGROUND) SoundDevice::SetPaused(false);
    return 0;
}

std::vector<std::uint8_t> ReadPixels(int width, int height) {
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width * height) * 4);
    // Not every driver averages the samples of a pixel when it is read, but all do for a copy.
    GLint alphaBits = 0;
    glGetIntegerv(GL_ALPHA_BITS, &alphaBits);
    GLuint copy = 0;
    GLuint buffer = 0;
    glGenFramebuffers(1, &copy);
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorage(GL_RENDERBUFFER, alphaBits > 0 ? GL_RGBA8 : GL_RGB8, width, height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy);
    glFramebufferRenderbuffer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffer);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, copy);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &copy);
    glDeleteRenderbuffers(1, &buffer);
    return pixels;
}

}  // namespace

void Window::Open(const Options& options) {
    Close();
    try {
        NameProgram(options.title);
        StartVideo(options.offscreen);
        state.title = options.title;
        MakeContext(options);
    } catch (const std::exception&) {
        Close();
        throw;
    }
    state.reports = WantsDebugContext(options);
    state.isPaced = options.waitForDisplay && !state.offscreen;
    StartContext();
    if (state.software) KeepFreedMemory();
    SDL_AddEventWatch(&SaveForBackground, nullptr);
    if (!state.offscreen) {
        ShowIcon(options.icon);
        SDL_PumpEvents();  // tells how large the window's frame is
        FitDesktop();
    }
    ReadSize();
}

void Window::Close() {
    SDL_DelEventWatch(&SaveForBackground, nullptr);
    if (state.context != nullptr) SDL_GL_DeleteContext(state.context);
    if (state.window != nullptr) SDL_DestroyWindow(state.window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    state = State();
    contextNumber = 0;
}

bool Window::IsOpen() { return contextNumber != 0; }
int Window::Width() { return state.width; }
int Window::Height() { return state.height; }
bool Window::IsMinimized() { return state.minimized; }
bool Window::IsOffscreen() { return state.offscreen; }
bool Window::HasFullContext() { return state.full; }
bool Window::HasDebugContext() { return state.reports; }
bool Window::IsSoftwareRenderer() { return state.software; }
int Window::Samples() { return state.samples; }
int Window::Context() { return contextNumber; }

void Window::SetSize(int width, int height) {
    if (width < 1 || height < 1) return;
    if (state.window == nullptr) {
        TakeSize(width, height);
    } else if (state.offscreen) {
        // The off-screen buffer keeps its size for life.
        SDL_Window* window = MakeWindow(width, height);
        if (window == nullptr || SDL_GL_MakeCurrent(window, state.context) != 0) {
            Log::Error(
                fmt::format("no off-screen buffer of {} x {}: {}", width, height, SDL_GetError()));
            if (window != nullptr) SDL_DestroyWindow(window);
            return;
        }
        SDL_DestroyWindow(state.window);
        state.window = window;
        ReadSize();
    } else {
        SDL_SetWindowSize(state.window, width, height);
        if (!IsFullScreen()) FitDesktop();
        ReadSize();
    }
}

bool Window::IsFullScreen() {
    return state.window != nullptr &&
           (SDL_GetWindowFlags(state.window) & SDL_WINDOW_FULLSCREEN) != 0;
}

void Window::SetFullScreen(bool fullScreen) {
    if (state.window == nullptr || state.offscreen) return;
    SDL_SetWindowFullscreen(state.window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    ReadSize();
}

void Window::StartTyping(const Rect& area) {
    if (state.window == nullptr) return;
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(state.window, &width, &height);
    const Vector2 scale = Vector2(width, height) / Vector2(state.width, state.height);
    const SDL_Rect place{ToInt(area.x * scale.x), height - ToInt((area.y + area.height) * scale.y),
                         ToInt(area.width * scale.x), ToInt(area.height * scale.y)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

void Window::StopTyping() {
    Input::DropComposed();
    if (state.window != nullptr) SDL_StopTextInput();
}

std::string Window::Clipboard() {
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text != nullptr ? text.get() : "";
}

void Window::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

int Window::DisplayRate() {
    SDL_DisplayMode mode{};
    if (!state.waits) return 0;
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(state.window), &mode);
    return mode.refresh_rate;
}

bool Window::PollEvents() {
    if (state.window == nullptr) return true;
    SDL_Event event;
    while (SDL_PollEvent(&event) != 0) Take(event);
    if (state.context == nullptr) RestoreContext();
    return !state.closed;
}

void Window::LoseContext() {
    if (state.window == nullptr || SDL_GL_CreateContext(state.window) == nullptr) return;
    SDL_Event event{};
    event.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&event);
}

void Window::BindTarget() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, state.width, state.height);
    if (std::exchange(state.isDrawn, true)) return;
    // Not before: a phone would have to put it aside for the shadows and images that come first.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Window::Present() {
    if (contextNumber == 0) return;
    BindTarget();
    constexpr std::array<GLenum, 2> kUnseen{GL_DEPTH, GL_STENCIL};
    glInvalidateFramebuffer(GL_FRAMEBUFFER, kUnseen.size(), kUnseen.data());
    SDL_GL_SwapWindow(state.window);
    state.isDrawn = false;
}

std::vector<std::uint8_t> Window::Drawn() {
    if (state.window == nullptr) return {};
    return ReadPixels(state.width, state.height);
}

bool Window::SaveScreenshot(const std::string& path) {
    if (contextNumber == 0) {
        Log::Error("there is no screenshot without a window");
        return false;
    }
    const int width = state.width;
    const int height = state.height;
    const std::vector<std::uint8_t> drawn = Drawn();

    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> screenshot(
        SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24),
        &SDL_FreeSurface);
    if (screenshot != nullptr) {
        const std::uint8_t* from = drawn.data();
        auto* row = static_cast<std::uint8_t*>(screenshot->pixels) +
                    screenshot->pitch * std::ptrdiff_t{height};
        for (int y = 0; y < height; ++y) {  // the lowest row comes first
            row -= screenshot->pitch;
            for (std::uint8_t* to = row; to < row + width * 3; to += 3, from += 4)
                std::copy_n(from, 3, to);
        }
        if (IMG_SavePNG(screenshot.get(), path.c_str()) == 0) return true;
    }
    Log::Error(fmt::format("the screenshot {} cannot be written: {}", path, SDL_GetError()));
    return false;
}

}  // namespace engine
