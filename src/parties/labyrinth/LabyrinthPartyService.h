#pragma once

#include "parties/BasePlayablePartyService.h"
#include "parties/labyrinth/LabyrinthParty.h"

/// The labyrinth parties, and the run through one of them.
class LabyrinthPartyService final : public BasePlayablePartyService, public ApplicationScoped<LabyrinthPartyService> {
public:
    static constexpr int ClaimedState = -1;
    /// Returns the level of a step of a labyrinth, both counted from 0.
    static int GetLevelAtIndex(int index, int step);

    LabyrinthPartyService();

    std::shared_ptr<LabyrinthParty> ActiveLabyrinth;  // null at home
    bool TutorialActive = false;
    /// Whether the coins of the step just passed have reached the top panel.
    bool IsCoinAnimationPlayed = false;
    void SetCoinAnimationStatus(bool status) { IsCoinAnimationPlayed = status; }

    /// Selects its first level, which the caller then opens. Returns false if the level can't be played.
    bool PlayLabyrinthParty(const std::shared_ptr<LabyrinthParty>& party);
    void ClearSelection() override { ActiveLabyrinth = nullptr; }

    // ---- these need an active labyrinth ----
    /// Pays the run's coins and stores its progress.
    void ClaimRewards();
    /// Whether the step being played still has its reward.
    bool EligibleToGetReward() const { return !ActiveLabyrinth->IsStepPaid(ActiveLabyrinth->CurrentStage); }
    /// Whether an earlier run has paid the step just passed.
    bool IsPreviousRewardClaimed() const { return ActiveLabyrinth->IsStepPaid(ActiveLabyrinth->CurrentStage - 1); }
    bool IsOnLastLevel() const { return ActiveLabyrinth->IsOnLastLevel(); }

    // ---- these need a running labyrinth level ----
    /// Replaces the board and the attempt with those of the current step. Returns false, and changes nothing, if that
    /// level can't be played.
    bool BuildNewLabyrinthStepLevel();
    /// Starts again at the first step, which is another board. The last attempt must have ended.
    void RestartRun();
    /// In the grid's container.
    static Vec3 RewardPrefabPosition();
    void UpdateStageText();
    void UpdateCurrentCollectedGoldText(int amount);
    void InitializeProgressBar();

private:
    /// Goes back to the first step and selects its level.
    void ResetLabyrinthProgress();
    static void BuildSelectedLevel();

    IPartyTable& Table() const override;
    DefaultPartyMappingDao& MappingTable() const override;
    std::shared_ptr<PartyBase> MakeParty(const AbstractPartyEntity& row, int levelNo) const override;
    void PrepareFirstParty(AbstractPartyEntity& row) const override;
};
