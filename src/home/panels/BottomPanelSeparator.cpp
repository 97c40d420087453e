/*
 * Works out the two x positions between which a separator switches, measured from the panel's
 * centre.
 */
#include "home/panels/BottomPanelSeparator.h"

#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(BottomPanelSeparator);

static constexpr float Gap = 0.01f;

void BottomPanelSeparator::Describe(Description<BottomPanelSeparator>& d) { FIELDS(Index, SpriteRenderer); }

void BottomPanelSeparator::Initialize(float activeButtonAreaWidth, float inactiveButtonAreaWidth,
                                      float halfPanelWidth) {
    // For index 0 on a panel 10 wide, with areas of 3.12 and 1.72, this gives -1.87 and the next
    // line -3.29.
    _rightPositionX = float(Index) * inactiveButtonAreaWidth + activeButtonAreaWidth - halfPanelWidth + Gap;
    _leftPositionX = float(Index + 1) * inactiveButtonAreaWidth - halfPanelWidth - Gap;
}
