#include "board/boosters/SpecialItemBoosterService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/util/LockHolds.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryType.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/util/Format.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "items/CubeItem.h"
#include "items/favor/DirectorsFavorBoosterAnimation.h"
#include "items/specials/RocketItem.h"
#include "items/specials/SpecialItem.h"
#include "level/GamePlayArea.h"
#include "level/GamePlaySceneUI.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/ItemData.pb.h"

static constexpr float EgoPlaceDelay = 0.85f;
static constexpr float PrelevelFlightDuration = 0.6333333f;
static constexpr float PlaceEffectTime = 0.285f;

void SpecialItemBoosterService::Destroy() {
    _validMove.End();
    for (Sequence& sequence : std::exchange(_sequenceList, {})) sequence.Kill();
    // No cell owns these items yet, so clearing the board would not destroy them.
    for (const Ref<SpecialItem>& item : std::exchange(_waitingItems, {}))
        if (item) DestroyWaitingItem(*item);
    for (const Remembered<ItemBase>& replaced : std::exchange(_coveredItems, {}))
        if (ItemBase* const item = replaced.Get()) item->DestroyItem();
}

void SpecialItemBoosterService::DestroyWaitingItem(SpecialItem& item) {
    std::erase_if(_waitingItems, [&](const Ref<SpecialItem>& waiting) { return waiting.Get() == &item; });
    item.DestroyItem();
    item.Object()->SetLocalRotation(0);
    item.Object()->SetLocalScale(1);
}

void SpecialItemBoosterService::SetWaitingItemToCell(SpecialItem& item, Cell& cell) {
    std::erase_if(_waitingItems, [&](const Ref<SpecialItem>& waiting) { return waiting.Get() == &item; });
    ItemBuilder::Instance().SetItemToCell(cell, item);
}

// ---- choosing cells and items ----

std::vector<Cell*> SpecialItemBoosterService::GetAvailableCells() const {
    std::vector<Cell*> plain, hinted;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        const ItemBase* const item = cell->LogicalItem();
        if (item && item->ItemType == ItemType::CubeItem)
            (static_cast<const CubeItem*>(item)->IsHinted ? hinted : plain).push_back(cell);
    }
    RandomService::Instance().Shuffle(plain);
    RandomService::Instance().Shuffle(hinted);
    plain.insert(plain.end(), hinted.begin(), hinted.end());
    return plain;
}

int SpecialItemBoosterService::DetermineRocketBoosterDirection(const Cell& cell) const {
    const auto countGoals = [](const std::vector<Cell*>& cells) {
        return std::count_if(cells.begin(), cells.end(), [](const Cell* other) {
            const ItemBase* const item = other->Exist ? other->LogicalItem() : nullptr;
            return item && (item->ItemType == ItemType::CageItem || item->IsPlaceholderItem ||
                            LevelGoalService::Instance().DoesGoalExist(item->GoalType));
        });
    };
    const auto inColumn = countGoals(cell.Grid.GetColumn(cell.Coordinate.x)),
               inRow = countGoals(cell.Grid.GetRow(cell.Coordinate.y));
    if (inColumn == inRow) return RandomService::Instance().Random(0, 2);
    return inColumn > inRow ? RocketItem::Vertical : RocketItem::Horizontal;
}

int SpecialItemBoosterService::DetermineMagnetBoosterColor() const {
    std::map<MatchType, int> counts;
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)  // includes falling items
        if (const ItemBase* const item = cell->LogicalItem(); item && item->ItemType == ItemType::CubeItem)
            ++counts[item->MatchType];
    std::vector<int> best;
    int most = 0;
    for (const auto& [color, count] : counts) {
        if (count < most) continue;
        if (count > most) best.clear();
        most = count;
        best.push_back(int(color));
    }
    if (!best.empty()) return best[size_t(RandomService::Instance().Random(0, int(best.size())))];
    LogManager::LogWarning(LogTag::Booster,
                           Format("Could not count any cube item colors at level, creating {0} colored magnet item!",
                                  EnumName(MatchType::Blue)));
    return int(MatchType::Blue);
}

SpecialItem* SpecialItemBoosterService::CreateSpecialItem(int itemType, PopulateType populateType,
                                                          const Cell* targetCell) {
    Data::Level::ItemData record;
    record.set_itemtype(itemType);
    if (itemType == ItemType::MagnetItem) record.set_color(DetermineMagnetBoosterColor());
    if (itemType == ItemType::RocketItem) {
        const bool isPrelevel = populateType == PopulateType::PrelevelSelection && targetCell;
        record.set_orientation(populateType == PopulateType::DirectorsFavor ? int(RocketItem::ToBeDetermined)
                               : isPrelevel ? DetermineRocketBoosterDirection(*targetCell)
                                            : RandomService::Instance().Random(0, 2));
    }
    auto* const item = dynamic_cast<SpecialItem*>(ItemBuilder::Instance().CreateItem(record));
    if (!item) return nullptr;
    item->PopulateType = populateType;
    if (populateType == PopulateType::PrelevelSelection)
        LevelStatistics::Instance().PrelevelBoosterPopulated(InventoryTypeUtil::GetInventoryType(itemType, false));
    return item;
}

