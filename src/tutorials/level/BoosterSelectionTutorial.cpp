#include "tutorials/level/BoosterSelectionTutorial.h"

#include "board/boosters/BoosterService.h"
#include "level/GamePlaySceneUI.h"
#include "tutorials/level/BoosterUseTutorials.h"

static constexpr Vec3 ArrowOffset{0, 1.73f, 0};

static AbstractBottomPanelController& BottomPanel() { return *GamePlaySceneUI::Instance().BottomPanelController; }

BoosterSelectionTutorial::BoosterSelectionTutorial(DefaultTutorialDialog& dialog, InventoryType boosterType,
                                                   Action onComplete)
    : GameTutorial(dialog, TutorialSizeState::ShortSpeech, std::move(onComplete)), _boosterType(boosterType) {
    dialog.SetTutorialText(boosterType == InventoryType::Hammer ? "Tap to select\nthe HAMMER!"
                           : boosterType == InventoryType::Dice ? "Tap to select\nthe DICE!"
                                                                : "Tap to select\nthe WRECKING BALL!");
    dialog.SetTutorialTextFontSize(4.9f);
}

std::string BoosterSelectionTutorial::GetTutorialName() const {
    return BoosterUseTutorial::NameOf(_boosterType) + " Selection Tutorial";
}

bool BoosterSelectionTutorial::FitsLevel() const { return !BoosterUseTutorial::TargetCells(_boosterType).empty(); }

void BoosterSelectionTutorial::HighlightArea() {
    Dialog->ShowTutorialArrow(true, BottomPanel().GetBoosterButtonPosition(_boosterType) + ArrowOffset, 180);
    BottomPanel().HighlightBoosterButtonForTutorial(_boosterType);
}

void BoosterSelectionTutorial::CleanUp() {
    if (!BoosterService::Instance().IsBoosterSelected()) BottomPanel().EndBoosterTutorialMode(_boosterType);
    GameTutorial::CleanUp();
}
