#include "event_ui/duck_race/DuckRaceEventDisplay.h"

#include "app/platform/NetworkUtils.h"
#include "app/time/TimeUtils.h"
#include "app/ui/touch/ActionButton.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/util/Random.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/duck_race/BubblePop.h"
#include "event_ui/duck_race/DuckRaceDialogHelper.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/duck_race/DuckRaceProgressService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(DuckRaceEventDisplay);
REGISTER_COMPONENT(DuckRaceEventDisplayAnimationController);
REGISTER_COMPONENT(DuckRaceEventDisplayInfoBubble);

using enum DuckRaceState;

static constexpr const char* TryAgainText = "Try Again";
static constexpr const char* ShownClaimKey = "last_duck_race_shown_claim_race_id";

static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }

void DuckRaceEventDisplay::Describe(Description<DuckRaceEventDisplay>& d) {
    d.Base<EventDisplayBase>();
    FIELDS(Counter, CounterText, DisplayButton, AnimationController, InfoBubble);
}

bool DuckRaceEventDisplay::ShouldBeShown() { return Race().IsEventActive(); }

DuckRaceEventDisplay* DuckRaceEventDisplay::Find() {
    const MainSceneUI* const ui = MainSceneUI::Find();
    if (!ui) return nullptr;
    const auto found =
        ui->Panels->EventDisplayPanelLeft->Object()->GetComponentsBelow<DuckRaceEventDisplay>(Inactive::Include);
    return found.empty() ? nullptr : found.front();
}

void DuckRaceEventDisplay::Initialize() {
    const auto refresh = [this] {
        if (_updating) UpdateState();
    };
    Listen(TimeService::Instance().OnSecondPass, [this] { OnSecondPass(); });
    Listen(Race().OnCurrentEventChanged, refresh);
    Listen(DuckRaceProgressService::Instance().OnSimulationProgressed, refresh);
    DisplayButton->AssignAction(UserFlowAction::DuckRaceDisplayButton, [this] { OnActionButtonClick(); });
    DisplayButton->AssignLockCheck(Panels::ButtonDefaultLockCheck);
    _lastClaimedShownEventIdCache = UserPropertiesDao::Instance().GetKey(ShownClaimKey, 0);
    _hasNetworkConnection = NetworkUtils::IsThereConnection();
    UpdateState();
}

void DuckRaceEventDisplay::OnDestroy() {
    // The panel closes the gap.
    if (!ScopeManager::IsApplicationQuit && MainSceneUI::Find() && !ShouldBeShown())
        Race().OnCurrentEventChanged.Raise();
}

void DuckRaceEventDisplay::OnSecondPass() {
    const bool isOnline = NetworkUtils::IsThereConnection();
    if (std::exchange(_hasNetworkConnection, isOnline) != isOnline || !ShouldBeShown()) return UpdateState();
    UpdateTimer();
}

void DuckRaceEventDisplay::UpdateState() {
    UpdateState(Race().GetState(), DuckRaceProgressService::Instance().CurrentProgresses);
}

void DuckRaceEventDisplay::UpdateState(DuckRaceState state, const DuckRaceProgresses& progresses) {
    _currentState = state;
    if (state == None) return DestroyNow(Object());
    UpdateBackgroundAndTimerView();
    UpdateCounter(progresses.at(0));
    UpdateTimer();
}

void DuckRaceEventDisplay::UpdateCounter(const DuckRaceProgress& player) {
    bool isRankShown = _currentState == Playing && NetworkUtils::IsThereConnection();
    if ((_currentState == PlayerFinished || _currentState == OthersFinished) && CanShowOutcome()) {
        UpdateShowClaimDataAndCache();
        isRankShown = _currentState == PlayerFinished;
        SetPlateText(isRankShown ? ClaimText : TryAgainText);
    } else if (DuckRaceEventService::IsFinished(_currentState)) {
        SetPlateText(FinishedText);
    }
    Counter->SetActive(isRankShown);
    CounterText->SetText(std::to_string(player.rank));
}

void DuckRaceEventDisplay::UpdateTimer() {
    if (DuckRaceEventService::IsFinished(_currentState)) return;
    const int64_t remaining = Race().RemainingTime();
    SetPlateText(remaining < 1 ? FinishedText : TimeUtils::ToShortTimeFormat(remaining));
}