// ---- chosen before the level ----

std::vector<InventoryType> SpecialItemBoosterService::GetLevelStartBoosterTypes() const {
    std::vector<InventoryType> types = _placedPrelevelBoostersInventoryTypes;
    types.insert(types.end(), _selectedPrelevelBoosterInventoryTypes.begin(),
                 _selectedPrelevelBoosterInventoryTypes.end());
    return types;
}

static std::vector<int> GetDirectorsFavorRewards() {
    if (!LevelStrategyService::Instance().IsDirectorFavorAvailable()) return {};
    return DirectorsFavorEventService::Instance().GetRewards();
}

bool SpecialItemBoosterService::AreLevelStartBoostersDue() const {
    return !_selectedPrelevelBoosterInventoryTypes.empty() || !GetDirectorsFavorRewards().empty();
}

void SpecialItemBoosterService::PopulateLevelStartBoosters() {
    if (_isDirectorsFavorThrown) return;                           // the chosen boosters follow that throw
    if (StateService::Instance().MainLoopLock.IsLocked()) return;  // the player has quit meanwhile
    TryPopulateDirectorsFavorBoosters(GetDirectorsFavorRewards(), [this] {
        PopulateSelectedPrelevelBoosters(false, [] {
            if (const auto& panel = GamePlaySceneUI::Instance().PrelevelBoosterPanelController)
                panel->DisableTimersForUnlimitedItems();
        });
    });
}

void SpecialItemBoosterService::PopulateInGamePrelevelBooster(InventoryType inventoryType) {
    _selectedPrelevelBoosterInventoryTypes = {inventoryType};
    PopulateSelectedPrelevelBoosters(true, {});
}

void SpecialItemBoosterService::PopulateSelectedPrelevelBoosters(bool bypassUnlimitedType,
                                                                 std::function<void()> onComplete) {
    const auto cells = GetAvailableCells();
    const auto selected = std::exchange(_selectedPrelevelBoosterInventoryTypes, {});
    std::vector<SpecialItemCellPair> pairs;
    for (size_t i = 0; i < std::min(selected.size(), cells.size()); ++i) {
        const InventoryType type = selected[i];
        SpecialItem* const item =
            CreateSpecialItem(InventoryTypeUtil::GetItemType(type), PopulateType::PrelevelSelection, cells[i]);
        if (!item) continue;
        pairs.push_back({item, cells[i]});
        _placedPrelevelBoostersInventoryTypes.push_back(type);
        if (InventoryTypeUtil::IsUnlimited(type) || IsPrelevelBoosterFree(type)) continue;
        InventoryService& inventory = InventoryService::Instance();
        const int before = inventory.GetItemAmount(type);
        InventoryChangedData::ChangeAndReport(InventoryChangedData::GetBoosterTriggerReason(type), type, -1, [&] {
            inventory.TrySpendItemAmount(type, 1, {.bypassUnlimitedType = bypassUnlimitedType});
            return true;
        });
        if (inventory.GetItemAmount(type) < before) _paidPrelevelBoostersInventoryTypes.push_back(type);
    }
    if (pairs.empty()) {
        if (onComplete) onComplete();
        return;
    }
    PlaneMachineGeneratorService::Instance().InformGeneratedSpecialBoosters(int(pairs.size()));
    PlaceBoostersToGameAnimated(pairs, 0, std::move(onComplete));
}

void SpecialItemBoosterService::GiveBackPlacedPrelevelBoosters() {
    for (const InventoryType type : std::exchange(_paidPrelevelBoostersInventoryTypes, {})) {
        InventoryChangedData::ChangeAndReport(InventoryChangedData::NoPossibleMoves, type, 1, [type] {
            InventoryService::Instance().AddItemAmount(type, 1, {.forced = true});
            return true;
        });
    }
}

// ---- bought and awarded boosters ----

