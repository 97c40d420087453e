#include <chrono>
#include <future>
#include <thread>

#include "backend/ServerProgram.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "home/TeamScreens.h"
#include "home/teams/page/TeamSearchEntryView.h"

using namespace TeamScreens;

/// Two games, each in its own process and on the real clock, with one server program. The founder's test starts the
/// server and the joiner.
class TwoPlayers : public ServerProgram {
protected:
    static constexpr const char* PortVariable = "TWO_PLAYERS_PORT";

    TwoPlayers() : ServerProgram(std::getenv(PortVariable)) {}

    static int64_t RealUtc() {
        return std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
    }
    void BeforeFirstFrame() override {
        ServerProgram::BeforeFirstFrame();
        engine->SetUtc(RealUtc());
    }
    /// Runs at most 60 frames a second.
    bool Await(const std::function<bool()>& condition) {
        for (const int64_t deadline = RealUtc() + 50'000; !condition() && RealUtc() < deadline; engine->Step())
            std::this_thread::sleep_for(std::chrono::milliseconds(17));
        return condition();
    }
    bool AwaitText(const std::string& text) {
        return Await([&] { return CountText(Chat(), text) == 1; });
    }
    void OpenSearch(const std::string& nickname) {
        OpenHome(21);
        ASSERT_TRUE(Await([] { return !Visible<TeamSearchEntryView>(Social()).empty(); }));
        UserService::Instance().ChangeNickname(nickname);
        TurnTo(*engine, Pages::SocialPageIndex);
        // The server program runs all live events, and one may have announced itself before the page turned.
        while (DialogBase* const announcement = TopDialog()) {
            announcement->Close({.animate = false});
            engine->StepSeconds(1);
        }
    }
    void Say(const std::string& text) {
        Tap("ChatButton");
        Enter(*engine, text);
    }
};

TEST_F(TwoPlayers, FoundATeamChatAndGetALife) {
    ASSERT_NO_FATAL_FAILURE(OpenSearch("Ann"));
    Tap("CreateButton");
    Tap("NameField");
    Enter(*engine, "Two of Us");
    Tap("FoundButton");
    ASSERT_TRUE(Await(IsChatReady));

    const std::string command =
        Format("env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX -u GTEST_OUTPUT {0}={1} /proc/{2}/exe --gtest_brief=1 "
               "--gtest_also_run_disabled_tests --gtest_filter=TwoPlayers.DISABLED_Joiner",
               PortVariable, program->Port(), int(getpid()));
    std::future<int> joiner = std::async(std::launch::async, [&] { return std::system(command.c_str()); });
    ASSERT_TRUE(AwaitText("Hello, Ann"));
    EXPECT_EQ(CountText(Chat(), "Bob has joined the team!"), 1);
    Say("Hello, Bob");
    Tap("AskButton");
    ASSERT_TRUE(Await([] { return InboxService::Instance().GetCount() == 1; }));
    ASSERT_TRUE(Await([&] { return joiner.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }));
    EXPECT_EQ(joiner.get(), 0);

    program.reset();
    ASSERT_TRUE(Await([] { return !IsChatReady(); }));
    Start();
    ASSERT_TRUE(WaitUntil(IsChatReady));
    EXPECT_EQ(CountText(Chat(), "Hello, Bob"), 1);
    EXPECT_EQ(InboxService::Instance().GetCount(), 1);
}

/// The second process of the test above.
TEST_F(TwoPlayers, DISABLED_Joiner) {
    ASSERT_NO_FATAL_FAILURE(OpenSearch("Bob"));
    const TeamSearchEntryView& suggested = *Visible<TeamSearchEntryView>(Social())[0];
    ASSERT_EQ(suggested.TeamName->GetText(), "Two of Us");
    Tap(*suggested.JoinButton);
    ASSERT_TRUE(Await([] { return CountText(*TopDialog(), "Ann") == 1; }));
    Tap("JoinButton");
    ASSERT_TRUE(Await(IsChatReady));
    const int coins = InventoryService::Instance().Coins();
    Say("Hello, Ann");
    ASSERT_TRUE(AwaitText("Hello, Bob"));
    ASSERT_TRUE(AwaitText("0/5"));
    engine->StepSeconds(0.4f);  // the row grows into place
    Tap("HelpButton");
    ASSERT_TRUE(AwaitText("1/5"));
    EXPECT_EQ(InventoryService::Instance().Coins(), coins + 5);
}
