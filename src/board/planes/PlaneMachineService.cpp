/*
 * Launches airplanes and missiles, moves them each frame and picks what missiles hit. A target is
 * chosen by rebuilding the priority data of the grid, applying the hits of the missiles already in
 * _missiles, and drawing one of the cells with the best score. Each missile must therefore get its
 * target and join _missiles before the next target is chosen. Airplanes and missiles stay in their
 * lists until UpdatePosition reports the end, or until Reset removes them.
 */
#include "board/planes/PlaneMachineService.h"

#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/obstacles/PopcornService.h"
#include "board/planes/PlanePriorityData.h"
#include "items/planes/PlaneAbstractAirplaneSubItem.h"
#include "items/planes/PlaneMissileMagnetSubItem.h"
#include "items/specials/PlaneMachineItem.h"
#include "level/GamePlaySceneUI.h"
#include "level/LevelExceptionService.h"
#include "level/ui/bottom/PlaneProgressBarController.h"

PlaneMachineService::PlaneMachineService() {
    ResourcesService& resources = ResourcesService::Instance();
    const auto airplane = [&](const char* name) {
        return resources.GetTemplate<PlaneAbstractAirplaneSubItem>(std::string("SubItems/") + name);
    };
    const auto missile = [&](const char* name) {
        return resources.GetTemplate<PlaneMissileSubItem>(std::string("SubItems/") + name);
    };
    AirplaneSubItemTemplate = airplane("PlaneAirplaneSubItem");
    PlaneDoubleAirplaneManagerSubItemTemplate = airplane("PlaneDoubleAirplaneManagerSubItem");
    MissileSubItemTemplate = missile("PlaneMissileDefaultSubItem");
    MissileRocketSubItem = missile("PlaneMissileRocketSubItem");
    MissileBombSubItemTemplate = missile("PlaneMissileBombSubItem");
    MissileDoublePlaneSubItemTemplate = missile("PlaneMissileDoublePlaneSubItem");
    _missileMagnetSubItemTemplate =
        resources.GetTemplate<PlaneMissileMagnetSubItem>("SubItems/PlaneMissileMagnetSubItem");
}
PlaneMachineService::~PlaneMachineService() = default;

static SceneObject* GridContainer() { return Level::Instance().Grid->Container.Get(); }

// ---- launches ----

void PlaneMachineService::CreateAirplaneSubItem(PlaneMachineItem& item) {
    // The tutorial airplane is instantiated from its own template, while the others are spawned
    // through the pool.
    auto* const airplane = item.IsTutorialItem
                               ? Instantiate(ResourcesService::Instance().GetTemplate<PlaneAbstractAirplaneSubItem>(
                                                 "SubItems/PlaneAirplaneTutorialSubItem"),
                                             GridContainer())
                               : PoolingExtensions::Spawn(item.GetAirplaneTemplate(), GridContainer());
    airplane->Initialize(item);
    _planes.emplace_back(airplane);
}

void PlaneMachineService::CreatePlaneMagnetMissileSubItem(PlaneMachineItem& item) {
    // The target is looked up before spawning, so that no missile has to be taken back if there is
    // none.
    ItemBase* const target = GetSuitableTarget();
    if (!target) return;
    PlaneMissileSubItem* const missile = PoolingExtensions::Spawn(_missileMagnetSubItemTemplate, GridContainer());
    missile->Initialize(item.GetLocalPosition(), *target);
    _missiles.emplace_back(missile);
}

void PlaneMachineService::CreatePlaneMissiles(const Template<PlaneMissileSubItem>& missileTemplate, Vec3 startPosition,
                                              bool isTutorial) {
    std::vector<PlaneMissileSubItem*> salvo;
    // The salvo is smaller than MissileCount if the targets run out.
    while (int(salvo.size()) < MissileCount) {
        ItemBase* const target = GetSuitableTarget();
        if (!target) break;
        PlaneMissileSubItem* const missile =
            isTutorial ? Instantiate(ResourcesService::Instance().GetTemplate<PlaneMissileSubItem>(
                                         "SubItems/PlaneMissileDefaultTutorialSubItem"),
                                     GridContainer())
                       : PoolingExtensions::Spawn(missileTemplate, GridContainer());
        // Needed before the lines below, which compare target cells and then count this missile's
        // hit.
        missile->SetTargetItem(*target);
        const auto isSameTarget = [&](const PlaneMissileSubItem* other) {
            return other->TargetCell() == missile->TargetCell();
        };
        // Missiles that share a cell arrive one after another: the first flies at factor 1, the
        // second at 0.85 and the third at 0.7. The missile isn't in the salvo yet, so it doesn't
        // count itself.
        missile->SetSpeedFactor(1 - SameTargetSpeedDecrease *
                                        float(std::count_if(salvo.begin(), salvo.end(), isSameTarget)));
        salvo.push_back(missile);
        _missiles.emplace_back(missile);  // add it now, so that the next target is chosen as if this missile had hit
    }
    // Orders the salvo by target column, so that the index given to Initialize runs from left to
    // right. This has to wait until the last target is known.
    std::stable_sort(salvo.begin(), salvo.end(), [](const PlaneMissileSubItem* a, const PlaneMissileSubItem* b) {
        return a->TargetCell()->Coordinate.x < b->TargetCell()->Coordinate.x;
    });
    // A full salvo gets the indices -1, 0 and 1, and one of two missiles gets -1 and 0.
    for (size_t i = 0; i < salvo.size(); ++i) salvo[i]->Initialize(startPosition, int(i) - 1);
}

