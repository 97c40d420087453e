#pragma once

#include "app/ReadLog.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryService.h"
#include "game/WholeGame.h"
#include "server/InProcessServer.h"

/// The whole game with a server that lists no events.
class OnlineGame : public WholeGame {
protected:
    using Fault = StandIn::Fault;

    OnlineGame() { StartServer(); }

    /// At home, logged in, with nothing in flight.
    void OpenOnline(int playerLevel) {
        OpenHome(playerLevel);
        WaitForBackend();
    }
    static TessarBackendService& Backend() { return TessarBackendService::Instance(); }
    static InventoryService& Inventory() { return InventoryService::Instance(); }
};
