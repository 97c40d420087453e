#include "backend/FaultTable.h"
#include "backend/profile/SetAvatarCommand.h"
#include "backend/profile/SetNicknameCommand.h"
#include "backend/session/PingCommand.h"
#include "backend/session/SendLogsCommand.h"
#include "backend/session/SyncFullCommand.h"
#include "backend/session/SyncInventoryCommand.h"
#include "data/rewards/DailyBonusInfoCommand.h"
#include "data/rewards/DailyBonusService.h"
#include "engine/platform/Files.h"
#include "protocol/core/dailyBonusInfoMessage.pb.h"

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

TEST_F(FaultTable, SetNickname) {
    OpenOnline(3);
    std::string name = "Ann";
    int successes = 0;
    RunFaults({.make = [&] { return std::make_shared<SetNicknameCommand>(name += "a", [&] { ++successes; }); },
               .check =
                   [&](bool isApplied, bool isAnswered) {
                       EXPECT_EQ(server->FindPlayer(UserId())->name == name, isApplied);
                       EXPECT_EQ(std::exchange(successes, 0), int(isAnswered));
                   }});
}

TEST_F(FaultTable, DailyBonusInfo) {
    OpenOnline(DailyBonusService::MinLevel);
    DailyBonusService& bonus = DailyBonusService::Instance();
    RunFaults({.make =
                   [&] {
                       // The claim sends a report of its own, which has to fail.
                       server->Order(Fault{Fault::NoConnection}.For<Messages::DailyBonusInfoMessage>());
                       bonus.ClaimDailyBonus(bonus.GetDailyBonusRewards().at(0));
                       return std::make_shared<DailyBonusInfoCommand>();
                   },
               .check =
                   [&](bool isApplied, bool isAnswered) {
                       // A refused request may reopen the home scene, which reports the claim again.
                       if (isApplied) EXPECT_EQ(bonus.IsDailyBonusWaitingForClaim(), !isAnswered);
                   }});
}
