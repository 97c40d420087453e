/*
 * Plays the part of the system by pushing made-up SDL events and watching what the window code
 * makes of them. An event takes effect in steps: it is pushed, `Window::PollEvents` takes it from
 * the queue, and for touches an engine step follows before `Input` is asked. The queue, the
 * current window and the clipboard belong to the whole process, so tests flush or set what they
 * depend on.
 */
#include <SDL2/SDL.h>

#include <cstdlib>

#include "engine/input/InputField.h"
#include "engine/input/InputSystem.h"
#include "engine/input/Keyboard.h"
#include "engine/platform/VisibleWindow.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Stage.h"
#include "engine/test/TestEngine.h"

namespace {

// The position is in pixels of the window, counted from its upper left corner.
SDL_Event Mouse(uint32_t type, int x, int y) {
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
    return event;
}

// Here the position is a fraction of the window's width and height, from 0 to 1.
SDL_Event Finger(uint32_t type, SDL_FingerID finger, float x, float y) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    event.tfinger.y = y;
    return event;
}

SDL_Event WindowChange(uint8_t change) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = change;
    return event;
}

// Collects the calls in the order they come, so a test can compare the whole sequence and empty it
// again.
std::string Pauses;

class PauseListener : public Component {
public:
    static void Describe(Description<PauseListener>&) {}
    void OnPause(bool paused) override { Pauses += paused ? "away " : "back "; }
};
REGISTER_COMPONENT(PauseListener);

}  // namespace

// The window is twice as wide as the picture: a quarter on each side is a bar.
TEST(Window, HandsTouchesOverInPixelsOfThePicture) {
    TestEngine engine({.graphics = true, .width = 100, .height = 200});
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 200, 200);
    // Drops what opening and resizing the window left in the queue, so the next poll sees only the
    // events of the test.
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);

    SDL_Event press = Mouse(SDL_MOUSEBUTTONDOWN, 60, 50);
    SDL_PushEvent(&press);
    ASSERT_TRUE(Window::PollEvents());
    engine.Step();
    ASSERT_EQ(Input::Touches().size(), 1u);
    // The bars are 50 pixels wide, so x is 60 - 50 = 10. The picture's y grows upwards, so y is
    // 200 - 50 = 150.
    EXPECT_EQ(Input::Touches()[0].position, Vec2(10, 150));
    SDL_Event release = Mouse(SDL_MOUSEBUTTONUP, 60, 50);
    SDL_PushEvent(&release);
    ASSERT_TRUE(Window::PollEvents());
    // The released touch has to be gone after these steps, because exactly two are expected below.
    engine.Step(2);

    // Two fingers keep their numbers, whatever ids the system gives them.
    SDL_Event first = Finger(SDL_FINGERDOWN, 7'000'000'001, 0.5f, 0.5f),
              second = Finger(SDL_FINGERDOWN, 7'000'000'002, 0.75f, 1);
    // Both ids are too large for 32 bits.
    SDL_PushEvent(&first);
    SDL_PushEvent(&second);
    ASSERT_TRUE(Window::PollEvents());
    engine.Step();
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[0].position, Vec2(50, 100));
    // 0.75 * 200 - 50 = 100 is the right edge of the picture, which still counts as part of it,
    // and a y of 1 is the bottom.
    EXPECT_EQ(Input::Touches()[1].position, Vec2(100, 0));
    EXPECT_NE(Input::Touches()[0].finger, Input::Touches()[1].finger);
}

// A phone may be folded, or a window resized, while a scene is shown.
TEST(Window, GivesItsShapeToTheNextScene) {
    TestEngine engine({.graphics = true, .width = 450, .height = 1150});
    struct Case {
        int windowWidth, windowHeight, width, height;
    };
    // The cases run in order on the same engine. In the first two the window is wide and the
    // picture gets three quarters of its height as width: 810 of 1080 and 375 of 500.
    const Case cases[] = {{900, 1080, 810, 1080},    // unfolded
                          {540, 500, 375, 500},      // shares the display with another app
                          {450, 1150, 450, 1150},    // folded again
                          {1920, 1080, 450, 1150}};  // on a desktop, the picture keeps its shape
    for (const Case& window : cases) {
        SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), window.windowWidth, window.windowHeight);
        Screen::FitToWindow();
        EXPECT_EQ(std::pair(Screen::Width(), Screen::Height()), std::pair(window.width, window.height))
            << window.windowWidth << " x " << window.windowHeight;
    }
}

