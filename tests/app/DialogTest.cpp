#include "analytics/UserFlowStatisticsService.h"
#include "app/OpenScene.h"
#include "app/ReadLog.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/ui/Sorting.h"
#include "home/prompts/GameQuitDialog.h"

class Dialogs : public OpenScene {
protected:
    static constexpr float PopIn = 0.5f + 0.05f;  // then it takes taps

    GameQuitDialog* Open(bool overlay = false) {
        auto* const dialog = Stack().CreateDialog<GameQuitDialog>();
        dialog->Initialize();
        dialog->Show({.overlay = overlay});
        return dialog;
    }
    static DialogService& Stack() { return DialogService::Instance(); }
    static int OrderOf(const DialogBase* dialog) {
        return dialog->Object()->Find("Body/Frame")->GetComponent<SpriteRenderer>()->Order();
    }
    static SpriteRenderer& Backdrop() {
        return *ScopeManager::ApplicationScope()->ScopeObject()->Find("ModalBackdrop")->GetComponent<SpriteRenderer>();
    }
    static bool IsShown(const DialogBase* dialog) { return dialog->Object()->IsActiveInHierarchy(); }
};

TEST_F(Dialogs, StackUpAndComeBack) {
    GameQuitDialog* const below = Open();
    const int order = OrderOf(below);
    engine.StepSeconds(PopIn);
    EXPECT_NEAR(Backdrop().Alpha(), 0.785f, 0.001f);

    GameQuitDialog* const above = Open();
    EXPECT_FALSE(IsShown(below));
    EXPECT_EQ(OrderOf(above), order + 1000);
    EXPECT_EQ(Backdrop().Order(), 1000);
    EXPECT_EQ(Stack().GetOpenedTopDialog<GameQuitDialog>(), above);
    EXPECT_EQ(Stack().PreviousDialog(), below);

    // Each pop-in ends at the authored size, however it is interrupted.
    for (int i = 0; i < 3; ++i) {
        engine.StepSeconds(0.1f);
        above->SetActiveState(false);
        above->SetActiveState(true);
    }
    engine.StepSeconds(PopIn);
    EXPECT_FLOAT_EQ(above->RelativeContainer->LocalScale().x, 1);

    above->Close();
    EXPECT_TRUE(IsShown(below));
    EXPECT_EQ(Backdrop().Order(), 0);
    EXPECT_FALSE(below->QuitButton->Enabled);  // it pops in again
    engine.StepSeconds(PopIn);
    EXPECT_TRUE(below->QuitButton->Enabled);
    EXPECT_EQ(scene->flowStatesSet, 0);

    below->Close();
    EXPECT_EQ(scene->flowStatesSet, 1);
    engine.StepSeconds(0.2f);
    EXPECT_FALSE(Backdrop().Object()->IsActive());
    EXPECT_FALSE(Stack().IsAnyActiveDialog());
}

TEST_F(Dialogs, MoveDownWhenOneBelowCloses) {
    GameQuitDialog* const below = Open();
    const int order = OrderOf(below);
    GameQuitDialog* const above = Open(true);
    EXPECT_TRUE(IsShown(below));
    below->Close();
    EXPECT_EQ(OrderOf(above), order);
    EXPECT_EQ(Backdrop().Order(), 0);
    below->Close();
    EXPECT_EQ(ReadLog("There is no such dialog named GameQuitDialog.").size(), 1u);

    Open();
    engine.Step();
    Stack().CloseAllDialogs({.animate = false});
    EXPECT_FALSE(Stack().IsAnyActiveDialog());
    EXPECT_FALSE(IsShown(above));  // never shown again on the way
}

TEST_F(Dialogs, BlockTouchesOnWhatIsBelow) {
    const ActionButton* const button = MakeButton({4.6f, -6}, 0, 0.2f);
    engine.Tap({4.6f, -6});
    EXPECT_EQ(Presses(), 1);
    GameQuitDialog* dialog = Open();
    const Vec2 closeButton = dialog->CloseButton->Object()->Position().XY();
    engine.Step();
    engine.Tap(closeButton);  // still popping in
    EXPECT_TRUE(Stack().IsAnyActiveDialog());
    engine.StepSeconds(PopIn);
    engine.Tap({0, 2});  // inside the frame
    EXPECT_TRUE(Stack().IsAnyActiveDialog());
    scene->input.UILock.Increase();
    engine.Tap(button->Object()->Position().XY());
    EXPECT_TRUE(Stack().IsAnyActiveDialog());
    scene->input.UILock.Decrease();
    engine.Tap(button->Object()->Position().XY());  // lies below the backdrop
    EXPECT_FALSE(Stack().IsAnyActiveDialog());
    EXPECT_EQ(Presses(), 0);

    dialog = Open();
    engine.StepSeconds(PopIn);
    engine.Tap(closeButton);
    EXPECT_FALSE(Stack().IsAnyActiveDialog());
}

