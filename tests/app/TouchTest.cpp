#include "app/OpenScene.h"
#include "app/ReadLog.h"
#include "app/input/InputService.h"
#include "app/pool/Pooling.h"
#include "app/ui/MaskArea.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/VerticalScrollableMaskArea.h"
#include "app/ui/touch/TouchBlockArea.h"
#include "app/ui/touch/TouchPassArea.h"

namespace {

class Row final : public Component, public IPoolable {
public:
    static void Describe(Description<Row>&) {}
    SceneObject* PooledObject() const override { return Object(); }
};
REGISTER_COMPONENT(Row);

}  // namespace

class Touches : public OpenScene {
protected:
    template <class T> T* MakeArea(Vec2 place, Vec2 size) {
        SceneObject* const object = CreateObject("Area");
        object->SetLocalPosition(place);
        object->AddComponent<BoxCollider>()->SetSize(size);
        return object->AddComponent<T>();
    }
    float ScaleOf(const ActionButton* button) { return button->Object()->LocalScale().x; }
};

TEST_F(Touches, PressAButtonWhereTheyBeganAndEnd) {
    ActionButton* const button = MakeButton({0, 0});
    ActionButton* const other = MakeButton({3, 0});
    engine.Step();
    std::string heard;
    const auto ended = other->OnTouchEnded.Subscribe([&](Vec2) { heard += "end"; });

    engine.Touch({0.2f, 0}, TouchPhase::Began);
    engine.Step();
    EXPECT_FLOAT_EQ(ScaleOf(button), 0.95f);
    engine.Touch({3, 0}, TouchPhase::Moved);
    engine.Step();
    EXPECT_FLOAT_EQ(ScaleOf(button), 1);
    engine.Touch({3, 0}, TouchPhase::Ended);
    engine.Step();
    EXPECT_EQ(Presses(), 0);
    EXPECT_EQ(heard, "");

    Drag({{0, 0}, {1, 1}, {0, 0}});  // off and back on
    EXPECT_EQ(Presses(), 1);
    Drag({{1, 1}, {0, 0}});
    EXPECT_EQ(Presses(), 0);
}

TEST_F(Touches, DoNothingWhereTheInterfaceIsLocked) {
    ActionButton* const button = MakeButton({0, 0});
    engine.Step();
    engine.Touch({0, 0}, TouchPhase::Began);
    engine.Step();
    scene->input.UILock.Increase();  // while the finger is down
    engine.Touch({0, 0}, TouchPhase::Ended);
    engine.Step();
    EXPECT_FLOAT_EQ(ScaleOf(button), 1);
    engine.Touch({0, 0}, TouchPhase::Began);
    engine.Step();
    EXPECT_FLOAT_EQ(ScaleOf(button), 1);
    engine.Touch({0, 0}, TouchPhase::Ended);
    engine.Step();
    EXPECT_EQ(Presses(), 0);
    button->AssignLockCheck([] { return false; });
    engine.Tap({0, 0});
    EXPECT_EQ(Presses(), 1);
}

TEST_F(Touches, HitWhatLiesInFront) {
    ActionButton* const low = MakeButton({0, 0}, 1);
    ActionButton* const high = MakeButton({0, 0}, 2);
    ActionButton* const late = MakeButton({0, 0}, 1);
    ActionButton* const near = MakeButton({0, 0}, 1);
    near->Object()->SetLocalZ(-1);
    ActionButton* const disabled = MakeButton({0, 0}, 9);
    disabled->Enabled = false;
    const uint32_t layers = TouchLayers::MaskOf(InteractableObject::InteractableAllLayerName);
    EXPECT_EQ(scene->input.GetHitObjects({0, 0}, layers), (std::vector<InteractableObject*>{high, near, late, low}));
}

TEST_F(Touches, AreShapedByAreas) {
    ActionButton* const button = MakeButton({0, 0}, 5);
    auto* const blocker = MakeArea<TouchBlockArea>({0, 0}, {4, 4});
    engine.Step();
    struct Case {
        int order, presses;
    };
    for (const auto& [order, expected] : {Case{4, 1}, {6, 0}}) {
        blocker->SetSorting(SortingLayerUtils::UiLayerId, order);
        engine.Tap({0, 0});
        EXPECT_EQ(Presses(), expected) << order;
    }

    auto* const pass = MakeArea<TouchPassArea>({0, 0}, {1, 1});  // through the blocker
    pass->SetTargetInteractable(button);
    std::string order;
    const auto own = pass->OnTouchEnded.Subscribe([&](Vec2) { order += "area "; });
    button->AssignAction([&] { order += "button "; });
    engine.StepSeconds(0.5f);
    engine.Tap({0, 0});
    EXPECT_EQ(order, "area button ");
}