TEST(Window, IgnoresPressesBesideThePicture) {
    TestEngine engine({.graphics = true, .width = 100, .height = 200});
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 200, 200);
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    const auto countTouches = [&engine](SDL_Event event) {
        // SDL copies the event into its queue, so a local one is enough.
        SDL_PushEvent(&event);
        EXPECT_TRUE(Window::PollEvents());
        engine.Step();
        return Input::Touches().size();
    };
    SDL_Event drag{};
    drag.type = SDL_MOUSEMOTION;
    // Without the held button this would be plain hovering and not a drag.
    drag.motion.state = SDL_BUTTON_LMASK;
    drag.motion.x = drag.motion.y = 100;
    // The picture spans 50 to 150, so 180 is on the right bar. What begins there stays ignored
    // until it is released, even after moving onto the picture.
    EXPECT_EQ(countTouches(Mouse(SDL_MOUSEBUTTONDOWN, 180, 100)), 0u);
    EXPECT_EQ(countTouches(drag), 0u);  // onto the picture
    EXPECT_EQ(countTouches(Mouse(SDL_MOUSEBUTTONUP, 100, 100)), 0u);
    // 0.1 * 200 = 20 is on the left bar.
    EXPECT_EQ(countTouches(Finger(SDL_FINGERDOWN, 1, 0.1f, 0.5f)), 0u);
    EXPECT_EQ(countTouches(Finger(SDL_FINGERMOTION, 1, 0.5f, 0.5f)), 0u);
    EXPECT_EQ(countTouches(Finger(SDL_FINGERUP, 1, 0.5f, 0.5f)), 0u);

    // Shows that the ignored presses left nothing behind. The button stays down, which is why the
    // finger below is the second touch.
    EXPECT_EQ(countTouches(Mouse(SDL_MOUSEBUTTONDOWN, 100, 100)), 1u);
    EXPECT_EQ(countTouches(Finger(SDL_FINGERDOWN, 2, 0.5f, 0.5f)), 2u);
}