/// Further taps come after a dialog has opened, or when its backdrop has faded.
TEST_F(Dialogs, OpenAndCloseOnQuickTaps) {
    ActionButton* const opener = MakeButton({4.6f, -6});
    opener->AssignAction([this] { Open(); });
    engine.Step();
    const auto tap = [this](Vec2 place, int count, float gap) {
        for (int i = 0; i < count; ++i) {
            if (i > 0) engine.StepSeconds(gap);
            engine.Tap(place);
        }
    };
    ActionButton* below = nullptr;
    for (const auto& [count, gap] :
         {std::pair(1, 0.1f), {2, 0.1f}, {2, 0.2f}, {2, 0.3f}, {2, 0.4f}, {3, 0.1f}, {3, 0.25f}}) {
        SCOPED_TRACE(testing::Message() << count << " taps, " << gap << " s between them");
        tap({4.6f, -6}, 2, gap);
        ASSERT_TRUE(Stack().IsAnyActiveDialog());

        engine.StepSeconds(PopIn);
        const Vec2 closeButton = Stack().CurrentDialog()->CloseButton->Object()->Position().XY();
        if (!below) below = MakeButton(closeButton);
        tap(closeButton, count, gap);
        EXPECT_FALSE(Stack().IsAnyActiveDialog());
        EXPECT_EQ(Presses(), 0);
        engine.StepSeconds(0.5f);
        engine.Tap(closeButton);
        EXPECT_EQ(Presses(), 1);
        engine.StepSeconds(0.5f);
    }
}

/// Whoever knows where the cross will be need not wait. But a tap that was meant for the scene may meet a dialog that
/// comes unasked.
TEST_F(Dialogs, AnswerATapElsewhereAsSoonAsTheyHavePoppedIn) {
    const Vec2 opener{4.6f, -6};
    MakeButton(opener)->AssignAction([this] { Open(); });
    engine.Step();
    for (const bool isAsked : {true, false}) {
        if (isAsked)
            engine.Tap(opener);
        else
            Open();
        engine.StepSeconds(0.3f);
        engine.Tap(Stack().CurrentDialog()->CloseButton->Object()->Position().XY());
        EXPECT_EQ(Stack().IsAnyActiveDialog(), !isAsked);
    }
}

/// They share their backdrop.
TEST_F(Dialogs, AreClosedOneByOneByQuickTapsBesideThem) {
    const Vec2 place{4.6f, -6};
    const GameQuitDialog* const below = Open();
    Open();
    for (const DialogBase* const left : std::initializer_list<const DialogBase*>{below, nullptr}) {
        engine.StepSeconds(0.6f);
        for (int tap = 0; tap < 2; ++tap) {
            engine.Tap(place);
            engine.StepSeconds(0.3f);
        }
        EXPECT_EQ(Stack().CurrentDialog(), left);
    }
}

TEST_F(Dialogs, LeaveTheRestOfTheScreenToTheNextTap) {
    const Vec2 place{0, 2};
    MakeButton(place);
    Open();
    engine.StepSeconds(PopIn);
    const Vec2 closeButton = Stack().CurrentDialog()->CloseButton->Object()->Position().XY();
    engine.Touch(closeButton, TouchPhase::Began, 1);
    engine.Step(5);
    engine.Touch(place, TouchPhase::Began, 2);  // still on the dialog
    engine.Step();
    engine.Touch(closeButton, TouchPhase::Ended, 1);
    engine.Step();
    engine.Touch(place, TouchPhase::Ended, 2);
    engine.Step();
    EXPECT_FALSE(Stack().IsAnyActiveDialog());
    EXPECT_EQ(Presses(), 0);
    engine.StepSeconds(0.3f);  // the backdrop fades
    engine.Tap(place);
    EXPECT_EQ(Presses(), 1);
}

/// Taps that are ignored must not prolong the time in which taps are ignored.
TEST_F(Dialogs, AnswerWhoeverTapsOnWithoutAPause) {
    Open();
    const Vec2 place = Stack().CurrentDialog()->CloseButton->Object()->Position().XY();
    MakeButton(place)->AssignAction([this] {
        ++presses;
        Open();
    });
    int closed = 0;
    for (int i = 0; i < 40; ++i) {  // for 8 s
        const bool wasOpen = Stack().IsAnyActiveDialog();
        engine.Tap(place);
        if (wasOpen && !Stack().IsAnyActiveDialog()) ++closed;
        engine.StepSeconds(0.2f - TestEngine::TapSeconds);
    }
    EXPECT_GE(closed, 3);
    EXPECT_GE(Presses(), 3);
}