TEST_F(Touches, FindMaskedButtonsInsideTheirWindowOnly) {
    ActionButton* const button = MakeButton({0, 0}, 5, 2);
    auto* const content = CreateObject("Content")->AddComponent<DefaultScrollContent>();
    content->ScrollToTopOnStart = false;
    SceneObject* const window = CreateObject("Window");
    window->SetActive(false);
    auto* const area = window->AddComponent<VerticalScrollableMaskArea>();
    area->BoxCollider = window->AddComponent<BoxCollider>();
    area->BoxCollider->SetSize({9, 1});
    area->SortingLayerName = "UI";
    area->Content = content;
    window->SetActive(true);
    button->TargetMask = area;
    engine.Step();
    engine.Tap({0, 0.4f});
    EXPECT_EQ(Presses(), 1);
    engine.Tap({0, 0.7f});  // on the button, but outside the window
    EXPECT_EQ(Presses(), 0);
    button->TargetMask = MakeArea<MaskArea>({0, 0}, {9, 9});  // not there when a touch starts
    engine.Tap({0, 0});
    EXPECT_EQ(Presses(), 0);
}

TEST_F(Touches, CancelledByTheSystemPressNothing) {
    ActionButton* const button = MakeButton({0, 0});
    engine.Step();
    engine.Touch({0, 0}, TouchPhase::Began);
    engine.Step();
    engine.Touch({0, 0}, TouchPhase::Cancelled);
    engine.Step();
    EXPECT_FLOAT_EQ(ScaleOf(button), 1);
    EXPECT_EQ(Presses(), 0);
    engine.Tap({0, 0});
    EXPECT_EQ(Presses(), 1);
}

/// A tap rests for some frames, in which its button may slide or pop in.
TEST_F(Touches, PressAButtonThatMovesOnUnderThem) {
    SceneObject* const panel = CreateObject("Panel");
    ActionButton* const button = MakeButton({2, 0});
    button->Object()->SetParent(panel);
    MakeButton({2, 3}, 1)->AssignAction([] {});
    struct Case {
        const char* what;
        std::function<void(float)> move;  // takes the part of the way, up to 1
        int presses;
        Vec2 touch{2.3f, 0.3f};
    };
    const Case cases[] = {
        {"slides", [&](float part) { panel->SetLocalX(4 * part); }, 1},
        {"pops in", [&](float part) { panel->SetLocalScale(1 + part); }, 1},
        {"slides below another", [&](float part) { panel->SetLocalY(3 * part); }, 0},
        {"slides below the finger", [&](float part) { panel->SetLocalY(-3 * part); }, 0, {2, -3}},
        {"is disabled", [&](float part) { button->Enabled = part == 0; }, 0},
        {"disappears", [&](float part) { button->Object()->SetActive(part == 0); }, 0},
    };
    engine.Step();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        engine.Touch(each.touch, TouchPhase::Began);
        for (int frame = 1; frame <= 5; ++frame) {
            engine.Step();
            each.move(float(frame) / 5);
        }
        engine.Touch(each.touch, TouchPhase::Ended);
        engine.Step();
        EXPECT_EQ(Presses(), each.presses);
        each.move(0);
        EXPECT_FLOAT_EQ(ScaleOf(button), 1);
    }
}

