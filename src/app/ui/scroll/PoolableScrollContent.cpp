/*
 * Stacks rows below one another and gives views from the pool to those near the window. An entry
 * outlives its view: `Add` appends it, a visibility pass spawns or recycles its view as the
 * content moves, and removal closes the gap it leaves. `_contentSize` is the sum of the entries'
 * heights and has to change together with `_entries`.
 */
#include "app/ui/scroll/PoolableScrollContent.h"

REGISTER_COMPONENT(PoolableScrollContent);

void PoolableScrollContent::Describe(Description<PoolableScrollContent>& d) {
    d.Base<ScrollContent>();
    FIELDS(TopViewOffset, BottomViewOffset);
}

void PoolableScrollContent::Add(std::shared_ptr<PoolableScrollEntryBase> entry, PoolableScrollEntryData& data,
                                bool recycle) {
    _contentSize += entry->Size.y;
    // Captures a plain pointer, because a shared one would sit in the entry's own subscription and
    // make the entry own itself until that ends.
    entry->OnDataDestroy = data.OnDataDestroy.Subscribe(
        [this, row = entry.get()] { RemoveChild(*row, {.animateDestroy = true, .animateReposition = true}); });
    if (recycle) entry->Recycle();
    _entries.push_back(std::move(entry));
}

void PoolableScrollContent::KeepLoaded(Template<SceneObject> rowTemplate) {
    if (!std::ranges::count(_rowTemplates, rowTemplate)) _rowTemplates.push_back(std::move(rowTemplate));
}

void PoolableScrollContent::RemoveChild(PoolableScrollEntryBase& entry, RemoveOptions options) {
    // Keeps the entry alive to the end of this method, since erasing it from the list may drop the
    // last other reference.
    const std::shared_ptr<PoolableScrollEntryBase> removed = entry.shared_from_this();
    removed->OnDataDestroy.End();
    if (options.animateDestroy)
        removed->PlayRemoveAnimationAndRecycle();
    else
        removed->Recycle();
    std::erase(_entries, removed);
    RecalculateChildrenPositions(options.animateReposition);
}

void PoolableScrollContent::RemoveAllChildren() {
    for (const auto& entry : _entries) entry->Recycle();
    _entries.clear();
    _contentSize = 0;
}

void PoolableScrollContent::RecalculateChildrenPositions(bool animate) {
    _contentSize = 0;
    for (const auto& entry : _entries) {
        // Rows of 100 and 60 get their middles at -50 and -130, with a total size of 160.
        const Vec3 target(0, -(_contentSize + entry->Size.y * 0.5f), 0);
        _contentSize += entry->Size.y;
        // Rows already in place are skipped, so a removal moves only the rows below the gap.
        if (Distance(entry->Position, target) < 1e-5f) continue;
        if (animate)
            entry->MoveToUpdatedPosition(target);
        else
            entry->UpdatePosition(target);
    }
    OnRecalculatePositions.Raise();
}

bool PoolableScrollContent::UpdateVisibilityOfEntry(PoolableScrollEntryBase& entry) {
    const VerticalScrollableArea& window = *ScrollableArea;
    const float y = entry.Position.y + Object()->LocalPosition().y;
    const float half = entry.Size.y * 0.5f, halfWindow = window.ColliderSize().y * 0.5f,
                middle = window.ColliderOffset().y;
    // Both sides are compared in the window's coordinates. With a window 400 high around 0 and no
    // offsets, a row 100 high loses its view once its middle is above 250 or below -250. Positive
    // offsets widen that range, so that rows get their views before they come into sight.
    if (y - half > middle + halfWindow + TopViewOffset || y + half < middle - halfWindow - BottomViewOffset)
        entry.Recycle();
    else
        entry.Spawn(Object());
    return entry.IsEnabled;
}

void PoolableScrollContent::UpdateVisibilityOfEntries() {
    // Check only the visible rows and their neighbours: this runs on every move of a list that may have hundreds.
    const int count = int(_entries.size());
    const auto update = [this](int index) { return UpdateVisibilityOfEntry(*_entries[size_t(index)]); };
    int first = -1, last = -1;
    for (int i = 0; i < count; ++i) {
        // Rechecks the rows that have a view, and notes the first and last of those that keep it.
        if (!_entries[size_t(i)]->IsEnabled || !update(i)) continue;
        if (first < 0) first = i;
        last = i;
    }
    // Without a visible row to start from, as after a long jump or when all rows were added
    // recycled, every row has to be checked.
    if (first < 0) {
        for (int i = 0; i < count; ++i) update(i);
        return;
    }
    // Walks outwards until a row is out of range. Rows are stacked in order, so those beyond it
    // are out of range too.
    for (int i = first - 1; i >= 0 && update(i); --i) {
    }
    for (int i = last + 1; i < count && update(i); ++i) {
    }
    // Covers rows without a view between the first and last visible ones, which the outward walks
    // don't reach.
    for (int i = first + 1; i < last; ++i)
        if (!_entries[size_t(i)]->IsEnabled) update(i);
}
