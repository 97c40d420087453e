/*
 * Fills in the hooks that the shared dialogs leave to the reflex mode: quitting stops the
 * countdown, and winning shows the reward and queues its flow task.
 */
#include "level/parties/reflex/ReflexLevelDialogs.h"

#include "device/AudioService.h"
#include "home/parties/PartyFlowTasks.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "parties/reflex/ReflexPartyService.h"

REGISTER_COMPONENT(ReflexLevelQuitDialog);
REGISTER_COMPONENT(ReflexLevelRetryDialog);
REGISTER_COMPONENT(ReflexLevelWonDialog);

void ReflexLevelQuitDialog::BeforeQuit() { LevelReflexPartyService::Instance().StopCountdown(); }

void ReflexLevelWonDialog::AnimateReward() {
    PlayReward("LevelWon", 120);
    AudioService::Instance().Play(AudioTag::Puzzle_Win_3);
}

void ReflexLevelWonDialog::AssignContinueAction() {
    // The rewards themselves are given in ReflexPartyWinLevel::StoreWin. This registers the flow
    // task with the same reward data.
    std::make_shared<ReflexPartyRewardFlowTask>(ReflexPartyService::RewardData())->Register();
}
