/*
 * Checks the rules of the party kinds on a running game: how stored rows merge with incoming ones,
 * which parties the list shows, what unreadable row data falls back to, and how the risk rounds of
 * a coin level behave. The tests open the home screen or a party level first, then either feed
 * hand-made rows to a table or service, or drive the screen by taps. The services are singletons,
 * so a change made by a test is seen by the screens too. Restarts and clock changes show what
 * outlasts the process and what depends on the time.
 */
#include "app/dialog/DialogService.h"
#include "data/inventory/InventoryService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "home/parties/list/PartyDialog.h"
#include "home/parties/list/PartyEntry.h"
#include "home/parties/list/PartyInfoBubble.h"
#include "level/dialogs/NoPossibleMovesDialog.h"
#include "level/parties/coin/CoinLevelDialogs.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/parties/coin/TopPanelControllerCoinParty.h"
#include "parties/PartyGame.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/puzzle/PuzzleService.h"
#include "parties/tables/PartyDaos.h"
#include "parties/tables/PartyEntities.h"
#include "protocol/level/LevelData.pb.h"

namespace {

class PartyRules : public PartyGame {
protected:
    // The row began a minute ago and ends in an hour, so it counts as running until the test moves
    // the clock by more than that.
    static std::shared_ptr<AbstractPartyEntity> Running(PartyType type, int id, int slot, std::string data = "") {
        return MakePartyRow(type, {id, int(Now() - 60), int(Now() + 3600), slot, 0, std::move(data)});
    }
    static std::vector<int> PuzzleLevels() {
        std::vector<int> levels;
        for (const auto& party : PuzzleService::Instance().Parties()) levels.push_back(party->LevelNo);
        return levels;
    }
};

}  // namespace

// Progress is not simply overwritten. A puzzle at 5 stays at 5 when 3 comes in, a stored -1
// survives any number here, and an incoming -1 replaces 4. Coin takes only a higher number: 4
// against 5 gives 5. Reflex gives up its 1 for an incoming 0 while Sync is 0, but keeps it once
// Sync is 1. Wherever the incoming value replaces a synced one, Sync drops back to 0.
TEST_F(PartyRules, EachKindMergesTheServersProgressInItsOwnWay) {
    using enum PartyType;
    OpenHome(PlayerLevel);
    // Indexed by the type's number minus one, so the order must follow the enumerators, with
    // Puzzle as 1.
    IPartyTable* const tables[] = {&PuzzlePartyDao::Instance(), &CoinPartyDao::Instance(), &ReflexPartyDao::Instance(),
                                   &LabyrinthPartyDao::Instance()};
    struct Case {
        PartyType type;
        int stored, storedSync, incoming, merged, mergedSync;
    };
    const Case cases[] = {
        {Puzzle, 5, 1, 3, 5, 1}, {Puzzle, -1, 0, 7, -1, 0},  {Puzzle, 4, 1, -1, -1, 0},    {Coin, 4, 1, 2, 4, 1},
        {Coin, 4, 1, 4, 4, 1},   {Coin, 4, 1, 5, 5, 0},      {Reflex, 1, 0, 0, 0, 0},      {Reflex, 1, 1, 0, 1, 1},
        {Reflex, 0, 1, 1, 1, 0}, {Labyrinth, 1, 0, 2, 2, 0}, {Labyrinth, -1, 1, 2, -1, 1},
    };
    int id = 0;
    for (const Case& test : cases) {
        // The trace also steps the id. Each case thus gets a row of its own, and a failure names
        // the case, counted from 1.
        SCOPED_TRACE(++id);
        IPartyTable& table = *tables[int(test.type) - 1];
        const auto stored = MakePartyRow(test.type, {.id = id, .progress = test.stored, .seen = IndicatorState::Seen});
        stored->Sync = test.storedSync;
        table.UpdateEntities({stored});
        // The incoming row says nothing of the seen state, so the Seen checked below can only come
        // from the stored row.
        table.UpdateEntities({MakePartyRow(test.type, {.id = id, .progress = test.incoming})});
        EXPECT_EQ(table.FindRow(id)->Progress(), test.merged);
        EXPECT_EQ(table.FindRow(id)->Sync, test.mergedSync);
        EXPECT_EQ(table.FindRow(id)->SeenState, IndicatorState::Seen);
    }
}

