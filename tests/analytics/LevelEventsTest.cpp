/*
 * Plays levels and compares the analytics events they send. One fixture plays a tiny fixed board
 * with pinned device and session values, so that whole JSON payloads can be compared as text,
 * order of fields included. The tests on the whole game go through dialogs, retries and restarts
 * instead, and check which events come out and in what order. Both read the events back through
 * SentEvents, which sends what is still queued and then reads the client's file.
 */
#include "analytics/FPSMeter.h"
#include "analytics/LevelStatistics.h"
#include "analytics/SentEvents.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "board/Level.h"
#include "board/TestLevel.h"
#include "board/boosters/BoosterService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "data/inventory/InventoryService.h"
#include "engine/platform/Device.h"
#include "game/WholeGame.h"
#include "items/ItemBase.h"
#include "level/extra_moves/EgoDialog.h"
#include "protocol/level/LevelData.pb.h"

using Strings = std::vector<std::string>;

/// A level whose payloads are the same in every run.
class LevelPayloads : public testing::Test {
protected:
    LevelPayloads() {
        // The facts are copied, changed and set as a whole, so only the model name differs from
        // what the test device reports.
        Device::Facts device = Device::Get();
        device.modelName = "Phone";
        Device::Set(device);
        AnalyticsCommonDataService& common = AnalyticsCommonDataService::Instance();
        common.AdvertisingId = "ad";
        common.DeviceId = "device";
        common.SessionId = "session";
        // The level is a member and so is built before this body runs. It has to start again for
        // its events to carry the values set above.
        level.Retry();
    }

    // Gives the level data the values that show up in the payloads as "level_version" and
    // "pm_goal". The targets are cleared first so that the list holds exactly 100 and 200.
    static void Adjust(Data::Level::LevelData& data) {
        data.set_version("v1");
        data.clear_planemachinetargets();
        for (const int target : {100, 200}) data.add_planemachinetargets(target);
    }
    /// The last event of that name, with the values that depend on the build or the machine blanked out.
    static std::string PayloadOf(std::string_view name) {
        // At least one event of that name must have been sent, because back() needs a list that
        // isn't empty.
        Json data = SentEvents(name).back().data;
        // Only values that are texts are replaced. A key that the payload lacks, such as "min_fps"
        // in a LevelStart, therefore isn't added to it.
        for (const char* const key : {"app_version", "gameplay_id", "os_version", "min_fps", "max_fps", "avg_fps"})
            if (data[key].IsText()) data.Set(key, "*");
        return data.Dump();
    }

    // The part that the start and the end have in common. It has no comma at either side, so each
    // expected text supplies its own.
    static constexpr const char* Inventory =
        R"("inventory":{"coin":2000,"hammer":3,"wreckingball":3,"dice":3,"rocket":3,"bomb":3,"plane":3,"lives":5,)"
        R"("inbox_lives":0,"unlimited_lives_sec":0,"unlimited_rocket_sec":0,"unlimited_bomb_sec":0,)"
        R"("unlimited_plane_sec":0,"double_cube_sec":0,"star":0})";

    // The first row of the text is y = 1 and the second is y = 0. The goal asks for 9 red cubes
    // and there are 25 moves, which the payloads repeat.
    TestLevel level{"rrgb/RRyg", {.moves = 25, .goals = {{GoalType::RedCubeGoal, 9}}, .adjust = Adjust}};
};

TEST_F(LevelPayloads, TheStartIsWrittenInFieldOrder) {
    EXPECT_EQ(PayloadOf("LevelStart"),
              R"({"aid":"ad","device_id":"device","app_version":"*","shared_id":null,"app_instance_id":"","af_id":"",)"
              R"("os":"Android SDK 0","level_mode":"Test","level_no":100,"level_order":0,"level_difficulty":"normal",)"
              R"("att":-1,"online":0,"cl_stage":0,"cl_id":0,"cl_segment":"",)"
              R"("game_session_id":"session","gameplay_id":"*","level_move_segment":"Medium",)" +
                  std::string(Inventory) +
                  R"(,"device_model":"Phone","os_version":"*","level_move":25,"directors_favor":-1,)"
                  R"("level_color_count":4,"level_goals":[{"type":"cube","amount":9,"count_of":0}],)"
                  R"("used_prelevels":{"rocket":0,"bomb":0,"plane":0},"duck_race_event_id":-1,"entry_fee":0,)"
                  R"("risk_moves":null,"risk_coins":null,"episode_id":1,"action_id":0,"tunnel_stages":null,)"
                  R"("cl_trophy_count":0,"tq_card_data":null,"level_move_segment_offset":0,"level_threshold":0})");
}

