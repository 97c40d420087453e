/*
 * Connects the general level flow to the reflex service. The start of a session picks the tutorial
 * or the normal game and starts the service, the win and lose checks ask that service, and the end
 * of a level goes to ReflexPartyWinLevel or to the inherited loss. The analytics data is read from
 * the same service.
 */
#include "level/parties/reflex/ReflexLevelStrategy.h"

#include "app/dialog/DialogService.h"
#include "app/pool/Pooling.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "engine/util/Json.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/reflex/LevelReflexPartyTutorialService.h"
#include "level/parties/reflex/ReflexPartyWinLevel.h"
#include "level/ui/backgrounds/StrategyBackgroundController.h"
#include "protocol/level/LevelData.pb.h"

// Uses one fixed sprite, whatever type of background the level has.
class ReflexBackgroundController final : public StrategyBackgroundController {
public:
    static void Describe(Description<ReflexBackgroundController>& d) { d.Base<StrategyBackgroundController>(); }

private:
    Asset<Sprite> GetBackgroundByType() const override {
        return ResourcesService::Instance().GetBackgroundSprite("Reflex");
    }
};
REGISTER_COMPONENT(ReflexBackgroundController);

void ReflexLevelStrategy::InitializeEventPools() {
    GamePlayPoolingService::Instance().InitializeReflexPartyTemplates();
}

void ReflexLevelStrategy::CreateUI() {
    PartyLevelStrategy::CreateUI();
    GamePlaySceneUI::Instance().BottomPanelController->HideFloor();  // the dance floor shows the target colour
}

void ReflexLevelStrategy::OnLevelSessionStart() {
    PartyLevelStrategy::OnLevelSessionStart();
    // The flag has to be set before the Instance call below, which may be the first use of the
    // service in this attempt. It is static and outlives the attempt, so it is written for each
    // level and not just set to true for level 1.
    LevelReflexPartyTutorialService::TutorialModeEnabled = Level::Instance().Data->levelno() == 1;
    LevelReflexPartyService::Instance().OnLevelStart();
}

bool ReflexLevelStrategy::CheckLevelWinCondition() {
    return LevelReflexPartyService::Instance().IsLevelTargetReached();
}
bool ReflexLevelStrategy::CheckLevelLoseCondition() { return LevelReflexPartyService::Instance().IsOutOfLives(); }

void ReflexLevelStrategy::LoseLevel() {
    // The menu is disabled before the dialogs close, so that it can't be opened again over the
    // losing sequence.
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(false);
    // Without an animation there is no closing dialog left on screen when the inherited sequence
    // starts.
    DialogService::Instance().CloseAllDialogs({.animate = false});  // the countdown runs on behind the quit dialog
    PartyLevelStrategy::LoseLevel();
}

void ReflexLevelStrategy::StartWinSequence() {
    // The component lives on the object of the session scope. StoreWin is called here directly and
    // doesn't wait for the win animations.
    ScopeManager::LevelSessionScope()->ScopeObject()->AddComponent<ReflexPartyWinLevel>()->StoreWin();
}

void ReflexLevelStrategy::FillLevelEndStatusData(Json& json) {
    PartyLevelStrategy::FillLevelEndStatusData(json);
    // Find can return null, which is why it is used here and not Instance. The fields of the base
    // are written in either case, and the reflex fields are left out.
    const LevelReflexPartyService* const reflex = LevelReflexPartyService::Find();
    if (!reflex) return;  // the attempt failed to start
    json.Set("reflex_target_score", reflex->TargetScore);
    json.Set("reflex_countdowns", reflex->CountdownData());
    json.Set("reflex_current_score", reflex->Score);
    json.Set("reflex_current_countdown", reflex->CurrentCountdown);
    json.Set("reflex_remaining_life", reflex->Life);
}