/// Players tap two or three times where they mean once.
TEST_F(Touches, BelongToTheFirstOfSeveralAtOnePlace) {
    ActionButton* const button = MakeButton({0, 0});
    ActionButton* const other = MakeButton({0, 0}, 1);
    const auto showOther = [&] { other->Enabled = true; };
    struct Case {
        const char* what;
        std::function<void()> answer;  // to the first tap
        float gap;
        int presses;
        bool isCostly = false;
        Vec2 place;  // of the later taps
    };
    const Case cases[] = {
        {"the button stays", [] {}, 0.15f, 3},
        {"it moves a little", [&] { button->Object()->SetX(0.8f); }, 0.3f, 3, false, {0.8f, 0}},
        {"it now does something else", [&] { button->AssignAction([this] { ++presses; }); }, 0.3f, 1},
        {"another one comes up", showOther, 0.15f, 1},
        {"another one comes up, and the taps are slower", showOther, 0.45f, 1},
        {"another one comes up, and the player has seen it", showOther, 0.65f, 3},
        {"another one comes up, which may cost something", showOther, 0.8f, 1, true},
        {"another one comes up, and the finger slips", showOther, 0.3f, 1, false, {0.4f, 0.4f}},
    };
    for (const auto& [what, answer, gap, expected, isCostly, place] : cases) {
        SCOPED_TRACE(what);
        other->Enabled = false;
        other->IsCostly = isCostly;
        button->Object()->SetX(0);
        button->AssignAction([&, isFirst = true]() mutable {
            ++presses;
            if (std::exchange(isFirst, false)) answer();
        });
        engine.StepSeconds(1);
        engine.Tap({0, 0});
        for (int tap = 2; tap <= 3; ++tap) {
            engine.StepSeconds(gap - TestEngine::TapSeconds);
            engine.Tap(place);
        }
        EXPECT_EQ(Presses(), expected);
        engine.StepSeconds(0.8f);
        engine.Tap(place);
        EXPECT_EQ(Presses(), 1);
    }
}

/// For players who report a dead button.
TEST_F(Touches, AreLoggedWhereAButtonIgnoresThem) {
    ActionButton* const button = MakeButton({0, 0});
    button->Object()->SetParent(CreateObject("Panel"));
    engine.Step();
    const std::string start = "Info | Input: Ignored a tap on ";
    std::vector<std::string> expected;
    LockHold lock = scene->input.UILock.Hold();
    for (int round = 0; round < 2; ++round) {
        Drag({{0, 0}, {3, 0}});  // no tap
        engine.StepSeconds(1);
        for (int tap = 0; tap < 5; ++tap) engine.Tap({0, 0});  // impatiently
        expected.push_back(start + "Panel/Button: it is locked");
        engine.StepSeconds(1);
    }
    lock.Release();
    EXPECT_EQ(ReadLog("Ignored"), expected);

    ActionButton* const other = MakeButton({0, 0}, 1);
    other->Enabled = false;
    button->AssignAction([&] { other->Enabled = true; });
    engine.Tap({0, 0});
    Drag({{0, 0}, {3, 0}});
    EXPECT_EQ(ReadLog("Ignored"), expected);
    engine.Tap({0, 0});
    expected.push_back(start + "Button: too soon after another tap or a new dialog");
    EXPECT_EQ(ReadLog("Ignored"), expected);
}

/// A scene that loads holds up the taps that follow the one on its button.
TEST_F(Touches, StayQuickWhileThePhoneStalls) {
    ActionButton* const other = MakeButton({0, 0}, 1);
    other->Enabled = false;
    MakeButton({0, 0})->AssignAction([&] { other->Enabled = true; });
    engine.Step();
    engine.Tap({0, 0});
    engine.StepUneven(2);
    engine.Tap({0, 0});
    EXPECT_EQ(Presses(), 0);
}

TEST_F(Touches, PressNoButtonWhoseRowIsReusedMeanwhile) {
    Row* const source = CreateObject("Row")->AddComponent<Row>();
    source->Object()->SetPosition(Vec2(100, 0));
    MakeButton({100, 0})->Object()->SetParent(source->Object());
    const auto spawn = [&](Vec2 place) {
        Row* const row = dynamic_cast<Row*>(PoolingExtensions::Spawn(*source));
        row->Object()->SetPosition(place);
        row->Object()->GetComponentBelow<ActionButton>()->AssignAction([this] { ++presses; });
        engine.Step();
        return row;
    };
    Row* const row = spawn({0, 0});
    engine.Tap({0, 0});
    EXPECT_EQ(Presses(), 1);
    engine.Touch({0, 0}, TouchPhase::Began);
    engine.Step();
    PoolingExtensions::Recycle(*row);
    ASSERT_EQ(spawn({0, 2}), row);
    engine.Touch({0, 0}, TouchPhase::Ended);
    engine.Step();
    EXPECT_EQ(Presses(), 0);
}

