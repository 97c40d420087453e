#include "board/boosters/PrelevelBoosterService.h"

#include "app/flow/FlowTaskService.h"
#include "app/resources/ResourcesService.h"
#include "board/boosters/PrelevelBoosterSelectedFlowTask.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryType.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "level/GamePlaySceneUI.h"
#include "level/strategies/DefaultLevelStrategy.h"

void PrelevelBoosterService::CreateSelectedBoostersInfo() {
    std::vector<InventoryType> unlimited;
    for (const InventoryType type :
         {InventoryType::UnlimitedRocket, InventoryType::UnlimitedBomb, InventoryType::UnlimitedPlane}) {
        const auto owned = InventoryService::Instance().GetItemData(type);
        if (owned && owned->IsUnlimited()) unlimited.push_back(type);
    }
    if (!unlimited.empty())
        FlowTaskService::Instance().Register(FlowTaskLaneType::LevelSessionStart,
                                             std::make_shared<PrelevelBoosterSelectedFlowTask>(std::move(unlimited)));
}

static bool AreBoostersUnlocked() {
    return LevelDataService::Instance().LevelNo >= PrelevelBoosterService::PrelevelUnlockLevel;
}

void PrelevelBoosterService::InitializeGameplayPreLevelBoosterPanel() {
    if (!AreBoostersUnlocked()) return;
    const auto panel =
        ResourcesService::Instance().GetTemplate<GamePlayPrelevelBoosterPanelController>(GetPrelevelPanelPath());
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    ui.PrelevelBoosterPanelController = Instantiate(panel, GamePlaySceneUI::Scope()->ScopeObject());
    if (ui.PrelevelBoosterPanelController) ui.PrelevelBoosterPanelController->Initialize();
}

std::string PrelevelBoosterService::GetPrelevelPanelPath() const {
    const std::string path = "UI/GamePlay/GamePlayPrelevelBoosterPanel";
    if (ChampionsLeagueEventService::Instance().IsPlayingChampionsLeague()) return path + "ChampionsLeague";
    return DefaultLevelStrategy::ByDifficulty(path);
}

std::vector<InventoryType> PrelevelBoosterService::GetInventoryTypesToCheckForShop(InventoryType inventoryType) const {
    const InventoryType counted = InventoryTypeUtil::GetVariant(inventoryType, false);
    if (ScopeManager::IsScopeActive(ServiceScopeEnum::GamePlayScope)) return {counted};
    return {counted, InventoryTypeUtil::GetVariant(inventoryType, true)};
}

void PrelevelBoosterService::OnItemIntroductionTutorialEnd() {
    if (AreBoostersUnlocked()) OnTutorialEnd();
}
void PrelevelBoosterService::OnTutorialEnd() { SpecialItemBoosterService::Instance().PopulateLevelStartBoosters(); }
