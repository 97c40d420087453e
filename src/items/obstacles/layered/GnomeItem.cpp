#include "items/obstacles/layered/GnomeItem.h"

#include "app/AudioTag.h"
#include "board/goals/LevelGoalService.h"

REGISTER_COMPONENT(GnomeItem);

bool GnomeItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return executeBy.ExecuteClass == ExecuteClass::Booster && ItemBase::IsExecutionConditionsMet(executeBy);
}

void GnomeItem::Execute(const ExecuteBy& executeBy) {
    PlayHitEffect(AudioTag::Item_Gnome_Explode, 0);
    ItemBase::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}
