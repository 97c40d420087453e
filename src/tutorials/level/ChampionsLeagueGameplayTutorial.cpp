#include "tutorials/level/ChampionsLeagueGameplayTutorial.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/ui/Sorting.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "level/ui/top/TopPanelControllerChampionsLeague.h"
#include "tutorials/GameTutorialService.h"

ChampionsLeagueGameplayTutorial::ChampionsLeagueGameplayTutorial(DefaultTutorialDialog& dialog, Action onComplete)
    : LevelTutorial(dialog, std::move(onComplete)) {
    dialog.Initialize(TutorialSizeState::NormalSpeech);
    dialog.SetTutorialText("Win rounds without losing \n to multiply your trophies!");
    dialog.SetSpeechDialogPosition(-0.76f, -3.2f);
    dialog.ShowTutorialHand(false, {}, false);
    dialog.FlipTrianglePieceHorizontally();
    dialog.SetTrianglePieceOffset(1, 0);
    dialog.ShowTrianglePiece(true);
    dialog.ShowContinueButton(true);
    dialog.SetContinueButtonAction(WhileRunning([this] { End(); }));
}

void ChampionsLeagueGameplayTutorial::HighlightArea() {
    ModalBackdropService::Instance().ShowInstant(ModalBackdropService::Dusk.WithAlpha(ModalDefaults::Alpha));
    auto* const panel = dynamic_cast<TopPanelControllerChampionsLeague*>(&TopPanel());
    if (!panel) return;
    panel->SetTutorialMaskSortingLayer(SortingLayerUtils::TutorialLayerId);
    panel->SetTutorialMaskStatus(true);
    LiftOrvo();
}

void ChampionsLeagueGameplayTutorial::CleanUp() {
    if (auto* const panel = dynamic_cast<TopPanelControllerChampionsLeague*>(&TopPanel()))
        panel->SetTutorialMaskStatus(false);
}

void ChampionsLeagueGameplayTutorial::OnClosed() {
    MarkShown(GameTutorialService::DidShowChampionsLeagueGameplayTutorialKey);
}

void ChampionsLeagueGameplayTutorial::OnEnded() {
    ModalBackdropService::Instance().FadeOut(0);
    PrelevelBoosterService::Instance().OnTutorialEnd();
}
