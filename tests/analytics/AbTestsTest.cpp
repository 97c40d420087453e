/*
 * Plays the whole path of an experiment against an in-process server: fetching the list, checking
 * conditions, downloading, storing the entry, applying it after a restart and reporting it. Each
 * test fills service.Tests, opens the game and calls Fetch or Restart, then looks at the stored
 * entries, the sent events and the log. A restart matters in many of them, because it shows what
 * was really saved. Log entries and events add up within a test, so expected counts cover
 * everything since its start.
 */
#include "analytics/SentEvents.h"
#include "analytics/ab_tests/AbTestService.h"
#include "analytics/ab_tests/LevelProcessor.h"
#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "analytics/ab_tests/variants/CubeRatioAbTestService.h"
#include "app/MakeArchive.h"
#include "app/files/FileService.h"
#include "app/files/LevelArchive.h"
#include "app/platform/Constants.h"
#include "app/platform/Settings.h"
#include "backend/OnlineGame.h"
#include "board/Level.h"
#include "board/MakeLevel.h"
#include "board/goals/LevelMoveService.h"
#include "data/ab_tests/AbTestDao.h"
#include "data/user/UserService.h"
#include "protocol/MessageCodec.h"
#include "server/features/AbTestRules.h"

using Strings = std::vector<std::string>;

class AbTests : public OnlineGame {
protected:
    // The reference to the service is declared further down, but members are initialised before
    // this body runs.
    AbTests() { service.FileHost = InProcessServer::Address; }

    // Set before the first frame so that the very first request already carries the key.
    void BeforeFirstFrame() override { Settings::Override("ab_key", "secret-key"); }

    void Fetch() {
        AbTestService::Instance().FetchAbTests();
        // Gives the reply game time to arrive; without it the request would still be open when the
        // test looks at the results.
        engine->Step(10);
    }
    /// Archives are unpacked on a real thread, so game time alone doesn't finish them.
    void WaitFor(const std::function<bool()>& condition) {
        // The limit is in real seconds, so a condition that is never met fails after 20 of them
        // instead of hanging the run.
        for (const Stopwatch watch; !condition() && watch.Seconds() < 20;) engine->Step();
        ASSERT_TRUE(condition());
    }
    void Play() {
        Tap("PlayButton/Button");
        ASSERT_TRUE(WaitForLevel());
    }
    static size_t EnteredCount() { return AbTestDao::Instance().GetAllEntries().size(); }
    static size_t KeptCount() { return SavedAbTestDao::Instance().GetAllEntries().size(); }
    static std::string VersionOfLevel7() { return FileService::Instance().GetLevelVersion(7, 0); }

    StandIn::AbTestRules& service = server->Get<StandIn::AbTestRules>();
    const std::string smallLevel = Protocol::Encode(MakeSmallLevel());
};

// A level file from a test wins over the shipped one, also after a restart, until the service says
// that the test no longer runs. Then the entry and its folder go and the shipped version returns.
TEST_F(AbTests, ALevelTestReplacesAFileUntilTheServiceEndsIt) {
    OpenOnline(7);
    const std::string shipped = VersionOfLevel7();
    service.Tests = {{.id = "12", .type = "level", .data = MakeArchive({{"a/Level007.tessar", smallLevel}})}};
    AbTestService::Instance().FetchAbTests();  // two replies start two downloads
    Fetch();
    // Both downloads must be over. If the test went on at the first entry, the second could still
    // be writing when the game restarts.
    WaitFor([] { return EnteredCount() > 0 && Files::List(FileService::DownloadedLevelsFolder()).empty(); });
    EXPECT_EQ(VersionOfLevel7(), "small");

    Restart();
    EXPECT_EQ(VersionOfLevel7(), "small");
    // One event in all, although the archive was fetched twice and the game was restarted.
    EXPECT_EQ(SentSummaries("ABTestEnter"), Strings{"ABTestEnter 7 2 12 test12 variant2"});

    service.Tests[0].isRunning = false;
    Restart();
    EXPECT_EQ(VersionOfLevel7(), shipped);
    EXPECT_EQ(EnteredCount(), 0u);
    EXPECT_FALSE(Files::Exists(LevelProcessor::FolderOf(12)));
    ExpectNoErrors();
}

