/*
 * Ties a row's buttons to the scroll area that clips them, and shifts that area's touch order
 * together with its mask's range.
 */
#include "app/ui/scroll/MaskedList.h"

#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/touch/ButtonBase.h"

void MaskedList::ClipButtons(SceneObject& row, VerticalScrollableArea& area) {
    // Inactive buttons are included, so that they are already clipped if they are shown later.
    for (ButtonBase* const button : row.GetComponentsBelow<ButtonBase>(Inactive::Include)) button->TargetMask = &area;
}

void MaskedList::ShiftOrders(VerticalScrollableArea& area, SpriteMask& mask, int difference) {
    area.SortingOrder += difference;
    mask.SetBackOrder(mask.BackOrder() + difference);
    mask.SetFrontOrder(mask.FrontOrder() + difference);
}
