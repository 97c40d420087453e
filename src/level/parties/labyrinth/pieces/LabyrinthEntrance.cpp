/*
 * Lifts the entrance's sprite to the tutorial layer and puts it back; enabling comes first,
 * because it stores the sorting that disabling restores.
 */
#include "level/parties/labyrinth/pieces/LabyrinthEntrance.h"

#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(LabyrinthEntrance);

void LabyrinthEntrance::Describe(Description<LabyrinthEntrance>& d) { FIELD(Renderer); }

void LabyrinthEntrance::SetSortingForTutorial(bool enable) {
    if (!enable) return _lastCachedSorting.ApplyTo(*Renderer);
    _lastCachedSorting = {Renderer->LayerId(), Renderer->Order()};
    Sorting{SortingLayerUtils::TutorialLayerId, 1}.ApplyTo(*Renderer);
}
