#include "backend/ServerProgram.h"

#include "app/ReadLog.h"
#include "backend/socket/SocketService.h"
#include "data/inventory/InventoryService.h"

TEST_F(ServerProgram, PlayGoesOnWhenTheServerIsMissingKilledAndStartedAgain) {
    program.reset();
    OpenLevel(7);
    ASSERT_TRUE(WaitUntil([] { return !ReadLog("Command failed: LoginMsg").empty(); }));
    Start();
    while (Time::Game() < 60) engine->StepUneven(0.1f);
    ASSERT_TRUE(WaitUntilIdle());
    const int userId = UserId();
    EXPECT_NE(userId, 0);

    program.reset();
    WinAndLeave();
    ASSERT_TRUE(WaitUntilIdle());
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 8);

    Start();
    InventoryService::Instance().SetCoins(4321);
    ASSERT_TRUE(WaitUntilIdle());
    EXPECT_NE(StateFile().find("\"coins\": 4321"), std::string::npos);
    EXPECT_EQ(ReadLog("Login reply arrived.").size(), 1u) << "the state file keeps the session";
    EXPECT_EQ(UserId(), userId);
}

TEST_F(ServerProgram, TheChannelRefusesAnUnknownToken) {
    OpenHome(3);
    SocketService::Instance().SetAuthenticationData(Json::Parse(R"({"team_id":7,"token":"guessed"})"));
    SocketService::Instance().Connect();
    EXPECT_TRUE(WaitUntil([] { return !ReadLog("socket connection! Error: Not authorized").empty(); }));
}
