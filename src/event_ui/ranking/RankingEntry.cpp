/*
 * Shifts a row's sorting orders and, for a pinned copy, shows it at whichever height limit the
 * real row has passed.
 */
#include "event_ui/ranking/RankingEntry.h"

void RankingEntry::SetSortingOffset(int offset) {
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->ShiftOrder(offset);
}

void RankingEntry::SetTargetTransform(SceneObject* target, float bottomLimit, float topLimit) {
    _target = target;
    _bottomLimit = bottomLimit;
    _topLimit = topLimit;
}

void RankingEntry::CheckPosition() {
    const float y = _target->Position().y;
    // Both comparisons are strict, so a row exactly on a limit counts as in view and the copy
    // stays hidden.
    IsShownInBottom = y < _bottomLimit;
    IsShownOnTop = y > _topLimit;
    Object()->SetActive(IsShown());
    Object()->SetPosition(Vec3(0, IsShownInBottom ? _bottomLimit : _topLimit, 0));
}
