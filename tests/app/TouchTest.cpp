#include "app/OpenScene.h"
#include "app/ui/MaskArea.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/VerticalScrollableMaskArea.h"
#include "app/ui/touch/TouchBlockArea.h"
#include "app/ui/touch/TouchPassArea.h"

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
    engine.Step();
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

TEST_F(Touches, FollowTheFirstFingerOrTheMouse) {
    constexpr int Mouse = 0;
    MakeButton({0, 0});
    MakeButton({3, 0});
    engine.Step();
    const auto touch = [this](int finger, TouchPhase phase, float x = 0) { engine.Touch({x, 0}, phase, finger); };
    for (const int finger : {Mouse, 1, 2}) {
        touch(finger, TouchPhase::Began);
        engine.Step(10);
        touch(finger, TouchPhase::Ended);
        engine.Step();
        EXPECT_EQ(Presses(), 1) << finger;
    }

    touch(1, TouchPhase::Began);
    touch(2, TouchPhase::Began, 3);  // ignored while the first is down, and not adopted afterwards
    engine.Step();
    touch(2, TouchPhase::Moved, 3.1f);
    engine.Step();
    touch(1, TouchPhase::Ended);
    engine.Step();
    EXPECT_EQ(Presses(), 1);
    touch(2, TouchPhase::Moved, 0);
    touch(3, TouchPhase::Began);  // a palm that rests on the screen doesn't block the next finger
    engine.Step();
    touch(3, TouchPhase::Ended);
    touch(1, TouchPhase::Began, 3);  // in the frame of the other's end
    engine.Step();
    touch(1, TouchPhase::Ended, 3);
    engine.Step();
    EXPECT_EQ(Presses(), 2);
}
