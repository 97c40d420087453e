/*
 * Feeds raw touch, mouse and key events and checks what the game sees in each frame. Events go
 * into InputSystem at any time, and a step of the engine turns them into the state that Input
 * reports. The helpers Feed and Reported translate both sides into short texts, so a case reads as
 * events in and frames out. The rule behind the cases is that a short tap must still show its
 * beginning and its end, in separate frames.
 */
#include "engine/input/InputField.h"
#include "engine/input/InputSystem.h"
#include "engine/test/TestEngine.h"

namespace {

// A letter's index is cast to TouchPhase and back, so the order must match the enumeration.
const std::string phases = "BMSEC";

/// "0B 1M <" : finger 0 began, finger 1 moved, the back key; x keeps the place.
void Feed(const char* events) {
    float x = 0;
    for (const char* c = events; *c; ++c) {
        if (*c == '<') InputSystem::FeedBack();
        if (*c == '!') InputSystem::CancelAll();
        // The phase is the character right after the digit, so a digit must be followed by one of
        // the five letters.
        if (*c >= '0' && *c <= '9') InputSystem::FeedTouch(*c - '0', {++x, 0}, TouchPhase(phases.find(c[1])));
    }
}

std::string Reported() {
    std::string text;
    for (const Touch& touch : Input::Touches())
        text += std::to_string(touch.finger) + phases[size_t(touch.phase)] + " ";
    return text + (Input::IsBackPressed() ? "<" : "");
}

}  // namespace

TEST(Input, NoEventIsLostOrReordered) {
    struct Case {
        const char* arrived;
        std::vector<std::string> reported;
    };  // all in one frame; frame by frame
    // A finger shows one phase per frame, and a later event waits for the next. Moves merge into
    // what follows: after 0B 0M 0M 0E the second frame reports the end. An event behind a waiting
    // one waits too, so in 0B 0E 1B finger 1 begins together with the end of finger 0, not before
    // it.
    const Case cases[] = {
        {"0B", {"0B ", "0S "}},
        {"0B 0E", {"0B ", "0E ", ""}},
        {"0B 0M 0M 0E", {"0B ", "0E ", ""}},
        {"0B 0E 0B 0E", {"0B ", "0E ", "0B ", "0E ", ""}},
        {"0B 0E 1B", {"0B ", "0E 1B ", "1S "}},
        {"0B 1B 1M", {"0B 1B ", "0S 1M "}},
        {"0B !", {"0B ", "0C ", ""}},
        {"0B 0B", {"0B ", "0C ", "0B "}},  // the first end was lost
        {"0M 0E", {""}},                   // began before the game could see it
        {"< < 0B", {"<", "0B <"}},
    };
    for (auto& [arrived, reported] : cases) {
        SCOPED_TRACE(arrived);
        // A new engine for each case keeps fingers still down from reaching the next one.
        TestEngine engine;
        Feed(arrived);
        for (const std::string& expected : reported) {
            engine.Step();
            EXPECT_EQ(Reported(), expected);
        }
    }
}

TEST(Input, TheMouseIsFingerZero) {
    TestEngine engine;
    InputSystem::FeedMouse({5, 6}, false);
    engine.Step();
    EXPECT_EQ(Reported(), "");
    InputSystem::FeedMouse({7, 8}, true);
    // Press and release arrive within one frame but are reported in two, each with its own
    // position.
    InputSystem::FeedMouse({9, 9}, false);
    engine.Step();
    EXPECT_EQ(Reported(), "0B ");
    EXPECT_EQ(Input::Touches()[0].position, Vec2(7, 8));
    engine.Step();
    EXPECT_EQ(Reported(), "0E ");
    EXPECT_EQ(Input::Touches()[0].position, Vec2(9, 9));
    engine.Step();

    InputSystem::FeedMouse({1, 1}, true);
    InputSystem::CancelAll();
    // Three frames let the beginning and the cancellation pass, so that nothing old is left in the
    // final check.
    engine.Step(3);
    InputSystem::FeedMouse({2, 2}, true);  // moved on with its button still down: no new press
    engine.Step();
    EXPECT_EQ(Reported(), "");
}

TEST(Input, EscapeAndTheBackKeyCloseTheKeyboardFirst) {
    TestEngine engine;
    const std::pair<std::function<void()>, Keyboard::Status> keys[] = {
        {[] { InputSystem::FeedKey(InputSystem::Key::Escape); }, Keyboard::Status::Cancelled},
        {InputSystem::FeedBack, Keyboard::Status::LostFocus}};
    for (const auto& [press, status] : keys) {
        Keyboard::Open("");
        // The first press closes the keyboard and is swallowed; the second finds it closed and
        // reaches the game as back. The status still tells how the keyboard was closed.
        for (const char* reported : {"", "<"}) {
            press();
            engine.Step();
            EXPECT_EQ(Reported(), reported);
            EXPECT_EQ(Keyboard::GetStatus(), status);
        }
    }
}
