/*
 * Ties scrolling to pooling: whenever the area places its content, the rows near the window get
 * views and the others lose them.
 */
#include "app/ui/scroll/PoolableVerticalScrollableArea.h"

#include "app/ui/scroll/PoolableScrollContent.h"

REGISTER_COMPONENT(PoolableVerticalScrollableArea);

void PoolableVerticalScrollableArea::Describe(Description<PoolableVerticalScrollableArea>& d) {
    d.Base<VerticalScrollableArea>();
}

void PoolableVerticalScrollableArea::OnCreate() {
    VerticalScrollableArea::OnCreate();
    // Content of another type scrolls without this step.
    if (const Ref<PoolableScrollContent> content = dynamic_cast<PoolableScrollContent*>(Content.Get()))
        _scrolled = OnScroll.Subscribe([content](float) { content->UpdateVisibilityOfEntries(); });
}