// Unlike level files, these four kinds keep their effect when the service reports them as ended.
TEST_F(AbTests, TheOtherKindsStayAfterTheyHaveEnded) {
    OpenOnline(7);
    // The odd spellings are deliberate: a line for an unknown version, mixed line ends, and a type
    // with blanks and capitals must all be accepted. The last field of a move line is the number
    // of moves, here 77.
    service.Tests = {{.id = "1", .type = "level_moves", .data = "x,y,3\r\n" + VersionOfLevel7() + ",changed,77\n"},
                     {.id = "2", .type = " Cube_Ratio ", .data = "test1\n1\n1,0.6,0.5,0.4,0.3,0.3"},
                     {.id = "3", .type = "champions_league", .data = "test2"},
                     {.id = "4", .type = "client_decided_coin", .variantId = "1179"}};
    // Joining a coin test in the middle of the game must not change the player's balance.
    const int coins = Inventory().Coins();
    Fetch();
    EXPECT_EQ(EnteredCount(), 4u);
    service.Tests[2].data = "test1";
    service.Tests[2].variantId = "9";
    Fetch();
    EXPECT_EQ(EnteredCount(), 4u) << "another variant of an entered test is ignored";

    for (auto& test : service.Tests) test.isRunning = false;
    Restart();
    // Still 2, from "test2", and not the 1 that the changed reply would have given.
    EXPECT_EQ(ChampionsLeagueAbTestService::Instance().AbVariant(), 2);
    EXPECT_EQ(CoinAbTestService::Instance().RewardController().BaseCoinRewardForNormalLevel(), 10);
    EXPECT_EQ(Inventory().Coins(), coins);
    Play();
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), 77);
    // Starts the level a second time. The cube rule's limit is 1, so the first start reports
    // threshold 0 and the retry reports 1.
    Level::Instance().Retry();
    const std::vector<SentEvent> starts = SentEvents("LevelStart");
    EXPECT_TRUE(starts.at(0).summary.ends_with(" changed")) << starts[0].summary;
    EXPECT_EQ(starts.at(0).data["level_threshold"].Integer(), 0);
    EXPECT_EQ(starts.at(1).data["level_threshold"].Integer(), 1);
    ExpectNoErrors();
}

// Each round enters one test of three kinds, and the later round must win after a restart.
TEST_F(AbTests, OfEachKindTheTestEnteredLastStaysInForce) {
    OpenOnline(7);
    // The cube rule has a limit of 0, so it would already apply on the first try if its group
    // weren't "control".
    const auto enter = [&](int firstId, const std::string& group, int moves) {
        service.Tests = {
            {.id = std::to_string(firstId), .type = "champions_league", .data = group},
            {.id = std::to_string(firstId + 1), .type = "cube_ratio", .data = group + "\n0\n1,0.6,0.5,0.4,0.3,0.3"},
            {.id = std::to_string(firstId + 2),
             .type = "level_moves",
             .data = Format("{0},changed,{1}", VersionOfLevel7(), moves)}};
        Fetch();
    };
    enter(20, "test1", 77);
    enter(10, "control", 55);  // the ids don't tell the order
    ASSERT_EQ(EnteredCount(), 6u);
    Restart();
    // "control" stands for variant 0. The moves come from the second round too, 55 and not 77, and
    // the missing log line shows that the older cube rule is no longer applied.
    EXPECT_EQ(ChampionsLeagueAbTestService::Instance().AbVariant(), 0);
    Play();
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), 55);
    EXPECT_EQ(ReadLog("Cube ratio is change to Threshold"), Strings());
}