// The expected numbers follow from the taps. The lone b at (3, 1) is no move and counts as
// "cube_wrong_move". The red pair is the first move and leaves 9 - 2 = 7 of the goal. The rockets
// go off after one move, hence "moves_done" of "1", and clear the y and the g of their row. The
// hammer comes after both moves, so its "used_moves" is [2].
TEST_F(LevelPayloads, TheEndIsWrittenInSerializeOrder) {
    for (const auto [x, y] : {std::pair(3, 1), {0, 1}, {0, 0}}) {  // a single cube, the red pair, the two rockets
        level.Tap(x, y);
        level.RunUntilSettled();
    }
    LevelStatistics& statistics = LevelStatistics::Instance();
    // A booster placed before the level is counted without a move, so the bomb gets a count of 1
    // and an empty "used_moves". The unlimited hammer is counted under "hammer".
    statistics.PrelevelBoosterPopulated(InventoryType::Bomb);
    statistics.InGameBoosterUsed(InventoryType::UnlimitedHammer);
    // The payload holds whole seconds, so 12.5 is written as 12. The half second keeps a small
    // rounding difference from changing the result.
    statistics.StartTime = float(Time::Real()) - 12.5f;
    statistics.SendLevelEnd(LevelEndReason::FailNoPossibleMoves);

    const Json data = SentEvents("LevelEnd").back().data;
    const std::string none = R"({"count":0,"moves_done":""})", unused = R"({"count":0,"used_moves":[]})";
    EXPECT_EQ(
        PayloadOf("LevelEnd"),
        R"({"aid":"ad","device_id":"device","app_version":"*","shared_id":null,"app_instance_id":"","af_id":"",)"
        R"("os":"Android SDK 0","att":-1,"online":0,"level_no":100,"level_mode":"Test","level_order":0,)"
        R"("level_difficulty":"normal","cl_stage":0,"cl_id":0,"cl_segment":"",)"
        R"("game_session_id":"session","gameplay_id":"*","level_move_segment":"Medium",)"
        R"("ego_used":0,"ego_shown":0,"pm_goal":[100,200],"pm_reached":[],"pm_used":[],"pm_use_type":[],)"
        R"("ego_quit_warning":"none","pm_progress_at_level_end":)" +
            data["pm_progress_at_level_end"].Dump() +
            R"(,"level_version":"v1","level_environment":"Offline","score_gained":)" + data["score_gained"].Dump() +
            R"(,"special_items":{"r":0,"b":0,"m":0,"p":0,"rr":{"count":1,"moves_done":"1"})" +
            Format(R"(,"br":{0},"bb":{0},"mr":{0},"mb":{0},"mm":{0},"pr":{0},"pb":{0},"pm":{0},"pp":{0})", none) +
            R"(},"cube_items":{"y":1,"r":2,"b":0,"g":1,"p":0,"o":0},)"
            R"("booster_use":{"hammer":{"count":1,"used_moves":[2]})" +
            Format(R"(,"wreckingball":{0},"dice":{0},"rocket":{0},"bomb":{{"count":1,"used_moves":[]}},"plane":{0})",
                   unused) +
            R"(},"level_color_count":4,)"
            R"("level_goals":[{"type":"cube","starting_amount":9,"remaining_amount":7,"count_of":0}],)" +
            Inventory +
            R"(,"metrics":{"cube_wrong_move":1,"item_wrong_move":0,"shuffle":[],"swipe":0},)"
            R"("magnet_cube_explodes":{"m":0,"mr":0,"mb":0,"mm":0,"mp":0},"max_level":1,"where":"TryAgain",)"
            R"("level_status":"FailNoPossibleMoves","win_state":-1,"episode_id":1,"action_id":0,)"
            R"("min_fps":"*","max_fps":"*","avg_fps":"*","under_50_fps":0,"duration":12,"level_rewards":[],)"
            R"("duck_race_event_id":-1,"directors_favor":-1,"darovavodorur_cube_collected":-1,"entry_fee":0,)"
            R"("coins_collected":0})");
    // The expected text takes these two values from the event itself, so the comparison above
    // can't judge them. They are checked here to be more than zero.
    EXPECT_GT(data["pm_progress_at_level_end"].Integer(), 0);
    EXPECT_GT(data["score_gained"].Integer(), 0);
}

