#pragma once

#include <deque>
#include <map>

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"
#include "board/obstacles/ItemControllerService.h"

class GloveItem;
class ICollectorItem;

/// Knows the gloves of each colour in the order in which they fill up, and lets full ones go off one at a time.
class GloveItemControllerService final : public ItemControllerService,
                                         public GamePlayScoped<GloveItemControllerService> {
public:
    GloveItemControllerService() { RegisterWithGameManager(); }

    /// Answers the glove's id. One of the same colour and order takes the place of the earlier.
    int Register(GloveItem& glove);
    void Unregister(GloveItem& glove);
    bool CanBeCollected(MatchType color) const { return _gloveItems.contains(color); }
    /// The first that still takes cubes, else the last one; never none for a colour that can be collected.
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