void DuckRaceEventDisplay::SetPlateText(const std::string& text) {
    CurrentEventDisplayBackgroundView->RemainingTimeText->SetText(text);
}

/// Offline, an outcome is shown only if it was shown online before.
bool DuckRaceEventDisplay::CanShowOutcome() const {
    return NetworkUtils::IsThereConnection() || Race().CurrentRaceId() == _lastClaimedShownEventIdCache;
}

void DuckRaceEventDisplay::UpdateShowClaimDataAndCache() {
    const int raceId = Race().CurrentRaceId();
    if (std::exchange(_lastClaimedShownEventIdCache, raceId) != raceId)
        UserPropertiesDao::Instance().SetKey(ShownClaimKey, std::to_string(raceId));
}

bool DuckRaceEventDisplay::CheckRewardStatus() const {
    return _currentState == PlayerFinished && Race().IsRewardClaimable() && CanShowOutcome();
}

void DuckRaceEventDisplay::OnActionButtonClick() {
    if (!DuckRaceDialogHelper::CheckConnection()) return;
    if (Race().GetState() == WaitingForJoin)
        DuckRaceDialogHelper::ShowJoinDialog(UserFlowAction::DuckRaceDisplayButton);
    else
        DuckRaceDialogHelper::ShowInfoDialog(UserFlowAction::DuckRaceDisplayButton);
}

// ---- the duck ----

void DuckRaceEventDisplayAnimationController::Describe(Description<DuckRaceEventDisplayAnimationController>& d) {
    FIELDS(EventDisplay, Animator);
    METHOD(OnProgressAnimationHit);
}

void DuckRaceEventDisplayAnimationController::OnStart() { StartRoutine(PlayIdleAnimations(), {.whileInactive = true}); }

Routine DuckRaceEventDisplayAnimationController::PlayIdleAnimations() {
    constexpr double pauses[] = {5, 7.5, 10};
    co_await While([this] { return IsIdleAnimationLocked; });
    while (true) {
        co_await Seconds(pauses[Random::Integer(0, int(std::size(pauses)))]);
        Animator->Play("ExtraIdle");
        co_await Seconds(4);
    }
}

Routine DuckRaceEventDisplayAnimationController::DoProgress() {
    Animator->CrossFade("ProgressAnimation", 0.1f);
    AudioService::Instance().Play(AudioTag::Main_Celebration_StarThrow);
    co_await Seconds(0.15);
    AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Pop);
    co_await Seconds(0.85);
}

void DuckRaceEventDisplayAnimationController::OnProgressAnimationHit() {
    EventDisplay->UpdateState();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
}

// ---- the speech bubble ----

void DuckRaceEventDisplayInfoBubble::Describe(Description<DuckRaceEventDisplayInfoBubble>& d) {
    FIELDS(RelativeContainer, MessageText, Sprites);
}

Wait DuckRaceEventDisplayInfoBubble::PlayAnimation(DuckRaceBubbleType type) {
    constexpr Color green{4 / 255.0f, 177 / 255.0f, 8 / 255.0f, 1}, red{183 / 255.0f, 72 / 255.0f, 72 / 255.0f, 1};
    constexpr std::pair<const char*, Color> messagesByType[] = {{"You beat your competitor!", green},
                                                                {"Your competitor takes the lead!", red},
                                                                {"Hurry, last 3 levels!", red},
                                                                {"You are doing great!", green}};
    Object()->SetActive(true);
    MessageText->SetText(messagesByType[int(type)].first);
    MessageText->SetColor(messagesByType[int(type)].second);

    _animationSequence.Kill();
    _animationSequence = Sequence(this);
    BubblePop::AppendIn(_animationSequence, RelativeContainer.Get());
    _animationSequence.AppendInterval(1.2f);
    BubblePop::AppendOut(_animationSequence, RelativeContainer.Get());
    std::vector<RendererBase*> parts = {MessageText.Get()};
    for (const auto& sprite : Sprites) parts.push_back(sprite.Get());
    for (RendererBase* const part : parts) {
        BubblePop::InsertFadeIn(_animationSequence, *part);
        BubblePop::InsertFadeOut(_animationSequence, *part);
    }
    return _animationSequence.OnComplete([this] { Object()->SetActive(false); });
}