// In these summaries the third value after the name is the move. It is 27 for the first dice, and
// -2 for the second although MovesDone is unchanged, because OnEgoUsed came between them. The
// rocket was populated but not used by the time of the retry, so its move is absent and shown as
// "-".
TEST_F(LevelPayloads, ABoosterReportsItsMoveOrThatItWasNeverUsed) {
    LevelStatistics& statistics = LevelStatistics::Instance();
    LevelMoveService::Instance().MovesDone = 27;
    statistics.SendBoosterUse("dice", true);
    statistics.OnEgoUsed();
    statistics.SendBoosterUse("dice", true);
    statistics.PrelevelBoosterPopulated(InventoryType::Rocket);
    level.Retry();
    EXPECT_EQ(SentSummaries("BoosterUse"),
              (Strings{"BoosterUse 0 1 27 dice v1", "BoosterUse 0 1 -2 dice v1", "BoosterUse 0 1 - rocket v1"}));
    EXPECT_EQ(SentEvents("BoosterUse").at(0).data["level_info"].Dump(),
              R"({"level_moves":25,"level_color_count":4,"pm_goal":"[ 100, 200 ]"})");
}

TEST_F(LevelPayloads, TheFrameRateCountsSlowSeconds) {
    level.Step(61);
    for (int frame = 0; frame < 41; ++frame) level.Engine().StepUneven(0.05f);
    const FPSMeter& meter = *LevelStatistics::Instance().FPSMeter;
    EXPECT_NEAR(meter.MinimumFps(), 20, 0.1);
    EXPECT_NEAR(meter.MaximumFps(), 60, 0.1);
    EXPECT_EQ(meter.SpikeCount(), 2);
}

/// The events about levels and the inventory, each with only the values that the level file doesn't decide.
static Strings Story() {
    Strings story;
    for (const SentEvent& event : SentEvents()) {
        if (event.name == "LevelStart") story.push_back(Format("start {0}", event.data["level_no"].Integer()));
        if (event.name == "LevelEnd") story.push_back("end " + event.data["level_status"].Text());
        if (event.name == "BoosterUse") story.push_back("booster");
        // Cuts off the name and the space behind it, so "InventoryChanged 20 20 HammerUse hammer
        // -1" becomes "20 20 HammerUse hammer -1". Events with other names leave no trace in the
        // story.
        if (event.name == "InventoryChanged") story.push_back(event.summary.substr(event.name.size() + 1));
    }
    return story;
}

TEST_F(WholeGame, AWinIsReportedAlsoIfTheGameIsClosedWhileItIsCelebrated) {
    OpenLevel(20);
    Win();
    // One second is too short for the celebration to end, so the restart comes in the middle of
    // it. The event can still be found afterwards because the file outlives the restart.
    engine->StepSeconds(1);
    Restart();
    const SentEvent end = SentEvents("LevelEnd").back();
    EXPECT_EQ(end.data["level_status"].Text(), "Win");
    EXPECT_EQ(end.data["win_state"].Integer(), 1);
    EXPECT_EQ(end.data["level_rewards"].Items().size(), 2u);
}

