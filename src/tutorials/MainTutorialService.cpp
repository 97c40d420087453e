#include "tutorials/MainTutorialService.h"

#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "event_ui/lightning_duel/LightningDuelJoinTutorial.h"
#include "events/lightning_duel/LightningDuelEventService.h"

bool MainTutorialService::IsBoosterTutorialDone(InventoryType boosterType) {
    const auto isDone = [](int tutorialLevel, const char* key) {
        return InventoryService::Instance().CurrentLevel() > tutorialLevel || UserPropertiesDao::Instance().HasKey(key);
    };
    switch (boosterType) {
        case InventoryType::Hammer: return isDone(9, "tutorial_hammer");
        case InventoryType::AnvilAndGlove: return isDone(11, "tutorial_wrecking_ball");
        case InventoryType::Dice: return isDone(14, "tutorial_dice");
        default: return true;
    }
}

static constexpr const char* DidShowChampionsLeagueTutorialKey = "tutorial_champions_league";

bool MainTutorialService::ShouldShowChampionsLeagueTutorial() {
    return UserPropertiesDao::Instance().GetKey(DidShowChampionsLeagueTutorialKey, 0) == 0;
}

void MainTutorialService::SetChampionsLeagueTutorial() {
    UserPropertiesDao::Instance().SetKey(DidShowChampionsLeagueTutorialKey, "1");
}

static constexpr const char* DidShowLightningDuelTutorialKey = "tutorial_lightning_duel";

bool MainTutorialService::ShouldShowLightningDuelTutorial() {
    return UserPropertiesDao::Instance().GetKey(DidShowLightningDuelTutorialKey, 0) == 0 &&
           LightningDuelEventService::Instance().CurrentTryCount() == 0;
}

void MainTutorialService::SetLightningDuelTutorialShown() {
    UserPropertiesDao::Instance().SetKey(DidShowLightningDuelTutorialKey, "1");
}

void MainTutorialService::TryTriggerLightningDuelJoinTutorial() {
    if (IsEnabled && ShouldShowLightningDuelTutorial()) StartDefaultTutorial<LightningDuelJoinTutorial>();
}

static constexpr const char* DidShowTeamQuestButtonTutorialKey = "tutorial_team_quest_button";
static constexpr const char* DidShowTeamQuestQuestTutorialKey = "tutorial_team_quest_quest";
static constexpr const char* LastShownDialogTutorialTeamQuestEventIdKey = "tutorial_team_quest_last_shown_event_id";

void MainTutorialService::SetTeamQuestButtonTutorialShown() {
    UserPropertiesDao::Instance().SetKey(DidShowTeamQuestButtonTutorialKey, "1");
}

bool MainTutorialService::ShouldShowTeamQuestQuestTutorial() {
    return UserPropertiesDao::Instance().GetKey(DidShowTeamQuestQuestTutorialKey, 0) == 0;
}

void MainTutorialService::SetTeamQuestQuestTutorialShown() {
    UserPropertiesDao::Instance().SetKey(DidShowTeamQuestQuestTutorialKey, "1");
}

int MainTutorialService::GetTeamQuestLastShownTutorialEventId() {
    return UserPropertiesDao::Instance().GetKey(LastShownDialogTutorialTeamQuestEventIdKey, 0);
}

void MainTutorialService::SetTeamQuestLastShownTutorialEventId(const std::string& eventId) {
    UserPropertiesDao::Instance().SetKey(LastShownDialogTutorialTeamQuestEventIdKey, eventId);
}