void SpecialItemBoosterService::PopulateEgoBoosters(const std::vector<int>& itemTypes) {
    const auto cells = itemTypes.empty() ? std::vector<Cell*>() : GetAvailableCells();
    std::vector<SpecialItemCellPair> pairs;
    for (size_t i = 0; i < std::min(itemTypes.size(), cells.size()); ++i)
        if (SpecialItem* const item = CreateSpecialItem(itemTypes[i], PopulateType::EGO, cells[i]))
            pairs.push_back({item, cells[i]});
    if (!pairs.empty()) PlaceBoostersToGameAnimated(pairs, EgoPlaceDelay, {});
}

void SpecialItemBoosterService::ThrowDirectorsFavorBoosters(const std::vector<int>& itemTypes,
                                                            const std::vector<Cell*>& cells,
                                                            std::function<void()> onComplete) {
    _isDirectorsFavorThrown = true;
    std::vector<SpecialItemCellPair> pairs;
    for (const int itemType : itemTypes) {
        Cell* const cell = pairs.size() < cells.size() ? cells[pairs.size()] : nullptr;
        SpecialItem* const item = CreateSpecialItem(itemType, PopulateType::DirectorsFavor, cell);
        if (!item) continue;
        pairs.push_back({item, cell});
        _waitingItems.emplace_back(item);
    }
    auto& presenter = CreateFromTemplate<DirectorsFavorBoosterAnimation>(DirectorsFavorBoosterAnimation::TemplatePath,
                                                                         Scope()->ScopeObject());
    presenter.SetDirectorsFavorAnimationOffset();
    presenter.PlayBoosterPlacementAnimation(pairs, [this, onComplete = std::move(onComplete)] {
        if (onComplete) onComplete();
        OnBoosterPopulationCompleted.Raise();
    });
    PlaneMachineGeneratorService::Instance().InformGeneratedSpecialBoosters(int(std::min(pairs.size(), cells.size())));
}

void SpecialItemBoosterService::TryPopulateDirectorsFavorBoosters(const std::vector<int>& itemTypes,
                                                                  std::function<void()> onComplete) {
    const auto cells = itemTypes.empty() ? std::vector<Cell*>() : GetAvailableCells();
    if (!cells.empty()) {
        _validMove.End();
        return ThrowDirectorsFavorBoosters(itemTypes, cells, std::move(onComplete));
    }
    const auto& playArea = Level::Instance().Grid->GamePlayArea;
    if (!itemTypes.empty() && !_validMove && playArea)
        _validMove = playArea->OnValidMove.Subscribe(
            [this, itemTypes] { Scope()->CreateTask(WaitAndTryPopulateDirectorsFavorBoosters(itemTypes)); });
    if (onComplete) onComplete();
}

Routine SpecialItemBoosterService::WaitAndTryPopulateDirectorsFavorBoosters(std::vector<int> itemTypes) {
    StateService& state = StateService::Instance();  // safe to keep: this task ends with the attempt too
    const auto input = state.InputLock.Hold();
    LockHold willBeThrown = state.DirectorsFavorWillBeThrownLock.Hold();
    co_await NextFrame();  // cells emptied by the move start to fill in the next frame
    // A full progress bar holds the logic lock until its plane lands, and the plane waits for us, so ignore that hold.
    co_await While([&] { return state.FallExist || state.LogicLock.Count() > (IncomingGeneratedPlaneExists ? 1 : 0); });
    willBeThrown.Release();
    TryPopulateDirectorsFavorBoosters(itemTypes);
}

// ---- placing ----

static std::string NameOf(const SpecialItem& item) { return ItemTypeExtensions::ToItemName(item.ItemType); }

void SpecialItemBoosterService::PlaceBoostersToGame(const std::vector<SpecialItemCellPair>& pairs) {
    for (const auto& [item, cell] : pairs) {
        if (!cell) continue;
        if (ItemBase* const old = cell->LogicalItem()) {
            LevelActionService::Instance().OnItemReplaced.Raise(*old, item->ItemType);
            old->Remove();
        }
        ItemBuilder::Instance().SetItemToCell(*cell, *item);
        LogManager::LogInfo(LogTag::Booster, NameOf(*item) + " booster placed without animation.");
    }
}

void SpecialItemBoosterService::PlaceBoostersToGameAnimated(const std::vector<SpecialItemCellPair>& pairs, float delay,
                                                            std::function<void()> onComplete) {
    StateService& state = StateService::Instance();
    const auto locks = std::make_shared<LockHolds>(state.InputLock, state.FallLock);
    Sequence sequence(Scope()->ScopeObject());
    sequence.AppendInterval(delay);
    for (const SpecialItemCellPair& pair : pairs) {
        const bool isPrelevel = pair.SpecialItem->PopulateType == PopulateType::PrelevelSelection;
        _waitingItems.emplace_back(pair.SpecialItem);
        sequence.Append(isPrelevel ? GetSpecialItemPlaceSequenceFromPrelevel(pair) : GetSpecialItemPlaceSequence(pair));
        LogManager::LogInfo(LogTag::Booster, NameOf(*pair.SpecialItem) + " booster placed with animation.");
    }
    sequence.OnComplete([this, locks, onComplete = std::move(onComplete)] {
        std::erase_if(_sequenceList, [](const Sequence& running) { return !running.IsActive(); });
        locks->Release();
        if (onComplete) onComplete();
    });
    _sequenceList.push_back(sequence);
}

