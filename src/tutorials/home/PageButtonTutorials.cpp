/*
 * Puts a text box and an arrow over a button of the bottom panel and keeps that button highlighted
 * until the tutorial ends. The constructor lays out the dialog around the button, `HighlightArea`
 * gives the button the action that ends the tutorial, and `OnEnd` takes the highlight away. The
 * subclasses choose the page, the text and the key to record.
 */
#include "tutorials/home/PageButtonTutorials.h"

#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "episodes/HomeAccess.h"
#include "home/panels/BottomPanelButton.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "tutorials/MainTutorialService.h"

static constexpr int TeamPageIndex = 1, LeaderboardPageIndex = -1;
static constexpr float TextHeight = 4.65f, ArrowHeight = 1.75f;  // above the button
static constexpr float LeaderboardLineSpacing = 1.1f;

PageButtonTutorial::PageButtonTutorial(DefaultTutorialDialog& dialog, int pageIndex, const std::string& text)
    : HomeTutorial(dialog), _pageButton(Home::GetPanels().BottomPanel->GetButton(pageIndex)) {
    const Vec3 button = _pageButton->Object()->Position();
    // The box stays at x = 0 whichever button is meant, while the arrow follows the button. For a
    // button at y = -8 the box goes to -3.35 and the arrow to -6.25.
    dialog.SetDialogPosition({0, button.y + TextHeight, 0});
    dialog.SetTutorialText(text);
    dialog.ShowTrianglePiece(false);
    dialog.ShowContinueButton(false);
    dialog.ShowTutorialArrow(true, button + Vec3(0, ArrowHeight, 0), 180);
}

void PageButtonTutorial::HighlightArea() { _pageButton->HighlightForTutorial(true, EndAction()); }
void PageButtonTutorial::OnEnd() { _pageButton->HighlightForTutorial(false, {}); }

TeamPageTutorial::TeamPageTutorial(DefaultTutorialDialog& dialog)
    : PageButtonTutorial(dialog, TeamPageIndex, "Join a Team to get free lives!") {}

void TeamPageTutorial::OnEnd() {
    PageButtonTutorial::OnEnd();
    // Below this level it was the first showing. Setting the key then would use up the second one.
    if (InventoryService::Instance().CurrentLevel() >= MainTutorialService::SecondTeamPageTutorialLevel)
        UserPropertiesDao::Instance().SetKey(MainTutorialService::DidShowTeamPageTutorialSecondTimeKey, "1");
}

LeaderboardPageTutorial::LeaderboardPageTutorial(DefaultTutorialDialog& dialog)
    : PageButtonTutorial(dialog, LeaderboardPageIndex,
                         "Beat rounds to shine on the leaderboard and compete with other players & teams!") {
    dialog.SetDialogSize(3);
    dialog.SetTutorialTextLineSpacing(LeaderboardLineSpacing);
}

void LeaderboardPageTutorial::OnEnd() {
    PageButtonTutorial::OnEnd();
    UserPropertiesDao::Instance().SetKey(MainTutorialService::DidShowLeaderboardPageTutorialSecondTimeKey, "1");
}
