#include "tutorials/MainTutorialService.h"

#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"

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
