/*
 * Tests the animator by playing small JSON clips on an object for a counted number of frames and
 * comparing what they did to it. The fixture writes the animator file and a prefab that refers to
 * it, instantiates the prefab and keeps pointers to its icon and actor. Clip events call the
 * actor, which adds them to one shared text. A normal frame lasts 1/60 s, and the first frame
 * after a request shows the start of the state, so n frames show the time (n - 1)/60 s.
 */
#include "engine/animation/Animator.h"
#include "engine/platform/Files.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"
#include "engine/text/Text.h"

namespace {

/// Records clip events.
class Actor : public Component {
public:
    // Makes the field and the methods known by name: a track writes to Actor.Mood, and an event
    // calls a method such as OnHit.
    static void Describe(Description<Actor>& d) {
        FIELD(mood);
        METHOD(OnHit);
        METHOD(OnDone);
        METHOD(OnText);
    }
    void OnHit(int by) { said += std::to_string(by) + " "; }
    void OnDone() {
        said += "done ";
        if (onDone) onDone();
    }
    void OnText(const std::string&) {}
    void OnFieldsChanged() override { ++changes; }
    int mood = 0;
    int changes = 0;
    std::function<void()> onDone;
    // Static, so the record outlives the actors that wrote it and mixes their events when several
    // run.
    static inline std::string said;
};
REGISTER_COMPONENT(Actor);

class Animators : public testing::Test {
protected:
    Animators() {
        Files::SetFolders(folder, Files::PersistentFolder());
        Actor::said.clear();
    }

    /// An object with a child "Icon", an actor and an animator that plays this file.
    Animator* Make(const std::string& json) {
        const std::string name = "Clip" + std::to_string(++files);
        Files::Write(folder + "/Animations/" + name + ".json", json);
        Files::Write(
            folder + "/Prefabs/" + name + ".json",
            R"({"name": "Root", "components": [{"type": "Actor"}, {"type": "Animator", "File": "Animations/)" + name +
                R"("}], "children": [{"name": "Icon", "components": [{"type": "SpriteRenderer"}, {"type": "Text", "Text": "Hi"}]}]})");
        Animator* const animator = Instantiate(LoadTemplate<Animator>(name));
        icon = animator->Object()->Find("Icon");
        actor = animator->GetComponent<Actor>();
        return animator;
    }
    float IconX() const { return icon->LocalPosition().x; }
    std::string After(int frames) {
        Actor::said.clear();
        engine.Step(frames);
        return Actor::said;
    }

    // Declared before folder, so the engine exists when folder asks Files for the persistent path.
    TestEngine engine;
    const std::string folder = Files::PersistentFolder() + "/packaged";
    int files = 0;
    SceneObject* icon = nullptr;
    Actor* actor = nullptr;
};

// Fast plays the clip of Walk at double speed, so its 0.5 s take 0.25 s. Only Walk has a
// transition back to Idle; Fast stays at its end.
const char* const Walk = R"({
    "clips": {
        "Idle": { "length": 1, "loop": true, "tracks": { "Icon:Object.scale": [[0, 1], [1, 2]] } },
        "Walk": { "length": 0.5, "tracks": { "Icon:Object.x": [[0, 0], [0.5, 10]] }, "events": [[0, "OnHit", 1], [0.25, "OnHit", 2], [0.5, "OnDone"]] } },
    "layers": [{ "default": "Idle", "states": { "Idle": "Idle", "Walk": "Walk", "Fast": { "clip": "Walk", "speed": 2 } },
                 "transitions": [{ "from": "Walk", "to": "Idle", "atEnd": true }] }] })";

