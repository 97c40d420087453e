#pragma once

#include "backend/channel/Command.h"

/// Sends the whole inventory, as it is when the request is built.
class SyncInventoryCommand final
    : public CommandOf<Messages::SyncInventoryMessage, Messages::SyncInventoryResponseMessage> {
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
};
