/*
 * Draws the marathon strip on the home scene and animates it after a win. InitPanel redraws from
 * the cached step and progress at the start, on an event change and on regained focus, but does
 * nothing while an animation runs. PlayProgressAnimation moves the bar from the cached state to
 * the stored one, stopping at completed steps for ClaimStep. It then drops the cache, and
 * InitPanel shows the final state.
 */
#include "event_ui/marathon/MarathonProgressPanel.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/scene/FocusService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "app/ui/widgets/ProgressBar.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/marathon/MarathonCollectItem.h"
#include "event_ui/marathon/MarathonInfoDialog.h"
#include "event_ui/marathon/MarathonRewardIcon.h"
#include "events/marathon/MarathonEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/claim/RewardClaimAnimation.h"

REGISTER_COMPONENT(MarathonProgressPanel);

static constexpr float PositionOffsetY = -2, PositionOffsetYRatio3x4 = -2.12f, Height = 1.85f;
static constexpr float FillDuration = 0.7f, NextRewardDelay = 0.4f;

static MarathonEventService& Marathon() { return MarathonEventService::Instance(); }

void MarathonProgressPanel::Describe(Description<MarathonProgressPanel>& d) {
    FIELDS(Content, Bar, TimerText, BarButton, CollectItemIcon, RewardIcon);
}

Vec2 MarathonProgressPanel::GetBoundingBox() const { return {CameraService::Instance().ScreenWidth, Height}; }

void MarathonProgressPanel::Initialize() {
    const bool isWide = CameraService::Instance().Ratio < AspectRatio::Ratio9x16;
    _targetPositionY = MainSceneUI::Instance().Panels->TopPanel->GetTopPosition() +
                       (isWide ? PositionOffsetYRatio3x4 : PositionOffsetY);
    Object()->SetLocalPosition(GetTargetPosition());
    Listen(Marathon().OnCurrentEventChanged, [this] {
        LogManager::LogInfo(LogTag::Marathon, "Marathon event changed, initializing progress panel.");
        InitPanel();
    });
    Listen(FocusService::Instance().OnFocusChanged, [this](bool hasFocus) {
        if (!hasFocus) return;
        LogManager::LogInfo(LogTag::Marathon, "Focused in back to game, initializing progress panel.");
        InitPanel();
    });
    BarButton->AssignAction(ShowMarathonInfoDialog);
    BarButton->AssignLockCheck(Panels::ButtonDefaultLockCheck);
    InitPanel();
}

void MarathonProgressPanel::InitPanel() {
    if (ProgressAnimationPlaying) return;  // its end calls this again
    const MarathonEventService& marathon = Marathon();
    Content->SetActive(marathon.IsPlaying());
    if (marathon.IsPlaying()) {
        // The cached step and progress, not the current ones, so that a redraw before the
        // animation doesn't give away its result.
        const int step = marathon.LastStep();
        if (RewardIcon->Object()->IsActive())
            RewardIcon->SetReward(marathon.GetStepReward(step), step);
        else  // the last claim left it away from the bar
            RewardIcon->PlayChangeRewardAnimation(marathon.GetStepReward(step), step);
        Bar->Set(marathon.LastProgress(), marathon.GetStepTarget(step));
        TimerText->Run([] { return Marathon().RemainingTime(); });
    }
    const Panels& panels = *MainSceneUI::Instance().Panels;
    // The side panels depend on whether the content is active, so they are placed after it has
    // been switched.
    panels.EventDisplayPanelLeft->UpdatePosition();
    panels.EventDisplayPanelRight->UpdatePosition();
}

Routine MarathonProgressPanel::PlayProgressAnimation() {
    ProgressAnimationPlaying = true;
    MarathonEventService& marathon = Marathon();
    const int eventId = marathon.GetCurrentEventId();
    const auto isSameEvent = [&] { return marathon.GetCurrentEventId() == eventId; };
    // With a cached step 1 and a current step 3 the bar fills to the target of step 1, claims,
    // fills to that of step 2, claims again, and then moves to the progress within step 3. The
    // event is compared again after the awaits, because it can change while the player is
    // claiming.
    for (int step = marathon.LastStep(); step < marathon.CurrentStep() && isSameEvent(); ++step) {
        co_await FillBar(marathon.GetStepTarget(step));
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
        AudioService::Instance().Play(AudioTag::Marathon_Progress_Bar_Hit);
        if (isSameEvent()) co_await ClaimStep(step + 1);
    }
    // Once the last step is done, the current step equals the step count and there is no further
    // target to fill towards.
    if (isSameEvent() && marathon.CurrentStep() < marathon.GetTotalStepCount())
        co_await FillBar(marathon.CurrentProgress());

    // InitPanel returns early while the flag is set and reads the cached values, so both resets
    // come before it.
    ProgressAnimationPlaying = false;
    marathon.ResetProgressCache();
    InitPanel();
}

Routine MarathonProgressPanel::FillBar(int progress) {
    AudioService::Instance().Play(AudioTag::Marathon_Progress_Bar_Progress);
    co_await Bar->AnimateTo(progress, FillDuration).SetEase(Ease::InSine);
}

Routine MarathonProgressPanel::ClaimStep(int nextStep) {
    const Ref<RewardClaimAnimation> host = &RewardClaimAnimation::Create();
    // The target is read now because the callback runs later, when the event may have changed.
    host->SetOnModalBackdropFadeOut([this, nextTarget = Marathon().GetStepTarget(nextStep)] {
        if (nextTarget > 0) Bar->Set(0, nextTarget);  // after the last step the bar stays full
    });
    host->StartMarathonClaimAnimation(*RewardIcon);
    // The host may be destroyed first; the reference is then false, which also ends the wait.
    co_await While([host] { return host && host->AnimationPlaying(); });
    // An inactive icon tells InitPanel to bring the next reward in with its animation.
    RewardIcon->Object()->SetActive(false);
    if (nextStep >= Marathon().GetTotalStepCount()) co_return;
    co_await Seconds(NextRewardDelay);
    RewardIcon->PlayChangeRewardAnimation(Marathon().GetStepReward(nextStep), nextStep);
}

void MarathonProgressPanel::ShowMarathonInfoDialog() {
    if (!Marathon().IsPlaying())
        return LogManager::LogWarning(
            LogTag::Marathon,
            "Tried to open marathon event info dialog from progress panel but event is not available");
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::MarathonProgressPanelButton;
    OpenDialog<MarathonInfoDialog>();
}