// Ids and finish times rise together, and the counted try is what makes each row wait for sending.
// Of the twelve rows ten are handed out, starting with id 12.
TEST_F(PartyRules, TheNewestPartiesAreSentFirst) {
    OpenHome(PlayerLevel);
    CoinPartyDao& table = CoinPartyDao::Instance();
    for (int id = 1; id <= 12; ++id) {
        table.UpdateEntities({MakePartyRow(PartyType::Coin, {.id = id, .finish = 1000 * id})});
        table.IncreaseTryCount(id);
    }
    const PartyRows waiting = table.GetNotSyncedEntries();
    EXPECT_EQ(waiting.size(), 10u);
    EXPECT_EQ(waiting.front()->Id, 12);
}

// Slots 9 and 126 both lead to level 153 at first. Once the second party has been played,
// preparing the list again leaves it on 153 and moves the unplayed first one to 142. The same pair
// must come back after a restart, so the played level has to be stored.
TEST_F(PartyRules, ASlotKeepsTheLevelThatItWasPlayedOn) {
    OpenHome(PlayerLevel);
    PuzzleService& puzzles = PuzzleService::Instance();
    puzzles.UpdatePartyList({Running(PartyType::Puzzle, 1, 2)});
    puzzles.UpdatePartyList({Running(PartyType::Puzzle, 2, 9), Running(PartyType::Puzzle, 3, 126)});
    ASSERT_EQ(PuzzleLevels(), (std::vector{153, 153}));  // slot 126 lies beyond the levels

    ASSERT_TRUE(puzzles.PlayPuzzleParty(std::static_pointer_cast<PuzzleParty>(puzzles.Parties()[1])));
    puzzles.PreparePartyList();
    EXPECT_EQ(PuzzleLevels(), (std::vector{142, 153}));
    Restart();
    EXPECT_EQ(PuzzleLevels(), (std::vector{142, 153}));
}

// The cost list is read as a whole: in the last case the bad second entry also discards the good
// 70 before it, and the cost is 0.
TEST_F(PartyRules, UnreadableEntryCostsMakeTheTriesFree) {
    OpenHome(PlayerLevel);
    const std::pair<const char*, int> cases[] = {
        {R"({"try_cost":[70,-1]})", 70}, {"", 0}, {"{", 0}, {R"({"try_cost":[]})", 0}, {R"({"try_cost":[70,"x"]})", 0}};
    for (const auto& [data, cost] : cases) {
        CoinPartyService::Instance().UpdatePartyList({Running(PartyType::Coin, 1, 1, data)});
        EXPECT_EQ(static_cast<CoinParty&>(*CoinPartyService::Instance().Parties().at(0)).GetCurrentEntryCost(), cost)
            << data;
    }
}

// GetStep counts from 0, so step 2 is the third reward, 30. An empty list falls back to 100 just
// like broken text does.
TEST_F(PartyRules, UnreadableStepRewardsAre100AStep) {
    OpenHome(PlayerLevel);
    const std::pair<const char*, int> cases[] = {
        {R"({"step_rewards":[10,20,30]})", 30}, {"", 100}, {"{", 100}, {R"({"step_rewards":[]})", 100}};
    LabyrinthPartyService& labyrinths = LabyrinthPartyService::Instance();
    for (const auto& [data, lastReward] : cases) {
        labyrinths.UpdatePartyList({Running(PartyType::Labyrinth, 1, 1, data)});
        EXPECT_EQ(static_cast<LabyrinthParty&>(*labyrinths.Parties().at(0)).GetStep(2).RewardAmount, lastReward)
            << data;
    }
}

// The test supplies no rows and taps no button. The dialog has to open by itself at player levels
// 15 and 40, with a single entry of the matching type.
TEST_F(PartyRules, TheFirstReflexPartyAndLabyrinthAreListedWithoutNetwork) {
    for (const auto& [playerLevel, type] : {std::pair{15, PartyType::Reflex}, {40, PartyType::Labyrinth}}) {
        OpenHome(playerLevel);
        const PartyDialog* const dialog = WaitForDialog<PartyDialog>();
        ASSERT_TRUE(dialog);
        engine->StepSeconds(1);
        ASSERT_EQ(dialog->Entries().size(), 1u);
        EXPECT_EQ(dialog->Entries()[0]->Party->Type, type);
    }
}

