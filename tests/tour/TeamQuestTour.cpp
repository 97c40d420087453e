/*
 * Shows the team quest from joining a card to the rewards, the end of its time and a player
 * without a team. The steps come from WithQuestScreens, which wraps Tour, so pictures and the
 * closing checks work as in the other rows. Each row first opens a quest, then its dialog or
 * cards, and steps the engine between taps so that a picture meets the intended moment.
 */
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "event_ui/team_quest/TeamQuestContributorView.h"
#include "events/QuestScreens.h"
#include "tour/Tour.h"

using TeamQuestTour = WithQuestScreens<Tour>;

TEST_F(TeamQuestTour, TeamQuest_Taking) {
    OpenBusyQuest();
    Look("Display");
    OpenDialog();
    Look("List");
    OpenCard(Type::RedCube);
    Look("Free");
    Tap("JoinButton");
    engine->StepSeconds(1);
    // Progress is raised first, then the card is opened again and refreshed, so that the picture
    // shows the held card with the new amount.
    Quest().IncreaseProgress(120);
    OpenCard(Type::RedCube);
    Refresh();
    Look("Held");
    Tap("LeaveButton");
    engine->StepSeconds(0.5f);
    Look("Question");
    Tap("NoButton");
    engine->StepSeconds(0.5f);
    OpenCard(Type::BlueCube);
    Look("Taken");
    Tap("CloseCard");
    engine->StepSeconds(0.5f);
    TapChest(2);
    engine->StepSeconds(0.5f);
    Look("Bubble");
    TapBackdrop();
    Tap("ContributorButton");
    const TeamQuestContributorView& members = *Dialog().ContributorView;
    members.VerticalScrollableArea->ScrollContent(7, false);
    Look("Members");
    Tap("HelpButton");
    engine->StepSeconds(1.2f);
    Look("Help");
    TapBackdrop();
}

TEST_F(TeamQuestTour, TeamQuest_Claiming) {
    OpenBusyQuest();
    Hold(Type::RemainingMoves);
    WinWithMovesLeft(31);
    // Asserted because the following times count from this moment: without the flight, the
    // pictures below would show something else.
    ASSERT_TRUE(engine->StepUntil(IsProgressFlying));
    engine->StepSeconds(0.6f);
    Look("Progress");
    WaitForDialog<TeamQuestInfoDialog>();
    engine->StepSeconds(1.4f);
    Look("Coins");
    engine->StepSeconds(1.7f);
    Look("Key");
    WaitForAnimations();
    Look("Done");
    Tap("CloseButton");
    engine->StepSeconds(0.5f);
    Look("Badge");
    OpenDialog();
    TapOpenButton(0);
    engine->StepSeconds(1.6f);
    Look("Chest");
    engine->Tap({});
    engine->StepSeconds(1.3f);
    Look("Rewards");
    engine->StepSeconds(1.1f);
    Look("Landing");
    WaitForAnimations();
    Tap("ContributorButton");
    engine->StepSeconds(0.6f);
    Look("Contributors");
}

TEST_F(TeamQuestTour, TeamQuest_EveryKind) {
    OfferEveryKind(3);
    OpenQuest();
    OpenDialog();
    // The list is placed directly at the entry, so the picture can follow with no time for
    // scrolling.
    Dialog().QuestView->InitializePositionToEntry(&Card(Type::ShootTheMovie));
    Look("First");
    Dialog().QuestView->InitializePositionToEntry(&Card(Type::MagnetBomb));
    Look("Middle");
    Dialog().QuestView->InitializePositionToEntry(&Card(Type::DuckRace));
    Look("Last");
}

TEST_F(TeamQuestTour, TeamQuest_Result) {
    OpenBusyQuest();
    Hold(Type::Bomb, true);
    // Restarts at a time 60 beyond what the quest has left, so it is over when the game returns
    // and its result dialog appears.
    Restart(Quest().RemainingTime() + 60);
    WaitForDialog<TeamQuestInfoDialog>();
    engine->StepSeconds(1);
    Look();
    Tap("GoBackButton");
    OpenChests();
}

TEST_F(TeamQuestTour, TeamQuest_NoTeam) {
    OpenQuest(54, 0);
    Tap(Display);
}
