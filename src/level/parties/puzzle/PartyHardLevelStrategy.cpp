/*
 * Fits the party's own steps into the shared win sequence. StartWinSequence puts a PuzzleWinLevel
 * on the level session's object and calls StoreWin; the overrides then supply the dialog, the
 * sound and the rewards. The rewards given and those reported at the level's end both come from
 * PuzzleService::PuzzleRewardData.
 */
#include "level/parties/puzzle/PartyHardLevelStrategy.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/payloads/JsonRewardPackInfo.h"
#include "data/rewards/RewardGiver.h"
#include "device/AudioService.h"
#include "level/win/WinLevel.h"
#include "parties/puzzle/PuzzleService.h"

/// Celebrates like a main level, but pays the party's rewards and completes the party.
class PuzzleWinLevel final : public WinLevel {
public:
    static void Describe(Description<PuzzleWinLevel>&) {}

private:
    std::string LevelWonDialogPrefabPath() const override { return "UI/Party/Puzzle/PuzzleLevelWonDialog"; }
    // Left empty so that a puzzle win skips the base's own progress update.
    void UpdateUserProgress() override {}

    void ClaimRewards() override {
        // Completing the party is passed along as a callback, so it is left to RewardGiver to run
        // it.
        RewardGiver::Give(PuzzleService::PuzzleRewardData(),
                          {.reason = InventoryChangedData::PartyHardReward,
                           .markClaimed = [] { PuzzleService::Instance().ClaimCurrentParty(); }});
    }

    void ShowWinDialog() override {
        AudioService::Instance().Play(AudioTag::Puzzle_Win_3);
        WinLevel::ShowWinDialog();
    }
};

REGISTER_COMPONENT(PuzzleWinLevel);

void PartyHardLevelStrategy::StartWinSequence() {
    ScopeManager::LevelSessionScope()->ScopeObject()->AddComponent<PuzzleWinLevel>()->StoreWin();
}

void PartyHardLevelStrategy::FillLevelEndStatusData(Json& json) {
    PartyLevelStrategy::FillLevelEndStatusData(json);
    for (const auto& reward : PuzzleService::PuzzleRewardData()) AddRewardIfWon(json, JsonRewardPackInfo(*reward));
}
