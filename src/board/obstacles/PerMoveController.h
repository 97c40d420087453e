#pragma once

#include <algorithm>
#include <vector>

#include "app/scopes/ServiceScope.h"
#include "board/obstacles/ItemControllerService.h"

/// Does something to all items of a kind once after each valid move, as soon as the board has settled; right before the
/// next move if that comes first.
class PerMoveControllerBase : public ItemControllerService {
public:
    int GetUpdateOrder() const final { return _updateOrder; }
    void Update() final;
    void Reset() override { _isPending = false; }

protected:
    explicit PerMoveControllerBase(int updateOrder);
    virtual bool IsActive() const = 0;
    virtual void Act() = 0;
    /// If false, the action only waits for the board's logic to finish.
    virtual bool WaitsForFalls() const { return false; }

private:
    void OnBeforeValidMove();

    const int _updateOrder;
    bool _isPending = false;
    Subscription _beforeValidMove;
};

template <class Item> class PerMoveController : public PerMoveControllerBase {
public:
    void Register(Item& item) { _items.push_back(&item); }
    void Deregister(Item& item) { std::erase(_items, Ref<Item>(&item)); }
    void Reset() override {
        PerMoveControllerBase::Reset();
        _items.clear();
    }

protected:
    using PerMoveControllerBase::PerMoveControllerBase;
    bool IsActive() const override { return !_items.empty(); }
    const std::vector<Ref<Item>>& Items() const { return _items; }

private:
    std::vector<Ref<Item>> _items;
};
