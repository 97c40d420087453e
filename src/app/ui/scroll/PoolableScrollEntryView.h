#pragma once

#include "app/pool/Pooling.h"
#include "app/util/Direction.h"
#include "engine/text/Text.h"

/// The view of a row. The list reuses it for different rows' data.
class PoolableScrollEntryViewBase : public Component, public IPoolable {
public:
    static void Describe(Description<PoolableScrollEntryViewBase>& d);

    /// Its height is the row's.
    Ref<LayoutRect> RectTransform;

    virtual void PlayAppearAnimation(Direction anchor) {}
    virtual void PlayDisappearAnimation(Direction anchor, std::function<void()> onComplete) { onComplete(); }
    SceneObject* PooledObject() const override { return Object(); }
};

/// `TData` derives from `PoolableScrollEntryData`.
template <class TData> class PoolableScrollEntryView : public PoolableScrollEntryViewBase {
public:
    /// Fills the view and sets its height. The data may outlive the view, and the view shows other data later.
    virtual void Initialize(const std::shared_ptr<TData>& data) = 0;
};
