#include "board/boosters/BoosterService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/log/LogManager.h"
#include "app/resources/ResourcesService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/Sorting.h"
#include "board/StateService.h"
#include "board/boosters/InGameBooster.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryType.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/BuyBoosterDialog.h"

static constexpr float BackdropFadeDuration = 0.35f;
static constexpr int BackdropOrder = 50;

void BoosterService::InitializeBoosters() {
    const auto create = [](const char* name) -> Ref<InGameBooster> {
        InGameBooster* const booster = Instantiate(
            ResourcesService::Instance().GetInGameBoosterTemplate<InGameBooster>(name), Scope()->ScopeObject());
        if (booster) booster->Initialize();
        return booster;
    };
    _hammerBooster = create("HammerBooster");
    _anvilAndGloveBooster = create("WreckingBallBooster");
    _diceBooster = create("DiceBooster");
}

InGameBooster* BoosterService::Booster(InventoryType boosterType) const {
    switch (boosterType) {
        case InventoryType::Hammer: return _hammerBooster.Get();
        case InventoryType::AnvilAndGlove: return _anvilAndGloveBooster.Get();
        case InventoryType::Dice: return _diceBooster.Get();
        default: return nullptr;
    }
}

void BoosterService::ResetBoosters() {
    for (const InventoryType type : {InventoryType::Hammer, InventoryType::AnvilAndGlove, InventoryType::Dice})
        if (InGameBooster* const booster = Booster(type)) booster->ResetBooster();
    _usedBooster.clear();
}

void BoosterService::SetBoosterSelectedLock(InventoryType boosterType, bool state) {
    if (InGameBooster* const booster = Booster(boosterType)) booster->SetBoosterLock(state);
}

// ---- selecting ----

void BoosterService::OfferToBuy(InventoryType boosterType) {
    UserFlowStatisticsService::Instance().CurrentAction =
        UserFlowStatisticsService::GetBoosterBuyFlowAction(boosterType);
    OpenDialog<BuyBoosterDialog>(boosterType, [boosterType] {
        if (const auto& scene = SceneManager::Instance().ActiveScene) scene->SetUserFlowState();
        BoosterService::Instance().SelectBooster(boosterType, true);
    });
}

void BoosterService::SelectBooster(InventoryType boosterType, bool useLock) {
    // Checked first, since a selected dice holds a lock itself.
    if (boosterType == _selectedBoosterType) return DeselectBooster(true);
    if (StateService::Instance().IsAnyLockActive())
        return LogManager::LogInfo(LogTag::Booster, "Can not select boosters while waiting for animations.");
    if (IsBoosterSelected()) return;

    const auto owned = InventoryService::Instance().GetItemData(boosterType);
    const bool hasOne = owned && (owned->IsUnlimited() || owned->Amount >= 1);
    if (!hasOne && boosterType != _freeBoosterType) return OfferToBuy(boosterType);

    SetBoosterSelectedLock(boosterType, true);
    ModalBackdropService& backdrop = ModalBackdropService::Instance();
    backdrop.SetSorting(SortingLayerUtils::BackgroundLayerId, BackdropOrder);
    backdrop.AssignOnClickAction([] { BoosterService::Instance().DeselectBooster(true); });
    backdrop.FadeIn(BackdropFadeDuration, ModalBackdropService::DefaultAlpha);
    if (useLock) backdrop.Lock(true);
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    ui.SetSortingLayerId(SortingLayerUtils::BackgroundLayerId);
    if (ui.BottomPanelController) ui.BottomPanelController->HighlightBooster(boosterType);
    if (ui.BoosterInfoBarController) ui.BoosterInfoBarController->PlayInAnimation(boosterType);
    _selectedBoosterType = boosterType;
}

void BoosterService::DeselectBooster(bool playSound) {
    if (!IsBoosterSelected()) return;
    SetBoosterSelectedLock(_selectedBoosterType, false);
    ModalBackdropService::Instance().Lock(false);
    ModalBackdropService::Instance().FadeOut(BackdropFadeDuration);
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    ui.SetSortingLayerId(SortingLayerUtils::UiLayerId);
    if (ui.BottomPanelController) {
        // The free booster keeps glowing.
        if (_selectedBoosterType == _freeBoosterType)
            ui.BottomPanelController->SetHighlightParticleSortingLayer(SortingLayerUtils::UiLayerId);
        else
            ui.BottomPanelController->StopBoosterHighlight();
    }
    if (ui.BoosterInfoBarController) ui.BoosterInfoBarController->PlayOutAnimation(playSound);
    _selectedBoosterType = NoneSelected;
}

// ---- using ----

void BoosterService::TryActivateBooster(Cell& cell) {
    InGameBooster* const booster = Booster(_selectedBoosterType);
    if (!booster || !booster->TryUseBooster(cell)) return;
    BoosterUsed();
    DeselectBooster(_selectedBoosterType != InventoryType::Hammer);
}

void BoosterService::BoosterUsed() {
    const InventoryType type = _selectedBoosterType;
    const bool isFree = type == _freeBoosterType;
    const std::string name = LevelStatistics::GetInventoryItemName(type);
    if (!isFree) {
        InventoryService& inventory = InventoryService::Instance();
        const int before = inventory.GetItemAmount(type);
        InventoryChangedData::ChangeAndReport(InventoryChangedData::GetBoosterTriggerReason(type), type, -1, [&] {
            inventory.TrySpendItemAmount(type, 1);
            return true;
        });
        // An unlimited booster costs nothing, so there is nothing to refund.
        if (inventory.GetItemAmount(type) < before) ++_usedBooster[type];
    }
    if (const auto& panel = GamePlaySceneUI::Instance().BottomPanelController) panel->SetBoosterToFree(type, isFree);
    LevelStatistics::Instance().InGameBoosterUsed(type);
    LevelStatistics::Instance().SendBoosterUse(isFree ? name + "_free" : name, true);
}

void BoosterService::SetBoosterFreeForSession(InventoryType boosterType) {
    _freeBoosterType = boosterType;
    if (const auto& panel = GamePlaySceneUI::Instance().BottomPanelController)
        panel->SetBoosterToFree(boosterType, true);
}

void BoosterService::GiveBackUsedBoosters() {
    for (const auto& [type, count] : _usedBooster) {
        InventoryChangedData::ChangeAndReport(InventoryChangedData::NoPossibleMoves, type, count, [&] {
            // Forced: the refund ignores the inventory limit.
            InventoryService::Instance().AddItemAmount(type, count, {.forced = true});
            return true;
        });
    }
}
