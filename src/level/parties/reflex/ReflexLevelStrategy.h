/*
 * Holds the fixed answers of the reflex mode to the questions of the level flow, such as prefab
 * paths, fall speed and which board features are on. The parts that need the running service are
 * in the source file.
 */
#pragma once

#include "app/levels/LevelType.h"
#include "level/parties/PartyLevelStrategy.h"

/// The reflex party: won on a score and lost on lives, with quick falls and without moves or special items.
class ReflexLevelStrategy final : public PartyLevelStrategy {
public:
    static constexpr float ItemFallSpeedMultiplier = 1.4f;

    ReflexLevelStrategy() : PartyLevelStrategy(::LevelType::Reflex, "Reflex") {}

    // The shift is added to the offset of the base, so a change there moves this level too.
    float GetLevelContainerOffset() override { return PartyLevelStrategy::GetLevelContainerOffset() - 0.8f; }
    float GetItemFallSpeedMultiplier() override { return ItemFallSpeedMultiplier; }
    bool CanCreateSpecialItems() override { return false; }
    bool ShouldShowCubeMatchHints() override { return false; }
    // There is no move count to run out of, so a loss comes from CheckLevelLoseCondition, which
    // looks at the lives.
    bool ShouldCheckMovesLeft() override { return false; }

    void InitializeEventPools() override;
    void CreateUI() override;
    std::string GetLevelQuitDialogPath() override { return "UI/Party/Reflex/ReflexLevelQuitDialog"; }
    std::string GetLevelRetryDialogPath() override { return "UI/Party/Reflex/ReflexLevelRetryDialog"; }

    void OnLevelSessionStart() override;
    bool CheckLevelWinCondition() override;
    bool CheckLevelLoseCondition() override;
    void LoseLevel() override;
    void StartWinSequence() override;
    void FillLevelEndStatusData(Json& json) override;

protected:
    std::string GetBackgroundPath() override { return "UI/Background/ReflexGameplayBackground"; }
    std::string GetTopPanelPath() override { return "UI/GamePlay/GamePlayTopPanelReflexParty"; }
};
