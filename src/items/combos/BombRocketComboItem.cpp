/*
 * Charges for a second, then fires rockets along three rows and three columns around the combo.
 * Execute locks logic and input and starts a task; TriggerExplosion launches the rockets, adds the
 * score, frees the locks and hands over to SpecialItem. The locks live in a member because they
 * span both methods.
 */
#include "items/combos/BombRocketComboItem.h"

#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/specials/RocketService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"

REGISTER_COMPONENT(BombRocketComboItem);

static constexpr float ProgressParticleDelay = 0.2f;
static constexpr float ChargeDuration = 1;
enum Particle { LaunchParticle };

void BombRocketComboItem::Describe(Description<BombRocketComboItem>& d) {
    d.Base<SpecialItem>();
    FIELD(_animator);
}

void BombRocketComboItem::Execute(const ExecuteBy& executeBy) {
    StateService& state = StateService::Instance();
    _effectLocks = LockHolds(state.LogicLock, state.InputLock);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceBombRocketExecute);
    AudioService::Instance().Play(AudioTag::Item_RocketBomb_Explode, AudioPlayMode::Frame);
    _animator->PlayAt("Activate", 0);
    // The task copies executeBy, since the caller's reference may be gone a second later.
    ScopeManager::LevelSessionScope()->CreateTask([this, executeBy]() -> Routine {
        co_await Seconds(ChargeDuration);
        AudioService::Instance().Play(AudioTag::Item_RocketRocket_Explode, AudioPlayMode::Frame);
        TriggerExplosion(executeBy);
    });
}

void BombRocketComboItem::TriggerExplosion(const ExecuteBy& launch) {
    const ExecuteBy vertical(ExecuteType::BombRocket, ExecuteClass::Booster),
        horizontal(ExecuteType::BombRocket, ExecuteClass::Booster);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceBombRocketExplode);
    PlayParticle(LaunchParticle);

    // The item must still be on a cell when the charge ends.
    const Cell& cell = *LogicalCell();
    RocketService& rockets = RocketService::Instance();
    rockets.CreateRocketSubItemAtPositionVertical(cell.FixedPosition, vertical);
    // The combo's cells are handed over once, with this launch.
    rockets.CreateRocketSubItemAtPositionHorizontal(cell.FixedPosition, horizontal, TakeComboCells());
    for (const Direction direction : DirectionExtensions::OrthogonalDirections) {
        const GridPoint beside = cell.Coordinate + DirectionExtensions::GridVector(direction);
        if (cell.Grid.IsInBounds(beside)) {
            Cell& neighbor = *cell.Grid.Item(beside);
            // Neighbours above and below fire along their rows, those at the sides along their
            // columns: from (4, 4) this covers rows and columns 3 to 5.
            if (DirectionExtensions::IsVertical(direction))
                rockets.CreateRocketSubItemsAtCellHorizontal(neighbor, horizontal);
            else
                rockets.CreateRocketSubItemsAtCellVertical(neighbor, vertical);
        } else {
            // At the edge a neighbour may lie off the board, for instance at x = -1, and has no
            // cell, so its rocket starts from a bare position.
            const Vec3 position(beside.ToVec2());
            if (DirectionExtensions::IsVertical(direction))
                rockets.CreateRocketSubItemAtPositionHorizontal(position, horizontal);
            else
                rockets.CreateRocketSubItemAtPositionVertical(position, vertical);
        }
    }
    AddPlaneMachineScore(ComboPlaneMachineScore, ProgressParticleDelay);
    _effectLocks.Release();
    // Gets the original cause, not that of the rockets, and runs after the last use of the cell.
    SpecialItem::Execute(launch);
}