TEST_F(AbTests, AnUnusableVariantIsRefusedAndTheGameGoesOn) {
    const std::string good = MakeArchive({{"Level007.tessar", smallLevel}});
    // Puts a valid level in front of the bad file, so that a refusal must also throw away what had
    // already passed.
    const auto withGoodLevel = [&](const std::string& name, const std::string& content) {
        return MakeArchive({{"Level007.tessar", smallLevel}, {name, content}});
    };
    // The level rows spoil, in turn, the archive, a path, a file's size, a level's content, the
    // test's id and the address of the file. The move rows have a gap, a repeated version and zero
    // moves. The cube rows lack a limit, have a share that is no number, or have shares above 1.
    const StandIn::AbTestRules::Test variants[] = {
        {.type = "level", .data = "no archive"},
        {.type = "level", .data = withGoodLevel("../Level008.tessar", smallLevel)},
        {.type = "level", .data = withGoodLevel("Level008.tessar", std::string(LevelArchive::MaxFileBytes + 1, ' '))},
        {.type = "level", .data = withGoodLevel("Level008.tessar", "no level")},
        {.id = "../..", .type = "level", .data = good},
        {.type = "level", .data = good, .fileUrl = "http://example.com/levels.zip"},
        {.type = "level_moves", .data = "a,b,5\n\nc,d,6"},
        {.type = "level_moves", .data = "a,b,5\na,c,6"},
        {.type = "level_moves", .data = "a,b,0"},
        {.type = "cube_ratio", .data = "test1\n1,0.5"},
        {.type = "cube_ratio", .data = "test2\n3\n1,half"},
        {.type = "cube_ratio", .data = "test1\n3\n1,60,50"},
    };
    OpenOnline(7);
    const std::string shipped = VersionOfLevel7();
    size_t errors = 0;
    for (const auto& variant : variants) {
        SCOPED_TRACE(errors);
        service.Tests = {variant};
        Fetch();
        ++errors;
        // Log lines add up over the loop, so this asks for exactly one new error per variant. The
        // wait is needed because an archive may be refused on the other thread.
        WaitFor([&] { return ReadLog("Error | AbTest").size() == errors; });
        EXPECT_EQ(EnteredCount(), 0u);
        // Nothing is left but the download folder, so a refused archive leaves no half-unpacked
        // level behind.
        EXPECT_EQ(Files::List(FileService::AbTestLevelsParentDirectory()), Strings{"Downloaded"});
    }
    EXPECT_EQ(SentSummaries("ABTestEnter"), Strings());
    // Four of the twelve refusals are also reported as a failed extraction.
    EXPECT_EQ(std::ranges::count(SentHostedEvents(), "ZipExtractFailed"), 4);

    // Added behind the last bad variant, which stays in the list and must not block the one after
    // it.
    service.Tests.push_back({.id = "2", .type = "champions_league", .data = "test1"});
    Restart();
    WaitForBackend();
    EXPECT_EQ(VersionOfLevel7(), shipped);
    EXPECT_EQ(EnteredCount(), 1u) << "it must not keep the player out of the next test";
}

TEST_F(AbTests, AStoredVariantThatIsDamagedDoesNotStopTheOthers) {
    OpenOnline(7);
    // Written straight to the store, past the checks on arrival, since the text is no valid list
    // of moves.
    AbTestDao::Instance().InsertOrUpdateAbTestEntry(1, AbTestKey::LevelMoves, "a", "a", "damaged");
    AbTestDao::Instance().InsertOrUpdateAbTestEntry(2, AbTestKey::ChampionsLeague, "b", "b", "test1");
    Restart();
    // The bad entry costs one error, and the entry behind it is still applied.
    EXPECT_EQ(ReadLog("Error | AbTest").size(), 1u);
    EXPECT_EQ(ChampionsLeagueAbTestService::Instance().AbVariant(), 1);
    Play();
}

