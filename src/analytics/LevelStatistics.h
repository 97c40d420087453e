#pragma once

#include <map>
#include <vector>

#include "app/scopes/ServiceScope.h"
#include "board/match/ExecuteBy.h"
#include "data/inventory/InventoryType.h"

class FPSMeter;
enum class LevelStartReason;
enum class LevelEndReason;

/// What a plane machine was set off with. Reported by name.
NAMED_ENUM(PlaneMachineItemUseType, Single, RocketItemCombo, BombItemCombo, MagnetItemCombo, DoublePlaneMachineItemCombo);

/// Collects what the player does in one attempt at a level, and sends its start, its end and its booster uses. A move
/// in the lists below is the number of moves made at that moment.
class LevelStatistics final : public LevelSessionScoped<LevelStatistics> {
public:
    /// The item name of a life that goes to the inbox.
    static constexpr const char* InboxLifeChangeTypeName = "inbox_life";
    /// The name by which all events refer to an `InventoryType`.
    static std::string GetInventoryItemName(InventoryType inventoryType);

    LevelStatistics();
    /// From here on, an attempt that is torn down without `SendLevelEnd` reports its own end.
    void Initialize(LevelStartReason levelStartReason);

    void SendLevelStart();
    void SendLevelEnd(LevelEndReason levelEndReason);
    void SendBoosterUse(const std::string& boosterName, bool sendMoves);

    void CubeExecuted(MatchType matchType) { ++CubeItems[matchType]; }
    void CubeExecutedByMagnet(ExecuteType magnetType) { ++MagnetCubeExecutes[magnetType]; }
    void SpecialItemUsed(int itemType);
    void ShufflePerformed();
    void PlaneMachineCreated();
    void PlaneMachineUsed(PlaneMachineItemUseType type);
    void InGameBoosterUsed(InventoryType boosterType);
    void PrelevelBoosterPopulated(InventoryType boosterType) { _unusedPrelevelBoosters.push_back(boosterType); }
    /// Ignores a booster that wasn't placed.
    void PrelevelBoosterUsed(InventoryType boosterType);
    void OnLevelWon(int moves) {
        UsedMoves = moves;
        IsWinSequenceStarted = true;
    }
    void OnEgoShown() { ++EgoShown; }
    void OnEgoUsed() { ++EgoUsed; }

    /// The moves of each use, by counted inventory type. A booster that was placed but not used has an empty list.
    const std::map<InventoryType, std::vector<int>>& GetUsedBoosters();

    int CubeWrongMoveCount = 0;
    int ItemWrongMoveCount = 0;
    int SwipeCount = 0;
    std::string LastLevelQuitWarningShown = "none";
    float StartTime = 0;  // real seconds since launch
    std::vector<int> PmReached, PmUsed;
    std::vector<std::string> PmUseType;  // parallel to `PmUsed`
    std::map<ExecuteType, int> MagnetCubeExecutes;
    std::map<int, std::vector<int>> SpecialItems;  // the moves of each tap, by item type
    std::map<MatchType, int> CubeItems;
    Ref<::FPSMeter> FPSMeter;
    std::vector<int> ShuffleMoveIndexes;
    int EgoUsed = 0, EgoShown = 0;
    int UsedMoves = 0;  // at the win
    bool IsWinSequenceStarted = false;

private:
    void OnSessionEnd();

    bool _isSent = false;
    LevelStartReason _levelStartReason{};
    std::map<InventoryType, std::vector<int>> _usedBoosters;
    std::vector<InventoryType> _unusedPrelevelBoosters;
};