TEST_F(WholeGame, TheStartNamesTheBoostersThatThePanelWillPlace) {
    for (const auto [level, rockets] : {std::pair{20, 1}, {14, 0}, {7, 0}}) {  // only level 20 shows the panel
        OpenHome(level);
        // Every level gets the unlimited rocket, so the expected count depends on the level alone
        // and not on the inventory.
        InventoryService::Instance().AddItemAmount(InventoryType::UnlimitedRocket, 3600);
        Tap("PlayButton/Button");
        // The test must stop if the level doesn't open, as back() below would then return the
        // start of the level before.
        ASSERT_TRUE(WaitForLevel());
        EXPECT_EQ(SentEvents("LevelStart").back().data["used_prelevels"].Dump(),
                  Format(R"({"rocket":{0},"bomb":0,"plane":0})", rockets))
            << level;
    }
}

// One visit with three attempts at level 20: the first is lost after buying more moves and using a
// hammer, the second is cut off by the restart, and the third is won. The story therefore has
// three starts, each followed by its own end before the next one.
TEST_F(WholeGame, AVisitIsReportedInOrderAcrossARestart) {
    OpenLevel(20);
    RunOutOfMoves();
    ASSERT_TRUE(WaitForDialog<EgoDialog>());
    Tap("BuyButton");
    engine->StepSeconds(3);
    BoosterService::Instance().SelectBooster(InventoryType::Hammer, false);
    engine->StepSeconds(1);
    // With the hammer selected, this tap uses it on the item of the first cell instead of making a
    // normal move.
    engine->Tap(Level::Instance().Grid->ExistingCells.front()->CurrentItem()->Object()->Position().XY());
    engine->StepSeconds(3);
    Lose();
    Tap("RetryButton");
    engine->StepSeconds(3);
    // The retried level is still being played here, so its end is reported as "FailKill", ahead of
    // the start that follows the restart.
    Restart();
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    engine->StepSeconds(3);
    // The coins are read just before the win, so the later difference is what the win paid. The
    // test thus needs no fixed amount.
    const int coins = InventoryService::Instance().Coins();
    WinAndLeave();

    EXPECT_EQ(Story(),
              (Strings{"start 20", "20 20 EGOPurchase coin -free-ego", "20 20 HammerUse hammer -1", "booster",
                       "end FailMove", "start 20", "end FailKill", "start 20", "20 20 LevelEnd star 1",
                       Format("20 20 LevelEnd coin {0}", InventoryService::Instance().Coins() - coins), "end Win"}));
    // Index 1 is the hammer's change, as index 0 is the purchase. The inventories before and after
    // must differ by the one hammer used.
    const Json use = SentEvents("InventoryChanged").at(1).data;
    EXPECT_EQ(use["previous_inventory"]["hammer"].Integer() - use["inventory"]["hammer"].Integer(), 1);
    // The ends are in the order of the attempts: 0 is FailMove, 1 is FailKill and 2 is Win. The
    // purchase counts for the first attempt only, and only the win has rewards.
    const std::vector<SentEvent> ends = SentEvents("LevelEnd");
    EXPECT_EQ(ends.at(0).data["ego_used"].Integer(), 1);
    EXPECT_EQ(ends.at(1).data["ego_used"].Integer(), 0);
    EXPECT_EQ(ends.at(0).data["level_rewards"].Dump(), "[]");
    EXPECT_EQ(ends.at(2).data["level_rewards"].Dump(),
              R"([{"reward_type":"star","reward_amount":1},{"reward_type":"coin","reward_amount":)" +
                  std::to_string(InventoryService::Instance().Coins() - coins) + "}]");
    // The first end was sent before the restart and the last one after it, so the device stays the
    // same while the session changes.
    EXPECT_EQ(ends.at(0).data["device_id"], ends.at(2).data["device_id"]);
    EXPECT_NE(ends.at(0).data["game_session_id"], ends.at(2).data["game_session_id"]);
    EXPECT_EQ(SentSummaries("UserFlow").at(0), "UserFlow 20 0 InitialState GamePlayScene StartGame");
    ExpectNoErrors();
}