TEST_F(Animators, PlayStatesAndReturn) {
    Animator* const animator = Make(Walk);
    std::string entered;
    const Subscription entering = animator->OnStateEntered.Subscribe([&](StateId id) {
        entered += id == "Walk" ? "Walk " : id == "Idle" ? "Idle " : "? ";
    });
    icon->SetLocalPosition(Vec2(3, 4));
    // The first frame shows time 0 and the other 30 add 0.5 s, which is half of the way from scale
    // 1 to 2.
    engine.Step(31);
    EXPECT_NEAR(icon->LocalScale().x, 1.5f, 1e-4);
    EXPECT_EQ(icon->LocalPosition().XY(), Vec2(3, 4));  // no track animates it
    // This tween and the track of Walk both set x. The track wins while Walk plays, and the tween
    // has x back afterwards.
    MoveXTo(icon, 100, 1);

    animator->Play("Walk");
    EXPECT_TRUE(animator->Current().Is("Idle"));  // until the next evaluation
    EXPECT_EQ(After(1), "1 ");
    EXPECT_TRUE(animator->Current().Is("Walk"));
    EXPECT_EQ(icon->LocalPosition().XY(), Vec2(0, 4));
    animator->Play("Walk");  // goes on
    // 15 frames lead from 0 to 0.25 s, where the second event lies and x is 5. A restart would
    // have brought the first event again.
    EXPECT_EQ(After(15), "2 ");
    EXPECT_NEAR(IconX(), 5, 1e-4);
    EXPECT_EQ(After(14), "");
    EXPECT_EQ(After(1), "done ");
    EXPECT_TRUE(animator->Current().Is("Idle"));
    engine.Step(45);
    EXPECT_NEAR(animator->Current().normalizedTime, 0.75f, 1e-4);
    // In a loop the normalized time is not wrapped: 90 frames of a 1 s clip give 1.5.
    engine.Step(45);
    EXPECT_NEAR(animator->Current().normalizedTime, 1.5f, 1e-4);
    EXPECT_EQ(entered, "Idle Walk Idle ");
    EXPECT_GT(IconX(), 10);  // the tween controls it again

    animator->PlayAt("Fast", 0.5f);
    animator->Advance(0);  // shows in this frame
    EXPECT_NEAR(IconX(), 5, 1e-4);
    // Halving cancels the double speed of Fast, so the remaining 0.25 s take 15 frames. The other
    // 16 bring no second OnDone, and the normalized time stays at 1.
    animator->SetSpeed(0.5f);
    EXPECT_EQ(After(31), "done ");
    EXPECT_EQ(IconX(), 10);
    EXPECT_EQ(animator->Current().normalizedTime, 1);
    animator->PlayAt("Walk", 0);
    // Stop halts the time but does not drop the request: x goes from 10 to the first key of Walk
    // and stays there.
    animator->Stop();
    engine.Step(20);
    EXPECT_EQ(IconX(), 0);
    EXPECT_EQ(animator->ClipLength("Walk"), 0.5f);
    EXPECT_FALSE(animator->HasState("Run"));
}

// Frames of 0.07 and 0.1 s are longer than a pass of Loop, so one frame may have to bring events
// of several passes. The file lists them out of order; they come by time, and the event at the end
// of a pass precedes the one at the start of the next.
TEST_F(Animators, EventsComeOncePerPassInOrder) {
    for (const float frame : {1 / 60.f, 0.07f, 0.1f}) {
        SCOPED_TRACE(frame);
        Animator* const animator = Make(R"({ "clips": {
            "Loop": { "length": 0.05, "loop": true, "events": [[0.05, "OnHit", 3], [0, "OnHit", 1], [0.02, "OnHit", 2]] },
            "Once": { "length": 0.03, "events": [[0.01, "OnHit", 8], [0.03, "OnHit", 9]] } },
            "parameters": { "Laps": 0 },
            "layers": [{ "default": "Once", "states": { "Once": "Once", "Loop": "Loop" }, "transitions": [{ "from": "Once", "to": "Loop", "atEnd": true }] }] })");
        Actor::said.clear();
        for (int i = 0; i < 200 && animator->Current().normalizedTime < 4; ++i) engine.StepUneven(frame);
        // The last frame can reach into the fifth pass, so more events may follow.
        EXPECT_TRUE(Actor::said.starts_with("8 9 1 2 3 1 2 3 1 2 3 1 2 3 ")) << Actor::said;
        // Its events would otherwise mix with those of the next animator in the shared text.
        Destroy(animator->Object());
    }
    // Handlers may end the animator.
    Animator* const animator = Make(R"({"clips": {"A": {"events": [[0.01, "OnDone"], [0.02, "OnHit", 2]]}}})");
    // Both events lie in the one frame of 0.1 s. The first switches the object off, and the second
    // must then not come.
    actor->onDone = [&] { animator->Object()->SetActive(false); };
    engine.Step();
    engine.StepUneven(0.1f);
    // The text still holds the last round of the loop above, so only its end is compared.
    EXPECT_EQ(Actor::said.substr(Actor::said.size() - 5), "done ");
}

