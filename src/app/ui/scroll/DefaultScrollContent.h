#pragma once

#include "app/ui/scroll/ScrollContent.h"

class LayoutRect;

/// Stacks its children from the top.
class DefaultScrollContent final : public ScrollContent {
public:
    static void Describe(Description<DefaultScrollContent>& d);

    bool ScrollToTopOnStart = true;

    /// Without `place` the child stays where it is and only counts.
    void AddChild(LayoutRect* child, bool place);
    /// The others keep their places.
    void RemoveChild(LayoutRect* child);
    void RemoveAllChildren(bool destroy);
    void AddSpace(float amount) { _contentSize += amount; }

    float GetSize() const override { return _contentSize; }
    void OnStart() override;

private:
    float _contentSize = 0;
    std::vector<Ref<LayoutRect>> _children;
};
