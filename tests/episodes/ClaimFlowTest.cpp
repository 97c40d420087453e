/*
 * Buys star tasks on the map and in the dialog, and checks that stars, coins, episode and done
 * tasks stay consistent through kills, restarts, early exits and progress stored from outside.
 * Tests typically open an episode at a chosen step, tap their way through a claim or a film, and
 * let WaitForRest fail if a lock is still held. Stored state is compared through Save, while the
 * screen is checked through dialogs, pages and the shown episode.
 */
#include "analytics/SentEvents.h"
#include "app/ReadLog.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "data/database/DatabaseService.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "device/SalesData.h"
#include "device/ShopService.h"
#include "engine/animation/Animator.h"
#include "episodes/EpisodeGame.h"
#include "episodes/HomeAccess.h"
#include "episodes/dialogs/NotEnoughStarDialog.h"
#include "episodes/dialogs/TaskDialog.h"
#include "episodes/dialogs/TaskRewardClaimDialog.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/MainSceneCurtain.h"
#include "home/MainSceneUI.h"
#include "home/pages/MoviesPage.h"
#include "home/pages/Pages.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/StarPanel.h"
#include "home/prompts/ForcedUpdateUtils.h"
#include "home/prompts/GameQuitDialog.h"
#include "home/prompts/PreReviewDialog.h"
#include "home/prompts/ReviewPopupFlowTask.h"
#include "home/rewards/claim/ClaimStage.h"
#include "home/shop/PurchaseCompletedDialog.h"
#include "level/dialogs/FreeLivesDialogs.h"

namespace {

// The stored values that a claim can change. The defaulted comparison covers the four fields, so a
// single differing one makes two saves unequal.
struct Save {
    int episodeId, stars, coins;
    int64_t mask;
    bool operator==(const Save&) const = default;

    static Save Read() {
        const InventoryService& stored = InventoryService::Instance();
        return {stored.CurrentEpisodeId(), stored.TaskStarCount(), stored.Coins(), stored.CurrentEpisodeActions()};
    }
};

class TaskClaims : public EpisodeGame {
protected:
    // Reads the action ids from the entries of the top dialog, in the order in which the
    // components are found. A dialog must be open, because the result of TopDialog is used without
    // a check.
    static std::vector<int> ListedTasks() {
        std::vector<int> ids;
        for (const TaskEntry* const entry : TopDialog()->Object()->GetComponentsBelow<TaskEntry>())
            ids.push_back(entry->GetTask().ActionId);
        return ids;
    }
};

}  // namespace

TEST_F(TaskClaims, AKillBetweenAnyTwoWritesLeavesTheStarsOrTheTaskWithItsChest) {
    OpenEpisode(1, 4, 3);
    const Save before = Save::Read();
    int writes = 0;
    // Round n lets n writes to the inventory through and aborts the one after, until a claim gets
    // by. The counter also rises after the successful round: a claim that needs 4 writes fails in
    // rounds 0 to 3, succeeds in round 4 and leaves the counter at 5.
    for (bool isStored = false; !isStored; ++writes) {
        ASSERT_LT(writes, 20);
        // This runs at the start of a round, so it judges what the previous aborted claim left
        // behind after the restart. Nothing may have changed, however many writes had gone
        // through.
        ASSERT_EQ(Save::Read(), before) << "after " << writes << " writes";
        DatabaseService& database = *ScopeManager::UserDataScope()->GetService<DatabaseService>();
        // Temporary tables and triggers last as long as their database connection. A round needs a
        // fresh one, or creating the same names again would fail.
        database.ExecuteUpdate(Format("CREATE TEMP TABLE budget AS SELECT {0} AS writes", writes));
        // The trigger looks at the budget before lowering it, so a budget of 0 aborts the very
        // first write. In SQLite, ABORT undoes the failing statement only; whether earlier writes
        // are kept depends on their transaction, and that is what the test is about.
        for (const std::string kind : {"INSERT", "UPDATE"})
            database.ExecuteUpdate("CREATE TEMP TRIGGER kill_" + kind + " BEFORE " + kind +
                                   " ON inventory BEGIN "
                                   "SELECT RAISE(ABORT, 'killed') FROM budget WHERE writes = 0; "
                                   "UPDATE budget SET writes = writes - 1; END");
        try {
            isStored = StarTaskService::Instance().ClaimTask(5, "map");
        } catch (const DatabaseError&) {
        }
        // The restart also follows the successful round, so the final state is read after a reload
        // too.
        Restart();
    }
    EXPECT_GT(writes, 4) << "the stars, the task, the episode and the chest are separate writes";
    const Save after = Save::Read();
    // The expected value borrows its coins from the result, which leaves them out of this
    // comparison; the next line checks that they grew. Stars go from 3 to 1, so task 5 costs 2.
    EXPECT_EQ(after, (Save{2, 1, after.coins, 0}));
    EXPECT_GT(after.coins, before.coins);
}