// Deactivating the object takes the animator back to its default state, while disabling the
// animator only halts it. In both cases a state that was asked for and not yet entered is kept.
TEST_F(Animators, ResetWhenDeactivatedButKeepRequests) {
    struct Case {
        const char* name;
        std::function<void(Animator&)> interrupt;
        const char* state;
        float time;
    };
    const auto off = [](Animator& a) { a.Object()->SetActive(false); };
    const auto on = [](Animator& a) { a.Object()->SetActive(true); };
    const Case cases[] = {
        {"deactivated",
         [&](Animator& a) {
             off(a);
             engine.Step();
             on(a);
         },
         "Idle", 0},
        {"asked before",
         [&](Animator& a) {
             a.Play("Fast");
             off(a);
             on(a);
         },
         "Fast", 0},
        {"asked meanwhile",
         [&](Animator& a) {
             off(a);
             engine.Step();
             a.PlayAt("Walk", 0.25f);
             on(a);
         },
         "Walk", 0.25f},
        {"disabled",
         [&](Animator& a) {
             a.SetEnabled(false);
             // These five frames do not count. Walk stood at 0.25 s of 0.5 s, and the one frame
             // after enabling adds 1/60 s, which is 1/30 of the clip.
             engine.Step(5);
             a.SetEnabled(true);
         },
         "Walk", 0.5f + 1 / 30.f},
        {"asked while disabled",
         [&](Animator& a) {
             a.SetEnabled(false);
             a.Play("Fast");
             engine.Step();
             a.SetEnabled(true);
         },
         "Fast", 0},
        {"disabled and deactivated",
         [&](Animator& a) {
             a.SetEnabled(false);
             // Deactivating resets even an animator that is disabled.
             off(a);
             engine.Step();
             on(a);
             a.SetEnabled(true);
         },
         "Idle", 0},
        {"asked to start over, and to go on",
         [](Animator& a) {
             a.PlayAt("Walk", 0);
             // Play lets a running state go on, but it must not cancel the fresh start that is
             // still waiting.
             a.Play("Walk");
         },
         "Walk", 0},
    };
    for (const auto& [name, interrupt, state, time] : cases) {
        SCOPED_TRACE(name);
        Animator* const animator = Make(Walk);
        animator->Play("Walk");
        engine.Step(16);
        interrupt(*animator);
        engine.Step();
        EXPECT_TRUE(animator->Current().Is(state));
        EXPECT_NEAR(animator->Current().normalizedTime, time, 1e-4);
    }
}

