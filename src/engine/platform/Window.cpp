#include "engine/platform/Window.h"

#include <SDL2/SDL.h>

#include <thread>

#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/input/InputField.h"
#include "engine/input/InputSystem.h"
#include "engine/input/Keyboard.h"
#include "engine/platform/VisibleWindow.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/Renderer.h"

namespace {

SDL_Window* Opened = nullptr;
SDL_GLContext Context = nullptr;
bool IsOffscreen = false, IsMinimised = false;
bool IsDisplayMissing = false;
bool IsMouseIgnored = false;        // it was pressed beside the picture
std::vector<SDL_FingerID> Fingers;  // indexed by the game's finger number
int TextInputSession = -1;          // of the keyboard that the input method types for; 0 is none, -1 unknown
SDL_Rect TextInputPlace{};
double LastInputTime = 0;

/// Converts window coordinates to picture pixels, allowing for scaling and letterboxing.
Vec2 ToPicture(float x, float y) {
    int pixelWidth = 0, pixelHeight = 0, width = 1, height = 1;
    SDL_GL_GetDrawableSize(Opened, &pixelWidth, &pixelHeight);
    SDL_GetWindowSize(Opened, &width, &height);
    const Fitted at(Screen::Width(), Screen::Height(), pixelWidth, pixelHeight);
    const Vec2 pixel(x * float(pixelWidth) / float(width), float(pixelHeight) - y * float(pixelHeight) / float(height));
    return (pixel - Vec2(float(at.x), float(at.y))) / at.scale;
}

/// The opposite of `ToPicture`.
SDL_Point ToWindow(Vec2 place) {
    const Vec2 corner = ToPicture(0, 0), step = ToPicture(1, 1) - corner;
    return {int((place.x - corner.x) / step.x), int((place.y - corner.y) / step.y)};
}

/// A press on a bar beside the picture must not reach what waits beyond the screen's edge, such as the next page.
bool IsOnPicture(Vec2 place) {
    return place.x >= 0 && place.y >= 0 && place.x <= float(Screen::Width()) && place.y <= float(Screen::Height());
}

void HandMouse(uint32_t type, int x, int y, bool held) {
    const Vec2 place = ToPicture(float(x), float(y));
    if (type == SDL_MOUSEBUTTONDOWN) IsMouseIgnored = !IsOnPicture(place);
    if (!IsMouseIgnored) InputSystem::FeedMouse(place, held);
}

/// Number 0 is reserved for the mouse.
int NumberOf(SDL_FingerID finger) {
    auto found = std::find(Fingers.begin(), Fingers.end(), finger);
    if (found == Fingers.end()) found = std::find(Fingers.begin(), Fingers.end(), SDL_FingerID(-1));
    if (found == Fingers.end()) found = Fingers.insert(found, finger);
    *found = finger;
    return int(found - Fingers.begin()) + 1;
}

/// The pointer follows it already, so its touches are no taps.
bool IsTouchpad(SDL_TouchID device) {
    const SDL_TouchDeviceType type = SDL_GetTouchDeviceType(device);
    return type == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE || type == SDL_TOUCH_DEVICE_INDIRECT_RELATIVE;
}

void HandFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
    if (IsTouchpad(event.touchId)) return;
    int width = 1, height = 1;
    SDL_GetWindowSize(Opened, &width, &height);
    const Vec2 place = ToPicture(event.x * float(width), event.y * float(height));
    if (phase == TouchPhase::Began && !IsOnPicture(place)) return;
    const int number = NumberOf(event.fingerId);
    InputSystem::FeedTouch(number, place, phase);
    if (phase == TouchPhase::Ended) Fingers[size_t(number) - 1] = -1;
}

void Paste() {
    char* const text = SDL_GetClipboardText();
    if (text) InputSystem::FeedText(text);
    SDL_free(text);
}