TEST_F(TaskClaims, AKillDuringTheShowLosesNothingAndStartsInTheNextEpisode) {
    for (const float seconds : {0.0f, 2.0f, 6.0f}) {  // the stars fly, the item appears, the chest waits
        OpenEpisode(1, 4, 3);
        BuyOnMap(5);
        // Taken before the chosen seconds of the show pass, so equality after the restart means
        // that the show itself adds nothing to what is stored.
        const Save paid = Save::Read();
        engine->StepSeconds(seconds);
        Restart();
        EXPECT_EQ(Save::Read(), paid);
        EXPECT_EQ(ShownEpisode().EpisodeNo, 2);
        WaitForRest();
    }
}

TEST_F(TaskClaims, TheNextTaskCanBeBoughtWhileTheLastOneIsStillPlaying) {
    OpenEpisode(7, 1, 25);  // task 3 ends the set
    BuyOnMap(2);
    EXPECT_EQ(Home::GetStarPanel().StarAmountText->GetText(), "25") << "it counts down as the stars fly";
    BuyOnMap(3);
    // Both purchases are counted at the same time, which proves that the second did not wait for
    // the first to finish.
    EXPECT_EQ(StarTaskButtonService::Instance().StarSequenceCounter.Count(), 2);
    FinishClaim(StarTaskDataService::GetTask(7, 3));
    // From 25 down to 4: tasks 2 and 3 cost 21 stars together.
    EXPECT_EQ(Home::GetStarPanel().StarAmountText->GetText(), "4");
    EXPECT_EQ(SentEvents("TaskComplete").size(), 2u);
    ExpectNoErrors();
}

TEST_F(TaskClaims, TheFirstSetLeadsOnWithoutAGiftWhenNoTutorialDoes) {
    OpenEpisode(1, 1, 2);
    BuyOnMap(2);
    FinishClaim(StarTaskDataService::GetTask(1, 2));
    BuyOnMap(3);  // its button is in the second set
    WaitForRest();
    // The task done at the start and the two bought here make up the three lowest bits.
    EXPECT_EQ(Save::Read().mask, 0b111);
}

TEST_F(TaskClaims, ADialogThatIsDueWaitsForTheGift) {
    for (const auto [episode, doneCount, task] : {std::tuple{7, 2, 3}, {1, 4, 5}}) {  // a gift box, a chest
        SCOPED_TRACE(episode);
        OpenEpisode(episode, doneCount, 25);
        BuyOnMap(task);
        // Registered while the claim is still running, so the review dialog is due before the gift
        // has been opened and has to wait its turn.
        std::make_shared<ReviewPopupFlowTask>()->Register();
        ASSERT_TRUE(WaitForDialog<TaskRewardClaimDialog>());
        EXPECT_FALSE(DialogService::Instance().PreviousDialog());
        FinishClaim(StarTaskDataService::GetTask(episode, task));
        EXPECT_TRUE(WaitForDialog<PreReviewDialog>());
    }
}