// The first layer needs both conditions to open, and then blends for 0.1 s. Hit can be entered
// from any state, itself included. The second layer runs beside the first and changes just the
// alpha, so the two do not compete for a value.
const char* const Chest = R"({
    "clips": { "Shut": { "tracks": { "Icon:Object.x": [[0, 0]] } }, "Open": { "length": 1, "tracks": { "Icon:Object.x": [[0, 8]] } }, "Hit": { "length": 1 },
               "Glow": { "tracks": { "Icon:SpriteRenderer.Color.a": [[0, 0.5]] } }, "Dark": {} },
    "parameters": { "IsOpen": false, "Level": 1, "Hit": "trigger" },
    "layers": [
        { "default": "Shut", "states": { "Shut": "Shut", "Open": "Open", "Hit": "Hit" }, "transitions": [
            { "from": "Shut", "to": "Open", "if": { "IsOpen": true, "Level": ">=2" }, "blend": 0.1 },
            { "from": "Open", "to": "Shut", "if": { "IsOpen": false } },
            { "from": "*", "to": "Hit", "if": { "Hit": true } } ] },
        { "default": "Dark", "states": { "Dark": "Dark", "Glow": "Glow" } }] })";

TEST_F(Animators, FollowTheirParameters) {
    Animator* const animator = Make(Chest);
    // Steps one frame before it looks, because changed parameters take effect at the next
    // evaluation.
    const auto state = [&] {
        engine.Step();
        for (const char* name : {"Shut", "Open", "Hit"})
            if (animator->Current().Is(name)) return name;
        return "?";
    };
    animator->SetBool("IsOpen", true);
    EXPECT_STREQ(state(), "Shut");
    animator->SetInteger("Level", 2);
    EXPECT_STREQ(state(), "Open");
    EXPECT_EQ(IconX(), 0);  // blends from where it was
    // 0.1 s are 6 frames, so after 3 of them x is half of the way from 0 to 8.
    engine.Step(3);
    EXPECT_TRUE(animator->IsInTransition());
    EXPECT_NEAR(IconX(), 4, 1e-4);
    engine.Step(3);
    EXPECT_FALSE(animator->IsInTransition());
    EXPECT_EQ(IconX(), 8);
    animator->SetTrigger("Hit");
    EXPECT_STREQ(state(), "Hit");
    engine.Step(9);
    animator->SetTrigger("Hit");  // again, from its start
    EXPECT_STREQ(state(), "Hit");
    EXPECT_EQ(animator->Current().normalizedTime, 0);
    // 9 frames are 0.15 s of a 1 s clip. A trigger that stayed set would restart Hit in each frame
    // through the transition from any state and hold the time at 0.
    engine.Step(9);
    EXPECT_GT(animator->Current().normalizedTime, 0.1f);  // the trigger was used up
    EXPECT_TRUE(animator->GetBool("IsOpen"));

    animator->Object()->SetActive(false);  // forgets them
    animator->Object()->SetActive(true);
    EXPECT_FALSE(animator->GetBool("IsOpen"));
    animator->Play("Glow");  // the second layer has it
    EXPECT_STREQ(state(), "Shut");
    EXPECT_TRUE(animator->Current(1).Is("Glow"));
    EXPECT_EQ(icon->GetComponent<SpriteRenderer>()->Alpha(), 0.5f);

    // Keeps Open from going straight back to Shut through its transition on IsOpen false.
    animator->SetBool("IsOpen", true);
    animator->CrossFade("Open", 0.5f, 0);
    // The first frame starts the fade and 15 more make 0.25 s, half of its 0.5 s.
    engine.Step(16);
    EXPECT_NEAR(IconX(), 4, 1e-4);
}

