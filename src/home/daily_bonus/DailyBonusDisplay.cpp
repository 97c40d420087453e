#include "home/daily_bonus/DailyBonusDisplay.h"

#include "app/dialog/DialogService.h"
#include "app/time/TimeService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "data/rewards/DailyBonusService.h"
#include "device/AudioService.h"
#include "engine/util/Random.h"
#include "home/MainSceneUI.h"
#include "home/daily_bonus/DailyBonusDialog.h"
#include "home/pages/Pages.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(DailyBonusDisplay);
REGISTER_COMPONENT(DailyBonusDisplayAnimationController);

void DailyBonusDisplay::Describe(Description<DailyBonusDisplay>& d) {
    d.Base<EventDisplayBase>();
    FIELDS(Button, RemainingTimeText, Animator);
}

bool DailyBonusDisplay::ShouldBeShown() { return DailyBonusService::Instance().IsDailyBonusAvailable(); }

void DailyBonusDisplay::SetActive(bool active) {
    Object()->SetActive(active);
    if (active)
        RemainingTimeText->Run([] { return TimeService::Instance().LeftLocalTimeUntilNextMidnightInSeconds(); });
    else
        RemainingTimeText->Stop();
}

void DailyBonusDisplay::Initialize() {
    Button->AssignAction(UserFlowAction::DailyBonusDisplayButton, ShowDailyBonusDialog);
    Button->AssignLockCheck(Panels::ButtonDefaultLockCheck);
    _idleAnimationTask.Kill();
    _idleAnimationTask = StartRoutine(PlayRandomExtraIdleAnimation(), {.whileInactive = true});
}

void DailyBonusDisplay::ShowDailyBonusDialog() {
    OpenDialog<DailyBonusDialog>();
    AudioService::Instance().Play(AudioTag::Daily_Bonus_Appear);
}

Routine DailyBonusDisplay::PlayRandomExtraIdleAnimation() {
    constexpr float pauses[] = {20 / 3.0f, 10, 40 / 3.0f};
    while (true) {
        co_await Seconds(pauses[Random::Integer(0, 3)]);
        if (Object()->IsActiveInHierarchy()) Animator->PlayAt("ExtraIdle", 0);
        co_await Seconds(88 / 60.0f);
    }
}

void DailyBonusDisplayAnimationController::Describe(Description<DailyBonusDisplayAnimationController>& d) {
    METHOD(PlaySpinAudio);
}

void DailyBonusDisplayAnimationController::PlaySpinAudio() {
    if (MainSceneUI::Instance().Pages->IsEpisodePageActive() && !DialogService::Instance().IsAnyActiveDialog())
        AudioService::Instance().Play(AudioTag::Daily_Claim_Spin);
}