TEST_F(TaskClaims, AGiftLandsWithTheKnockOfItsSound) {
    for (const bool isOnMap : {true, false}) {
        SCOPED_TRACE(isOnMap);
        OpenEpisode(7, 2, 25);
        double started = 0;
        // Notes the game time of the rise sound, from which the landing is measured. The callback
        // writes to `started`, which is declared first and so outlives the subscription object.
        const auto listening = AudioService::Instance().OnPlayed.Subscribe([&](AudioTag tag, const AudioClip&) {
            if (tag == AudioTag::Selectable_Card_Reward_Reveal_Rise) started = Time::Game();
        });
        isOnMap ? BuyOnMap(3) : BuyInDialog();
        const auto* const gift = WaitForDialog<TaskRewardClaimDialog>();
        ASSERT_TRUE(gift);
        // The gift comes to rest 5% of the screen height below the centre: at a height of 10 that
        // is y = -0.5.
        const Vec2 rest(0, -0.05f * CameraService::Instance().ScreenHeight);
        ASSERT_TRUE(engine->StepUntil(
            [&] { return (gift->Stage->RewardContainer->Position().XY() - rest).Length() < 0.001f; }));
        // At 60 frames a second, 0.417 seconds are 25 frames, and the tolerance is about two
        // frames either way.
        EXPECT_NEAR(Time::Game() - started, 0.417, 0.035);
    }
}

TEST_F(TaskClaims, ATapBesideTheButtonBuysNothingAndBringsThePanelsBack) {
    OpenEpisode(2, 0, 5);
    TapTask(1);
    engine->StepSeconds(1);
    engine->Tap({4, 7});
    WaitForRest();
    EXPECT_EQ(Save::Read().stars, 5);
    Tap("MoviesButton");
}

TEST_F(TaskClaims, ADialogThatOpensByItselfBringsThePageBarBack) {
    OpenEpisode(2, 0, 5);
    TapTask(1);
    engine->StepSeconds(1);
    OpenDialog<FreeLivesJoinTeamDialog>();
    Tap("ActionButton");  // leads to the team page
    Tap("EpisodesButton");
    WaitForRest();
}

TEST_F(TaskClaims, WhileATitleIsOpenNoDragTurnsThePages) {
    for (const int episode : {1, 2}) {  // the first tasks of the game leave the page bar in its place
        SCOPED_TRACE(episode);
        OpenEpisode(episode, 0, 5);
        TapTask(1);
        engine->StepSeconds(1);
        // The target position gives the height at which the bar belongs, even if the panel is
        // elsewhere at the moment.
        const float y = Home::GetPanels().BottomPanel->GetTargetPosition().y;
        for (const float x : {2, 1, 0, -1, -2}) {
            // One touch sample per frame, from x = 2 to x = -2. Only the first begins the touch;
            // the others move it, which makes a drag of four units to the left.
            engine->Touch({x, y}, x == 2 ? TouchPhase::Began : TouchPhase::Moved);
            engine->Step();
        }
        engine->Touch({-2, y}, TouchPhase::Ended);
        engine->StepSeconds(1);
        EXPECT_TRUE(MainSceneUI::Instance().Pages->IsEpisodePageActive());
    }
}

TEST_F(TaskClaims, TheDialogTicksOffATaskBoughtOnTheMapOnce) {
    OpenEpisode(2, 0, 2);
    BuyOnMap(1);
    WaitForRest();
    Tap("StarPanel/TaskButton");
    // Task 1 is already paid for, yet the dialog lists it this once beside the next task. When the
    // dialog comes back below, only task 2 is left.
    EXPECT_EQ(ListedTasks(), (std::vector{1, 2}));

    Tap("BuyButton");  // of task 2, which costs too much
    ASSERT_TRUE(Shown<NotEnoughStarDialog>());
    Tap("CloseButton");
    ASSERT_TRUE(Shown<TaskDialog>());
    EXPECT_EQ(Shown<TaskDialog>()->OpenedFrom, "dialog");
    EXPECT_EQ(ListedTasks(), std::vector{2});

    Tap("BuyButton");
    Tap("ContinueButton");
    EXPECT_TRUE(WaitForLevel());
    ExpectNoErrors();
}