void HandKey(const SDL_Keysym& key) {
    if (key.sym == SDLK_v && key.mod & (KMOD_CTRL | KMOD_GUI)) return Paste();
    switch (key.sym) {
        case SDLK_AC_BACK: return InputSystem::FeedBack();
        case SDLK_ESCAPE: return InputSystem::FeedKey(InputSystem::Key::Escape);
        case SDLK_BACKSPACE: return InputSystem::FeedKey(InputSystem::Key::Backspace);
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return InputSystem::FeedKey(InputSystem::Key::Return);
        default: return;
    }
}

/// A system may drop a game's graphics memory while the game is in the background. SDL then makes a new, empty context.
void RestoreGraphics() {
    Context = SDL_GL_GetCurrentContext();
    Renderer::Stop();
    Renderer::Start();
}

void SetMinimised(bool minimised) {
    if (minimised == IsMinimised) return;
    IsMinimised = minimised;
    if (minimised) {
        InputSystem::CancelAll();
        Fingers.clear();
        SDL_EnableScreenSaver();
    } else {
        LastInputTime = Time::Real();
    }
    World::Get().SetPaused(minimised);
}

/// The display stays on while the player thinks about a move, but not for a game that was left open.
void KeepDisplayOn() {
    constexpr double longestThought = 3 * 60;
    if (Time::Real() - LastInputTime < longestThought)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

/// Returns false if the window was closed.
bool Handle(const SDL_Event& event) {
    const bool isInput = event.type >= SDL_KEYDOWN && event.type <= SDL_FINGERMOTION;  // keys, text, mouse, fingers
    if (isInput) LastInputTime = Time::Real();
    switch (event.type) {
        case SDL_QUIT: return false;
        case SDL_APP_WILLENTERBACKGROUND: SetMinimised(true); break;
        case SDL_APP_DIDENTERFOREGROUND: SetMinimised(false); break;
        case SDL_RENDER_DEVICE_RESET: RestoreGraphics(); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) SetMinimised(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) SetMinimised(false);
            break;
        case SDL_MOUSEMOTION:
            HandMouse(event.type, event.motion.x, event.motion.y, (event.motion.state & SDL_BUTTON_LMASK) != 0);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                HandMouse(event.type, event.button.x, event.button.y, event.type == SDL_MOUSEBUTTONDOWN);
            break;
        case SDL_FINGERDOWN: HandFinger(event.tfinger, TouchPhase::Began); break;
        case SDL_FINGERMOTION: HandFinger(event.tfinger, TouchPhase::Moved); break;
        case SDL_FINGERUP: HandFinger(event.tfinger, TouchPhase::Ended); break;
        case SDL_KEYDOWN: HandKey(event.key.keysym); break;
        case SDL_TEXTINPUT: InputSystem::FeedText(event.text.text); break;
        case SDL_TEXTEDITING: InputSystem::FeedComposition(event.edit.text); break;
        case SDL_TEXTEDITING_EXT:  // a long one
            InputSystem::FeedComposition(event.editExt.text);
            SDL_free(event.editExt.text);
            break;
        default: break;
    }
    return true;
}

/// Turns the system's input method on only while the game's keyboard is open, and resets it for each new one.
void FollowKeyboard() {
    const int session = Keyboard::IsVisible() ? KeyboardInput::Session() : 0;
    if (std::exchange(TextInputSession, session) != session) {
        SDL_StopTextInput();
        if (session == 0) return;
        SDL_StartTextInput();
        SDL_PumpEvents();
        SDL_FlushEvents(SDL_TEXTEDITING, SDL_TEXTINPUT);  // the rest of what was composed for the keyboard before
    }
    if (session == 0) return;
    const Rect field = KeyboardInput::Field();
    const SDL_Point from = ToWindow({field.min.x, field.max.y}), to = ToWindow({field.max.x, field.min.y});
    const SDL_Rect place{from.x, from.y, to.x - from.x, to.y - from.y};
    if (SDL_RectEquals(&place, &TextInputPlace)) return;
    TextInputPlace = place;
    SDL_SetTextInputRect(&place);
}

