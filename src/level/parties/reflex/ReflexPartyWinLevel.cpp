/*
 * Ends a won level in two separate parts. StoreWin gives the reward and marks the party as
 * claimed, while the animation stops the countdown, moves the board out and the top panel in, and
 * then asks for the won dialog. The reward doesn't depend on the animation being played to its
 * end.
 */
#include "level/parties/reflex/ReflexPartyWinLevel.h"

#include "analytics/InventoryChangedData.h"
#include "app/camera/CameraService.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "data/rewards/RewardGiver.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/parties/reflex/TopPanelControllerReflexParty.h"
#include "parties/reflex/ReflexPartyService.h"

REGISTER_COMPONENT(ReflexPartyWinLevel);

void ReflexPartyWinLevel::OnStart() {
    AbstractWinLevel::OnStart();
    LevelReflexPartyService::Instance().StopCountdown();
    WinLevelAnimations->Start();
}

void ReflexPartyWinLevel::StoreWin() {
    // The claim is handed over as a callback, so RewardGiver decides when the party is marked in
    // relation to the reward.
    RewardGiver::Give(ReflexPartyService::RewardData(),
                      {.reason = InventoryChangedData::ReflexPartyReward,
                       .markClaimed = [] { ReflexPartyService::Instance().ClaimCurrentParty(); }});
}

Routine ReflexPartyWinLevel::PlayWinLevelAnimations() {
    // Keeps the board logic locked while the board leaves the screen. It is released by hand
    // before the dialog, not at the end of the routine.
    LockHold logic = StateService::Instance().LogicLock.Hold();
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(false);
    co_await Seconds(0.1f);
    PlayExitSequence();
    // The exit sequence takes 0.3 + 0.95 = 1.25 seconds, which leaves 1.35 for the confetti and
    // the burst at its end.
    co_await Seconds(2.6f);
    logic.Release();
    TryShowWinDialog();
}

static void CreateConfetti() {
    Instantiate(ResourcesService::Instance().GetTemplate<SceneObject>("UI/Party/Reflex/ReflexLevelWonParticle"),
                ScopeManager::LevelSessionScope()->ScopeObject())
        ->SetLocalPosition(Vec3(0, CameraService::Instance().GetTopPosition(false), 0));
}

// The settings stay disabled, or the player could give up a level that has been paid for.
void ReflexPartyWinLevel::PlayExitSequence() {
    // Captured by value below, because the callback runs long after this method has returned.
    const Ref<TopPanelControllerReflexParty> panel = LevelReflexPartyService::Instance().ReflexTopPanel;
    Sequence exit(this);
    exit.Insert(0, MoveWorldYTo(Level::Instance().LevelContainer, -CameraService::Instance().ScreenHeight, 0.85f)
                       .SetEase(Ease::InBack));
    exit.Insert(0.3f, MoveWorldYTo(panel, 1.57f, 0.95f).SetEase(Ease::InOutBack));
    exit.InsertCallback(0.45f, CreateConfetti);
    exit.OnComplete([panel] { panel->PlayLevelWonParticle(); });
}
