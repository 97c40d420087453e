#pragma once

#include "app/NotBuiltYet.h"
#include "backend/channel/Command.h"

/// Sends the whole inventory, as it is when the request is written and not when the command is made.
class SyncInventoryCommand final : public Command {
public:
    SyncInventoryCommand() { NOT_BUILT_YET("request with InventoryService::GetInventoryMetaData"); }
};
