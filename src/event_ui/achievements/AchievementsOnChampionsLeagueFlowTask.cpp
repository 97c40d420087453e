#include "event_ui/achievements/AchievementsOnChampionsLeagueFlowTask.h"

#include "app/dialog/DialogService.h"
#include "event_ui/achievements/AchievementInfoDialog.h"
#include "event_ui/champions_league/ChampionsLeagueBackgroundController.h"
#include "event_ui/champions_league/ChampionsLeagueViewService.h"
#include "events/achievements/AchievementDataService.h"
#include "events/achievements/AchievementService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "tutorials/MainTutorialService.h"

using enum AchievementType;

static constexpr AchievementType ClaimPriority[] = {UltimateChampion, TopThreeRanking,    PersonalRecord,
                                                    CompleteXRounds,  ConsecutiveXRounds, TrophyFirstHour,
                                                    PopXBalloons,     LeaveXMoves,        FirstXRounds};
static constexpr double PanelSlideDuration = 0.5, DelayBeforeOverview = 0.5;

static std::optional<AchievementType> FindFirstToShow() {
    if (!ChampionsLeagueEventService::Instance().IsPlayingOrWaitingForClaimChampionsLeague()) return std::nullopt;
    for (const AchievementType type : ClaimPriority)
        if (AchievementService::Instance().GetAchievementProcessor(type).ShouldShowClaim()) return type;
    return std::nullopt;
}

Routine AchievementsOnChampionsLeagueFlowTask::Run() {
    const std::optional<AchievementType> type = FindFirstToShow();
    if (!type) {
        ReleaseButtons();
        co_return;
    }
    Panels& panels = *MainSceneUI::Instance().Panels;
    panels.PlayHideBottomPanelAnimation();
    panels.PlayHideUIAnimation();
    co_await Seconds(PanelSlideDuration);
    co_await ChampionsLeagueBackgroundController::PlayClaimAnimation(
        &ChampionsLeagueViewService::Instance().GetBackgroundController(), *type);
    AchievementService::Instance().ClaimUnclaimedAchievements();
    panels.PlayShowBottomPanelAnimation();
    panels.PlayShowUIAnimation(false);
    co_await Seconds(PanelSlideDuration);

    ReleaseButtons();
    if (AchievementDataService::ShouldShowTutorial()) {
        MainTutorialService::Instance().TryTriggerAchievementButtonTutorial();
    } else if (*type == TopThreeRanking || *type == UltimateChampion) {
        co_await Seconds(DelayBeforeOverview);
        if (!DialogService::Instance().IsAnyActiveDialog()) OpenDialog<AchievementInfoDialog>();
    }
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}
