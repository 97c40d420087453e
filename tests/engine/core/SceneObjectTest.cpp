/*
 * Checks the life of scene objects and components, their transforms and copies, and the handler
 * lists of events. `Probe` writes each hook it receives into the shared `Calls` and can then run a
 * test's own code inside that hook. `Taken` returns the calls as one text and empties the list, so
 * each check sees only what happened since the one before. Destruction is seen in two parts:
 * references go empty at once, while hooks and memory wait for the next `Step`.
 */
#include "engine/core/World.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"

namespace {

std::vector<std::string> Calls;

/// Writes down which hooks run, and can be told to act inside one.
class Probe : public Component {
public:
    static void Describe(Description<Probe>& d) {
        FIELD(other).Optional();
        FIELD(number);
    }
    void OnCreate() override { Say("create"); }
    void OnEnable() override { Say("enable"); }
    void OnDisable() override { Say("disable"); }
    void OnStart() override { Say("start"); }
    void Update() override { Say("update"); }
    void OnDestroy() override { Say("destroy"); }
    void OnQuit() override { Say("quit"); }

    Ref<Probe> other;
    int number = 0;
    // Called with the hook's name after the hook was recorded, so a call appears in `Calls` even
    // when `act` throws.
    std::function<void(const std::string&)> act;

private:
    void Say(const std::string& hook) {
        Calls.push_back(Name() + " " + hook);
        if (act) act(hook);
    }
};
REGISTER_COMPONENT(Probe);

std::string Taken() {
    std::string all;
    // `std::exchange` leaves an empty list behind, so taking the calls also clears them.
    for (const std::string& call : std::exchange(Calls, {})) all += (all.empty() ? "" : ", ") + call;
    return all;
}

TEST(SceneObject, HooksRunInTheirOrder) {
    TestEngine engine;
    // Throws away what the teardown of an earlier test's engine may have recorded.
    Taken();
    SceneObject* const a = CreateObject("a");
    a->AddComponent<Probe>();
    // Adding to an active object creates and enables at once; the start waits for the next step.
    EXPECT_EQ(Taken(), "a create, a enable");
    engine.Step();
    EXPECT_EQ(Taken(), "a start, a update");

    a->SetActive(false);
    EXPECT_EQ(Taken(), "a disable");
    CreateObject("b", a)->AddComponent<Probe>();
    EXPECT_EQ(Taken(), "") << "below an inactive object nothing is created yet";
    a->SetActive(true);
    EXPECT_EQ(Taken(), "a enable, b create, b enable");
    engine.Step();
    // New components start before anything updates, even before the older "a".
    EXPECT_EQ(Taken(), "b start, a update, b update");

    Destroy(a);
    EXPECT_EQ(Taken(), "");
    engine.Step();
    EXPECT_EQ(Taken(), "a disable, a destroy, b disable, b destroy")
        << "parents before children, and no update of the dead";
}

TEST(SceneObject, DestroyNullsRefsAtOnceButKeepsMemoryUntilTheFrameEnds) {
    TestEngine engine;
    SceneObject* const parent = CreateObject("parent");
    SceneObject* const old = CreateObject("x", parent);
    Ref<Probe> probe = old->AddComponent<Probe>();
    const Ref<SceneObject> ref = old;

    Destroy(old);
    // A second call changes nothing, as the counts at the end show.
    Destroy(old);
    EXPECT_FALSE(ref);
    EXPECT_FALSE(probe);
    EXPECT_THROW(probe->number = 1, EmptyReference);
    // The raw pointer still works here because the memory is kept until the step below.
    EXPECT_EQ(old->Name(), "x");
    EXPECT_EQ(parent->Find("x"), nullptr);
    EXPECT_EQ(parent->ChildCount(), 0);
    // The name is free again at once, although the old object still exists.
    SceneObject* const successor = CreateObject("x", parent);
    EXPECT_EQ(parent->Find("x"), successor);
    engine.Step();
    EXPECT_EQ(parent->ChildCount(), 1);
    EXPECT_EQ(World::Get().ObjectCount(), 2);
}

TEST(SceneObject, SiblingIndexCountsOnlyLiveObjects) {
    TestEngine engine;
    SceneObject* const parent = CreateObject("parent");
    for (const char* name : {"a", "b", "c", "d"}) CreateObject(name, parent);
    Destroy(parent->Find("b"));
    // With "b" dead the live order is a, c, d, so index 1 puts "d" between "a" and "c".
    parent->Find("d")->SetSiblingIndex(1);
    EXPECT_EQ(parent->Child(1)->Name(), "d");
    EXPECT_EQ(parent->Find("c")->SiblingIndex(), 2);
    // An index beyond the end means the last place, which gives d, c, a.
    parent->Find("a")->SetSiblingIndex(9);
    engine.Step();
    EXPECT_EQ(parent->Child(0)->Name() + parent->Child(1)->Name() + parent->Child(2)->Name(), "dca");
}

TEST(SceneObject, ANewChildOfADestroyedObjectIsDestroyedToo) {
    TestEngine engine;
    SceneObject* const parent = CreateObject("parent");
    const Ref<Probe> probe = CreateObject("late")->AddComponent<Probe>();
    engine.Step();
    Destroy(parent);
    // The child is marked as destroyed right here, so its reference is empty before any step. Its
    // hooks follow in the step.
    probe->Object()->SetParent(parent);
    EXPECT_FALSE(probe);
    Taken();
    engine.Step(2);
    EXPECT_EQ(Taken(), "late disable, late destroy");
    EXPECT_EQ(World::Get().ObjectCount(), 0);
}

TEST(SceneObject, AChildOfADestroyedObjectCannotBeRescued) {
    TestEngine engine;
    SceneObject* const parent = CreateObject("parent");
    // A raw pointer, because a `Ref` would be empty after `Destroy(parent)` and could not be used
    // to move the child.
    auto* const child = CreateObject("child", parent)->AddComponent<Probe>();
    engine.Step();
    Destroy(parent);
    child->Object()->SetParent(CreateObject("other"));
    Taken();
    engine.Step();
    EXPECT_EQ(Taken(), "child disable, child destroy");
    // Only "other" is left; moving the child below it did not save the child.
    EXPECT_EQ(World::Get().ObjectCount(), 1);
}

TEST(SceneObject, HooksMayDestroyAndMakeAnything) {
    TestEngine engine;
    Taken();
    auto* const a = CreateObject("a")->AddComponent<Probe>();
    SceneObject* const b = CreateObject("b", a->Object());
    b->AddComponent<Probe>();
    // "a" destroys itself in its start, so neither object updates and "b" never starts. The heir
    // is made while "a" is being destroyed: it is created and enabled on the spot, before the
    // hooks of "b", and starts one step later.
    a->act = [&](const std::string& hook) {
        if (hook == "start") Destroy(a->Object());
        if (hook == "destroy") CreateObject("heir")->AddComponent<Probe>();
    };
    engine.Step();
    EXPECT_EQ(
        Taken(),
        "a create, a enable, b create, b enable, a start, a disable, a destroy, heir create, heir enable, b disable, b destroy");
    engine.Step();
    EXPECT_EQ(Taken(), "heir start, heir update");
}

TEST(SceneObject, AnExceptionEndsOnlyTheHookItLeaves) {
    // Declared before the engine, because the teardown still calls `act` of "b", which refers to
    // it.
    int updates = 0;
    TestEngine engine;
    auto* const a = CreateObject("a")->AddComponent<Probe>();
    auto* const b = CreateObject("b")->AddComponent<Probe>();
    a->act = [](const std::string& hook) {
        if (hook == "update") throw std::runtime_error("broken");
    };
    b->act = [&](const std::string& hook) { updates += hook == "update"; };
    engine.Step(2);
    // The throwing "a" comes first in both frames, yet "b" gets both of its updates.
    EXPECT_EQ(updates, 2);
    ASSERT_EQ(engine.Log().size(), 2u);
    EXPECT_EQ(engine.Log()[0], "exception: a Probe::Update: broken");
}

TEST(SceneObject, TransformsFollowTheParents) {
    TestEngine engine;
    SceneObject* const parent = CreateObject("parent");
    SceneObject* const child = CreateObject("child", parent);
    parent->SetLocalPosition({10, 0, 1});
    parent->SetLocalScale({-2, 2});
    child->SetLocalPosition({1, 1, 2});
    // Scale, then add the parent's position: x is 1 * -2 + 10 = 8, y is 1 * 2 + 0 = 2, and z is 2
    // + 1 = 3.
    EXPECT_EQ(child->Position(), Vec3(8, 2, 3));
    parent->SetLocalRotation(90);
    // The scaled offset (-2, 2) turned by 90 degrees is (-2, -2), and the parent's x of 10 makes
    // that (8, -2).
    EXPECT_NEAR(child->Position().x, 8, 1e-5);
    EXPECT_NEAR(child->Position().y, -2, 1e-5);

    child->SetPosition({3, 4});
    EXPECT_NEAR(child->Position().x, 3, 1e-5);
    EXPECT_NEAR(child->Position().y, 4, 1e-5);
    // Leaving the parent keeps the place in the world, so the local position becomes the world
    // position, with z still 3.
    child->SetParent(nullptr);
    EXPECT_NEAR(child->LocalPosition().y, 4, 1e-5);
    EXPECT_EQ(child->LocalPosition().z, 3);

    parent->SetLocalScale(0);
    child->SetParent(parent);
    EXPECT_EQ(child->LocalPosition().XY(), Vec2(0, 0)) << "a flattened parent gives zero, never NaN";
}

TEST(SceneObject, ReferencesInACopyPointIntoTheCopy) {
    TestEngine engine;
    SceneObject* const root = CreateObject("root");
    auto* const outside = CreateObject("outside")->AddComponent<Probe>();
    auto* const a = CreateObject("a", root)->AddComponent<Probe>();
    auto* const b = CreateObject("b", root)->AddComponent<Probe>();
    // One reference within the copied tree and one that leads out of it: the first must move to
    // the copy's own "b", the second must stay on "outside".
    a->other = b;
    b->other = outside;
    b->number = 7;

    SceneObject* const copy = Instantiate(root);
    auto* const a2 = copy->Find("a")->GetComponent<Probe>();
    EXPECT_EQ(a2->other.Get(), copy->Find("b")->GetComponent<Probe>());
    EXPECT_NE(a2->other.Get(), b);
    EXPECT_EQ(a2->other->number, 7);
    EXPECT_EQ(a2->other->other.Get(), outside);

    Instantiate(root, root->Find("a"));  // below what is copied
    ASSERT_TRUE(root->Find("a/root/a"));
    // The copy holds the tree as it was before the copy was added, so it does not contain itself.
    EXPECT_EQ(root->Find("a/root/a")->ChildCount(), 0);
}

TEST(SceneObject, APictureCarriesNoGameComponents) {
    TestEngine engine;
    SceneObject* const root = CreateObject("root");
    SceneObject* const child = CreateObject("child", root);
    child->AddComponent<Probe>();
    child->AddComponent<SpriteRenderer>()->SetOrder(7);
    child->SetLocalPosition({1, 2});
    child->SetActive(false);
    Taken();
    const SceneObject* const picture = ClonePicture(root, nullptr, false);
    // No hook is recorded, since the `Probe` is left out of the picture.
    EXPECT_EQ(Taken(), "");
    EXPECT_FALSE(picture->IsActive());
    ASSERT_EQ(picture->Find("child")->Components().size(), 1u);
    EXPECT_EQ(picture->Find("child")->GetComponent<SpriteRenderer>()->Order(), 7);
    EXPECT_EQ(picture->Find("child")->LocalPosition(), Vec3(1, 2, 0));
    EXPECT_FALSE(picture->Find("child")->IsActive());
}

TEST(Event, HandlersMayChangeTheListWhileItIsCalled) {
    std::string calls;
    // Held by pointer so that a handler can destroy the event while it is being raised.
    auto event = std::make_unique<Event<int>>();
    Subscription late, second, third;
    const Subscription first = event->Subscribe([&](int n) {
        calls += "1:" + std::to_string(n) + " ";
        // Ends a handler that has not had its turn yet, so "3" is missing even from the raise that
        // is running.
        third.End();
        // A handler added during a raise is first called by the next one.
        if (!late) late = event->Subscribe([&](int) { calls += "late "; });
    });
    second = event->Subscribe([&](int) { calls += "2 "; });
    third = event->Subscribe([&](int) { calls += "3 "; });
    const Subscription fourth = event->Subscribe([&](int) { calls += "4 "; });
    event->Raise(5);
    EXPECT_EQ(calls, "1:5 2 4 ");

    calls.clear();
    // Assigning ends the old "2" subscription, and the new handler goes to the end of the list,
    // behind "late".
    second = event->Subscribe([&](int) { event.reset(); });
    const Subscription last = event->Subscribe([&](int) { calls += "after "; });
    event->Raise(6);
    EXPECT_EQ(calls, "1:6 4 late after ") << "a destroyed owner's remaining handlers still run";
}

TEST(Event, CopiedHandlersEndWithTheirSubscriptions) {
    std::string calls;
    auto source = std::make_unique<Event<>>();
    Event<> copy;
    Subscription a = source->Subscribe([&] { calls += "a "; }), b = source->Subscribe([&] { calls += "b "; });
    copy.CopyHandlersFrom(*source);
    // The copied handler still belongs to the original subscription, so ending that silences the
    // copy too.
    a.End();
    copy.Raise();
    EXPECT_EQ(calls, "b ");

    copy.Clear();
    copy.Raise();
    source->Raise();
    EXPECT_EQ(calls, "b b ") << "clearing the copy leaves the original";

    copy.CopyHandlersFrom(*source);
    source = nullptr;
    // The copy keeps the handler alive without its source, which adds the third "b"; after
    // `b.End()` nothing more is added.
    copy.Raise();
    b.End();
    copy.Raise();
    EXPECT_EQ(calls, "b b b ") << "also when the event they came from is gone";
}

TEST(Event, TellsWhereAFailedHandlerWasWritten) {
    TestEngine engine;
    Event<> event;
    const Subscription broken = event.Subscribe([] { throw std::runtime_error("broken"); });
    event.Raise();
    Callback<>([] { throw std::runtime_error("broken"); })();
    // One line from the event and one from the bare callback. Both must contain the function name
    // of this test, so renaming the test means changing the text below.
    ASSERT_EQ(engine.Log().size(), 2u);
    for (const std::string& line : engine.Log())
        EXPECT_NE(line.find("Event_TellsWhereAFailedHandlerWasWritten_Test::TestBody()"), std::string::npos) << line;
}

}  // namespace
