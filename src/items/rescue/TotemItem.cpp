/*
 * Moves the totem straight to a point 0.4 below its goal in 0.35 seconds, then reports its
 * arrival.
 */
#include "items/rescue/TotemItem.h"

#include "board/grid/SortingService.h"
#include "device/AudioService.h"
#include "engine/animation/Tween.h"
#include "level/rescue/scene/RescueLevelGoal.h"

REGISTER_COMPONENT(TotemItem);

void TotemItem::PlayCollectSequence(RescueLevelGoal& goal) {
    ChangeSorting(SortingService::Instance().GetSortingForCollection());
    // The goal is held as a reference that can turn null, which Arrive accepts.
    MoveWorldTo(this, goal.Object()->Position() - Vec3(0, 0.4f, 0), 0.35f)
        .SetEase(Ease::InSine)
        .OnStart([] { AudioService::Instance().Play(AudioTag::Rescue_Level_2_Totem_Fly); })
        .OnComplete([this, goal = Ref<RescueLevelGoal>(&goal)] { Arrive(goal.Get()); });
}