// The dialog that opens at level 23 uses up the one trigger, hence the false at the end. The row
// of party 5 arrives afterwards and must not add a second entry to the list to show.
TEST_F(PartyRules, TheFirstPartyOpensOnceAndHidesTheServers) {
    OpenHome(23);
    ASSERT_TRUE(WaitForDialog<PartyDialog>());
    PuzzleService& puzzles = PuzzleService::Instance();
    puzzles.UpdatePartyList({Running(PartyType::Puzzle, 5, 2)});
    puzzles.PrepareDialogLists();
    ASSERT_EQ(puzzles.PartyListToShow.size(), 1u);
    EXPECT_EQ(puzzles.PartyListToShow[0]->LevelNo, 138);
    EXPECT_FALSE(puzzles.TryTriggerPartyDialog());
}

// The first party is made while the clock is a day ahead, so after the clock goes back it starts
// in the future. Until then the server's party 5 has to stay visible. When the day has really
// passed, the first party is running and hides party 6.
TEST_F(PartyRules, AFirstPartyMadeByAClockThatWasAheadHidesNothingBeforeItStarts) {
    constexpr int64_t Day = 24 * 3600;
    OpenHome(22);
    PuzzleService& puzzles = PuzzleService::Instance();
    // PrepareDialogLists is called after PreparePartyList, so that the shown list is built from
    // parties checked against the present clock.
    const auto shownIds = [&] {
        puzzles.PreparePartyList();
        puzzles.PrepareDialogLists();
        std::vector<int> ids;
        for (const auto& party : puzzles.PartyListToShow) ids.push_back(party->Id);
        return ids;
    };
    PassTime(Day);
    // The game was opened at level 22 and reaches 23 only now, so the first party is made under
    // the shifted clock and not when the home screen opened.
    InventoryService::Instance().SetCurrentLevel(23);
    ASSERT_TRUE(puzzles.TryTriggerPartyDialog());
    PassTime(-Day);
    puzzles.UpdatePartyList({Running(PartyType::Puzzle, 5, 2)});
    EXPECT_EQ(shownIds(), std::vector{5});
    PassTime(Day);
    // Party 5 ran for only an hour and is over by now, so a fresh running row is needed to show
    // that it gets hidden.
    puzzles.UpdatePartyList({Running(PartyType::Puzzle, 6, 3)});
    EXPECT_EQ(shownIds(), std::vector{BasePlayablePartyService::DialogTriggerPartyId});
}

TEST_F(PartyRules, RowsFollowTheClockWhileTheListIsOpen) {
    OpenHome(PlayerLevel);
    // Read once, so that both rows and the later jump are counted from the same second.
    const int now = int(Now());
    PuzzleService::Instance().UpdatePartyList({MakePartyRow(PartyType::Puzzle, {1, now - 60, now + 100, 1}),
                                               MakePartyRow(PartyType::Puzzle, {2, now + 100, now + 900, 2})});
    Tap("PartyButton");
    PartyDialog* const dialog = WaitForDialog<PartyDialog>();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->Entries().size(), 3u);  // running, header, upcoming
    Tap("Body/InfoButton");
    const PartyInfoBubble& bubble = dialog->GetInfoBubble(PartyType::Puzzle);
    EXPECT_TRUE(bubble.Object()->IsActive());
    // One second past the moment at which row 1 ends and row 2 starts. Both change in the same
    // refresh, and the header goes too, as nothing upcoming is left.
    SetNow(now + 101);
    engine->StepSeconds(1);
    EXPECT_FALSE(bubble.Object()->IsActive());  // its row has gone
    ASSERT_EQ(dialog->Entries().size(), 1u);
    EXPECT_EQ(dialog->Entries()[0]->Party->Id, 2);
    EXPECT_EQ(dialog->Entries()[0]->State(), PartyEntryState::Active);
}

