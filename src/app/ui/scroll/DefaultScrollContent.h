#pragma once

#include "app/ui/scroll/ScrollContent.h"

class LayoutRect;

/// Stacks its children from the top.
class DefaultScrollContent final : public ScrollContent {
public:
    static void Describe(Description<DefaultScrollContent>& d);

    bool ScrollToTopOnStart = true;

    /// If `place` is false, the child keeps its position and only adds to the size.
    void AddChild(LayoutRect* child, bool place);
    /// The other children keep their positions.
    void RemoveChild(LayoutRect* child);
    void RemoveAllChildren(bool destroy);
    void AddSpace(float amount) { _contentSize += amount; }

    float GetSize() const override { return _contentSize; }
    void OnStart() override;

private:
    float _contentSize = 0;
    std::vector<Ref<LayoutRect>> _children;
};
