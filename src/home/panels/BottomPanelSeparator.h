#pragma once

#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// The line between two buttons of the page bar; the wide button pushes it aside.
class BottomPanelSeparator final : public Component {
public:
    static void Describe(Description<BottomPanelSeparator>& d);
    int Index = 0;  // from the left
    Ref<::SpriteRenderer> SpriteRenderer;

    void Initialize(float activeButtonAreaWidth, float inactiveButtonAreaWidth, float halfPanelWidth);
    float GetPosition(int currentPageIndex) const {
        return Index < currentPageIndex + 2 ? _leftPositionX : _rightPositionX;
    }

private:
    float _rightPositionX = 0, _leftPositionX = 0;
};
