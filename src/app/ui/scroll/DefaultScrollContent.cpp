/*
 * Places each child directly below the content so far and adds its height to the running size.
 * Nothing is laid out again later, so the order of the calls fixes the positions.
 */
#include "app/ui/scroll/DefaultScrollContent.h"

#include "engine/text/Text.h"

REGISTER_COMPONENT(DefaultScrollContent);

void DefaultScrollContent::Describe(Description<DefaultScrollContent>& d) {
    d.Base<ScrollContent>();
    FIELD(ScrollToTopOnStart);
}

void DefaultScrollContent::OnStart() {
    if (ScrollToTopOnStart) ScrollableArea->ScrollContentToTop();
}

void DefaultScrollContent::AddChild(LayoutRect* child, bool place) {
    _children.push_back(child);
    const float height = child->Size().y;
    // Positions are middles, and down is negative: with 100 already used, a child 40 high goes to
    // -120 and the size becomes 140.
    if (place) child->Object()->SetLocalPosition(Vec3(0, -(_contentSize + height * 0.5f), 0));
    _contentSize += height;
}

void DefaultScrollContent::RemoveChild(LayoutRect* child) {
    // Subtracts the present height, so it must not have changed since the child was added.
    if (std::erase(_children, child)) _contentSize -= child->Size().y;
}

void DefaultScrollContent::RemoveAllChildren(bool destroy) {
    if (destroy)
        for (const Ref<LayoutRect>& child : _children)
            if (child) Destroy(child->Object());
    _children.clear();
    _contentSize = 0;
}
