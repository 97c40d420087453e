#pragma once

#include "engine/core/SceneObject.h"

/// Base of a row in a `RankingDialog`. The same class serves as the pinned copy of the player's row, which shows at an
/// end of the list while the real row is scrolled out.
class RankingEntry : public Component {
public:
    static constexpr float Height = 1.9f;
    /// Lifts the pinned copy above the other rows.
    static constexpr int GreenSortingOffset = 50;
    static void Describe(Description<RankingEntry>& d) { d.Base<Component>(); }

    void SetSortingOffset(int offset);

    // ---- the pinned copy ----
    bool IsShownInBottom = false, IsShownOnTop = false;
    bool IsShown() const { return IsShownInBottom || IsShownOnTop; }
    /// The limits are the world heights between which the real row is in view.
    void SetTargetTransform(SceneObject* target, float bottomLimit, float topLimit);
    /// Shows, hides and places the copy. Call it after every scroll.
    void CheckPosition();

private:
    Ref<SceneObject> _target;
    float _bottomLimit = 0, _topLimit = 0;
};
