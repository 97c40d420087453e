#include "event_ui/team_quest/TeamQuestEventDisplay.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/time/TimeUtils.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "event_ui/team_quest/TeamQuestDialogService.h"
#include "event_ui/team_quest/TeamQuestQuestInternalView.h"
#include "event_ui/team_quest/TeamQuestUtils.h"
#include "home/panels/Panels.h"
#include "tutorials/MainTutorialService.h"
#include "tutorials/framework/TutorialBase.h"

REGISTER_COMPONENT(TeamQuestEventDisplay);

using namespace TeamQuestUtils;
using State = TeamQuestServiceState;

static constexpr const char* TeamMemberCountErrorText = "Join a team with at least 10 members!";
static constexpr int QuestSortingOrder = 25, ProgressSpriteSortingOrder = 568;
static constexpr float IncreaseProgressDuration = 0.35f, CollectDuration = 1.25f;

void TeamQuestEventDisplay::Describe(Description<TeamQuestEventDisplay>& d) {
    d.Base<EventDisplayBase>();
    FIELDS(DisplayButton, Animator, ChestIndicator, NotClaimedChestCountText, QuestViewContainer,
           ScaleAndPositionContainer, ProgressText);
    METHOD(TriggerIncreaseProgressOverTime);
    METHOD(PlayOnStartProgressIncrease);
    METHOD(PlayOnParrotHit);
}

bool TeamQuestEventDisplay::ShouldBeShown() { return Quest().State() != State::NotAvailable; }

bool TeamQuestEventDisplay::CheckRewardStatus() const { return Quest().IsRewardClaimable(); }

void TeamQuestEventDisplay::Initialize() {
    DisplayButton->AssignAction([this] { OnActionButtonClick(); });
    DisplayButton->AssignLockCheck([this] { return !_isTutorialActive && Panels::ButtonDefaultLockCheck(); });
    Listen(Quest().OnCurrentEventChanged, [this] { OnEventChanged(); });
    Listen(TimeService::Instance().OnSecondPass, [this] {
        Quest().CheckWaitingForClaimState();
        UpdateQuestView();
        UpdateTimer();
    });
    OnEventChanged();
}

void TeamQuestEventDisplay::OnEventChanged() {
    UpdateQuestView();
    UpdateTimer();
    const int chests = Quest().IsUserContributor() ? Quest().GetNotClaimedClaimableChestCount() : 0;
    ChestIndicator->SetActive(chests > 0);
    NotClaimedChestCountText->SetText(std::to_string(chests));
    if (Quest().IsPlaying() || Quest().State() == State::RequirementsNotMet) Quest().TryTriggerEventDisplayTutorial();
}

void TeamQuestEventDisplay::UpdateTimer() {
    UpdateBackgroundAndTimerView();
    CurrentEventDisplayBackgroundView->RemainingTimeText->SetText(
        !Quest().IsDurationFinished() ? TimeUtils::ToShortTimeFormat(Quest().RemainingTime())
        : CheckRewardStatus()         ? ClaimText
                                      : FinishedText);
}

void TeamQuestEventDisplay::UpdateQuestView() {
    const TeamQuestQuestType type = Quest().IsPlaying() ? Quest().ActiveQuestType() : TeamQuestQuestType::None;
    if (type == std::exchange(_activeQuestType, type)) return;
    if (_activeQuestView) ::Destroy(_activeQuestView->Object());
    _activeQuestView = TeamQuestQuestInternalView::CreateIcon(
        type, QuestViewContainer.Get(), {DisplayButton->BackgroundSprite->LayerId(), QuestSortingOrder});
    if (!_collectedQuestView) PlayIdle();
}

void TeamQuestEventDisplay::PlayIdle() { Animator->Play(_activeQuestView ? "ActiveQuestIdle" : "Idle"); }

void TeamQuestEventDisplay::SetSortingLayer(int layerId) {
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->SetLayerId(layerId);
}

void TeamQuestEventDisplay::OnActionButtonClick() {
    if (const auto tutorial = MainTutorialService::Instance().CurrentTutorial.lock(); tutorial && _isTutorialActive)
        tutorial->End();
    if (!CheckConnection()) return;
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TeamQuestDisplayButton;
    // For a player whose team never joined, the dialog only puts the ended event away.
    if (Quest().IsPlayingOrWaitingForClaim() || Quest().IsDurationFinished())
        TeamQuestDialogService::ShowInfoDialog();
    else if (UserService::Instance().TeamId() < 1)
        TeamQuestDialogService::ShowTeamJoinDialog();
    else if (!Quest().IsTeamEligibleForEvent())
        ShowMessage(TeamMemberCountErrorText);
}

// ---- new progress ----

Routine TeamQuestEventDisplay::DoProgress(int progressAmount, TeamQuestQuestType questType) {
    const Ref<TeamQuestEventDisplay> self = this;
    _progressAmount = progressAmount;
    ProgressText->Object()->SetActive(questType != TeamQuestQuestType::ShootTheMovie &&
                                      questType != TeamQuestQuestType::PartyLevel);
    ProgressText->Set(1);
    _collectedQuestView = TeamQuestQuestInternalView::CreateIcon(
        questType, ScaleAndPositionContainer.Get(), {SortingLayerUtils::UiLayerId, ProgressSpriteSortingOrder});
    Animator->PlayAt("Collect", 0);
    co_await Seconds(CollectDuration);
    if (!self) co_return;
    if (_collectedQuestView) ::Destroy(_collectedQuestView->Object());
    PlayIdle();
}

void TeamQuestEventDisplay::TriggerIncreaseProgressOverTime() {
    ProgressText->CountTo(_progressAmount, IncreaseProgressDuration);
}

static void PlayWithHaptic(AudioTag sound) {
    PlaySound(sound);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}

void TeamQuestEventDisplay::PlayOnStartProgressIncrease() { PlayWithHaptic(AudioTag::Team_Quest_Item_Appear_Counter); }
void TeamQuestEventDisplay::PlayOnParrotHit() { PlayWithHaptic(AudioTag::Team_Quest_Item_Collect); }
