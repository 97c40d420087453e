/*
 * Brings the game to a chosen point of an episode and drives it from there. Progress is written to
 * the inventory first and takes effect when the game restarts or the task service reads it again;
 * ShownEpisode then returns the episode on which the reveals and lookups work. Buying goes through
 * taps on the buttons, and FinishClaim strings the waits together in the order in which a claim
 * plays out.
 */
#include "episodes/EpisodeGame.h"

#include "app/scene/SceneManager.h"
#include "data/inventory/InventoryService.h"
#include "episodes/HomeAccess.h"
#include "episodes/celebration/MovieShootController.h"
#include "episodes/dialogs/TaskRewardClaimDialog.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/MainSceneCurtain.h"
#include "home/MainSceneUI.h"

void StoreEpisodeProgress(int episodeId, int doneCount, int stars) {
    // The level has to account for the stars: one per level won, whether left over or spent on
    // earlier episodes and done tasks. With 2 stars left and 5 spent, the player is at level 8.
    int level = 1 + stars;
    for (int finished = 1; finished < episodeId; ++finished)
        for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(finished)) level += task.StarAmount;
    DoneTasks done;
    for (int i = 0; i < doneCount; ++i) {
        // `at` throws if more tasks are asked for than the episode has.
        const StarActionData& task = *StarTaskMigrateUtil::GetOrderOfPlay(episodeId).at(size_t(i));
        level += task.StarAmount;
        done.Add(task.ActionId);
    }
    InventoryService& inventory = InventoryService::Instance();
    inventory.SetCurrentLevel(level);
    inventory.SetCurrentEpisodeId(episodeId);
    inventory.SetCurrentEpisodeActions(done.Bits);
    inventory.SetTaskStarCount(stars);
}

BaseEpisode& ShownEpisode() {
    BaseEpisode* const episode =
        EpisodeLoaderService::Instance().GetEpisode(StarTaskService::Instance().ShownEpisodeId);
    if (!episode) throw std::logic_error("no episode is loaded");
    return *episode;
}

void EpisodeGame::OpenEpisode(int episodeId, int doneCount, int stars) {
    OpenHome(120);  // this player has seen every tutorial
    StoreEpisodeProgress(episodeId, doneCount, stars);
    RestartAtHome();
}

void EpisodeGame::RestartAtHome() {
    Restart();
    if (IsAtHome()) return;
    SceneManager::Instance().OpenMainScene();
    ASSERT_TRUE(WaitForHome());
    engine->StepSeconds(1);
}

void EpisodeGame::Reload(int doneCount, int stars) {
    // Copied before the episode is deleted, because ShownEpisode cannot be asked in between.
    const int episodeNo = ShownEpisode().EpisodeNo;
    StoreEpisodeProgress(episodeNo, doneCount, stars);
    StarTaskService::Instance().InitializeCurrentState(false);
    EpisodeLoaderService::Instance().DeleteEpisode(episodeNo);
    EpisodeService::ShowSetContainsCurrentTask(false);
    engine->Step(2);
}

SceneObject& EpisodeGame::Find(const std::string& path) {
    return *Ref<SceneObject>(ShownEpisode().Object()->Find(path));
}
// An object also counts as hidden when a parent is inactive, such as the set it belongs to.
bool EpisodeGame::IsShown(const std::string& path) { return Find(path).IsActiveInHierarchy(); }

void EpisodeGame::Reveal(int actionId) {
    bool isOver = false;
    ShownEpisode().TriggerMapAction(actionId, [&] { isOver = true; });
    ASSERT_TRUE(engine->StepUntil([&] { return isOver; }));
}

void EpisodeGame::StartReveal(int actionId, float seconds) {
    // The reveal may go on after this returns, so its callback refers to nothing local.
    ShownEpisode().TriggerMapAction(actionId, [] {});
    engine->StepSeconds(seconds);
}

float EpisodeGame::PlayFinalShow() {
    bool isOver = false;
    const double start = Time::Game();
    ShownEpisode().TriggerFinalMapAction(0, [&] { isOver = true; });
    // ASSERT_TRUE returns without a value, which a function returning float does not allow. After
    // a timeout the time waited is still returned.
    EXPECT_TRUE(engine->StepUntil([&] { return isOver; }, 20));
    return float(Time::Game() - start);
}

void EpisodeGame::TapTask(int actionId) { Tap(Format("Task{0}/Button", actionId)); }

void EpisodeGame::BuyOnMap(int actionId) {
    // The first tap opens the title of the task, the second one buys it.
    TapTask(actionId);
    TapTask(actionId);
}

void EpisodeGame::BuyInDialog() {
    Tap("StarPanel/TaskButton");
    Tap("BuyButton");
}

void EpisodeGame::CollectGift() {
    ASSERT_TRUE(WaitForDialog<TaskRewardClaimDialog>());
    // Taps in every round while the dialog is up, as one tap need not be enough to open the gift
    // and collect it. The dialog is looked up again after the tap, which may have closed it.
    const auto tapUntilGone = [this] {
        if (Shown<TaskRewardClaimDialog>()) engine->Tap({0, -3});
        return !Shown<TaskRewardClaimDialog>();
    };
    ASSERT_TRUE(engine->StepUntil(tapUntilGone, 20));
}

void EpisodeGame::WaitForProjector() {
    ASSERT_TRUE(engine->StepUntil([] {
        // Looked up anew each time, because the controller may not exist when the wait begins.
        const auto* const shoot =
            ScopeManager::MainSceneScope()->ScopeObject()->GetComponentBelow<MovieShootController>();
        return shoot && shoot->IsWaitingForTap() && !Home::UILock().IsLocked();
    }));
}

void EpisodeGame::WaitForCurtain() {
    const SceneObject* const listener = MainSceneUI::Instance().MainSceneCurtain->Object()->Find("CurtainTouch");
    ASSERT_TRUE(engine->StepUntil([&] { return listener->IsActive(); }, 30));
    engine->StepSeconds(0.4f);  // earlier taps don't count
}

void EpisodeGame::WaitForRest() {
    MainSceneStateService& home = MainSceneStateService::Instance();
    StarTaskButtonService& buttons = StarTaskButtonService::Instance();
    const LockCounter* const locks[] = {&Home::UILock(),
                                        &home.LogicLock,
                                        &home.PageLock,
                                        &home.EpisodeActionLock,
                                        &home.EpisodePageLock,
                                        &home.EpisodeUnlockWithRewardAnimationLock,
                                        &buttons.TaskInfoCounter,
                                        &buttons.ActiveTaskCounter,
                                        &buttons.StarSequenceCounter};
    const auto areFree = [&] {
        // The locks must be free at the same moment. Waiting for them one after another could miss
        // one that is taken again meanwhile.
        return std::ranges::all_of(locks, [](const LockCounter* lock) { return lock->Count() == 0; });
    };
    ASSERT_TRUE(engine->StepUntil(areFree, 30)) << "a lock stays held";
}

void EpisodeGame::FinishClaim(const StarActionData& task) {
    // The order is that of the game: the gift first, then the way to the next set or to the film.
    // A step that the task does not lead to is skipped, since waiting for it would time out.
    if (task.HasGift()) CollectGift();
    if (task.LeadsToNextSet()) Tap("NextSetButton");
    if (task.Type == StarActionType::RevealAndNextMovie) {
        WaitForProjector();
        TapBackdrop();
        // After the last episode no further one follows, so there is no curtain to tap away.
        if (task.EpisodeId < StarTaskDataService::MaxEpisodeNumber) {
            WaitForCurtain();
            Tap("CurtainTouch");
        }
    }
    WaitForRest();
}
