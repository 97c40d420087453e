/*
 * Sends a JourneyPlayer through long stretches of the game on a Phone: a new player up to level
 * 46, the first levels on several screen shapes, and a veteran through the last levels and a
 * league. The steps run in a fixed order, since later ones build on the stars, coins, lives and
 * team that earlier ones left. Afterwards the tests compare what the player met, and the reasons
 * reported for changes of its inventory, with lists of names that must match exactly.
 */
#include "journey/JourneyPlayer.h"

#include "analytics/InventoryChangedData.h"
#include "parties/PartyType.h"
#include "server/InProcessServer.h"

using namespace StandIn;
using Reason = InventoryChangedData;

namespace {

uint32_t Seed() {
    const char* const seed = std::getenv("JOURNEY_SEED");
    // JOURNEY_SEED=7 runs the tests with seed 7. A value that doesn't start with a number makes
    // stoul throw, and the test fails.
    return seed ? uint32_t(std::stoul(seed)) : 1;
}

constexpr float FrameSeconds = 1 / 30.f;  // fewer frames keep the tests short

void ExpectMet(const JourneyPlayer& player, const std::vector<std::string>& names) {
    // EXPECT doesn't stop the test, so one run names all that is missing.
    for (const std::string& name : names) EXPECT_TRUE(player.Met().contains(name)) << "never met: " << name;
}

void ExpectReported(const JourneyPlayer& player, const std::vector<std::string>& reasons) {
    for (const std::string& reason : reasons)
        EXPECT_GT(player.Accounts().TimesReported(reason), 0) << "never given or taken for: " << reason;
}

}  // namespace

// The player checks the locks and the inventory after every step, and the log at every restart.
TEST(Journey, ANewPlayerMeetsEveryFeatureOnTheWayToLevel46) {
    Phone phone({.seed = Seed(), .frameSeconds = FrameSeconds});
    // The player keeps a reference to the phone, so the phone must be declared first and outlive
    // it.
    JourneyPlayer player(phone, Seed());
    const auto comeBackTomorrow = [&] {
        player.ComeBackAfter(Day);
        player.TakeDailyBonus();
    };

    player.PlayUpTo(15);
    // PlayParty does nothing if the party isn't open, so it is the lists at the end that show
    // whether it was played.
    player.PlayParty(PartyType::Reflex);
    player.PlayUpTo(17);

    comeBackTomorrow();
    player.PlayUpTo(21);
    player.JoinTeam();
    player.GreetTeamAndAskForLives();
    player.PlayUpTo(23);
    player.PlayParty(PartyType::Puzzle);

    comeBackTomorrow();
    player.PutAwayFor(6 * Hour);  // unlimited lives run out
    // A retry costs a life, which makes room below five; with full or unlimited lives
    // TakeInboxLives would return at once. The messages it needs come from asking the team
    // earlier.
    player.LoseAttempts(2);
    player.TakeInboxLives();
    player.PlayUpTo(31);
    player.VisitEvent("TeamQuestEventDisplay");
    player.PlayParty(PartyType::Coin);

    comeBackTomorrow();
    // The coins come before PayForMoves, because an offer that costs more than the ledger holds is
    // declined.
    player.BuyInShop();
    player.PayForMoves();
    player.PlayUpTo(40);
    player.PlayParty(PartyType::Labyrinth);

    comeBackTomorrow();
    player.PlayUpTo(46);
    comeBackTomorrow();
    phone.CheckLogs();

    ExpectMet(player, {"Match Tutorial", "Rocket Tutorial", "Bomb Tutorial", "Magnet Tutorial", "Move Tutorial",
                       "Hammer Use Tutorial", "Wrecking Ball Use Tutorial", "Dice Use Tutorial",
                       "In Game Prelevel Booster Tutorial", "CrateItem Tutorial", "Rescue Level Tutorial",
                       "Reflex Party Tutorial", "Puzzle Party Tutorial", "Labyrinth Party Tutorial",
                       "Lightning Duel Join Tutorial"});
    ExpectMet(player, {"Task Map Button Tutorial", "Play Button Tutorial", "Second Task Map Button Tutorial",
                       "Episode Complete Tutorial", "Party Button Tutorial", "Party Dialog Tutorial",
                       "Team Page Tutorial", "Team Quest Button Tutorial", "Team Quest Quest Tutorial"});
    ExpectMet(player, {"retries", "gives up", "buys moves", "places a booster", "uses a hammer",
                       "takes a life from the inbox", "buys a task", "finishes a film", "buys in the shop"});
    // The labyrinth level needs only to be begun: "plays" is noted at the start of an attempt,
    // "wins" at its won dialog.
    ExpectMet(player, {"wins a rescue level", "wins a reflex level", "wins a puzzle level", "wins a coin level",
                       "plays a labyrinth level"});
    ExpectMet(player, {"MarathonInfoDialog", "DirectorsFavorInfoDialog", "TrophyTournamentProgressDialog",
                       "TrophyTournamentClaimDialog", "DuckRaceInfoDialog", "joins a duel", "LightningDuelResultDialog",
                       "joins a team", "TeamQuestInfoDialog"});
    ExpectReported(player, {Reason::DailyBonusReward, Reason::NewSetReward, Reason::NewEpisodeReward,
                            Reason::RescueLevelReward, Reason::NewPartyEventReward, Reason::ReflexPartyReward,
                            Reason::PartyHardReward, Reason::CoinShowerReward, Reason::MarathonRewardClaim,
                            Reason::TrophyTournamentGiveLife, Reason::DuckRaceGiveLife});
}

