#pragma once

#include "app/levels/LevelType.h"
#include "level/parties/PartyLevelStrategy.h"

/// The puzzle party: goals and moves as in a main level, with its own look and rewards, and no extra moves.
class PartyHardLevelStrategy final : public PartyLevelStrategy {
public:
    PartyHardLevelStrategy() : PartyLevelStrategy(::LevelType::Puzzle, "Puzzle") {}

    std::string GetLevelQuitDialogPath() override { return "UI/Party/Puzzle/PuzzleLevelQuitDialog"; }
    std::string GetLevelRetryDialogPath() override { return "UI/Party/Puzzle/PuzzleLevelRetryDialog"; }
    void StartWinSequence() override;
    void FillLevelEndStatusData(Json& json) override;

protected:
    std::string GetBackgroundPath() override { return "UI/Background/PartyHardGameplayBackground"; }
    std::string GetTopPanelPath() override { return "UI/GamePlay/GamePlayTopPanelParty"; }
};