static void PlayAppearSound(const SpecialItem& item) {
    const bool isPlane = item.ItemType == ItemType::PlaneMachineItem;
    AudioService::Instance().Play(isPlane ? AudioTag::Gameplay_PrelevelBooster_Appear_Plane
                                          : AudioTag::Gameplay_PrelevelBooster_Appear);
}
static void PlayPlacedEffect(SpecialItem& item) {
    item.PlayBoosterCreateParticle();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::Gameplay_SpecialItem_Merge);
}

Sequence SpecialItemBoosterService::GetSpecialItemPlaceSequence(const SpecialItemCellPair& pair) {
    const Ref<SpecialItem> item = pair.SpecialItem;
    SceneObject* const object = item->Object();
    const bool isPlane = item->ItemType == ItemType::PlaneMachineItem;
    object->SetActive(false);  // hidden until its turn
    Sequence sequence(Scope()->ScopeObject());
    sequence.AppendCallback([this, item, cell = pair.TargetCell] {
        item->ShowItem(true);
        if (ItemBase* const old = cell->LogicalItem()) {
            LevelActionService::Instance().OnItemReplaced.Raise(*old, item->ItemType);
            old->Remove();
        }
        SetWaitingItemToCell(*item, *cell);
        item->Object()->SetLocalScale(3.5f);
        item->PlayItemCreatedAnimation(0.48f);
        PlayAppearSound(*item);
    });
    sequence.Append(ScaleTo(object, 0.7f, 0.38f).SetEase(isPlane ? Ease::InSine : Ease::InCubic));
    sequence.Append(ScaleTo(object, 1.15f, 0.1f).SetEase(Ease::OutSine));
    sequence.Append(ScaleTo(object, 0.925f, 0.1f).SetEase(Ease::InOutSine));
    sequence.Append(ScaleTo(object, 1, 0.1f).SetEase(Ease::InOutSine));
    sequence.InsertCallback(PlaceEffectTime, [item] { PlayPlacedEffect(*item); });
    sequence.AppendCallback([this] { OnBoosterPopulationCompleted.Raise(); });
    return sequence;
}

Sequence SpecialItemBoosterService::GetSpecialItemPlaceSequenceFromPrelevel(const SpecialItemCellPair& pair) {
    const Ref<SpecialItem> item = pair.SpecialItem;
    SceneObject* const object = item->Object();
    object->SetActive(false);
    const Remembered<ItemBase> replaced = pair.TargetCell->LogicalItem();
    const Vec2 target = (pair.TargetCell->FixedPosition + pair.TargetCell->Grid.GridOffset).XY();
    Sequence sequence(Scope()->ScopeObject());
    sequence.AppendCallback([this, item, replaced, cell = pair.TargetCell] {
        item->ShowItem(true);
        if (ItemBase* const old = replaced.Get()) {
            old->DestroyOnRemove = false;  // stays visible until the new item has landed
            old->Remove();
            old->UpdateHint(0);
            _coveredItems.push_back(replaced);
        }
        SetWaitingItemToCell(*item, *cell);
        if (const auto& panel = GamePlaySceneUI::Instance().PrelevelBoosterPanelController)
            item->Object()->SetPosition(panel->GetButtonPosition(item->ItemType));
        item->PlayItemCreatedAnimation(PrelevelFlightDuration);
        PlayAppearSound(*item);
    });
    sequence.Append(MoveWorldXTo(object, target.x, PrelevelFlightDuration).SetEase(Ease::InSine));
    sequence.Join(MoveWorldYTo(object, target.y, PrelevelFlightDuration).SetEase(Ease::OutSine));
    sequence.AppendCallback([this, item, replaced, cell = pair.TargetCell] {
        item->SetLocalPosition(cell->FixedPosition);
        if (ItemBase* const old = replaced.Get()) {
            LevelActionService::Instance().OnItemReplaced.Raise(*old, item->ItemType);
            std::erase_if(_coveredItems, [old](const Remembered<ItemBase>& covered) { return covered.Get() == old; });
            old->TryToCollectOrDestroy();
        }
        PlayPlacedEffect(*item);
        OnBoosterPopulationCompleted.Raise();
    });
    return sequence;
}
