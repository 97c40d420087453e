#pragma once

#include <deque>
#include <map>

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"
#include "board/obstacles/ItemControllerService.h"

class GloveItem;
class ICollectorItem;

/// Knows the gloves of each colour in the order in which they fill up. While items fall, full gloves go off one after
/// another; on a resting board all at once.
class GloveItemControllerService final : public ItemControllerService,
                                         public GamePlayScoped<GloveItemControllerService> {
public:
    GloveItemControllerService() { RegisterWithGameManager(); }

    /// Returns the glove's id. It replaces an earlier glove of the same colour and order.
    int Register(GloveItem& glove);
    void Unregister(GloveItem& glove);
    bool CanBeCollected(MatchType color) const { return _gloveItems.contains(color); }
    /// Returns the first glove that still takes cubes, or else the last. Never null for a collectable colour.
    ICollectorItem* GetActiveItem(MatchType color) const;

    /// The glove allowed to go off next.
    int NextExplodeId = -1;
    void EnqueueLaunch(int gloveId);
    void DequeueLaunch();

    int GetUpdateOrder() const override { return ItemControllerServiceManager::GloveItemControllerServiceOrder; }
    void Update() override {}
    void Reset() override;

private:
    std::map<MatchType, std::map<int, GloveItem*>> _gloveItems;  // by colour, then order
    std::deque<int> _launchQueue;
    int _gloveCounter = 0;
};
