#pragma once

#include "app/scopes/ServiceScope.h"
#include "board/obstacles/ItemControllerService.h"
#include "engine/core/Event.h"

class Cell;
class IceItem;

/// After each move that hit no ice, grows one ice item into a neighbouring cell. If the next move comes first, the ice
/// grows right after that move.
class IceItemControllerService final : public ItemControllerService, public GamePlayScoped<IceItemControllerService> {
public:
    IceItemControllerService();

    void Register(IceItem& item);
    void Deregister(IceItem& item);
    /// Cancels the growth for this move, because an ice item was hit.
    void ClearSpreadQueue() { _shouldTryToSpread = false; }

    int GetUpdateOrder() const override { return ItemControllerServiceManager::IceItemControllerServiceOrder; }
    void Update() override;
    void Reset() override;

private:
    struct CellPair {
        Cell* HostCell;
        Cell* TargetCell;
    };
    void QueueSpreadTry();
    void TryForceSpreadTryForQueue();
    void TrySpread();
    void SpreadIceItem(const CellPair& cells);

    std::vector<Ref<IceItem>> _iceItems;
    bool _shouldTryToSpread = false;
    bool _shouldTryToSpreadForced = false;  // the previous move's growth is still due
    Subscription _beforeValidMove, _validMove;
};
