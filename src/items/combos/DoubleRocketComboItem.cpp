/*
 * Plays the launch effects, has RocketService create the rockets at the combo's cell and lets
 * SpecialItem finish the execution, all in one call.
 */
#include "items/combos/DoubleRocketComboItem.h"

#include "board/StateService.h"
#include "board/grid/Cell.h"
#include "board/specials/RocketService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"

REGISTER_COMPONENT(DoubleRocketComboItem);

static constexpr float ProgressParticleDelay = 0.3f;
enum Particle { LaunchParticle };

void DoubleRocketComboItem::Execute(const ExecuteBy& executeBy) {
    StateService& state = StateService::Instance();
    // Local to this call, so both locks are held just until Execute returns.
    const LockHolds locks(state.LogicLock, state.InputLock);
    PlayParticle(LaunchParticle);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceDoubleRocket);
    AudioService::Instance().Play(AudioTag::Item_RocketRocket_Explode, AudioPlayMode::Frame);
    // TakeComboCells passes the merged cells on to the rockets, so this item no longer has them to
    // unlock.
    RocketService::Instance().CreateRocketSubItemAtPositionOrthogonal(
        LogicalCell()->FixedPosition, ExecuteBy(ExecuteType::DoubleRocket, ExecuteClass::Booster), TakeComboCells());
    AddPlaneMachineScore(ComboPlaneMachineScore, ProgressParticleDelay);
    SpecialItem::Execute(executeBy);
}