TEST_F(Animators, ChangeAnyField) {
    Animator* const animator = Make(R"({"clips": {"All": {"length": 1, "tracks": {
        "Object.rotation": [[0, 0, "OutQuad"], [0.2, 90, "Hold"], [0.4, 180]],
        "Actor.Mood": [[0, 1], [0.2, 2]],
        "Icon:Object.active": [[0, true], [0.4, false]],
        "Icon:Object.position": [[0, [0, 0], "InBack", 3], [0.2, [1, 2]]],
        "Icon:SpriteRenderer.enabled": [[0, false]],
        "Icon:SpriteRenderer.Color": [[0, "#000000"], [0.2, "#FFFFFF00"]],
        "Icon:Text.Text": [[0, "Hello"], [0.2, "Goodbye"]] }}}})");
    auto* const text = icon->GetComponent<Text>();
    // 0.1 s is half of the way between the first two keys. OutQuad makes that 0.75 of 90 degrees,
    // which is 67.5, and the alpha has fallen from 1 to 0.5. The text is not mixed and keeps its
    // earlier key.
    engine.Step(7);
    EXPECT_NEAR(animator->Object()->LocalRotation(), 67.5f, 1e-3);
    EXPECT_EQ(actor->mood, 1);
    EXPECT_NEAR(icon->LocalPosition().y, 2 * Evaluate(Ease::InBack, 0.5f, 3), 1e-4);
    EXPECT_FALSE(icon->GetComponent<SpriteRenderer>()->IsEnabled());
    EXPECT_NEAR(icon->GetComponent<SpriteRenderer>()->Alpha(), 0.5f, 1e-4);
    EXPECT_EQ(text->GetText(), "Hello");
    const int changes = actor->changes;
    // Now at 0.3 s: Hold keeps 90 degrees until the key at 0.4 s instead of turning towards 180.
    engine.Step(12);
    EXPECT_EQ(animator->Object()->LocalRotation(), 90);
    EXPECT_EQ(text->GetText(), "Goodbye");
    EXPECT_EQ(actor->changes, changes + 1);  // notified only when something has changed
    EXPECT_TRUE(icon->IsActive());
    engine.Step(6);
    EXPECT_FALSE(icon->IsActive());
    EXPECT_TRUE(engine.Log().empty());

    Destroy(icon);  // the others go on
    animator->PlayAt("All", 0);
    engine.Step(2);
    EXPECT_GT(animator->Object()->LocalRotation(), 0);
    // The message is evaluated only if the expectation fails, so an empty log is not indexed.
    EXPECT_TRUE(engine.Log().empty()) << engine.Log()[0];

    icon = CreateObject("Icon", animator->Object());  // its successor is driven
    // The path finds the new object by its name. It has neither sprite nor text, yet its position
    // is driven all the same.
    animator->PlayAt("All", 0);
    engine.Step(7);
    EXPECT_NE(icon->LocalPosition().y, 0);
}

/// Pools do this with objects that are used again.
TEST_F(Animators, RestoreWhatTheirClipsHaveChanged) {
    Animator* const animator = Make(R"({"clips": {"All": {"length": 1, "tracks": {
        "Object.rotation": [[0, 90]], "Actor.Mood": [[0, 1]], "Icon:Object.position": [[0, [1, 2]]],
        "Icon:SpriteRenderer.enabled": [[0, false]], "Icon:SpriteRenderer.Color.a": [[0, 0]],
        "Icon:Text.Text": [[0, "Bye"]], "Icon:Object.active": [[0, false]] }}, "Other": {}}})");
    const Text& text = *icon->GetComponent<Text>();
    const auto describe = [&] {
        const auto& sprite = *icon->GetComponent<SpriteRenderer>();
        return testing::PrintToString(std::tuple(animator->Object()->LocalRotation(), actor->mood, IconX(),
                                                 sprite.IsEnabled(), sprite.Alpha(), text.GetText(), icon->IsActive()));
    };
    // Set before RememberPose, so Reset must bring back 7 and not the default 0.
    actor->mood = 7;
    const std::string before = describe();
    // Has to come before the first step, which already applies the clip.
    animator->RememberPose();
    engine.Step(3);
    EXPECT_EQ(describe(), "(90, 1, 1, false, 0, \"Bye\", false)");
    const int changes = actor->changes;
    animator->Play("Other");
    animator->SetEnabled(false);
    // Reset has to work while the animator is disabled, the icon inactive and a request waiting.
    animator->Reset();
    EXPECT_EQ(describe(), before);
    EXPECT_EQ(actor->changes, changes + 1);
    animator->SetEnabled(true);
    engine.Step();
    EXPECT_TRUE(animator->Current().Is("All"));  // the request is forgotten as well
}

