/*
 * Runs the button that opens the achievements, and its counter of unseen ones. The counter is read
 * anew from the service on each relevant event and on a tap. A tap either shows a message, while
 * the feature is locked, or opens the overview, which may be followed by the tutorial. The
 * tutorial can put its own action in front of the button's and later restore the default.
 */
#include "event_ui/achievements/AchievementDisplay.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/text/Text.h"
#include "event_ui/achievements/AchievementInfoDialog.h"
#include "event_ui/achievements/AchievementTutorialDialog.h"
#include "events/achievements/AchievementDataService.h"
#include "events/achievements/AchievementService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(AchievementDisplay);

static constexpr float FadeDuration = 0.2f, PopDuration = 0.3f, TutorialDelay = 1;
static constexpr Vec3 LockedMessagePosition{0, -3.6f, 0};

void AchievementDisplay::Describe(Description<AchievementDisplay>& d) {
    FIELDS(CounterText, CounterContainer, DisplayButton);
}

void AchievementDisplay::Initialize() {
    UpdateAchievementDisplayView();
    Listen(AchievementDataService::Instance().OnAchievementClaimed,
           [this](AchievementType) { UpdateAchievementDisplayView(); });
    Listen(AchievementService::Instance().OnUnseenCountChanged, [this] { UpdateAchievementDisplayView(); });
    AssignDefaultAction();
    // The flag is read at each check, so changing `InTutorialMode` works without assigning the
    // lock check again.
    DisplayButton->AssignLockCheck([this] { return !InTutorialMode && Panels::ButtonDefaultLockCheck(); });
}

void AchievementDisplay::UpdateAchievementDisplayView() {
    const int count = AchievementService::Instance().GetUnseenAchievementCount();
    CounterContainer->SetActive(count > 0);
    CounterText->SetText(std::to_string(count));
}

void AchievementDisplay::OnActionButtonClick() {
    UserFlowStatisticsService& flow = UserFlowStatisticsService::Instance();
    // Set before the branches, so that it holds for the locked case as well.
    flow.CurrentAction = UserFlowAction::AchievementDisplayButton;
    if (!AchievementService::Instance().IsUnlocked()) {
        MainSceneUI::Instance().Panels->ShowFloatingMessageAtPosition(
            Format("Reach round {0}!", AchievementService::UnlockStage), LockedMessagePosition);
        return flow.SetCurrentState(UserFlowState::AchievementNotReachedRoundFive);
    }
    UpdateAchievementDisplayView();
    auto* const overview = OpenDialog<AchievementInfoDialog>();
    // No dialog may have been opened, and then there is nothing for the tutorial to follow.
    if (!overview) return;
    // The condition is tested when the delay ends, not at the tap, so a tutorial seen in between
    // isn't opened again.
    const auto explainOnce = [] {
        if (AchievementDataService::ShouldShowTutorial())
            AchievementTutorialDialog::Open(UserFlowAction::AchievementAutomaticTutorial);
    };
    DelayedCall(TutorialDelay, explainOnce, overview);
}

void AchievementDisplay::FadeToAlpha(float alpha) {
    // Stops a fade that is still running, so that fading in and out don't compete for the same
    // alpha.
    _fade.Kill();
    _fade = FadeBelowTo(Object(), alpha, FadeDuration);
}

void AchievementDisplay::Appear() {
    Object()->SetActive(true);
    // Set right after the activation, so the button doesn't flash at full size before the pop.
    Object()->SetLocalScale(0);
    ScaleTo(Object(), 1, PopDuration).SetEase(Ease::OutBack);
}

void AchievementDisplay::SetSortingLayer(int layerId) {
    // Includes inactive parts because the counter is inactive at zero; it would otherwise reappear
    // on the old layer.
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->SetLayerId(layerId);
}

void AchievementDisplay::SetTutorialAction(std::function<void()> endAction) {
    DisplayButton->AssignAction([this, endAction = std::move(endAction)] {
        AchievementDisplay* const self = this;  // `endAction` may replace this callback
        // Runs a copy. If `endAction` calls `AssignDefaultAction`, this lambda and its captures
        // are destroyed during the call, and so would be the function being run. For the same
        // reason the next line uses the local `self`.
        std::function<void()>{endAction}();
        self->OnActionButtonClick();
    });
}

void AchievementDisplay::AssignDefaultAction() {
    DisplayButton->AssignAction([this] { OnActionButtonClick(); });
}