TEST(Window, HaltsTheGameWhileMinimised) {
    TestEngine engine({.graphics = true, .width = 100, .height = 200});
    CreateObject("Listener")->AddComponent<PauseListener>();
    SDL_Event away = WindowChange(SDL_WINDOWEVENT_MINIMIZED), back = WindowChange(SDL_WINDOWEVENT_RESTORED), closed{};
    closed.type = SDL_QUIT;
    // Both are queued before the poll, so a single call has to handle leaving and coming back.
    for (SDL_Event* event : {&away, &back}) SDL_PushEvent(event);
    EXPECT_TRUE(Window::PollEvents());
    // Emptied in the same step, so that the second half of the test starts anew.
    EXPECT_EQ(std::exchange(Pauses, ""), "away back ");
    for (SDL_Event* event : {&away, &closed}) SDL_PushEvent(event);
    EXPECT_FALSE(Window::PollEvents());  // closed while nothing is shown
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

// Players put the phone down in the middle of a game.
TEST(Window, LetsTheDisplayTurnOffThreeMinutesAfterTheLastTouch) {
    TestEngine engine({.graphics = true, .width = 100, .height = 200});
    const auto isOnAfter = [&engine](float seconds) {
        engine.StepUneven(seconds);
        EXPECT_TRUE(Window::PollEvents());
        // SDL's screen saver being disabled means that the display is kept on.
        return !SDL_IsScreenSaverEnabled();
    };
    EXPECT_TRUE(isOnAfter(179));
    // 179 + 2 = 181 seconds, just past the three minutes of 180.
    EXPECT_FALSE(isOnAfter(2));
    for (SDL_Event input : {Finger(SDL_FINGERDOWN, 1, 0.5f, 0.5f), Mouse(SDL_MOUSEBUTTONDOWN, 50, 50),
                            WindowChange(SDL_WINDOWEVENT_MINIMIZED)}) {
        SDL_PushEvent(&input);
        // Ends the minimised state of the third case and follows the other two as well.
        SDL_Event back = WindowChange(SDL_WINDOWEVENT_RESTORED);
        SDL_PushEvent(&back);
        // Each round begins with the display allowed to turn off, so the input alone must bring it
        // back at once and start the three minutes again.
        EXPECT_TRUE(isOnAfter(0));
        EXPECT_TRUE(isOnAfter(179));
        EXPECT_FALSE(isOnAfter(2));
    }
}

// Phones may take the graphics memory of a game that is in the background. SDL makes a new context and says so after
// the event of the return.
TEST(Window, DrawsTheSamePictureAfterItsGraphicsMemoryIsLost) {
    Stage stage;
    stage.Add("Quarters", {});
    // With a second shader in the scene, more than the usual one has to be made anew.
    stage.Add("Square", {0, 2})->OwnMaterial().SetShader("Grayscale");
    stage.Shoot();
    ASSERT_EQ(stage.At({-0.25f, 0.25f}), "red");

    SDL_Event events[] = {WindowChange(SDL_WINDOWEVENT_MINIMIZED), WindowChange(SDL_WINDOWEVENT_RESTORED), {}};
    events[2].type = SDL_RENDER_DEVICE_RESET;
    for (SDL_Event& event : events) SDL_PushEvent(&event);
    // Fetched while the old context is still current, since the new one is made for the same
    // window.
    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    // The context's textures, shaders and buffers go with it, as when a phone takes the memory
    // back.
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    ASSERT_TRUE(SDL_GL_CreateContext(window));
    // The events are handled only once the new context is current, so what is rebuilt on their
    // account ends up in it.
    ASSERT_TRUE(Window::PollEvents());
    stage.Shoot();
    EXPECT_EQ(stage.At({-0.25f, 0.25f}), "red");
    EXPECT_EQ(stage.At({0, 2}), "white");
}

TEST(Window, PastesTheClipboardIntoTheOpenKeyboard) {
    TestEngine engine({.graphics = true, .width = 100, .height = 200});
    ASSERT_EQ(SDL_SetClipboardText("çay\n"), 0);
    Keyboard::Open("a ");
    // The key alone must not paste, only together with Ctrl. Both presses are polled at once, and
    // the text may appear a single time, without its line break.
    for (const uint16_t modifiers : {KMOD_NONE, KMOD_LCTRL}) {
        SDL_Event key{};
        key.type = SDL_KEYDOWN;
        key.key.keysym.sym = SDLK_v;
        key.key.keysym.mod = modifiers;
        SDL_PushEvent(&key);
    }
    ASSERT_TRUE(Window::PollEvents());
    EXPECT_EQ(Keyboard::GetText(), "a çay");
}

TEST(Window, HandsComposedTextToTheOpenKeyboardOnly) {
    TestEngine engine({.graphics = true, .width = 100, .height = 200});
    const auto poll = [](uint32_t type, const char* text) {
        SDL_Event event{};
        event.type = type;
        // The extended event points to a string that its receiver frees with `SDL_free`, so it has
        // to come from SDL's allocator. The other two kinds hold the text in a small array of
        // their own, at the same place in the event.
        if (type == SDL_TEXTEDITING_EXT)
            event.editExt.text = SDL_strdup(text);
        else
            SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
        return Window::PollEvents();
    };
    Keyboard::Open("");
    Window::PollEvents();
    EXPECT_TRUE(SDL_IsTextInputActive());
    poll(SDL_TEXTEDITING, "하");
    EXPECT_EQ(KeyboardInput::Composition(), "하");
    const std::string longText = "ながいながいながいながいながいながいながい";
    // Each character takes three bytes, which makes the text longer than the 31 bytes the plain
    // event can hold.
    poll(SDL_TEXTEDITING_EXT, longText.c_str());
    EXPECT_EQ(KeyboardInput::Composition(), longText);

    // The input method may hand in its rest only when the next keyboard is open.
    Keyboard::Close();
    Window::PollEvents();
    EXPECT_FALSE(SDL_IsTextInputActive());
    Keyboard::Open("");
    poll(SDL_TEXTINPUT, "하");
    EXPECT_EQ(Keyboard::GetText(), "");
    // The same text is accepted one poll later, so it is the moment that decides and not the
    // content.
    poll(SDL_TEXTINPUT, "하");
    EXPECT_EQ(Keyboard::GetText(), "하");
}

// Without a display, SDL draws unseen and reports success.
TEST(Window, OpensUnseenOnlyOnRequest) {
    TestEngine engine;
    unsetenv("DISPLAY");
    setenv("SDL_VIDEODRIVER", "", true);
    // Opening has to succeed exactly where a window can be seen, so this holds on machines with
    // and without a display.
    EXPECT_EQ(Window::Open("Test", 100, 200, false), HasVisibleWindow());
    Window::Close();
    // Naming the driver is the request: the same call must now succeed although nothing is shown.
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    EXPECT_TRUE(Window::Open("Test", 100, 200, false));
    Window::Close();
}
