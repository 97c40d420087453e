/*
 * Adapts a main level to the champions league, taking the round, the move offset and the trophies
 * from ChampionsLeagueEventService. The session start and the win are passed to the event first
 * and to MainLevelStrategy afterwards. Because a win moves the event on before the level end is
 * reported, the reporting code here has to allow for a counter that is already ahead.
 */
#include "level/strategies/ChampionsLeagueLevelStrategy.h"

#include "analytics/LevelStatistics.h"
#include "analytics/payloads/JsonRewardPackInfo.h"
#include "board/Level.h"
#include "board/goals/LevelScoreService.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardData.h"
#include "engine/util/Format.h"
#include "engine/util/Json.h"
#include "events/LiveEvents.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/top/TopPanelControllerChampionsLeague.h"
#include "level/win/ChampionsLeagueWinLevel.h"
#include "protocol/level/LevelData.pb.h"
#include "tutorials/MainTutorialService.h"

int ChampionsLeagueLevelStrategy::GetLevelMoveOffset() {
    return ChampionsLeagueEventService::Instance().CurrentMoveOffset();
}
std::string ChampionsLeagueLevelStrategy::GetLevelTitle() {
    return Format("Round {0}", ChampionsLeagueEventService::Instance().CurrentStage());
}
std::string ChampionsLeagueLevelStrategy::GetLevelVersion() {
    const auto& data = *Level::Instance().Data;
    // With 25 moves and version 3 this gives "CL_25_3".
    return Format("CL_{0}_{1}", data.move(), data.version());
}
// Rounds are reported as negative numbers, to distinguish them from main levels.
int ChampionsLeagueLevelStrategy::GetLevelNoForAnalytics() {
    return -ChampionsLeagueEventService::Instance().CurrentLevel();
}
// Uses the number of the loaded level, which stays the same when the win advances the event.
int ChampionsLeagueLevelStrategy::GetLevelNoForLevelEndAnalytics() { return -Level::Instance().Data->levelno(); }

void ChampionsLeagueLevelStrategy::OnLevelSessionStart() {
    ChampionsLeagueEventService::Instance().OnLevelStart();
    // Comes after OnLevelStart, so the text is set from the event's updated state. The cast gives
    // null for another kind of panel, and the text is then skipped.
    if (auto* const panel =
            dynamic_cast<TopPanelControllerChampionsLeague*>(GamePlaySceneUI::Instance().TopPanelController.Get()))
        panel->SetWinStreakText();
    MainLevelStrategy::OnLevelSessionStart();
}
void ChampionsLeagueLevelStrategy::StartWinSequence() {
    ScopeManager::LevelSessionScope()->ScopeObject()->AddComponent<ChampionsLeagueWinLevel>()->StoreWin();
}
void ChampionsLeagueLevelStrategy::WinLevel() {
    // The round is counted before the base class continues with the win, so whatever follows sees
    // the event already advanced.
    InventoryService::Instance().TryChangeTogether("Counting a won round",
                                                   [] { ChampionsLeagueEventService::Instance().OnLevelWin(); });
    MainLevelStrategy::WinLevel();
}
void ChampionsLeagueLevelStrategy::RegisterTutorialsTriggeredByLevelWin() {
    MainTutorialService::TryRegisterLeaderboardPageTutorial();
}
void ChampionsLeagueLevelStrategy::OnBeforeShowWinDialog() {
    LevelScoreService::Instance().Disable();
    LiveEvents::OnBeforeWonDialog();
    // Sent last, after the live events have had their call for the coming dialog.
    LevelStatistics::Instance().SendLevelEnd(LevelEndReason::Win);
}

void ChampionsLeagueLevelStrategy::FillSpecificLevelEndStatusData(Json& json) {
    if (json["win_state"].Integer() != 1) return;
    const auto& event = ChampionsLeagueEventService::Instance();
    // The stage has already advanced when a win is reported, so one is subtracted: a current stage
    // of 5 is recorded as 4.
    json.Set("cl_stage", event.CurrentStage() - 1);
    // AddRewardIfWon creates the list only if there is none and otherwise appends, so without this
    // reset earlier entries would stay beside the trophies.
    json.Set("level_rewards", Json::List());  // the trophies replace a main level's star and coins
    const RewardData trophies{.RewardType = RewardType::CLTrophy, .Amount = event.GetProgressToGain()};
    AddRewardIfWon(json, JsonRewardPackInfo(trophies));
}
