#include "event_ui/champions_league/ChampionsLeagueEventDisplay.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/platform/NetworkUtils.h"
#include "app/time/TimeUtils.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "event_ui/champions_league/ChampionsLeagueInfoDialog.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(ChampionsLeagueEventDisplay);

using Display = ChampionsLeagueEventDisplay;
using State = ChampionsLeagueServiceState;

static ChampionsLeagueEventService& League() { return ChampionsLeagueEventService::Instance(); }

void Display::Describe(Description<Display>& d) {
    d.Base<EventDisplayBase>();
    FIELDS(DisplayButton, RankText, RemainingTimeText, RankBadge, Animator);
    METHOD(OnProgressAnimationHit);
}

bool Display::ShouldBeShown() {
    return League().GetState() == State::Playing || League().GetState() == State::WaitingForClaim;
}

void Display::Initialize() {
    DisplayButton->AssignAction([this] { ShowDialog(); });
    DisplayButton->AssignLockCheck(Panels::ButtonDefaultLockCheck);
    OnRankUpdate(League().CurrentRank);
    Listen(League().OnRankUpdated, [this](int rank) { OnRankUpdate(rank); });
    _isFinished = League().GetState() == State::WaitingForClaim;
    RemainingTimeText->SetText(League().RemainingTime() > 0 ? TimeUtils::ToShortTimeFormat(League().RemainingTime())
                                                            : FinishedText);
    Listen(TimeService::Instance().OnSecondPass, [this] { OnSecondPass(); });
}

void Display::OnRankUpdate(int rank) {
    RankBadge->SetActive(rank >= 1);
    RankText->SetText(rank >= 1 ? std::to_string(rank) : "");
}

void Display::OnSecondPass() {
    const int64_t remaining = League().RemainingTime();
    if (remaining > 0) RemainingTimeText->SetText(TimeUtils::ToShortTimeFormat(remaining));
    const bool isFinished = remaining <= 0;
    if (isFinished == _isFinished) return;
    _isFinished = isFinished;  // and back, if the device's clock was past the end for a while
    if (isFinished) RemainingTimeText->SetText(FinishedText);
    League().UpdateState();
    League().TryShowCurrentEventResult();
}

void Display::ShowDialog() {
    if (!NetworkUtils::IsThereConnection()) return MainSceneUI::Instance().Panels->ShowNoConnectionMessage();
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::ChampionsLeagueDisplayButton;
    if (_isFinished)
        League().TryShowCurrentEventResult();
    else
        OpenDialog<ChampionsLeagueInfoDialog>();
}

Routine Display::PlayProgressSequence(int trophies) {
    Animator->PlayAt(
        Format("Collect{0}", std::clamp(trophies, 1, ChampionsLeagueEventService::WinStreakBonusProgressLimit)), 0);
    co_await Seconds(1);
}

void Display::OnProgressAnimationHit() {
    AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}
