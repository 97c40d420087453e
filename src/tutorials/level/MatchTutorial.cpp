/*
 * Guides the first match: a tap on a target cell starts PlayStep2, which awaits WatchMoveAndSay,
 * then lifts the goals and leaves the ending to a continue button.
 */
#include "tutorials/level/MatchTutorial.h"

#include "app/ui/Sorting.h"
#include "level/ui/top/AbstractTopPanelController.h"

MatchTutorial::MatchTutorial(DefaultTutorialDialog& dialog) : GameTutorial(dialog, TutorialSizeState::NormalSpeech) {
    dialog.SetTutorialText("Match 2 or more same colored cubes to collect them!");
}

void MatchTutorial::HighlightArea() {
    HighlightCells(_targetCells, [this] { Run(PlayStep2()); });
    ShowHandOn(_targetCells.front());
}

Routine MatchTutorial::PlayStep2() {
    co_await WatchMoveAndSay("Keep collecting\nthe remaining items to complete levels!");
    ShowContinueButton([this] { End(); });
    TopPanel().SetGoalContainerSortingLayerId(SortingLayerUtils::TutorialLayerId);
}

void MatchTutorial::CleanUp() {
    // Runs also when the tutorial closes before PlayStep2 has lifted the goals.
    TopPanel().SetGoalContainerSortingLayerId(SortingLayerUtils::UiLayerId);
    GameTutorial::CleanUp();
}