TEST_F(TaskClaims, TheDialogOfANewFilmListsItsOwnTasks) {
    OpenEpisode(1, 4, 4);
    BuyOnMap(5);
    FinishClaim(StarTaskDataService::GetTask(1, 5));
    Tap("StarPanel/TaskButton");
    EXPECT_EQ(ListedTasks(), std::vector{1});
}

TEST_F(TaskClaims, ARevealThatIsCutShortStillFreesTheInput) {
    OpenEpisode(2);
    int ends = 0;
    EpisodeService::TriggerAction(2, 1, [&] { ++ends; });
    engine->StepSeconds(0.2f);
    // The reveal is still running after 0.2 seconds. Hiding the episode has to report its end
    // right away, as the count is checked without another step.
    ShownEpisode().Show(false);
    EXPECT_EQ(ends, 1);
    ShownEpisode().Show(true);
    // A caller that waits for the callback would hang if an unknown task or episode stayed silent,
    // so both calls must report an end: the count goes from 1 to 3.
    EpisodeService::TriggerAction(2, 99, [&] { ++ends; });  // no such task
    EpisodeService::TriggerAction(9, 1, [&] { ++ends; });   // not loaded
    engine->StepSeconds(2);
    EXPECT_EQ(ends, 3);
    WaitForRest();
}

TEST_F(TaskClaims, TasksChangedByTheServerAreShownAtOnceOrAfterTheRunningClaim) {
    OpenEpisode(2, 1, 9);
    // Changes only what is stored. The game takes it over when the task service is initialized
    // again, which is how these tests stand in for the server.
    StoreEpisodeProgress(3, 2, 9);
    StarTaskService::Instance().Initialize();
    EXPECT_EQ(ShownEpisode().EpisodeNo, 3);

    BuyOnMap(3);
    engine->StepSeconds(1);
    // This time a claim is running, so the reload must neither break it nor lose it: task 4 has to
    // be tappable afterwards.
    StarTaskService::Instance().Initialize();
    WaitForRest();
    TapTask(4);
    ExpectNoErrors();
}

TEST_F(TaskClaims, TasksChangedByTheServerDuringAFilmAreShownAfterIt) {
    OpenEpisode(3, 3);
    Tap("MoviesButton");
    engine->StepSeconds(1);
    Home::GetMoviesPage().Object()->Find("Content/List")->SetLocalY(90);  // the first film's row
    Tap("Movie1/Unlocked/View/WatchButton");
    engine->StepSeconds(12);  // the film has ended, but not been closed
    StoreEpisodeProgress(2, 2, 9);
    // The new progress arrives while the film still occupies the screen; episode 2 is expected
    // only after the film is closed.
    StarTaskService::Instance().Initialize();
    Tap("CloseMovieButton");
    WaitForRest();
    EXPECT_EQ(ShownEpisode().EpisodeNo, 2);
    EXPECT_TRUE(ShownEpisode().Object()->IsActiveInHierarchy());
    ExpectNoErrors();
}

