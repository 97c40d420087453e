/*
 * Pictures how stars are spent on tasks, on the map and in the dialog, and what follows the last
 * task of a set or an episode: the gift, the next set, the film and the curtain. Each test opens
 * an episode with a number of finished tasks, so the next one to buy has the number after it.
 * Fixed steps pick a moment within an animation, and the WaitFor calls bridge stretches of unknown
 * length.
 */
#include "app/resources/CreateFromTemplate.h"
#include "app/scopes/ServiceScope.h"
#include "episodes/HomeAccess.h"
#include "episodes/dialogs/NotEnoughStarDialog.h"
#include "episodes/dialogs/TaskDialog.h"
#include "episodes/dialogs/TaskRewardClaimDialog.h"
#include "episodes/task_ui/NextSetAction.h"
#include "tour/Tour.h"

TEST_F(Tour, Tasks_BuyOnMap) {
    OpenEpisode(2, 5, 4);
    engine->StepSeconds(1);
    Look("Affordable");
    TapTask(6);
    engine->StepSeconds(1);
    Look("Title");
    // The first tap only shows the title of the task; this second one spends the stars.
    TapTask(6);
    engine->StepSeconds(0.66f);
    Look("Stars");
    engine->StepSeconds(1.75f);
    Look("Spark");
    // The purchase must have ended before the map shows that the stars left don't pay for task 7.
    WaitForRest();
    engine->StepSeconds(2);
    Look("TooExpensive");
    TapTask(7);
    WaitForDialog<NotEnoughStarDialog>();
    engine->StepSeconds(1);
    Look("NotEnoughStars");
}

TEST_F(Tour, Tasks_Dialog) {
    OpenEpisode(2, 4, 9);
    BuyOnMap(5);
    WaitForRest();
    Tap("StarPanel/TaskButton");
    engine->StepSeconds(0.65f);
    Look("Tick");
    engine->StepSeconds(1.5f);
    Look();
}

TEST_F(Tour, Tasks_AllDone) {
    OpenEpisode(11);
    Tap("StarPanel/TaskButton");
    WaitForDialog<TaskDialog>();
}

TEST_F(Tour, Tasks_NextSet) {
    OpenEpisode(2, 3, 4);
    BuyOnMap(4);
    WaitForDialog<TaskRewardClaimDialog>();
    engine->StepSeconds(2);
    Look("Gift");
    CollectGift();
    engine->StepSeconds(2);
    Look("Orvo");
    Tap("NextSetButton");
    WaitForRest();
}

TEST_F(Tour, Tasks_Clapper) {
    OpenEpisode(2, 3);
    WaitForRest();
    // The Ref becomes false once the clapper is destroyed, which the last line uses to check that
    // the animation removes its own object.
    const Ref<NextSetAction> clapper =
        &CreateFromTemplate<NextSetAction>(NextSetAction::TemplatePath, ScopeManager::MainSceneScope()->ScopeObject());
    clapper->StartRoutine(clapper->PlayAnimation());
    engine->StepSeconds(1.1f);
    Look("Open");
    engine->StepSeconds(0.38f);
    Look("Clap");
    EXPECT_TRUE(Home::UILock().IsLocked());
    engine->StepSeconds(0.6f);
    EXPECT_FALSE(clapper);
}

TEST_F(Tour, Tasks_NextMovie) {
    OpenEpisode(1, 4, 2);
    BuyInDialog();
    WaitForDialog<TaskRewardClaimDialog>();
    Tap("TapToClaim");
    engine->StepSeconds(1.5f);
    TapBackdrop();
    engine->StepSeconds(2);
    Look("Chest");
    CollectGift();
    WaitForProjector();
    engine->StepSeconds(1.2f);
    Look("Projector");
    TapBackdrop();
    // From this tap on the pictures depend on the running total: 1.3, 2.3, 5.3 and 6.75 seconds. A
    // change to one step moves all the later ones up to the curtain.
    engine->StepSeconds(1.3f);
    Look("Rolling");
    engine->StepSeconds(1);
    Look("Zoom");
    engine->StepSeconds(3);
    Look("Film");
    engine->StepSeconds(1.45f);
    Look("CurtainCloses");
    WaitForCurtain();
    Look("Curtain");
    Tap("CurtainTouch");
    WaitForRest();
    Look("NewSet");
}

TEST_F(Tour, Movies_Page) {
    OpenEpisode(3, 8);
    Tap("MoviesButton");
    engine->StepSeconds(1);
    Look();
}

TEST_F(Tour, Movies_Replay) {
    OpenEpisode(11);
    Tap("MoviesButton");
    engine->StepSeconds(1);
    Look("List");
    // The film of episode 10 is unlocked because episode 11 is open. The path picks the button of
    // that row.
    Tap("Movie10/Unlocked/View/WatchButton");
    engine->StepSeconds(4);
    Look();
    Tap("CloseMovieButton");
    WaitForRest();
}
