/*
 * Checks when coroutine routines go on, end, fail and are killed. Most tests start one on a runner
 * or a component with `Callbacks`, advance the engine frame by frame and compare the text that the
 * routine and its callbacks left in `said`. That text shows the order of events as well as their
 * number. The last test needs no runner and steps a routine by hand.
 */
#include "engine/core/Routine.h"
#include "engine/test/TestEngine.h"

namespace {

class Owner : public Component {
public:
    static void Describe(Description<Owner>&) {}
};
REGISTER_COMPONENT(Owner);

/// Records when it is destroyed.
struct Note {
    // Only a reference, so the text must outlive the routine whose frame holds the note.
    std::string& text;
    std::string word;
    ~Note() { text += word; }
};

class Routines : public testing::Test {
protected:
    TestEngine engine;
    RoutineRunner runner;
    std::string said;
    RoutineOptions Callbacks() {
        return {.onCompleted = [this] { said += "completed "; }, .onKilled = [this] { said += "killed "; }};
    }
};

TEST_F(Routines, WaitsEndWhenTheyShould) {
    runner.StartRoutine(
        [this]() -> Routine {
            said += "a";
            co_await NextFrame();
            said += "b";
            // Takes no frame: "c" comes two steps after "b", which `Frames(2)` alone accounts for.
            co_await Frames(0);
            co_await Frames(2);
            said += "c";
            co_await Seconds(0.1);
            said += "d";
            bool open = false;
            Signal signal;
            // The routine holds a copy of the signal, and setting the copy wakes the wait on the
            // original.
            runner.StartRoutine([signal]() mutable -> Routine {
                co_await Frames(2);
                signal.Set();
            });
            co_await signal;
            said += "e";
            // `std::exchange` returns the old value, so the condition is false when first asked
            // and true the second time.
            co_await Until([&open] { return std::exchange(open, true); });
            said += "f";
        },
        Callbacks());
    EXPECT_EQ(said, "a");
    // Steps needed since the previous text, and the text then. The 6 is the wait of 0.1 seconds.
    const std::pair<int, const char*> after[] = {
        {1, "ab"}, {2, "abc"}, {6, "abcd"}, {3, "abcde"}, {1, "abcdefcompleted "}};
    for (auto [frames, expected] : after) {
        // Stops one step short first, so a wait that ends too early fails as well as one that ends
        // too late.
        engine.Step(frames - 1);
        EXPECT_NE(said, expected);
        engine.Step();
        EXPECT_EQ(said, expected);
    }
}

TEST_F(Routines, AnInnerRoutineGoesOnInTheSameStep) {
    const auto inner = [](std::string& said) -> Routine {
        said += "in ";
        co_await NextFrame();
        said += "out ";
    };
    runner.StartRoutine(
        [this, inner]() -> Routine {
            co_await inner(said);
            said += "outer ";
            // Inner routines that end at once must cost no frame, and must not deepen the stack
            // with each turn.
            for (int i = 0; i < 100000; ++i) co_await [](int) -> Routine { co_return; }(i);
        },
        Callbacks());
    EXPECT_EQ(said, "in ");
    engine.Step();
    EXPECT_EQ(said, "in out outer completed ");
}

TEST_F(Routines, KillingWorksFromAnywhereAndCallsBackOnce) {
    RoutineHandle handle = runner.PrepareRoutine(
        [this]() -> Routine {
            // Its destructor shows when the routine's locals die: here before the killed callback.
            const Note note{said, "locals "};
            co_await Seconds(1);
        },
        Callbacks());
    handle.Start();
    handle.Kill();
    handle.Kill();
    EXPECT_EQ(said, "locals killed ");

    said.clear();
    auto own = std::make_unique<RoutineRunner>();  // torn down by its own routine
    own->StartRoutine(
        [&]() -> Routine {
            const Note note{said, "locals "};
            co_await NextFrame();
            // The callback runs at once, but the frame must survive until the running code reaches
            // its next wait. So "killed" comes first here and "locals" last.
            own.reset();
            said += "still here ";
            // This wait neither starts the inner routine nor returns.
            co_await [](std::string& said) -> Routine {
                said += "never ";
                co_return;
            }(said);
            said += "never ";
        },
        Callbacks());
    engine.Step();
    EXPECT_EQ(said, "killed still here locals ");
}

TEST_F(Routines, AFailedOneIsKilledWithItsOwner) {
    auto own = std::make_unique<RoutineRunner>();
    own->StartRoutine(
        []() -> Routine {
            co_await NextFrame();
            throw std::runtime_error("broken");
        },
        Callbacks());
    engine.Step(2);
    // A failed routine is logged but not yet called back; that happens when its runner goes.
    EXPECT_EQ(said, "");
    EXPECT_EQ(engine.Log().size(), 1u);
    own.reset();
    EXPECT_EQ(said, "killed ");

    const auto make = [](int) -> Routine { co_return; };
    runner.StartRoutine([make, nobody = Ref<SceneObject>()] { return make(nobody->ChildCount()); },
                        Callbacks());  // throws before it returns a routine
    EXPECT_EQ(engine.Log().size(), 2u);
    runner.KillAll();
    EXPECT_EQ(said, "killed killed ");
}

TEST_F(Routines, AWaitMayFailOrKillItsRoutine) {
    runner.StartRoutine(
        []() -> Routine {
            int asked = 0;
            // False at first, then throws. The three steps bring one log entry, so a failed
            // condition is not asked again.
            co_await Until([&] { return ++asked > 1 ? throw std::runtime_error("broken") : false; });
        },
        Callbacks());
    engine.Step(3);
    ASSERT_EQ(engine.Log().size(), 1u) << "told once";
    EXPECT_TRUE(engine.Log()[0].starts_with("exception: routine at RoutineTest.cpp:")) << engine.Log()[0];
    runner.KillAll();
    EXPECT_EQ(said, "killed ");

    said.clear();
    RoutineHandle handle;
    // Prepared first and started later, so that `handle` is already set when the condition kills
    // through it.
    handle = runner.PrepareRoutine(
        [&]() -> Routine {
            // `word` lives in the condition itself and is read after the kill, so the routine's
            // frame must last until the condition returns.
            co_await Until([&, asked = 0, word = std::string("a text that lies in the routine's frame ")]() mutable {
                if (++asked == 1) return false;
                handle.Kill();
                said += word;
                return false;
            });
        },
        Callbacks());
    handle.Start();
    engine.Step(3);
    EXPECT_EQ(said, "killed a text that lies in the routine's frame ");
}

TEST_F(Routines, AComponentsRoutineEndsWhenItsObjectIsInactiveOrDies) {
    auto* const owner = CreateObject("owner")->AddComponent<Owner>();
    RoutineOptions always = Callbacks();
    always.whileInactive = true;
    const auto wait = []() -> Routine { co_await Seconds(100); };
    owner->StartRoutine(wait, Callbacks());
    owner->StartRoutine(wait, always);
    owner->Object()->SetActive(false);
    EXPECT_EQ(said, "killed ");
    // A refused routine still gets its killed callback, at once, along with a log entry.
    owner->StartRoutine(wait, Callbacks());
    EXPECT_EQ(said, "killed killed ") << "refused on an inactive object";
    EXPECT_EQ(engine.Log().size(), 1u);
    // `Destroy` waits for the frame, so the routine that also runs while inactive is killed only
    // in the step below.
    Destroy(owner->Object());
    EXPECT_EQ(said, "killed killed ");
    engine.Step();
    EXPECT_EQ(said, "killed killed killed ");

    said.clear();
    auto* const dead = CreateObject("dead")->AddComponent<Owner>();
    Destroy(dead->Object());
    dead->StartRoutine(
        [this]() -> Routine {
            said += "never ";
            co_return;
        },
        Callbacks());
    EXPECT_EQ(said, "killed ") << "the first one of a dead component is refused too";
}

TEST_F(Routines, ADriverStepsThroughTheWaits) {
    Routine routine = []() -> Routine {
        co_await Seconds(3);
        co_await NextFrame();
    }();
    // `Step` runs the routine to its next wait and returns that wait without waiting itself. It
    // comes back empty when the routine is over, here on the third call.
    auto wait = routine.Step();
    ASSERT_TRUE(wait);
    EXPECT_EQ(wait->GetKind(), Wait::Kind::Seconds);
    EXPECT_EQ(wait->Amount(), 3);
    EXPECT_TRUE(routine.Step());
    EXPECT_FALSE(routine.Step());
    EXPECT_TRUE(routine.IsOver());
}

}  // namespace
