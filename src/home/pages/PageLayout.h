#pragma once

class VerticalScrollableArea;

/// Fits the parts of a page to the screen. Heights are world y.
namespace PageLayout {

/// The upper edge of the page bar.
float BottomSafePoint();
/// Gives a list the screen's width between two heights. The list's object must lie at y 0.
void FitWindow(VerticalScrollableArea& area, float top, float bottom);
/// Widens a sliced sprite across its page and the gap towards the episode page.
void StretchBar(SpriteRenderer& bar, int pageIndex);

}  // namespace PageLayout
