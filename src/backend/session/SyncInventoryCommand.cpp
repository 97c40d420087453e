#include "backend/session/SyncInventoryCommand.h"

#include "app/log/LogManager.h"
#include "data/inventory/InventoryService.h"
#include "protocol/core/syncInventoryMessage.pb.h"

void SyncInventoryCommand::Fill(Request& request) const {
    *request.mutable_inventory() = InventoryService::Instance().GetInventoryMetaData();
}

void SyncInventoryCommand::Apply(const Reply&) {
    LogManager::LogInfo(LogTag::Backend, "Sync inventory reply arrived.");
}
