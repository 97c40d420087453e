/*
 * Runs a scene under random operations for 20 seeds and checks that hooks keep their order and
 * that nothing is left at the end. The test calls `Chaos::Act` a few times before each step;
 * hooks, tweens, routines and event handlers call `Strike`, which may call `Act` again in the
 * middle of whatever is running. `Now` leads all of them to the current `Chaos`, so it must be set
 * before the engine starts and the object must outlive the engine.
 */
#include <random>

#include "engine/core/World.h"
#include "engine/test/TestEngine.h"

// Hooks and callbacks apply random operations to random objects, so that the sanitizers find unforeseen cases.

namespace {

/// Performs a random operation with the given probability. Every hook and callback below calls it.
void Strike(int percent);

/// Checks the order of its own hooks.
class Restless : public Component {
public:
    static void Describe(Description<Restless>& d) { FIELD(other).Optional(); }
    // Whatever was created must have been destroyed properly, and what was never created must not
    // hear `OnDestroy`.
    ~Restless() override { EXPECT_EQ(_isCreated, _isDestroyed); }

    void OnCreate() override { Pass(!_isCreated, _isCreated, true); }
    void OnEnable() override { Pass(_isCreated && !_isOn, _isOn, true); }
    void OnStart() override { Pass(_isOn && !_isStarted, _isStarted, true); }
    void OnDisable() override { Pass(_isOn, _isOn, false); }
    void OnDestroy() override { Pass(_isCreated && !_isOn && !_isDestroyed, _isDestroyed, true); }
    void Update() override {
        EXPECT_TRUE(_isStarted && IsActiveAndEnabled());
        Strike(5);
    }

    Ref<Restless> other;
    Event<> event;
    Subscription subscription;

private:
    // The flag changes before `Strike`, because the strike may run further hooks of this same
    // component. An `OnEnable` whose strike disables the object leads to `OnDisable`, which
    // expects `_isOn` to be true already.
    void Pass(bool isInOrder, bool& flag, bool now) {
        EXPECT_TRUE(isInOrder);
        flag = now;
        Strike(20);
    }
    bool _isCreated = false, _isOn = false, _isStarted = false, _isDestroyed = false;
};
REGISTER_COMPONENT(Restless);

class Chaos {
public:
    explicit Chaos(unsigned seed) : _random(seed) {}
    // Gives 0 to `limit - 1`; `limit` must be above 0.
    int Below(int limit) { return int(_random() % unsigned(limit)); }
    void Act();

    bool isOver = false;
    int depth = 0;

private:
    // References to dead objects stay in the list and come out null, so it tries ten times and
    // then makes a new object. It therefore never returns null.
    SceneObject* Any() {
        for (int i = 0; i < 10 && !_objects.empty(); ++i)
            if (SceneObject* const object = _objects[size_t(Below(int(_objects.size())))].Get()) return object;
        return Keep(CreateObject("Object"));
    }
    Restless* AnyRestless() {
        SceneObject* const object = Any();
        Restless* const known = object->GetComponent<Restless>();
        return known ? known : object->AddComponent<Restless>();
    }
    SceneObject* Keep(SceneObject* object) {
        _objects.push_back(object);
        return object;
    }
    // The counter is shared, so copies of the callback count together and a second call through
    // any of them fails the test.
    static std::function<void()> Once() {
        return [count = std::make_shared<int>(0)] {
            EXPECT_EQ(++*count, 1);
            Strike(20);
        };
    }

    Tween AnyTween() {
        const float seconds = float(Below(8)) * 0.02f;
        Tween tween = Below(2) ? MoveXTo(Any(), 1, seconds)
                               : TweenValue(0.f, 1.f, seconds, [](float) { Strike(5); }, AnyRestless());
        return tween.SetDelay(float(Below(3)) * 0.02f).OnComplete([] { Strike(20); }).OnKill(Once());
    }
    // With 4 steps it waits a frame, then runs `Wander(2)` inside itself (an `Until`, then a
    // frame), and then does its own steps 2 and 1 the same way.
    static Routine Wander(int steps) {
        for (; steps > 0; --steps) {
            Strike(20);
            if (steps % 3 == 0)
                co_await Wander(steps - 1);
            else if (steps % 3 == 1)
                co_await NextFrame();
            else
                co_await Until([count = std::make_shared<int>(0)] {
                    Strike(5);
                    return ++*count > 2;
                });
        }
    }
    RoutineOptions Ending() {
        // One counter serves both callbacks: a routine that is completed and then also killed
        // fails the test.
        const auto once = Once();
        return {.onCompleted = once, .onKilled = once, .whileInactive = Below(2) == 0};
    }

