#pragma once

class SceneObject;
class SpriteMask;
class VerticalScrollableArea;

/// Helpers for a dialog whose list scrolls behind a sprite mask.
namespace MaskedList {

/// Makes the row's buttons respond only inside the list's window.
void ClipButtons(SceneObject& row, VerticalScrollableArea& area);
/// Moves the touch order of the list and the range of its mask along with the dialog's sorting orders.
void ShiftOrders(VerticalScrollableArea& area, SpriteMask& mask, int difference);

}  // namespace MaskedList
