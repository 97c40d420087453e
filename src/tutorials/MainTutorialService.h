#pragma once

#include "app/scopes/ServiceScope.h"
#include "board/boosters/BoosterService.h"
#include "tutorials/framework/TutorialService.h"

/// Decides which tutorials of the home scene are due. `TryRegister...` queues a trigger task on the home lane, which
/// calls the matching `Trigger...` or `TryTrigger...` in its turn. Nothing is queued while tutorials are disabled.
class MainTutorialService final : public MainSceneScoped<MainTutorialService>, public TutorialService {
public:
    // A tutorial counts as shown once its key exists, whatever the value.
    static constexpr const char* DidShowHammerTutorialKey = "tutorial_hammer";
    static constexpr const char* DidShowWreckingBallTutorialKey = "tutorial_wrecking_ball";
    static constexpr const char* DidShowDiceTutorialKey = "tutorial_dice";
    static constexpr const char* DidShowTaskButtonTutorialKey = "tutorial_task_button";
    static constexpr const char* DidShowTaskDialogTutorialKey = "tutorial_task_dialog";
    static constexpr const char* DidShowPlayButtonTutorialKey = "tutorial_play_button";
    static constexpr const char* DidShowSecondTaskButtonTutorialKey = "tutorial_second_task_button";
    static constexpr const char* DidShowEpisodeCompleteTutorialKey = "tutorial_episode_complete";
    static constexpr const char* DidShowTeamPageTutorialSecondTimeKey = "tutorial_team_page_second_time";
    static constexpr const char* DidShowLeaderboardPageTutorialSecondTimeKey = "tutorial_leaderboard_page_second_time";

    // These come before their level.
    static constexpr int HammerBoosterTutorialLevel = BoosterService::HammerLevel,
                         WreckingBallBoosterTutorialLevel = BoosterService::AnvilAndGloveLevel,
                         DiceBoosterTutorialLevel = BoosterService::DiceLevel;
    // These come after their level is won.
    static constexpr int PartyTutorialLevel = 14, TeamPageTutorialLevel = 20, SecondTeamPageTutorialLevel = 100;

    // ---- boosters ----
    /// Returns true if the player has been introduced to the booster. Types without a tutorial count as done.
    static bool IsBoosterTutorialDone(InventoryType boosterType);
    static bool DidShowInGameBoosterTutorial(InventoryType boosterType);
    void TryRegisterInGameBoosterTutorial();
    void TriggerInGameBoosterTutorial(InventoryType boosterType);

    // ---- the first episode; at most one of the first three is due at a time ----
    static bool ShouldShowTaskMapButtonTutorial();
    static bool ShouldShowPlayButtonTutorial();
    static bool ShouldShowSecondTaskButtonTutorial();
    static bool ShouldShowEpisodeCompleteTutorial();
    void TryRegisterTaskTutorial();
    void TryRegisterPlayButtonTutorial();
    void TryRegisterSecondTaskButtonTutorial();
    void TryTriggerTaskMapButtonTutorial();
    void TryTriggerPlayButtonTutorial();
    void TryTriggerSecondTaskButtonTutorial();
    void TryTriggerEpisodeCompleteTutorial();

    // ---- registered in a level when it is won; their tasks wait for the home scene ----
    static void TryRegisterPartyTutorial();
    static void TryRegisterTeamPageTutorial();
    static void TryRegisterLeaderboardPageTutorial();
    /// Step 0 points at the party button, and step 1 at a party in the open list.
    void TriggerPartyTutorial(int tutorialStep);
    void TriggerTeamPageTutorial();
    void TriggerLeaderboardPageTutorial();

    // ---- events; here a stored "0" means not shown ----
    static bool ShouldShowChampionsLeagueTutorial();
    static void SetChampionsLeagueTutorial();
    void TryTriggerAchievementButtonTutorial();

    static bool ShouldShowLightningDuelTutorial();
    static void SetLightningDuelTutorialShown();
    void TryTriggerLightningDuelJoinTutorial();

    void TryRegisterTeamQuestButtonTutorial();
    void TryTriggerTeamQuestButtonTutorial();
    /// Unlike the others, this starts its tutorial at once, and even while tutorials are disabled.
    void TryRegisterTeamQuestQuestTutorial();
    /// Ends it if it runs, and leaves it due.
    void InterruptTeamQuestQuestTutorial();
    static bool ShouldShowTeamQuestButtonTutorial();
    static void SetTeamQuestButtonTutorialShown();
    static bool ShouldShowTeamQuestQuestTutorial();
    static void SetTeamQuestQuestTutorialShown();
    static int GetTeamQuestLastShownTutorialEventId();
    static void SetTeamQuestLastShownTutorialEventId(const std::string& eventId);
};