// ---- targets ----

ItemBase* PlaneMachineService::GetSuitableTarget() const {
    // A predefined target bypasses the scoring, including the hits of missiles in flight.
    if (const auto coordinate = LevelExceptionService::Instance().TryGetPredefinedPlaneTargetCoordinates())
        return Level::Instance().Grid->Item(*coordinate)->LogicalItem();
    const std::vector<ItemBase*> targets = CalculatePriorityDataGrid();
    if (targets.empty()) {
        LogManager::LogWarning(LogTag::Debug, "There are no available items for plane to target!");
        return nullptr;
    }
    // Cells with equal scores are equally good, so chance decides between them.
    return targets[size_t(RandomService::Instance().Random(0, int(targets.size())))];
}

// Marks the hits that are still to come, on each missile's target cell and on that cell's match
// neighbours. Missiles that are gone or have no target cell are skipped.
void PlaneMachineService::ApplyHitsOfMissiles() const {
    for (const Ref<PlaneMissileSubItem>& missile : _missiles) {
        const Cell* const cell = missile ? missile->TargetCell() : nullptr;
        if (!cell) continue;
        cell->PlanePriorityData->Hit(*missile);
        for (const Cell* const neighbor : cell->MatchNeighbors) neighbor->PlanePriorityData->Hit(*missile);
    }
}

static int NeighborScore(const Cell& cell) {
    ItemBase* const item = cell.LogicalItem();
    if (!item) return 0;
    int score = 0;
    for (Cell* const neighbor : cell.MatchNeighbors)
        if (item->PlaneMachineSelfNeighborScoreCheck(*neighbor)) score += neighbor->PlanePriorityData->SelfScore;
    return score;
}

std::vector<ItemBase*> PlaneMachineService::CalculatePriorityDataGrid() const {
    Grid& grid = *Level::Instance().Grid;
    // The order matters: the data is built afresh and the popcorn's hits are cleared before the
    // missiles' hits are applied. Otherwise hits from an earlier selection would be counted again.
    grid.InitializePlanePriorityDataGrid();
    if (PopcornService* const popcorn = PopcornService::Find()) popcorn->ResetPlaneMachineHit();
    ApplyHitsOfMissiles();

    // The first pass finishes each cell's hits and finds out if any cell is over the threshold.
    // The second needs that answer, and the final scores of neighbours, before it can rank a
    // single cell.
    bool isAnyOverThreshold = false;
    for (const Cell* const cell : grid.ExistingCells) {
        cell->PlanePriorityData->FinalHitCheck();
        isAnyOverThreshold |= cell->PlanePriorityData->IsOverTreshold;
    }
    std::vector<ItemBase*> targets;
    int best = std::numeric_limits<int>::min();
    for (const Cell* const cell : grid.ExistingCells) {
        PlanePriorityData& data = *cell->PlanePriorityData;
        data.TotalScore = data.SelfScore + NeighborScore(*cell);
        // If some cell is over the threshold, only such cells compete, even against a higher total
        // elsewhere. If none is, the flags are equal everywhere and each cell competes.
        if (data.IsOverTreshold != isAnyOverThreshold || data.TotalScore < best) continue;
        // Totals of 7, 9 and 9 leave two targets: the first 9 clears the list and the second joins
        // it.
        if (data.TotalScore > best) targets.clear();
        best = data.TotalScore;
        targets.push_back(data.CurrentTarget);
    }
    return targets;
}

// ---- flight ----

template <class T> static void Fly(std::vector<Ref<T>>& subItems) {
    // Going backwards means that an erase doesn't shift the items still to be visited, and that
    // items appended during the loop first move on the next frame.
    for (size_t i = subItems.size(); i-- > 0;) {
        // A copy, not a reference, because an append can reallocate the list during
        // UpdatePosition.
        const Ref<T> subItem = subItems[i];  // items that it launches are appended to the list
        // An empty Ref falls through to the erase, so items destroyed elsewhere are dropped from
        // the list here.
        if (subItem && !subItem->UpdatePosition()) continue;
        subItems.erase(subItems.begin() + ptrdiff_t(i));
        if (subItem) subItem->Remove();
    }
}

void PlaneMachineService::Update() {
    // Missiles move before airplanes, so a missile launched by an airplane in this frame starts to
    // move in the next.
    Fly(_missiles);
    Fly(_planes);
}

void PlaneMachineService::Reset() {
    // Each list is emptied before its items are removed, so the loop runs over a copy that Remove
    // can't change.
    for (const auto& plane : std::exchange(_planes, {}))
        if (plane) plane->Remove();
    for (const auto& missile : std::exchange(_missiles, {}))
        if (missile) missile->Remove();
}

void PlaneMachineService::StopAllLoopAudios() {
    for (const auto& missile : _missiles)
        if (missile) missile->StopLoopAudio();
    // The bar's sound is stopped here too, if the mode has a bar.
    if (PlaneProgressBarController* const bar = GamePlaySceneUI::Instance().PlaneProgressBarController())
        bar->StopFullAudio();
}
