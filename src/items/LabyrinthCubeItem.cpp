/*
 * Plays an extra particle before the usual cube hit, except for hits of type `Self` or while the
 * labyrinth tutorial is active.
 */
#include "items/LabyrinthCubeItem.h"

#include "parties/labyrinth/LabyrinthPartyService.h"

REGISTER_COMPONENT(LabyrinthCubeItem);

void LabyrinthCubeItem::Execute(const ExecuteBy& executeBy) {
    constexpr int EarthParticle = 1;
    if (executeBy.ExecuteType != ExecuteType::Self && !LabyrinthPartyService::Instance().TutorialActive)
        PlayParticle(EarthParticle);
    CubeItem::Execute(executeBy);
}
