#pragma once

#include "backend/channel/Command.h"

/// Replaces the local progress with the backend's after an out-of-sync answer, and reopens the home scene. What the
/// player gains or chooses while the request is on its way is kept.
class SyncFullCommand final : public CommandOf<Messages::SyncFullMessage, Messages::SyncFullResponseMessage> {
public:
    /// The id is stored only if the reply is applied, in one step with its inventory.
    bool TakeSyncId(int syncId) override {
        _newSyncId = syncId;
        return true;
    }

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;
    void StoreProgress(const Reply& reply) const;

    std::optional<int> _newSyncId;
    mutable std::shared_ptr<const Messages::InventoryMetaData> _sentInventory;
};