struct ScreenShape {
    int width, height;
};
// GoogleTest finds this by the type of its argument, and PrintToStringParamName uses it to name
// each test, such as "1080x1920". Two equal shapes would give the same name twice, which
// GoogleTest rejects.
void PrintTo(const ScreenShape& shape, std::ostream* out) { *out << shape.width << "x" << shape.height; }

class TouchScreen : public testing::TestWithParam<ScreenShape> {};

INSTANTIATE_TEST_SUITE_P(, TouchScreen,
                         testing::Values(ScreenShape{1080, 1920}, ScreenShape{1080, 2340}, ScreenShape{1536, 2048},
                                         ScreenShape{720, 1600}),
                         testing::PrintToStringParamName());

TEST_P(TouchScreen, IsAllThatThePlayerNeedsForTheFirstLevels) {
    const auto [width, height] = GetParam();
    Phone phone(
        {.seed = Seed(), .frameSeconds = FrameSeconds, .width = width, .height = height, .hasTouchScreen = true});
    JourneyPlayer player(phone, Seed());
    player.PlayUpTo(6);
    phone.CheckLogs();
    ExpectMet(player, {"Match Tutorial", "Rescue Level Tutorial", "Rocket Tutorial", "Task Map Button Tutorial",
                       "Play Button Tutorial", "Magnet Tutorial", "Second Task Map Button Tutorial",
                       "BalloonItem Tutorial", "Plane Progress Tutorial"});
}

TEST(Journey, AVeteranWinsTheLastLevelsAndPlaysALeagueToItsEnd) {
    Phone phone({.playerLevel = 999, .seed = Seed(), .frameSeconds = FrameSeconds});
    JourneyPlayer player(phone, Seed());
    player.IsGenerous = true;

    player.PlayUpTo(1001);
    for (int round = 1; round <= 7; ++round) {
        // The restart falls between the third and the fourth round, so the league has to survive
        // it.
        if (round == 4) player.ComeBackAfter(3 * Hour);
        player.WinNextLevel();
    }
    player.VisitEvent("ChampionsLeagueEventDisplay");
    player.ComeBackAfter(7 * Day);
    player.WinNextLevel();
    phone.CheckLogs();

    EXPECT_EQ(player.CurrentLevel(), 1001);
    // Seven rounds from the loop and one after the week away. They count as wins without raising
    // the level, which therefore stays at 1001.
    EXPECT_EQ(player.Met().count("wins a round"), 8u);
    EXPECT_EQ(player.Met().count("ChampionsLeagueResultDialog"), 1u);
    ExpectMet(player, {"ChampionsLeagueJoinDialog", "ChampionsLeagueTutorialDialog", "ChampionsLeagueInfoDialog"});
}
