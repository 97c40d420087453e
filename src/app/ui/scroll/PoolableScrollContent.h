#pragma once

#include "app/ui/scroll/PoolableScrollEntry.h"
#include "app/ui/scroll/ScrollContent.h"

/// A list of any length whose rows have views only in and near the window. To fill it:
///
///     for (auto& data : rows) {
///         auto* view = PoolingExtensions::Spawn(template, content->Object());
///         view->Initialize(data);                                     // settles the row's height
///         content->AddChild(view, data, true);
///     }
///     area->ScrollContentToTop();                                     // gives views to what is seen
class PoolableScrollContent final : public ScrollContent {
public:
    struct RemoveOptions {
        bool animateDestroy = false;
        bool animateReposition = false;
    };

    static void Describe(Description<PoolableScrollContent>& d);

    // Rows within this distance of the window keep their views.
    float TopViewOffset = 0, BottomViewOffset = 0;
    Event<> OnRecalculatePositions;

    /// With `recycleAfterInitialize` the view returns to its pool immediately.
    template <class TView, class TData>
    void AddChild(TView* view, std::shared_ptr<TData> data, bool recycleAfterInitialize) {
        view->Object()->SetLocalPosition(Vec3(0, -(_contentSize + view->RectTransform->Size().y * 0.5f), 0));
        PoolableScrollEntryData& source = *data;
        Add(std::make_shared<PoolableScrollEntry<TView, TData>>(view, std::move(data)), source, recycleAfterInitialize);
    }
    /// A row makes its view anew whenever it scrolls in, so its template must outlast `UnloadUnused`.
    void KeepLoaded(Template<SceneObject> rowTemplate);
    void RemoveChild(PoolableScrollEntryBase& entry, RemoveOptions options);
    void RemoveAllChildren();
    /// The space lasts until positions are recalculated.
    void AddSpace(float amount) { _contentSize += amount; }

    float GetSize() const override { return _contentSize; }
    bool IsLastEntryVisible() const { return _entries.empty() || _entries.back()->IsEnabled; }
    /// Call after every move of the content.
    void UpdateVisibilityOfEntries();

    void OnDestroy() override { _entries.clear(); }

private:
    void Add(std::shared_ptr<PoolableScrollEntryBase> entry, PoolableScrollEntryData& data, bool recycle);
    /// Returns whether the row has a view now.
    bool UpdateVisibilityOfEntry(PoolableScrollEntryBase& entry);
    void RecalculateChildrenPositions(bool animate);

    float _contentSize = 0;
    std::vector<std::shared_ptr<PoolableScrollEntryBase>> _entries;  // top to bottom
    std::vector<Template<SceneObject>> _rowTemplates;
};
