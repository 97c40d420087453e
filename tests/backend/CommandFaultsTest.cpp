#include "backend/FaultTable.h"
#include "backend/profile/SetAvatarCommand.h"
#include "backend/session/PingCommand.h"
#include "backend/session/SendLogsCommand.h"
#include "backend/session/SyncFullCommand.h"
#include "backend/session/SyncInventoryCommand.h"
#include "engine/platform/Files.h"

TEST_F(FaultTable, Ping) {
    OpenOnline(3);
    RunFaults({.make = [] { return std::make_shared<PingCommand>(); }});
}

TEST_F(FaultTable, SyncInventory) {
    OpenOnline(3);
    RunFaults({.make = [] { return std::make_shared<SyncInventoryCommand>(); }});
}

TEST_F(FaultTable, SyncFull) {
    OpenOnline(3);
    RunFaults({.make = [] { return std::make_shared<SyncFullCommand>(); }});
}

TEST_F(FaultTable, SendLogs) {
    OpenOnline(3);
    Files::Write(Files::PersistentFolder() + "/logs.zip", "archive");
    RunFaults({.make = [] { return std::make_shared<SendLogsCommand>("name.zip"); }});
}

TEST_F(FaultTable, SetAvatar) {
    OpenOnline(3);
    int avatarId = 0;
    std::vector<int> statuses;
    RunFaults(
        {.make = [&] { return std::make_shared<SetAvatarCommand>(++avatarId, [&](int s) { statuses.push_back(s); }); },
         .check =
             [&](bool isApplied, bool isAnswered) {
                 EXPECT_EQ(server->FindPlayer(UserId())->avatarId == avatarId, isApplied);
                 EXPECT_EQ(std::exchange(statuses, {}), std::vector{isAnswered ? 0 : -1});
             }});
}
