/*
 * Guides the player with a pointing hand, first to the team quest's display and then, in its info
 * dialog, to a quest's detail button and join button. The display and the entry can vanish while a
 * routine waits, so both are kept in `Ref` members and tested again before use. When there is
 * nothing left to point at, the tutorial ends itself.
 */
#include "tutorials/home/TeamQuestTutorials.h"

#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/touch/TouchPassArea.h"
#include "engine/input/Input.h"
#include "episodes/HomeAccess.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/team_quest/TeamQuestEventDisplay.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestQuestEntry.h"
#include "event_ui/team_quest/TeamQuestQuestView.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "tutorials/MainTutorialService.h"

static constexpr Vec3 HandOffset{0, -0.8f, 0};
static constexpr float CardOpeningDuration = 1;

// ---- the team quest's display ----

void TeamQuestButtonTutorial::HighlightArea() {
    _display = Home::GetPanels().EventDisplayPanelRight->FindDisplay<TeamQuestEventDisplay>();
    // `OnEnd` runs here too, so the tutorial counts as shown even though no display was found.
    if (!_display) return End();
    _display->SetSortingLayer(SortingLayerUtils::TutorialLayerId);
    _display->SetTutorialMode(true);
    _handDialog->HandTransform->SetLocalScale({-1, 1});  // keeps it on the screen
    Run(PointAtDisplay());
}

/// The display moves when another event comes or goes, and is removed when its own event ends.
Routine TeamQuestButtonTutorial::PointAtDisplay() {
    while (_display) {
        // Placed anew each frame from the display's present position. A display at (5, 3) puts the
        // hand at (5, 2.2).
        _handDialog->ShowTutorialHand(true, _display->Object()->Position() + HandOffset);
        co_await NextFrame();
    }
    End();
}

void TeamQuestButtonTutorial::OnEnd() {
    MainTutorialService::SetTeamQuestButtonTutorialShown();
    if (!_display) return;
    _display->SetSortingLayer(SortingLayerUtils::UiLayerId);
    _display->SetTutorialMode(false);
}

// ---- a quest ----

TeamQuestQuestTutorial::TeamQuestQuestTutorial(HandTutorialDialog& dialog)
    : HomeTutorial(dialog), _handDialog(&dialog) {
    dialog.SetContainsBackground(false);
}

void TeamQuestQuestTutorial::HighlightArea() {
    const auto* const infoDialog = DialogService::Instance().GetOpenedTopDialog<TeamQuestInfoDialog>();
    const auto* const quest = TeamQuestEventService::Instance().GetHighestPriorityAvailableQuestForUser();
    if (infoDialog && quest)
        _selectedEntry = infoDialog->QuestView->GetEntryOfType(TeamQuestQuestType(quest->QuestType));
    // Empty if the dialog, the quest or its entry is missing. Past this line `infoDialog` is
    // therefore not null.
    if (!_selectedEntry) return End();
    // Must come before `Play`, because `PointAt` reads the positions once and doesn't follow later
    // movement.
    infoDialog->QuestView->InitializePositionToEntry(_selectedEntry.Get());
    CreateTouchBlocker("TouchBlocker");
    Run(Play());
}

Routine TeamQuestQuestTutorial::Play() {
    Signal opened;
    PointAt(*_selectedEntry->QuestDetailButton, _selectedEntry->Object()->Position() + HandOffset,
            [opened]() mutable { opened.Set(); });
    co_await opened;
    // The join button's state and position are read right after this, so the card has to be open
    // by then.
    co_await Seconds(CardOpeningDuration);

    // A teammate may take the last slot at any time, and then there is no button left to press.
    const auto canJoin = [this] { return _selectedEntry && _selectedEntry->JoinButton->Object()->IsActive(); };
    // If the button has already gone, nothing is pointed at and the wait below is over at once.
    if (canJoin())
        PointAt(*_selectedEntry->JoinButton, _selectedEntry->GetButtonContainer()->Position(), [this] {
            MainTutorialService::SetTeamQuestQuestTutorialShown();
            End();
        });
    co_await While(canJoin);
    // The tap may have ended the tutorial already, in which case this call does nothing.
    End();
}

void TeamQuestQuestTutorial::PointAt(ActionButton& button, Vec3 handPosition, std::function<void()> onTap) {
    _handDialog->ShowTutorialHand(true, handPosition);
    // Size and scale are both taken over, so that the area matches the button: a collider of 2 by
    // 1 at scale 0.5 gives 1 by 0.5.
    TouchPassArea* const area = CreateTouchPassArea(button, button.Object()->GetComponent<BoxCollider>()->Size());
    area->Object()->SetLocalScale(button.Object()->Scale());
    area->Object()->SetPosition(button.Object()->Position());
    // `onTap` comes last because it may end the tutorial. Destroying the area first limits it to a
    // single tap.
    _handDialog->Listen(area->OnTouchEnded, [this, area, onTap](Vec2) {
        _handDialog->ShowTutorialHand(false);
        Destroy(area->Object());
        onTap();
    });
}