/// Blasts flash, also while the player is asked something.
TEST_F(Dialogs, KeepTheirBackdropThroughAFlash) {
    const auto flash = [] {
        ModalBackdropService::Instance().Flash({1, 0, 0, 0.3f}, 1.5f, SortingLayerUtils::UiLayerId, 100);
    };
    const Vec2 place = MakeButton({4.6f, -6}, 0, 0.2f)->Object()->Position().XY();
    engine.Step();
    flash();
    engine.Tap(place);
    EXPECT_EQ(Presses(), 1);
    EXPECT_GT(Backdrop().Alpha(), 0.2f);

    GameQuitDialog* const dialog = Open();
    engine.StepSeconds(PopIn);
    flash();
    engine.StepSeconds(1);
    EXPECT_NEAR(Backdrop().Alpha(), 0.785f, 0.001f);
    engine.Tap(place);
    EXPECT_EQ(Presses(), 0);
    EXPECT_NE(Stack().CurrentDialog(), dialog);  // a tap beside it closes it
}

/// Combined bombs, tapped one after another, flash the whole screen. Beyond three times a second that can cause
/// epileptic seizures.
TEST_F(Dialogs, NeverFlashTheScreenFasterThanIsSafe) {
    int flashes = 0;
    float alpha = 0;
    for (int frame = 0; frame < 60; ++frame) {
        ModalBackdropService::Instance().Flash({1, 0, 0, 0.3f}, 1.5f, SortingLayerUtils::UiLayerId, 100);
        if (Backdrop().Alpha() > alpha) ++flashes;
        engine.Step();
        alpha = Backdrop().Alpha();
    }
    EXPECT_GE(flashes, 1);
    EXPECT_LE(flashes, 3);
}

TEST_F(Dialogs, FollowEachOtherWithoutAFlash) {
    Open();
    engine.StepSeconds(PopIn);
    Stack().CloseCurrentDialog();
    for (int i = 0; i < 2; ++i) engine.Step();
    EXPECT_NEAR(Backdrop().Alpha(), 0.785f, 0.001f);
    Open();
    engine.Step();
    EXPECT_NEAR(Backdrop().Alpha(), 0.785f, 0.001f);
}

TEST_F(Dialogs, AskBeforeTheGameIsLeft) {
    engine.PressBack();
    engine.PressBack();  // does nothing while a dialog is open
    auto* const dialog = dynamic_cast<GameQuitDialog*>(Stack().CurrentDialog());
    ASSERT_TRUE(dialog);
    EXPECT_FALSE(Stack().PreviousDialog());
    EXPECT_EQ(UserFlowStatisticsService::Instance().CurrentState(), UserFlowState::GameQuitDialog);
    engine.StepSeconds(PopIn);
    engine.Tap(dialog->QuitButton->Object()->Position().XY());
    EXPECT_EQ(ReadLog("Quited from game.").size(), 1u);
}

TEST_F(Dialogs, ShareABackdropWhosePartialFadesAreShorter) {
    ModalBackdropService& backdrop = ModalBackdropService::Instance();
    struct Case {
        float from, to, seconds;
    };
    for (const auto& [from, to, seconds] : {Case{0, 0.785f, 0.3f},
                                            {0.3925f, 0.785f, 0.15f},
                                            {0.785f, 0.65f, 0},
                                            {0.785f, 0, 0.3f},
                                            {0.3925f, 0, 0.15f}}) {
        SCOPED_TRACE(testing::Message() << from << " to " << to);
        backdrop.ShowInstant({0, 0, 0, from});
        if (to > 0)
            backdrop.FadeIn(0.3f, to, 0);
        else
            backdrop.FadeOut(0.3f, 0);
        engine.StepSeconds(std::max(seconds - 0.05f, 0.0f));
        if (seconds > 0) EXPECT_GT(std::abs(Backdrop().Alpha() - to), 0.001f);
        engine.StepSeconds(0.1f);
        EXPECT_NEAR(Backdrop().Alpha(), to, 0.001f);
        EXPECT_EQ(Backdrop().Object()->IsActive(), to > 0);
    }

    int clicks = 0;
    backdrop.FadeIn();
    backdrop.AssignOnClickAction([&] { ++clicks; });
    backdrop.Lock(true);
    Open()->Close();
    engine.StepSeconds(0.5f);
    EXPECT_NEAR(Backdrop().Alpha(), 0.785f, 0.001f);
    engine.Tap({0, 0});
    EXPECT_EQ(clicks, 1);
    CameraService::Instance().SetCameraSize(10);
    EXPECT_EQ(Backdrop().Object()->LocalScale(), Vec2(11.25f + 5, 20 + 5));
}