TEST_F(TaskClaims, NoMessageLeavesThePlayerStuckInAFilm) {
    OpenEpisode(2, 10);
    Tap("MoviesButton");
    engine->StepSeconds(1);
    Home::GetMoviesPage().Object()->Find("Content/List")->SetLocalY(90);  // the first film's row
    Tap("Movie1/Unlocked/View/WatchButton");
    engine->StepSeconds(3);
    ShopService::Instance().AnnounceOldPurchase(SalesData::GetClaimList(SalesData::CoinPackages[0].ProductId));
    engine->StepSeconds(12);  // the film has ended, but not been closed
    // The announced purchase is held back even after the film has ended. Its dialog comes once the
    // film is closed.
    EXPECT_FALSE(TopDialog());
    Tap("CloseMovieButton");
    ASSERT_TRUE(WaitForDialog<PurchaseCompletedDialog>());
    Tap("ContinueButton");
    WaitForRest();

    Tap("MoviesButton");
    engine->StepSeconds(1);
    Tap("Movie1/Unlocked/View/WatchButton");
    engine->StepSeconds(3);
    ForcedUpdateUtils::UpdateForcedUpdateVersion("99.0.0");
    // Tapped without closing the film first: unlike the purchase, a forced update has to appear
    // during it.
    Tap("UpdateButton");
}

TEST_F(TaskClaims, TheHomeMusicWaitsForTheEndOfTheCelebration) {
    OpenEpisode(1, 4, 2);
    BuyOnMap(5);
    CollectGift();
    WaitForProjector();
    engine->StepSeconds(30);  // well into the repeated bars
    EXPECT_FALSE(AudioService::Instance().PlayingSong());
    TapBackdrop();
    WaitForCurtain();
    EXPECT_TRUE(engine->StepUntil([] { return AudioService::Instance().PlayingSong() != nullptr; }, 15));
}

TEST_F(TaskClaims, TheBackKeyOpensNothingBehindTheCurtain) {
    OpenEpisode(1, 5);
    Home::Start(EpisodeService::PlayEpisodeChangeTask(1));
    // The steps add up, so the back key is pressed at 0.2 and at 5.2 seconds.
    for (const float seconds : {0.2f, 5.0f}) {  // while it closes, and in front of the next title
        engine->StepSeconds(seconds);
        engine->PressBack();
        EXPECT_FALSE(TopDialog());
    }
    Tap("CurtainTouch");
    engine->StepSeconds(3);
    engine->PressBack();
    EXPECT_TRUE(Shown<GameQuitDialog>());
}

TEST_F(TaskClaims, AFilmCanBeClosedBeforeOrAfterItsEnd) {
    OpenEpisode(2, 10);
    Tap("MoviesButton");
    engine->StepSeconds(1);
    Home::GetMoviesPage().Object()->Find("Content/List")->SetLocalY(90);  // the first film's row
    const SceneObject* const drape = MainSceneUI::Instance().MainSceneCurtain->Object()->Find("Curtain/Left");
    // The same film is closed three times in a row, so whatever one round leaves behind would show
    // in the next.
    for (const float seconds : {1.0f, 2.5f, 8.0f}) {  // the curtain still opens at the first
        Tap("Movie1/Unlocked/View/WatchButton");
        EXPECT_LT(drape->LocalScale().x, 0.4f) << "the curtain is shut at once";
        engine->StepSeconds(seconds);
        ASSERT_TRUE(Home::GetMoviesPage().CurrentBaseEpisode);
        engine->PressBack();
        Tap("GameQuitDialog/Body/CloseButton");  // usable although the film locks the interface
        EXPECT_FALSE(ShownEpisode().Object()->IsActiveInHierarchy());
        Tap("CloseMovieButton");
        WaitForRest();
        EXPECT_FALSE(Home::GetMoviesPage().CurrentBaseEpisode);
        EXPECT_TRUE(ShownEpisode().Object()->IsActiveInHierarchy());
        // Index 8 holds the item of action 9. Its state shows that the episode resumes where it
        // was, not from its start.
        EXPECT_TRUE(ShownEpisode().SetItems[8]->Animator->Current().Is("Fight")) << "the sets go on as they were";
    }

    // The film is tapped right after the page change, with no wait in between, so that the tap
    // falls into the slide.
    Tap("LeaderboardButton");
    Tap("Movie1/Unlocked/View/WatchButton");
    engine->StepSeconds(2);
    EXPECT_FALSE(Home::GetMoviesPage().CurrentBaseEpisode) << "no film starts on a page that slides away";
    ExpectNoErrors();
}
