#pragma once

/// Call when a button has closed a dialog and the level goes on. For a moment neither the board nor the buttons around
/// it answer, so that the second tap of a double tap doesn't become a move or use up a booster.
void IgnoreSecondTap();
