#pragma once

#include "app/ui/Sorting.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class BoxCollider;
class SpriteRenderer;

/// Covers the screen right below something that closes on any other tap, and when a dialog shows.
class OuterClickListener final : public Component {
public:
    static void Describe(Description<OuterClickListener>& d);

    Ref<ActionButton> ClickListener;
    Ref<SpriteRenderer> SortingReference;  // its sorting decides what lies below
    Ref<BoxCollider> Collider;

    void Initialize();
    void ListenOuterClick(std::function<void()> onOuterClick, const Sorting& sorting);
    void StopListening();

private:
    void SetSorting(const Sorting& sorting);
    std::function<void()> _onOuterClick;
};
