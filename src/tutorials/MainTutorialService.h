#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "tutorials/framework/TutorialService.h"

enum class InventoryType;

/// Tutorials of the home scene.
class MainTutorialService final : public ApplicationScoped<MainTutorialService>, public TutorialService {
public:
    /// Returns true if the player has been introduced to the booster. Types without a tutorial count as done.
    static bool IsBoosterTutorialDone(InventoryType boosterType);

    void TryRegisterInGameBoosterTutorial() { NOT_BUILT_YET("home tutorials"); }
    void TryRegisterTaskTutorial() {}
    void TryRegisterPlayButtonTutorial() {}
    void TryRegisterSecondTaskButtonTutorial() {}
    void TryRegisterEpisodeCompleteTutorial() {}
    void TriggerPartyTutorial(int step) { NOT_BUILT_YET("party tutorial"); }
    void TryTriggerTaskMapButtonTutorial() {}

    static bool ShouldShowTaskMapButtonTutorial() { return false; }
    static bool ShouldShowPlayButtonTutorial() { return false; }
    static bool ShouldShowSecondTaskButtonTutorial() { return false; }

    static bool ShouldShowChampionsLeagueTutorial();
    static void SetChampionsLeagueTutorial();
    void TryTriggerAchievementButtonTutorial() { NOT_BUILT_YET("achievement button tutorial"); }

    static bool ShouldShowLightningDuelTutorial();
    static void SetLightningDuelTutorialShown();
    void TryTriggerLightningDuelJoinTutorial();

    /// Queues the trigger task if the tutorial is due.
    void TryRegisterTeamQuestButtonTutorial() { NOT_BUILT_YET("the two tutorials of the team quest"); }
    void TryRegisterTeamQuestQuestTutorial() {}
    /// Ends it if it runs, and leaves it due.
    void InterruptTeamQuestQuestTutorial() {}
    static void SetTeamQuestButtonTutorialShown();
    static bool ShouldShowTeamQuestQuestTutorial();
    static void SetTeamQuestQuestTutorialShown();
    static int GetTeamQuestLastShownTutorialEventId();
    static void SetTeamQuestLastShownTutorialEventId(const std::string& eventId);
};
