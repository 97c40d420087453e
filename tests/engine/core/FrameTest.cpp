/*
 * Checks the order of the phases within one frame, the cap on the frame time, and who hears of
 * pause and quit. The marker components, and callbacks in the first test, append words to the
 * shared `Said`, which a test compares with one expected text. `Said` outlives each test, so it is
 * cleared just before the part that counts.
 */
#include "engine/animation/Animator.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"

namespace {

std::string Said;
void Say(const std::string& word) { Said += (Said.empty() ? "" : ", ") + word; }

// `Order` is both the update order and the number in the text, so "update -1" comes from
// `Marker<-1>`.
template <int Order> class Marker : public Component {
public:
    static void Describe(Description<Marker>& d) { d.UpdateOrder(Order); }
    void OnStart() override { Tell("start"); }
    void Update() override { Tell("update"); }
    void OnPause(bool paused) override { Tell(paused ? "away" : "back"); }
    void OnQuit() override { Tell(Application::IsQuitting() ? "quit" : "quit too early"); }
    void OnDestroy() override { Tell("destroy"); }

private:
    void Tell(const std::string& hook) { Say(hook + " " + std::to_string(Order)); }
};
using InputMarker = Marker<-1>;
using PlainMarker = Marker<0>;
using ManagerMarker = Marker<1>;
REGISTER_COMPONENT(InputMarker);
REGISTER_COMPONENT(PlainMarker);
REGISTER_COMPONENT(ManagerMarker);

/// Makes an object after all updates and destroys itself.
class LateMarker : public Component {
public:
    static void Describe(Description<LateMarker>&) {}
    void LateUpdate() override {
        Say("late");
        // The new object still gets its "start 0" in this frame, but no update.
        CreateObject("Born")->AddComponent<PlainMarker>();
        // Takes effect later in the frame: "gone" follows "start 0" of the object made above.
        Destroy(Object());
    }
    void OnDestroy() override { Say("gone"); }
};
REGISTER_COMPONENT(LateMarker);

/// Its base has no `Update` of its own, and is called all the same.
class PoliteMarker : public Component {
public:
    static void Describe(Description<PoliteMarker>&) {}
    void Update() override {
        Component::Update();
        ++updates;
    }
    int updates = 0;
};
REGISTER_COMPONENT(PoliteMarker);

}  // namespace

TEST(Frame, PhasesFollowInTheirOrder) {
    TestEngine engine;
    const std::string folder = Files::PersistentFolder() + "/packaged";
    Files::SetFolders(folder, Files::PersistentFolder());
    Files::Write(folder + "/Animations/Still.json", R"({"clips": {"Still": {"length": 1}}})");
    Files::Write(folder + "/Prefabs/Still.json",
                 R"({"name": "Still", "components": [{"type": "Animator", "File": "Animations/Still"}]})");
    RoutineRunner runner;

    Animator* const animator = Instantiate(LoadTemplate<Animator>("Still"));
    const Subscription entered = animator->OnStateEntered.Subscribe([](StateId) { Say("animator"); });
    CreateObject("Late")->AddComponent<LateMarker>();
    SceneObject* const object = CreateObject("Object");
    // Added against their update order: starts follow the order of adding (1, 0, -1), updates
    // follow `UpdateOrder` (-1, 0, 1).
    object->AddComponent<ManagerMarker>();
    object->AddComponent<PlainMarker>();
    object->AddComponent<InputMarker>();
    // Runs up to `NextFrame` at once, so both of its words fall into the step below.
    runner.StartRoutine([]() -> Routine {
        co_await NextFrame();
        Say("routine");
        co_await EndOfFrame();
        Say("end");
    });
    MoveTo(object, Vec2(1, 1), 1).OnStart([] { Say("tween"); });
    Post([] { Say("inbox"); });

    Said.clear();
    engine.Step();
    EXPECT_EQ(
        Said,
        "inbox, start 1, start 0, start -1, update -1, tween, update 0, update 1, routine, animator, late, start 0, gone, end");
}

TEST(Frame, DeltaIsCappedAtATenthOfASecond) {
    TestEngine engine;
    const double game = Time::Game(), real = Time::Real();
    // Three seconds pass in one frame: real time takes them all, game time only 0.1.
    engine.StepUneven(3);
    EXPECT_NEAR(Time::Game() - game, 0.1, 1e-6);
    EXPECT_NEAR(Time::Real() - real, 3, 1e-6);
}

TEST(Frame, UpdatesGoOnWhenTheEmptyBaseIsCalled) {
    TestEngine engine;
    auto* const polite = CreateObject("Polite")->AddComponent<PoliteMarker>();
    engine.Step(3);
    EXPECT_EQ(polite->updates, 3);
}

// Inactive objects are notified too, unless their `OnCreate` has not run.
TEST(Frame, PauseAndQuitReachWhateverWasCreated) {
    {
        // The inner scope ends the engine before the check, as its teardown brings "quit 0" and
        // "destroy 0".
        TestEngine engine;
        SceneObject* const object = CreateObject("Object");
        object->AddComponent<PlainMarker>();
        object->SetActive(false);
        // Added while the object is inactive, so it is never created and no word with a 1 may
        // appear.
        object->AddComponent<ManagerMarker>();
        Said.clear();
        engine.Pause(true);
        engine.Pause(false);
    }
    EXPECT_EQ(Said, "away 0, back 0, quit 0, destroy 0");
}