TEST_F(AbTests, ATestIsKeptUntilThePlayerReachesItsLevel) {
    // At level 7 this condition isn't met yet but can be later, so the test is put aside instead
    // of entered.
    const StandIn::AbTestRules::Test later{
        .type = "champions_league", .data = "test1", .conditions = {{"level", "=8"}}};
    service.Tests = {later};
    OpenOnline(7);
    EXPECT_EQ(KeptCount(), 1u);

    // Neither an empty list nor a run that fails rewrites the kept tests.
    service.Tests = {};
    Fetch();
    // The version can't be read, which ends the run. The second test has no conditions and would
    // otherwise have been entered, yet the count stays 0.
    service.Tests = {{.id = "5", .type = "champions_league", .conditions = {{"version", "x"}}},
                     {.id = "6", .type = "champions_league"}};
    Fetch();
    EXPECT_EQ(KeptCount(), 1u);
    EXPECT_EQ(EnteredCount(), 0u);

    Play();
    // Winning level 7 brings the player to level 8. The service no longer lists the test, so its
    // data can only come from the kept copy, which is then removed.
    WinAndLeave();
    EXPECT_EQ(ChampionsLeagueAbTestService::Instance().AbVariant(), 1);
    EXPECT_EQ(KeptCount(), 0u);
}

TEST_F(AbTests, AnAnswerForAnotherPlayerIsIgnored) {
    service.Tests = {{.type = "champions_league", .data = "test1"}};
    // Enters the test for the first player, which accounts for the one event at the end.
    OpenOnline(7);
    AbTestService::Instance().FetchAbTests();
    // Must happen before the engine steps, while the request is still open. The reply then belongs
    // to someone else, and neither an entry nor a second event may follow.
    UserService::SetUser(0, "");
    engine->Step(10);
    EXPECT_EQ(EnteredCount(), 0u);
    EXPECT_EQ(SentSummaries("ABTestEnter").size(), 1u);
}

TEST_F(AbTests, TheRequestDescribesThePlayerAndItsKeyIsNeverLogged) {
    OpenOnline(7);
    // Compares the whole text, so a new, missing or reordered field fails too.
    EXPECT_EQ(service.Calls["AB.getTests"],
              Strings{Format(
                  R"({{"api_key":"secret-key","uid":{0},"version":{1},"platform":"android","level":7,"star":{2}}})",
                  UserId(), Constants::GameVersion().ToText(), Inventory().TaskStarCount())});
    // Makes the next fetch fail, because a failure's message could give away the request. The key
    // must be absent from the log after both the good and the failed call.
    Settings::Override("ab_service", "http://example.com");
    Fetch();
    EXPECT_EQ(ReadLog("Can not download AB tests").size(), 1u);
    EXPECT_EQ(ReadLog("secret-key"), Strings());
}

TEST_F(AbTests, ANewPlayersCoinGroupIsReportedUntilTheServiceTakesIt) {
    coinGroup = 1;
    // The service refuses the report at first. The group applies all the same, but it is announced
    // as decided by the client and not as a normal entry.
    service.SetVariantErrorCode = 6;
    OpenOnline(1);
    EXPECT_EQ(Inventory().Coins(), 1000);
    EXPECT_EQ(SentSummaries("ABTestEnterClientDecided"),
              Strings{"ABTestEnterClientDecided 1 1178 524 20221219_coin_rewards test1"});
    EXPECT_EQ(SentSummaries("ABTestEnter"), Strings());

    coinGroup = 2;  // would show in a second draw
    service.SetVariantErrorCode = 0;
    Restart();
    // One more fetch, to show that an accepted report isn't repeated: the two calls below are the
    // refused one and the one after the restart.
    Fetch();
    EXPECT_EQ(CoinAbTestService::Instance().VariantIndex(), 1);
    EXPECT_EQ(SentSummaries("ABTestEnter"), Strings{"ABTestEnter 1 1178 524 20221219_coin_rewards test1"});
    const std::string report =
        Format(R"({{"api_key":"secret-key","uid":{0},"abtest_id":"524","variant_id":"1178"}})", UserId());
    EXPECT_EQ(service.Calls["AB.setVariantOfUser"], (Strings{report, report}));
}