    std::mt19937 _random;
    std::vector<Ref<SceneObject>> _objects;
    std::vector<RoutineHandle> _routines;
    std::vector<Tween> _tweens;
};
Chaos* Now = nullptr;

void Strike(int percent) {
    // `isOver` comes first so that teardown hooks change nothing more. A strike of 20 passes for
    // the numbers 0 to 19, and at most six strikes lie within each other.
    if (Now->isOver || Now->depth > 5 || Now->Below(100) >= percent) return;
    ++Now->depth;
    Now->Act();
    --Now->depth;
}

void Chaos::Act() {
    // Copies can take whole trees along, so above 200 objects it does nothing but destroy.
    if (World::Get().ObjectCount() > 200) return Destroy(Any());
    switch (Below(20)) {
        case 0: Keep(CreateObject("Object", Below(3) ? Any() : nullptr))->AddComponent<Restless>(); break;
        case 1: Destroy(Any(), float(Below(3)) * 0.02f); break;
        case 2: DestroyNow(Any()); break;
        case 3: Below(2) ? Destroy(AnyRestless()) : DestroyNow(AnyRestless()); break;
        case 4: Any()->SetActive(Below(2)); break;
        case 5: AnyRestless()->SetEnabled(Below(2)); break;
        // Both objects are drawn independently, so the new parent may be the object itself or one
        // below it.
        case 6: Any()->SetParent(Below(3) ? Any() : nullptr); break;
        case 7: Keep(Instantiate(Any(), Below(2) ? Any() : nullptr)); break;
        case 8: AnyRestless()->other = AnyRestless(); break;
        case 9: AnyRestless()->subscription = AnyRestless()->event.Subscribe([] { Strike(30); }); break;
        case 10: AnyRestless()->event.Raise(); break;
        case 11: AnyRestless()->event.Clear(); break;
        case 12:
        case 13:
            _routines.push_back(AnyRestless()->StartRoutine([steps = Below(5)] { return Wander(steps); }, Ending()));
            break;
        case 14:
            if (!_routines.empty()) _routines[size_t(Below(int(_routines.size())))].Kill();
            break;
        case 15:
        case 16: _tweens.push_back(AnyTween()); break;
        case 17:
            // Kills through a temporary handle outside `_tweens`, whose storage may move when a
            // kill callback strikes and adds a tween.
            if (!_tweens.empty()) Tween(_tweens[size_t(Below(int(_tweens.size())))]).Kill(KillMode(Below(2)));
            break;
        case 18:
            _tweens.push_back(Sequence(Any())
                                  .Append(AnyTween())
                                  .Join(AnyTween())
                                  .AppendCallback([] { Strike(30); })
                                  .Append(AnyTween()));
            break;
        case 19: KillTweensOf(Any(), KillMode(Below(2))); break;
    }
}

TEST(RandomScene, KeepsItsOrderAndLeavesNothingBehind) {
    // Stops after the first failing seed, which the trace then names.
    for (unsigned seed = 0; seed < 20 && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Chaos chaos(seed);
        Now = &chaos;
        {
            TestEngine engine;
            for (int frame = 0; frame < 100; ++frame) {
                for (int i = chaos.Below(5); i > 0; --i) chaos.Act();
                engine.Step();
            }
            // Set while the engine still lives, so that its teardown runs the hooks without new
            // operations.
            chaos.isOver = true;
        }
        EXPECT_EQ(
            World::Get().ObjectCount() + World::Get().ComponentCount() + ActiveTweenCount() + ActiveRoutineCount(), 0);
    }
}

}  // namespace