/// Fills in a missing size and its place: all of a display that is held upright, else as large as it allows in the
/// shape of a phone. Returns whether the window fills the display.
bool FitToDisplay(SDL_Rect& window) {
    if (window.w > 0 && window.h > 0) return false;
    SDL_Rect display{0, 0, 1080, 1920};
    if (!IsOffscreen) SDL_GetDisplayUsableBounds(0, &display);
    const bool isUpright = display.h > display.w;
    constexpr int room = 80;  // a window manager moves the window down by the height of its title bar
    window.h = isUpright ? display.h : std::min({1920, display.h - room, display.w * 16 / 9});
    window.w = isUpright ? display.w : window.h * 9 / 16;
    window.x = display.x + (display.w - window.w) / 2;
    window.y = display.y + (display.h - window.h) / 2;
    return isUpright;
}

/// Without a display, SDL reports success too and draws unseen. That is right only for those who name such a driver.
bool StartVideo(bool offscreen) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        EngineLog::Error(std::string("no display: ") + SDL_GetError());
        return false;
    }
    const char* const driver = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    if (offscreen || HasVisibleWindow() || (driver && *driver)) return true;
    EngineLog::Error("there is no display to open a window on. To get a picture without one, add: "
                     "--offscreen --frames 300 --screenshot picture.png");
    return false;
}

}  // namespace

bool Window::Open(const std::string& title, int width, int height, bool offscreen) {
    IsOffscreen = offscreen;
    if (offscreen)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    else
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");  // a resizable window would turn with the phone
    SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    IsDisplayMissing = !StartVideo(offscreen);
    if (IsDisplayMissing) {
        Close();
        return false;
    }
    SDL_Rect place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    const bool fillsDisplay = FitToDisplay(place);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);  // the picture has its own
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    Opened = SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                                  (fillsDisplay ? SDL_WINDOW_MAXIMIZED : 0));
    Context = Opened ? SDL_GL_CreateContext(Opened) : nullptr;
    if (!Context) {
        EngineLog::Error(std::string("no window with OpenGL ES 3: ") + SDL_GetError());
        Close();
        return false;
    }
    SDL_GL_SetSwapInterval(offscreen ? 0 : 1);
    SDL_PumpEvents();  // a window manager may have made room for its borders
    int pixelWidth = place.w, pixelHeight = place.h;
    if (!offscreen) SDL_GL_GetDrawableSize(Opened, &pixelWidth, &pixelHeight);
    Screen::SetSize(pixelWidth, pixelHeight);
    LastInputTime = Time::Real();
    return true;
}

void Window::Close() {
    if (Context) SDL_GL_DeleteContext(Context);
    if (Opened) SDL_DestroyWindow(Opened);
    Context = nullptr;
    Opened = nullptr;
    IsMinimised = IsMouseIgnored = false;
    TextInputSession = -1;
    Fingers.clear();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::HasDisplay() { return !IsDisplayMissing; }
bool Window::IsOpen() { return Opened != nullptr; }

bool Window::PollEvents() {
    FollowKeyboard();
    SDL_Event event;
    // All events that come with the game's return are handled before its next frame.
    while (IsMinimised ? SDL_WaitEvent(&event) : SDL_PollEvent(&event))
        if (!Handle(event)) return false;
    KeepDisplayOn();
    return true;
}

void Window::Present() {
    if (!Opened || IsOffscreen) return;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(Opened, &width, &height);
    Renderer::ShowIn(width, height);
    SDL_GL_SwapWindow(Opened);
    Renderer::UseSpareTime();

    // Limit the frame rate: the display may be faster, or may not block while the window is covered.
    using Clock = std::chrono::steady_clock;
    constexpr auto frame = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1.0 / 60));
    static Clock::time_point due = Clock::now();
    const auto now = Clock::now();
    due = std::max(due + frame, now - frame / 4);  // a late frame is not made up for
    if (due > now + frame / 8) std::this_thread::sleep_until(due);
}

void Screen::FitToWindow() {
    if (!Opened) return;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(Opened, &width, &height);
    // In split screen, an app's half of a phone's display is about square. It isn't a wide window.
    const bool isWide = width * 4 > height * 5, isHardlyVisible = width < 100;
    if (!isWide && !isHardlyVisible) FitTo(width, height);
}