TEST_F(Animators, ReportFaultyFiles) {
    struct Case {
        const char* json;
        const char* fault;
    };
    const Case cases[] = {
        {"[1]", "no animator file"},
        {R"({"clips": {"A": {"lenght": 1}}})", "clip A: unknown key lenght"},
        {R"({"clips": {"A": {"length": 1, "events": [[2, "OnHit"]]}}})", "clip A: keys or events after its end"},
        {R"({"clips": {"A": {"tracks": {"Icon:Object.size": [[0, 1]]}}}})",
         "clip A, Icon:Object.size: objects have no key size"},
        {R"({"clips": {"A": {"tracks": {"Icon:Sprit.Color": [[0, 1]]}}}})",
         "clip A, Icon:Sprit.Color: unknown component Sprit"},
        {R"({"clips": {"A": {"tracks": {"Icon:Text.Colour": [[0, 1]]}}}})",
         "clip A, Icon:Text.Colour: Text has no field Colour"},
        {R"({"clips": {"A": {"tracks": {"Icon:Text.Color": [[0, 1]]}}}})",
         "clip A, Icon:Text.Color: not a colour like \"#FF8040\" or \"#FF8040C0\""},
        {R"({"clips": {"A": {"tracks": {"Icon:Text.Color.x": [[0, 1]]}}}})",
         "clip A, Icon:Text.Color.x: Color has no part x"},
        {R"({"clips": {"A": {"tracks": {"Object.x": [[0, 1, "OutBak"]]}}}})",
         "clip A, Object.x: unknown easing \"OutBak\""},
        {R"({"clips": {"A": {"tracks": {"Object.x": [[1, 1], [0, 1]]}}}})",
         "clip A, Object.x: keys are not in order of time"},
        {R"({"clips": {"A": {}}, "layers": [{"states": {"A": "B"}}]})", "layer 0, state A: unknown clip B"},
        {R"({"clips": {"A": {}}, "layers": [{"default": "B"}]})", "layer 0: unknown state B"},
        {R"({"clips": {"A": {}}, "layers": [{"transitions": [{"from": "A", "to": "A", "if": {"B": 1}}]}]})",
         "layer 0, transition {\"from\":\"A\",\"to\":\"A\",\"if\":{\"B\":1}}: unknown parameter B"},
        // Valid in itself, but not for this object.
        {R"({"clips": {"A": {"tracks": {"Icons:Object.x": [[0, 1]]}}}})", "Icons:Object.x: no object at Icons"},
        {R"({"clips": {"A": {"tracks": {"Text.Text": [[0, "1"]]}}}})", "Text.Text: no Text on Root"},
        {R"({"clips": {"A": {"events": [[0, "OnHti"]]}}})", "clip A: no method OnHti on Root"},
        {R"({"clips": {"A": {"events": [[0, "OnText"]]}}})", "clip A: OnText takes a text"},
    };
    for (const auto& [json, fault] : cases) {
        SCOPED_TRACE(json);
        Animator* const animator = Make(json);
        // Faults holds what is wrong with the file by itself, and CheckAnimator what does not fit
        // the object. Together they must give one message, so a fault is neither missed nor
        // reported twice.
        auto problems = animator->File()->Faults();
        for (const std::string& problem : CheckAnimator(*animator->File(), *animator->Object()))
            problems.push_back(problem);
        ASSERT_EQ(problems.size(), 1u);
        EXPECT_EQ(problems[0], animator->File()->Path() + ": " + fault);
        engine.Step(2);  // goes on without it
    }
    Animator* const empty = CreateObject("Empty")->AddComponent<Animator>();
    empty->Play("Anything");
    engine.Step();
    EXPECT_FALSE(empty->Current().Is("Anything"));
}

}  // namespace
