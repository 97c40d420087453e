/*
 * Keeps a row's place and data while its view comes and goes. An entry starts out with a finished
 * view; `Recycle` gives that view back to the pool, and `Spawn` later fills another one from the
 * same data at the stored position. `IsEnabled` guards both, so repeating either call has no
 * effect.
 */
#pragma once

#include "app/ui/scroll/PoolableScrollEntryData.h"
#include "app/ui/scroll/PoolableScrollEntryView.h"
#include "engine/animation/Tween.h"

/// One row of a pooled list, which has a view only while it is near the window.
class PoolableScrollEntryBase : public std::enable_shared_from_this<PoolableScrollEntryBase> {
public:
    virtual ~PoolableScrollEntryBase() = default;

    bool IsEnabled = true;  // has a view
    Vec3 Position;          // in the content
    Vec2 Size;
    Subscription OnDataDestroy;  // the data may outlive the list

    virtual void Recycle() = 0;
    virtual void Spawn(SceneObject* parent) = 0;
    virtual void MoveToUpdatedPosition(Vec3 position) = 0;
    virtual void UpdatePosition(Vec3 position) = 0;
    virtual void PlayRemoveAnimationAndRecycle() = 0;
};

template <class TView, class TData> class PoolableScrollEntry final : public PoolableScrollEntryBase {
public:
    PoolableScrollEntry(TView* view, std::shared_ptr<TData> data)
        : _view(view), _data(std::move(data)), _sourceObject(view->Source), _content(view->Object()->Parent()) {
        // Read only here, so the view must already be placed and initialized when the entry is
        // made.
        Position = view->Object()->LocalPosition();
        Size = view->RectTransform->Size();
    }
    // The tween's callback holds a bare `this` and must not run after the entry is gone.
    ~PoolableScrollEntry() override { _moveTweener.Kill(); }

    void Recycle() override {
        // A removal animation may end after the row was already recycled; the second call then
        // stops here.
        if (!std::exchange(IsEnabled, false)) return;
        if (const Ref<TView> view = std::exchange(_view, {})) PoolingExtensions::Recycle(*view);
    }
    void Spawn(SceneObject* parent) override {
        if (std::exchange(IsEnabled, true)) return;
        _view = dynamic_cast<TView*>(PoolingExtensions::Spawn(*_sourceObject, parent));
        _view->Object()->SetLocalPosition(Position);
        _view->Initialize(_data);
    }
    void MoveToUpdatedPosition(Vec3 target) override {
        _moveTweener.Kill();
        // Starting from the current position lets a row that is redirected midway go on from where
        // it is.
        _moveTweener = TweenValue(
            Position.y, target.y, 0.175f, [this](float y) { UpdatePosition({Position.x, y, 0}); }, _content.Get());
        _moveTweener.SetEase(Ease::OutCubic);
    }
    void UpdatePosition(Vec3 position) override {
        // Stored even without a view, so that a row moved out of sight spawns in its new place.
        Position = position;
        if (_view) _view->Object()->SetLocalPosition(position);
    }
    void PlayRemoveAnimationAndRecycle() override {
        if (!_view) return Recycle();
        // The list has forgotten this row by the time the animation ends.
        _view->PlayDisappearAnimation(Direction::Up, [self = this->shared_from_this()] { self->Recycle(); });
    }

private:
    Ref<TView> _view;
    Tween _moveTweener;
    std::shared_ptr<TData> _data;
    Ref<IPoolable> _sourceObject;  // the template
    Ref<SceneObject> _content;
};