/// Such as the cubes that a tutorial has lit.
TEST_F(Touches, RollBetweenAreasOfTheSameObject) {
    ActionButton* const button = MakeButton({0, 0}, 0, 0.1f);
    for (const float x : {1.0f, 2.0f}) MakeArea<TouchPassArea>({x, 0}, {1, 1})->SetTargetInteractable(button);
    MakeArea<TouchPassArea>({3, 0}, {1, 1})->SetTargetInteractable(MakeButton({0, 3}));
    engine.Step();
    Drag({{1.4f, 0}, {1.6f, 0}});
    EXPECT_EQ(Presses(), 1);
    Drag({{2.4f, 0}, {2.6f, 0}});
    EXPECT_EQ(Presses(), 0);
}

/// Fingers come in pairs, and hands rest on the screen.
TEST_F(Touches, CountForEveryFingerThatTaps) {
    struct Finger {
        float down, up;  // seconds
        float from, to;  // x
        float trembling = 0;
    };
    struct Case {
        const char* what;
        std::vector<Finger> fingers;
        const char* pressed;
    };
    constexpr float A = 0, B = 3;
    const Case cases[] = {
        {"two thumbs in turn", {{0, 0.15f, A, A}, {0.1f, 0.25f, B, B}, {0.2f, 0.35f, A, A}}, "aba"},
        {"a quick tap during a slow one", {{0, 0.3f, A, A}, {0.1f, 0.15f, B, B}, {0.2f, 0.25f, A, A}}, "aba"},
        {"a hand that rests", {{0, 3, A, A}, {1, 1.1f, B, B}, {2, 2.1f, A, A}}, "ba"},
        {"a hand that has just come down", {{0, 3, A, A}, {0.2f, 0.3f, B, B}}, "b"},
        {"a hand that drifts", {{0, 6, A, A + 2}, {5, 5.1f, B, B}}, "b"},
        {"a hand that trembles", {{0, 3, A, A, 0.4f}, {2, 2.1f, B, B}}, "b"},
        {"a drag", {{0, 1, -3, A}, {0.5f, 0.6f, B, B}}, ""},
        {"a drag of two fingers", {{0, 0.3f, A, A - 2}, {0.1f, 0.3f, B, B}}, ""},
        {"two fingers at once", {{0, 0.1f, A, A}, {0.02f, 0.12f, B, B}}, "a"},
    };
    std::string pressed;
    MakeButton({A, 0})->AssignAction([&] { pressed += 'a'; });
    MakeButton({B, 0})->AssignAction([&] { pressed += 'b'; });
    engine.Step();
    for (const int firstFinger : {0, 1})  // 0 is the mouse
        for (const auto& [what, fingers, expected] : cases) {
            SCOPED_TRACE(what);
            pressed.clear();
            for (int frame = 0; frame <= 6 * 60; ++frame, engine.Step())
                for (size_t i = 0; i < fingers.size(); ++i) {
                    const Finger& finger = fingers[i];
                    const int down = int(finger.down * 60), up = int(finger.up * 60);
                    if (frame < down || frame > up) continue;
                    const float part = float(frame - down) / float(up - down);
                    const float x =
                        finger.from + (finger.to - finger.from) * part + finger.trembling * float(frame / 4 % 2);
                    engine.Touch({x, 0},
                                 frame == down ? TouchPhase::Began
                                 : frame == up ? TouchPhase::Ended
                                               : TouchPhase::Moved,
                                 firstFinger + int(i));
                }
            EXPECT_EQ(pressed, expected);
        }
}

TEST_F(Touches, AreForgottenWhileInputIsDisabled) {
    MakeButton({0, 0});
    engine.Step();
    InputController& input = *InputService::Instance().InputController;
    engine.Touch({0, 0}, TouchPhase::Began, 1);
    engine.Step();
    input.Enable(false);
    engine.Tap({0, 0});
    input.Enable(true);
    engine.Touch({0, 0}, TouchPhase::Ended, 1);
    engine.Step();
    EXPECT_EQ(Presses(), 0);
    engine.Tap({0, 0});
    EXPECT_EQ(Presses(), 1);
}
