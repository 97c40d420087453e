/*
 * Checks single tweens: when they start and end, which value they write, who wins over a shared
 * value, and what their callbacks may do. The tests make a tween, step the engine by frames of
 * 1/60 s and compare positions or the words that Say() callbacks appended to `said`. Making a
 * tween changes nothing yet; it starts in a later step, so callbacks can still be added and the
 * object moved after the call. Several tests end tweens from inside their own callbacks or while
 * objects are being destroyed, where the order of events matters most.
 */
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"

namespace {

/// Completes its tween while it is destroyed.
class Finisher : public Component {
public:
    static void Describe(Description<Finisher>&) {}
    // In tests that never set `tween` this kills an empty handle, which must do nothing.
    void OnDestroy() override { tween.Kill(KillMode::Complete); }
    Tween tween;
};
REGISTER_COMPONENT(Finisher);

class Tweens : public testing::Test {
protected:
    std::string said;
    TestEngine engine;
    SceneObject* box = CreateObject("Box");

    std::function<void()> Say(std::string word) {
        return [this, word = std::move(word)] { said += word + " "; };
    }
    float X() const { return box->LocalPosition().x; }
    /// Runs that many frames and returns what was recorded in them.
    std::string After(int frames) {
        said.clear();
        engine.Step(frames);
        return said;
    }
};

TEST_F(Tweens, BeginInTheNextPhaseAndArriveOnTime) {
    int updates = 0;
    Tween move = MoveTo(box, {6, 2}, 0.1f).SetEase(Ease::Linear);
    move.OnStart(Say("start"))
        .OnUpdate([&] { ++updates; })
        .OnComplete(Say("one"))
        .OnComplete(Say("two"))
        .OnKill(Say("kill"));
    // Had the start been read when the tween was made, z = 5 would be lost. The move runs from 0
    // to 6 in 6 frames, so the first one gives x = 1.
    box->SetLocalPosition(Vec3(0, 2, 5));  // the start value is read when the tween starts
    EXPECT_EQ(said, "");
    EXPECT_EQ(After(1), "start ");
    EXPECT_NEAR(X(), 1, 1e-5);
    EXPECT_EQ(After(4), "");
    EXPECT_TRUE(move.IsActive());
    EXPECT_EQ(After(1), "one two kill ");
    EXPECT_EQ(box->LocalPosition(), Vec3(6, 2, 5));
    EXPECT_EQ(updates, 6);
    EXPECT_FALSE(move.IsActive());
    // Killing a tween that has ended must not call OnKill a second time.
    move.Kill();
    EXPECT_EQ(After(5), "");
}

TEST_F(Tweens, EachWritesItsOwnValueOnly) {
    struct Case {
        const char* name;
        // A function and not a finished tween, because the loop makes a new box for each row and
        // `box` has to be read after that.
        std::function<Tween()> make;
        const char *half, *end;
    };
    SceneObject* const parent = CreateObject("Parent");
    parent->SetLocalPosition(Vec2(10, 10));
    // The texts are position | scale | rotation after 6 and 12 frames, starting from 1 2 3 | 1 2 |
    // 350. World targets lose the parent's 10, so 13 becomes a local 3. ScaleBy multiplies: 1 2
    // times 3 is 3 6. RotateTo goes 40 degrees forward from 350, through 10 to 30, while RotateBy
    // keeps full turns: 350 - 720 = -370. From() swaps the ends, so x runs from 5 to 1. A negative
    // duration arrives in the first step.
    const Case cases[] = {
        {"MoveTo", [&] { return MoveTo(box, {5, 6}, 0.2f); }, "3 4 3 | 1 2 | 350", "5 6 3 | 1 2 | 350"},
        {"MoveTo with z", [&] { return MoveTo(box, {5, 6, 5}, 0.2f); }, "3 4 4 | 1 2 | 350", "5 6 5 | 1 2 | 350"},
        {"MoveXTo", [&] { return MoveXTo(box, 5, 0.2f); }, "3 2 3 | 1 2 | 350", "5 2 3 | 1 2 | 350"},
        {"MoveBy", [&] { return MoveBy(box, {2, 0}, 0.2f); }, "2 2 3 | 1 2 | 350", "3 2 3 | 1 2 | 350"},
        {"MoveWorldTo", [&] { return MoveWorldTo(box, {13, 12}, 0.2f); }, "2 2 3 | 1 2 | 350", "3 2 3 | 1 2 | 350"},
        {"MoveWorldYTo", [&] { return MoveWorldYTo(box, 14, 0.2f); }, "1 3 3 | 1 2 | 350", "1 4 3 | 1 2 | 350"},
        {"ScaleTo", [&] { return ScaleTo(box, 3, 0.2f); }, "1 2 3 | 2 2.5 | 350", "1 2 3 | 3 3 | 350"},
        {"ScaleYTo", [&] { return ScaleYTo(box, 4, 0.2f); }, "1 2 3 | 1 3 | 350", "1 2 3 | 1 4 | 350"},
        {"ScaleBy", [&] { return ScaleBy(box, 3, 0.2f); }, "1 2 3 | 2 4 | 350", "1 2 3 | 3 6 | 350"},
        {"RotateTo the short way", [&] { return RotateTo(box, 30, 0.2f); }, "1 2 3 | 1 2 | 10", "1 2 3 | 1 2 | 30"},
        {"RotateBy", [&] { return RotateBy(box, -720, 0.2f); }, "1 2 3 | 1 2 | -10", "1 2 3 | 1 2 | -370"},
        {"From", [&] { return MoveXTo(box, 5, 0.2f).From(); }, "3 2 3 | 1 2 | 350", "1 2 3 | 1 2 | 350"},
        {"no time at all", [&] { return MoveXTo(box, 5, -1); }, "5 2 3 | 1 2 | 350", "5 2 3 | 1 2 | 350"},
    };
    const auto picture = [&] {
        const Vec3 p = box->LocalPosition();
        char text[100];
        std::snprintf(text, sizeof text, "%.4g %.4g %.4g | %.4g %.4g | %.4g", p.x, p.y, p.z, box->LocalScale().x,
                      box->LocalScale().y, box->LocalRotation());
        return std::string(text);
    };
    for (const auto& [name, make, half, end] : cases) {
        SCOPED_TRACE(name);
        box = CreateObject("Box", parent);
        box->SetLocalPosition(Vec3(1, 2, 3));
        box->SetLocalScale({1, 2});
        box->SetLocalRotation(350);
        make().SetEase(Ease::Linear);
        engine.Step(6);
        EXPECT_EQ(picture(), half);
        engine.Step(6);
        EXPECT_EQ(picture(), end);
    }
}

// Three tweens write the same x. One that is overruled keeps running unseen and shows again, at
// the place it has reached by then, once the later one is over.
TEST_F(Tweens, TheLatestStartedWinsUntilItEnds) {
    MoveXTo(box, 100, 1).SetEase(Ease::Linear);
    MoveXTo(box, -100, 0.2f).SetDelay(0.5f);
    MoveXTo(box, 0, 0.3f).OnStart(Say("short"));
    // At 0.2 s the long tween alone would give 20. The short one ends at 0.3, so 0.4 s shows the
    // long one at 40. The delayed one rules from 0.5 to 0.7, which covers the check at 0.6, and at
    // 0.8 the long one is back at 80.
    engine.Step(12);
    EXPECT_LT(X(), 5);  // the short one was made last
    engine.Step(12);
    EXPECT_NEAR(X(), 40, 0.01);
    engine.Step(12);
    EXPECT_LT(X(), -50);  // created earlier, but started last
    engine.Step(12);
    EXPECT_NEAR(X(), 80, 0.01);
}

TEST_F(Tweens, EndOnceHoweverTheyEnd) {
    struct Case {
        const char* name;
        std::function<void(Tween&, SceneObject* owner)> end;
        const char* said;
        float x;
    };
    // Ended after 6 of 12 frames, a tween stays at 5 unless it is completed, which takes it to 10.
    // Whatever the way, OnKill comes last and once.
    const Case cases[] = {
        {"by themselves", [&](Tween&, SceneObject*) { engine.Step(10); }, "complete kill ", 10},
        {"killed", [](Tween& t, SceneObject*) { t.Kill(); }, "kill ", 5},
        {"completed", [](Tween& t, SceneObject*) { t.Kill(KillMode::Complete); }, "complete kill ", 10},
        {"with all of the object", [&](Tween&, SceneObject*) { KillTweensOf(box); }, "kill ", 5},
        {"with their owner", [](Tween&, SceneObject* owner) { Destroy(owner); }, "kill ", 5},
        {"with their target", [&](Tween&, SceneObject*) { Destroy(box); }, "kill ", 5},
        {"finished by their dying owner",
         [](Tween& t, SceneObject* owner) {
             // Gives the owner's Finisher the handle, so the tween is completed from OnDestroy
             // before the owner's death can kill it. In the other rows the Finisher holds an empty
             // one.
             owner->GetComponent<Finisher>()->tween = t;
             Destroy(owner);
         },
         "complete kill ", 10},
    };
    for (const auto& [name, end, expected, x] : cases) {
        SCOPED_TRACE(name);
        box = CreateObject("Box");
        SceneObject* const owner = CreateObject("Owner");
        owner->AddComponent<Finisher>();
        float reached = 0;  // the destroyed box is freed later
        Tween move = TweenValue(
                         0.f, 10.f, 0.2f, [&](float value) { reached = value; }, box)
                         .SetEase(Ease::Linear)
                         .SetOwner(owner);
        move.OnComplete(Say("complete")).OnKill(Say("kill"));
        engine.Step(6);
        said.clear();
        end(move, owner);
        engine.Step();
        EXPECT_EQ(said, expected);
        EXPECT_NEAR(reached, x, 1e-4);
        EXPECT_FALSE(move);
        // More than the tween's whole duration, to show that nothing is called or written later.
        engine.Step(20);
        EXPECT_EQ(said, expected);
        EXPECT_NEAR(reached, x, 1e-4);
    }
}

TEST_F(Tweens, OfADeadOwnerFreezeAtOnce) {
    Tween late;
    MoveXTo(box, 10, 1).OnUpdate(Say("moved")).OnKill([&] {
        said += "kill ";
        late = MoveXTo(box, 5, 1).OnKill(Say("late"));  // its target will be gone when it starts
    });
    engine.Step();
    // Ends in its first step and destroys the box in the middle of it. The move made earlier has
    // already said "moved" in that step; the tween made after this one must not call its setter
    // any more, though the box isn't freed yet.
    MoveXTo(CreateObject("Other"), 0, 0).OnComplete([&] { Destroy(box); });
    TweenValue(0.f, 1.f, 1, [this](float) { said += "never "; }, box);
    EXPECT_EQ(After(1), "moved kill ");
    said.clear();
    // The tween made inside OnKill has a dying target but still a valid handle, and ending it must
    // call its OnKill.
    late.Kill(KillMode::Complete);
    EXPECT_EQ(said, "late ");

    // An empty target is no error when the tween is made: the next step drops it with OnKill and
    // without OnComplete.
    MoveTo(Ref<SceneObject>(), {1, 1}, 1).OnComplete(Say("never")).OnKill(Say("none"));
    EXPECT_EQ(After(1), "none ");
}

TEST_F(Tweens, CanStillCallAServiceDestroyedWithTheirOwner) {
    struct Service {
        int locks = 1;
    };
    auto service = std::make_shared<Service>();
    // Holds a raw pointer. OnKill runs in the step after Destroy(), when the test has already
    // given up its own reference, so Retire() has to keep the service alive until then.
    MoveXTo(box, 1, 1).OnKill([&, raw = service.get()] { said += std::to_string(--raw->locks); });
    engine.Step();
    Destroy(box);
    Application::Retire(std::move(service));
    EXPECT_EQ(After(1), "0");
}

TEST_F(Tweens, CallbacksMayDoAnything) {
    // Kills itself, and its handle's last copy goes with the callback.
    auto* const handle = new Tween;
    *handle = MoveXTo(box, 1, 1).OnUpdate(
        [handle, this, word = std::string("a long text that lives in the callback itself")] {
            handle->Kill();
            *handle = {};
            delete handle;
            said += word.substr(0, 6);
        });
    EXPECT_EQ(After(2), "a long");

    // Completing inside the setter ends the step that called it.
    Tween value;
    // The first step calls the setter with a value below 1. Completing from there calls it again
    // with 1, and the kills inside that second call and in OnComplete must change nothing, so that
    // "both" still follows.
    value = TweenValue(
        0.f, 1.f, 1,
        [&](float now) {
            said += now == 1 ? "end " : "set ";
            value.Kill(KillMode::Complete);
        },
        box);
    value.OnUpdate([&] { value.Kill(); })
        .OnComplete(Say("complete"))
        .OnComplete([&] { value.Kill(); })
        .OnComplete(Say("both"))
        .OnKill(Say("kill"));
    EXPECT_EQ(After(3), "set end complete both kill ");

    // Starts over.
    int rounds = 0;
    Tween again = MoveXTo(box, 5, 0.05f).OnStart(Say("start")).OnKill(Say("kill"));
    again.OnComplete([&] {
        said += "round ";
        // Jumping back from OnComplete keeps the tween alive: no OnKill and no second OnStart.
        // Three rounds of 3 frames fit into the 10.
        if (++rounds < 3) again.GoTo(0);
    });
    EXPECT_EQ(After(10), "start round round round kill ");

    // Makes another one and moves that on before it has begun.
    DelayedCall(0, [&] { MoveXTo(box, 8, 0.1f).OnComplete(Say("arrived")).GoTo(0.05f); }, box);
    // One frame for the delayed call, then 3 for the 0.05 s that GoTo() left of the new move.
    EXPECT_EQ(After(4), "arrived ");

    // What fails is logged, and the rest goes on.
    Ref<SceneObject> nobody;
    // 0.02 s takes two frames, so the setter fails twice. The tween still reaches its end, where
    // OnComplete fails once and OnKill runs all the same.
    TweenValue(
        0.f, 1.f, 0.02f, [=](float) { nobody->SetActive(false); }, box)
        .OnComplete([] { throw std::runtime_error("no luck"); })
        .OnKill(Say("kill"));
    EXPECT_EQ(After(3), "kill ");
    EXPECT_EQ(engine.Log(), (std::vector<std::string>{"exception: tween of Box, setter: used an empty reference",
                                                      "exception: tween of Box, setter: used an empty reference",
                                                      "exception: tween of Box, OnComplete: no luck"}));
}

TEST_F(Tweens, PauseJumpAndLoop) {
    Tween move = MoveXTo(box, 10, 0.5f).SetEase(Ease::Linear).SetLoops(4, Loop::Yoyo).OnComplete(Say("complete"));
    EXPECT_FLOAT_EQ(move.Duration(), 2);
    engine.Step(15);
    move.Pause();
    engine.Step(10);
    EXPECT_FALSE(move.IsPlaying());
    EXPECT_NEAR(X(), 5, 1e-4);
    // 0.4 s into the second pass, which runs from 10 back to 0: 10 - 8 = 2.
    move.GoTo(0.9f);  // on the way back
    EXPECT_NEAR(X(), 2, 1e-4);
    move.Resume();
    Time::SetScale(2);
    // At double speed 18 frames add 0.6 s: 0.9 + 0.6 = 1.5, the end of the third pass, at 10. The
    // next 15 add 0.5 and end the fourth at 0.
    engine.Step(18);
    EXPECT_NEAR(X(), 10, 1e-4);
    EXPECT_EQ(After(15), "complete ");
    EXPECT_EQ(X(), 0);

    MoveBy(box, {1, 0}, 0.5f).SetLoops(3, Loop::Incremental);
    MoveXTo(box, 0, 0.1f).SetLoops(Forever).SetDelay(10).OnStart(Say("early"));
    // Still at double speed: 45 frames are 1.5 s, three passes of 0.5 that add 1 each. The delayed
    // tween hasn't started, but it counts as active.
    EXPECT_EQ(After(45), "");
    EXPECT_EQ(X(), 3);
    EXPECT_EQ(ActiveTweenCount(), 1);
}

TEST_F(Tweens, ShakesRepeatAndEndWhereTheyBegan) {
    std::vector<Vec2> first, second;
    for (auto* places : {&first, &second}) {
        // A new engine per round gives both shakes the same starting state, so the places can be
        // compared exactly.
        TestEngine fresh;
        SceneObject* const shaken = CreateObject("Shaken");
        shaken->SetLocalPosition(Vec2(3, 4));
        ShakePosition(shaken, 0.5f, {0.2f, 0.1f}).OnUpdate([=] { places->push_back(shaken->LocalPosition().XY()); });
        fresh.Step(30);
    }
    EXPECT_EQ(first, second);
    ASSERT_EQ(first.size(), 30u);
    EXPECT_EQ(first.back(), Vec2(3, 4));
    float widest = 0;
    for (Vec2 place : first) {
        EXPECT_LE(std::abs(place.x - 3), 0.2f);
        EXPECT_LE(std::abs(place.y - 4), 0.1f);
        widest = std::max(widest, Distance(place, Vec2(3, 4)));
    }
    // Guards against a shake that passes the limits above by hardly moving.
    EXPECT_GT(widest, 0.05f);
}

TEST_F(Tweens, AFadedSubtreeComesBackAsItWasAuthored) {
    auto* const plate = box->AddComponent<SpriteRenderer>();
    auto* const shadow = CreateObject("Shadow", box)->AddComponent<SpriteRenderer>();
    shadow->SetAlpha(0.4f);
    FadeBelowTo(box, 0, 0.1f);
    engine.Step(3);
    // Stops the fade half way. The next one must not take the lowered alphas for the authored
    // ones, or the subtree would come back too faint.
    KillTweensOf(box);
    FadeBelowTo(box, 0, 0.1f);
    engine.Step(6);
    EXPECT_EQ(plate->Alpha() + shadow->Alpha(), 0);
    // The value is a factor on the authored alpha: 0.5 for the plate, 0.5 * 0.4 = 0.2 for the
    // shadow. Both were at 0, so the authored values can't be worked out from the current ones.
    FadeBelowTo(box, 0.5f, 0.1f);
    engine.Step(6);
    EXPECT_EQ(plate->Alpha(), 0.5f);
    EXPECT_EQ(shadow->Alpha(), 0.2f);
    shadow->SetAlpha(0.8f);  // sets a new authored alpha
    FadeBelowTo(box, 1, 0.1f);
    engine.Step(6);
    EXPECT_EQ(plate->Alpha(), 1);
    EXPECT_EQ(shadow->Alpha(), 0.8f);
}

TEST_F(Tweens, ARendererIsATargetOfItsOwn) {
    auto* const sprite = box->AddComponent<SpriteRenderer>();
    auto* const finisher = box->AddComponent<Finisher>();
    const auto start = [&] {
        MoveXTo(box, 1, 1).OnKill(Say("move"));
        // Given a component that is no renderer, FadeTo() still finds the sprite on the same
        // object and counts as a tween of it.
        FadeTo(finisher, 0, 1).OnKill(Say("fade"));
        Sequence(box).Append(ColorTo(box, Color::Clear(), 1).OnKill(Say("colour"))).OnKill(Say("sequence"));
        engine.Step();
        said.clear();
    };
    start();
    // Naming the renderer spares the move. The finisher below stands for the whole object, so the
    // kill also takes both moves, the one left from the first start() and the new one. The
    // sequence itself says nothing when it loses its part.
    KillTweensOf(sprite);
    EXPECT_EQ(said, "fade colour ");
    start();
    KillTweensOf(finisher);
    EXPECT_EQ(said, "move move fade colour ");
}

TEST_F(Tweens, RoutinesWaitForTheirEnd) {
    RoutineRunner runner;
    Tween killed = MoveXTo(box, 1, 10);
    runner.StartRoutine([&]() -> Routine {
        co_await MoveXTo(box, 5, 0.1f);
        said += std::to_string(int(X())) + " ";
        co_await killed;
        said += "killed ";
        // A killed tween and an empty handle both let the routine go on, the empty one without
        // costing another frame.
        co_await Tween();
        said += "none ";
    });
    EXPECT_EQ(After(5), "");
    EXPECT_EQ(After(1), "5 ");
    killed.Kill();
    EXPECT_EQ(After(1), "killed none ");
}

}  // namespace
