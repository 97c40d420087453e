#pragma once

#include <map>
#include <vector>

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "board/match/ExecuteBy.h"
#include "data/inventory/InventoryType.h"

enum class LevelStartReason;
enum class LevelEndReason;

/// What a plane machine was set off with.
enum class PlaneMachineItemUseType {
    Single,
    RocketItemCombo,
    BombItemCombo,
    MagnetItemCombo,
    DoublePlaneMachineItemCombo
};

struct LevelStartStatus {
    int level_move_segment_offset = 0;
    int level_threshold = 0;
};

/// What one attempt at a level reports when it ends.
class LevelStatistics final : public LevelSessionScoped<LevelStatistics> {
public:
    int CubeWrongMoveCount = 0;
    int ItemWrongMoveCount = 0;
    int SwipeCount = 0;
    std::map<MatchType, int> CubesExecuted;
    std::map<ExecuteType, int> CubesExecutedByMagnet;

    void Initialize(LevelStartReason reason) { NOT_BUILT_YET("level analytics"); }
    void SendLevelStart() {}
    void SendLevelEnd(LevelEndReason reason) {}
    void CubeExecuted(MatchType matchType) { IncreaseCount(CubesExecuted, matchType); }
    void CubeExecutedByMagnet(ExecuteType executeType) { IncreaseCount(CubesExecutedByMagnet, executeType); }
    void SpecialItemUsed(int itemType) {}
    void ShufflePerformed() {}
    void PlaneMachineCreated() {}
    void PlaneMachineUsed(PlaneMachineItemUseType type) {}
    void InGameBoosterUsed(InventoryType type) {}
    static std::string GetInventoryItemName(InventoryType inventoryType) { return "unknown"; }
    void PrelevelBoosterPopulated(InventoryType type) {}
    void PrelevelBoosterUsed(InventoryType type) {}
    void SendBoosterUse(const std::string& boosterName, bool sendMoves) {}
    std::string LastLevelQuitWarningShown = "none";
    void OnLevelWon(int movesDone) {}
    void OnEgoShown() {}
    void OnEgoUsed() {}

    template <class K> static void IncreaseCount(std::map<K, int>& counts, K key) { ++counts[key]; }
    template <class K> static void AddElement(std::map<K, std::vector<int>>& lists, K key, int element) {
        lists[key].push_back(element);
    }
};