// A coin entry such as "20-2" adds 20 to the target for two rounds. The targets are therefore 10,
// 10+20=30, 30+20=50, 50+30=80 and 80+30=110, with the last entry repeating when the list runs
// out. The moves go 5, 4, 3 and then stay at 3.
TEST_F(PartyRules, RiskRoundsFollowTheLevelsSchedule) {
    OpenPartyLevel(PartyType::Coin, 101);
    Data::Level::LevelData level;
    for (const int moves : {5, 4, 3}) level.add_riskmoves(moves);
    for (const char* const coins : {"10", "20-2", "30-1"}) level.add_riskcoins(coins);
    // A service of its own, so the hand-made schedule is used and not the one of the open level.
    LevelCoinPartyService party;
    party.Initialize(level);
    for (const auto& [moves, target] : {std::pair{5, 10}, {4, 30}, {3, 50}, {3, 80}, {3, 110}}) {
        EXPECT_TRUE(party.IsRiskConditionMet());
        EXPECT_EQ(party.RiskMoves(), moves);
        party.IncreaseRiskCounters();
        // Stops one coin short of the target, counted from the coins held when the round began.
        // IncreaseCoin supplies the last one, and the check at the top of the next pass sees the
        // condition met.
        party.CurrentCoins += target - 1;
        EXPECT_FALSE(party.IsRiskConditionMet()) << target;
        party.IncreaseCoin();
    }
}

// With one try made, the next cost is the one at index 1. In [0,-1] that is -1, so no try is left
// and this is the last. In [0,250,-1] the next try costs coins, and in [0,0,-1] it is free but the
// tries end later; both speak of this try. With [0] neither holds, and the question is only about
// leaving.
TEST_F(PartyRules, TheQuestionBeforeLeavingACoinPartyNamesTheTryIfTriesRunOutOrCostCoins) {
    OpenPartyLevel(PartyType::Coin, 101);
    engine->StepSeconds(2);  // the panels slide in
    const std::pair<const char*, const char*> cases[] = {
        {"[0,-1]", "your last try"}, {"[0,250,-1]", "this try"}, {"[0,0,-1]", "this try"}, {"[0]", "Leave the party"}};
    for (const auto& [costs, words] : cases) {
        CoinPartyEntity row;
        row.TryCount = 1;
        row.Data = std::string(R"({"try_cost":)") + costs + "}";
        // Swaps the party under the open level, so that one level serves all the cases.
        CoinPartyService::Instance().CurrentCoinParty = std::make_shared<CoinParty>(row, 101);
        engine->PressBack();
        ASSERT_TRUE(WaitForDialog<CoinPartyQuitDialog>());
        const Text& question = *TopDialog()->Object()->Find("Body/Question")->GetComponent<Text>();
        EXPECT_NE(question.GetText().find(words), std::string::npos) << costs;
        // Closes the dialog, so that the next press of back opens a new one for the new costs.
        Tap("BackButton");
    }
}

TEST_F(PartyRules, ACoinLevelRestartedWithoutPossibleMovesDropsItsRiskBar) {
    OpenPartyLevel(PartyType::Coin, 101);
    engine->StepSeconds(2);  // the panels slide in
    const CoinPartyCoinDisplay& display = TopPanelControllerCoinParty::Current().Display();
    // Gathers what a risk round changes on the panel: the bar's visibility, the place and size of
    // the coin, and the text of the amount.
    const auto describe = [&] {
        const Vec3 coin = display.GoalPosition();
        return std::tuple(display.RiskPanel->Object()->IsActive(), coin.x, coin.y, display.BaseCoin->LocalScale().x,
                          display.GetCurrentAmountText());
    };
    const auto atStart = describe();
    LevelCoinPartyService::Instance().CurrentCoins = 40;
    RunOutOfMoves();
    Tap("RiskButton");
    engine->StepSeconds(3);
    // Without this check the comparison at the end would also pass if the risk round had changed
    // nothing.
    ASSERT_NE(describe(), atStart);

    OpenDialog<NoPossibleMovesDialog>();
    Tap("RestartButton");
    engine->StepSeconds(1);
    EXPECT_EQ(describe(), atStart);
}

TEST_F(PartyRules, AReachedTargetFillsTheWholeRiskBar) {
    OpenPartyLevel(PartyType::Coin, 101);
    engine->StepSeconds(2);  // the panels slide in
    LevelCoinPartyService::Instance().CurrentCoins = 40;
    RunOutOfMoves();
    Tap("RiskButton");
    engine->StepSeconds(3);
    RiskPanel& panel = *TopPanelControllerCoinParty::Current().Display().RiskPanel;
    panel.PlayCollectAnimation(20, 20);
    engine->StepSeconds(1);
    // The centre of the fill is compared with that of the panel: a fill that stops short of one
    // end would have its centre off to the side.
    EXPECT_NEAR(panel.ProgressSprite->Bounds().Center().x, panel.Object()->Position().x, 0.01f);  // from end to end
}
