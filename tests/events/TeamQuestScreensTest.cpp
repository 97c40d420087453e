/*
 * Plays the team quest through its screens, from the display on the home scene to the info dialog
 * with its cards, chests and contributors. The tests set up the board, the clock and the server's
 * faults, tap their way through and compare coins, texts, messages and the current event id. Many
 * of them turn on the end of an event: an earned chest has to be offered and paid once, and then
 * the next event takes over, with an id one higher. Several finish on the home scene, where no
 * lock or displaced coin panel may remain.
 */
#include "analytics/SentEvents.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/ReadLog.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/widgets/LoadingAnimationContainer.h"
#include "episodes/EpisodeGame.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "event_ui/team_quest/TeamQuestContributorView.h"
#include "event_ui/team_quest/TeamQuestDialogService.h"
#include "event_ui/team_quest/TeamQuestSmallDialogs.h"
#include "events/QuestScreens.h"
#include "game/Buttons.h"
#include "home/TeamScreens.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/TopPanel.h"
#include "home/prompts/GameQuitDialog.h"
#include "home/teams/dialogs/TeamLeaveConfirmDialog.h"
#include "protocol/core/getTeamInfoMessage.pb.h"
#include "protocol/events/getTeamQuestInfoMessage.pb.h"
#include "protocol/events/getTeamQuestInfoResponseMessage.pb.h"
#include "protocol/events/joinTeamQuestMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestMessage.pb.h"
#include "protocol/events/syncTeamQuestTeamRewardClaimMessage.pb.h"

namespace {

using Status = TeamQuestQuestEntry::Status;
using SyncQuest = Messages::SyncTeamQuestActiveQuestMessage;
using TeamScreens::FloatingMessage;

class TeamQuest : public WithQuestScreens<WholeGame> {
protected:
    // The backend comes first because its answers can start animations and dialogs, which then get
    // a second to run.
    void Settle() {
        WaitForBackend();
        engine->StepSeconds(1);
    }
    // The team's first member removes the player, and the wait lasts until the player's side
    // knows. A failed ASSERT leaves this method but not the test that called it.
    void Kick() {
        const int64_t leader = Teams().TeamOf(UserId())->members.front();
        Teams().RemoveMember(UserId(), leader);
        ASSERT_TRUE(engine->StepUntil([] { return UserService::Instance().TeamId() == 0; }));
    }
    // A payout that was cut short could leave the coin panel with an old amount, on another layer
    // or away from its place, so all three are compared.
    static void ExpectHomeAtRest() {
        ExpectFreeLocks();
        EXPECT_EQ(Quest().InfoDialogLockCounter.Count(), 0);
        const CoinPanel& panel = *MainSceneUI::Instance().Panels->TopPanel->CoinPanel;
        EXPECT_EQ(panel.CoinAmountText->GetText(), std::to_string(Coins()));
        EXPECT_EQ(panel.CoinAmountText->LayerId(), SortingLayerUtils::UiLayerId);
        EXPECT_NEAR(panel.Object()->Position().y, panel.InitialPosition.y, 0.001f);
    }
};

TEST_F(TeamQuest, FromJoiningToTheLastChest) {
    OpenQuest();
    OpenDialog();
    EXPECT_EQ(server->Received<Messages::JoinTeamQuestMessage>().size(), 1u);
    OpenCard(Type::Bomb);
    Tap("JoinButton");
    Settle();
    // An accepted card closes by itself and has to be opened again before the quest can be left.
    // After leaving, it stays open, so JoinButton can be tapped at once.
    EXPECT_FALSE(Card(Type::Bomb).IsBigModeEnabled());
    OpenCard(Type::Bomb);
    Tap("LeaveButton");
    Tap("YesButton");
    Tap("JoinButton");
    Settle();
    OpenCard(Type::RemainingMoves);
    Tap("SwitchButton");
    Tap("YesButton");
    Settle();
    // While another quest is held, a card offers a switch instead of a join.
    EXPECT_EQ(Card(Type::Bomb).GetStatus(), Status::Switch);
    // Two joins and one switch add up to two selected and two leave events.
    EXPECT_EQ(SentEvents("TeamQuestQuestSelected").size(), 2u);
    EXPECT_EQ(SentEvents("TeamQuestQuestLeave").size(), 2u);

    Board().targets = {1, 2, 3};
    // Two quests of the mates and the one the player is about to finish make 3, enough for the
    // last chest.
    MatesTake(Type::Help, 2);
    WinWithMovesLeft(30);
    // Read after the win but before the dialog pays, so that the quest's 75 can be told apart. The
    // += below then moves the baseline on for the chests.
    int coins = Coins();
    ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
    Settle();
    WaitForAnimations();
    EXPECT_EQ(Coins(), coins += 75);
    EXPECT_EQ(Card(Type::RemainingMoves).GetStatus(), Status::Done);
    // Opened out of order, because no chest may depend on the ones before it. Together they pay
    // 100 + 250 + 500.
    for (const int rank : {2, 0, 1}) {
        TapOpenButton(rank);
        OpenChests();
    }
    EXPECT_EQ(Coins(), coins + 100 + 250 + 500);
    Tap("CloseButton");
    EXPECT_FALSE(FindDisplay()->ChestIndicator->IsActive());
    // Entering counts once although the dialog has been open before and after the level.
    EXPECT_EQ(SentEvents("TeamQuestEnter").size(), 1u);
    EXPECT_EQ(SentEvents("TeamQuestQuestClaim").size(), 1u);
    EXPECT_EQ(SentEvents("TeamQuestChestClaim").size(), 3u);
    engine->StepSeconds(1);
    ExpectHomeAtRest();
    ExpectNoErrors();
}

TEST_F(TeamQuest, ItOpensWithTheTenthMember) {
    OpenQuest(54, TeamRules::SmallTeam);
    ASSERT_TRUE(engine->StepUntil(TeamScreens::IsChatReady));
    // The mate leaves the old team before joining the new one. The steps and the wait let the
    // player's side learn of the move without a restart.
    const auto changeTeam = [this](int64_t mate, int64_t team) {
        Teams().RemoveMember(mate);
        Teams().AddMember(team, mate);
        engine->Step(5);
        WaitForBackend();
    };
    // This has to be a copy: changeTeam removes members from the team's own list, and a reference
    // would make the indices skip people.
    const std::vector<int64_t> strangers = Teams().Teams().at(TeamRules::FullTeam).members;
    // Three strangers bring the team to nine, one short. The fourth then comes, goes and comes
    // back, which crosses the limit in both directions.
    for (size_t mate = 0; mate < 3; ++mate) changeTeam(strangers[mate], TeamRules::SmallTeam);
    Tap(Display);
    EXPECT_EQ(FloatingMessage(), "Join a team with at least 10 members!") << "nine";
    changeTeam(strangers[3], TeamRules::SmallTeam);
    EXPECT_EQ(Quest().State(), TeamQuestServiceState::Playing);
    changeTeam(strangers[3], TeamRules::FullTeam);
    EXPECT_EQ(Quest().State(), TeamQuestServiceState::RequirementsNotMet);
    changeTeam(strangers[3], TeamRules::SmallTeam);
    OpenDialog();
    EXPECT_TRUE(Shown<TeamQuestInfoDialog>());
    EXPECT_TRUE(Quest().IsTeamJoined());
}

TEST_F(TeamQuest, ADoubleTapOnItsRulesPressesNothingBelowThem) {
    OpenQuest();
    OpenDialog();
    ASSERT_TRUE(Shown<TeamQuestInfoDialog>());
    for (const auto& covered : {Card(Type::Bomb).QuestDetailButton, Dialog().CloseButton}) {
        // Taken while the button is still uncovered. The taps below go to this point and not to a
        // widget, so they land on whatever lies on top.
        const Vec2 place = MiddleOf(*covered);
        Tap(*Dialog().InfoButton);
        ASSERT_TRUE(Shown<TeamQuestTutorialDialog>());
        engine->StepSeconds(1.5f);
        // This tap closes the rules. The next one hits the same point 0.3 seconds later and must
        // neither close the dialog nor open a card.
        engine->Tap(place);
        ASSERT_TRUE(Shown<TeamQuestInfoDialog>());
        engine->StepSeconds(0.3f);
        engine->Tap(place);
        engine->StepSeconds(1);
        ASSERT_TRUE(Shown<TeamQuestInfoDialog>());
        EXPECT_FALSE(Dialog().QuestView->IsAnyDetailOpen());
    }
}

TEST_F(TeamQuest, ACardRecoversFromARefusalAndFromALostReply) {
    OpenBusyQuest();
    OpenDialog();
    OpenCard(Type::Bomb);
    // The mates take the places while the card is open, and no refresh follows, so it still offers
    // a quest that the server will refuse.
    MatesTake(Type::Bomb, 3, false);
    Tap("JoinButton");
    Settle();
    EXPECT_EQ(FloatingMessage(), "Quest is already taken!");
    EXPECT_EQ(Card(Type::Bomb).GetStatus(), Status::NotAvailable);
    TapBackdrop();
    engine->StepSeconds(0.5f);

    OpenCard(Type::RedCube);
    // The server handles this request but its reply is lost. The second tap must not send another
    // one, and the card still has to end up as Active.
    server->Order(Fault{Fault::ReplyLost}.For<SyncQuest>());
    Tap("JoinButton");
    Tap(*Card(Type::RedCube).JoinButton);
    Settle();
    EXPECT_EQ(server->Received<SyncQuest>().size(), 2u) << "one for each card";
    EXPECT_EQ(Card(Type::RedCube).GetStatus(), Status::Active);
    Tap("CloseCard");
    Tap("CloseButton");
    ExpectHomeAtRest();
}

TEST_F(TeamQuest, AKickDuringAShowPaysOnceAndLeavesNothingBehind) {
    for (const bool isChest : {false, true}) {
        SCOPED_TRACE(isChest);
        OpenQuest();
        Board().targets = {1, 20, 30};
        // For the chest, the quest is already finished and a tap opens the chest. Otherwise the
        // quest is finished below, and the dialog comes by itself to pay for it.
        Hold(isChest ? Type::Bomb : Type::Rocket, isChest);
        const int coins = Coins();
        if (isChest) {
            OpenDialog();
            TapOpenButton(0);
        } else {
            Quest().IncreaseProgress(20);
            WaitForDialog<TeamQuestInfoDialog>();
        }
        // The kick has to fall into the middle of the show, after it has begun and before it is
        // over.
        engine->StepSeconds(1.2f);
        Kick();
        engine->StepSeconds(1);
        EXPECT_FALSE(Shown<TeamQuestInfoDialog>());
        EXPECT_EQ(Coins(), coins + (isChest ? 100 : 50));
        EXPECT_EQ(FindDisplay() == nullptr, isChest) << "an opened chest shuts the player out";
        ExpectHomeAtRest();
    }
}

TEST_F(TeamQuest, TheSpinnerTurnsOnlyOverAnEmptyList) {
    OpenQuest();
    // For three seconds the list has nothing to show, and the spinner has to turn until the answer
    // is in.
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 3}.For<Messages::JoinTeamQuestMessage>());
    Tap(Display);
    ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
    const auto lookAtContributors = [this] {
        Tap("ContributorButton");
        Tap("ContributorButton");
        return Dialog().LoadingAnimation->IsSpinning();
    };
    EXPECT_TRUE(lookAtContributors());
    WaitForBackend();
    EXPECT_FALSE(Dialog().LoadingAnimation->IsSpinning());

    // Now the social team data stays missing while the quest's own messages get no fault. That
    // alone must not make the spinner turn.
    server->Order(Fault{Fault::HttpError}.For<Messages::GetTeamInfoMessage>().Times(Fault::Always));
    Restart();
    OpenDialog();
    EXPECT_FALSE(SocialService::Instance().TeamData());
    EXPECT_FALSE(lookAtContributors());
}

TEST_F(TeamQuest, TheResultWaitsForAnAnswerAndForItsChests) {
    OpenBusyQuest();
    Hold(Type::Bomb, true);
    const int eventId = Quest().CurrentEventId(), coins = Coins();
    // Both lost replies leave the ended event without a word from the server. The log line marks
    // the moment when the request is given up, and even then the event has to stay, as its chest
    // is unpaid.
    server->Order(Fault{Fault::ReplyLost}.For<Messages::GetTeamQuestInfoMessage>().Times(2));
    Restart(Quest().RemainingTime() + 60);
    ASSERT_TRUE(engine->StepUntil([] { return !ReadLog("meta operations discarded").empty(); }, 60));
    engine->StepSeconds(0.5f);
    EXPECT_EQ(Quest().CurrentEventId(), eventId);

    // Without the home scene's answer, the dialog gets its first one while it pops in.
    server->Order(Fault::Edit<Messages::GetTeamQuestInfoResponseMessage>(
        [](auto& reply) { reply.set_status(int(TeamQuestCommandStatus::Throttle)); }));
    Restart();
    ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
    Settle();
    // A waiting chest can't be skipped: the close button is hidden and GoBackButton claims the
    // chest. Afterwards its text turns to "Continue" and the dialog can be closed, which lets the
    // next event in.
    EXPECT_FALSE(Dialog().CloseButton->Object()->IsActive());
    Tap("GoBackButton");
    OpenChests();
    EXPECT_EQ(Dialog().ContributorView->GoBackText->GetText(), "Continue");
    Tap("CloseButton");
    Settle();
    EXPECT_EQ(Coins(), coins + 100);
    EXPECT_EQ(Quest().CurrentEventId(), eventId + 1);
    EXPECT_EQ(SentEvents("TeamQuestResult").size(), 1u);
}

TEST_F(TeamQuest, AnEndedEventThatTheServerRefusesToDescribeMakesWayForTheNext) {
    OpenBusyQuest();
    const int eventId = Quest().CurrentEventId();
    // The two refusals differ in what they mean for an ended event. Throttle says nothing about
    // it, so it is kept for a later try, whereas Error is final and lets the next event take over.
    const auto refuse = [&](TeamQuestCommandStatus status, int times) {
        server->Order(Fault::Edit<Messages::GetTeamQuestInfoResponseMessage>([status](auto& reply) {
                          reply.set_status(int(status));
                      }).Times(times));
    };
    refuse(TeamQuestCommandStatus::Throttle, 2);  // for the home scene and the dialog
    Restart(Quest().RemainingTime() + 60);
    engine->StepSeconds(5);
    EXPECT_FALSE(TopDialog());
    EXPECT_EQ(Quest().CurrentEventId(), eventId) << "the server was only busy";

    refuse(TeamQuestCommandStatus::Error, Fault::Always);
    Restart();
    engine->StepSeconds(5);
    EXPECT_EQ(Quest().CurrentEventId(), eventId + 1);
    ExpectHomeAtRest();
}

TEST_F(TeamQuest, AKnownChestOutlastsARefusalAfterTheEnd) {
    for (const bool isKnownSinceTheEnd : {false, true}) {
        SCOPED_TRACE(isKnownSinceTheEnd);
        OpenQuest();
        Board().targets = {1, 20, 30};
        // Quests from the pass before would otherwise count towards this pass's target.
        Board().taken.clear();
        Hold(Type::Bomb, true);
        const int eventId = Quest().CurrentEventId(), coins = Coins();
        PassTime(Quest().RemainingTime() + 1);
        engine->StepSeconds(1);
        // An answer after the end settles what the team has reached. Without one, the refusals
        // leave that open, so the event outlasts its first result and a second look is needed.
        // That look must not pay again.
        if (isKnownSinceTheEnd) Refresh();
        server->Order(Fault::Edit<Messages::GetTeamQuestInfoResponseMessage>([](auto& reply) {
                          reply.set_status(int(TeamQuestCommandStatus::Error));
                      }).Times(Fault::Always));
        OpenDialog();
        Tap("GoBackButton");
        OpenChests();
        Tap("GoBackButton");
        Settle();
        EXPECT_EQ(Coins(), coins + 100);

        if (!isKnownSinceTheEnd) OpenDialog();  // a mate could have reached another chest before the end
        Settle();
        EXPECT_EQ(Quest().CurrentEventId(), eventId + 1);
        EXPECT_EQ(Coins(), coins + 100);
        ExpectHomeAtRest();
        // The refusal was ordered without a limit and would also hit the next pass.
        server->ClearFaults();
    }
}

TEST_F(TeamQuest, AnEndedEventWithoutAJoinedTeamIsPutAwayByATap) {
    OpenQuest(54, TeamRules::SmallTeam);
    const int eventId = Quest().CurrentEventId();
    PassTime(Quest().RemainingTime() + 1);
    engine->StepSeconds(1);
    // The team was too small to join, so there is no result to show, and the tap moves straight on
    // to the next event.
    Tap(Display);
    engine->StepSeconds(1);
    EXPECT_FALSE(TopDialog());
    EXPECT_EQ(Quest().CurrentEventId(), eventId + 1);
}

TEST_F(TeamQuest, ItsDialogReplacesAnotherOneAndItsChestsCanBeOpened) {
    OpenQuest();
    Board().targets = {1, 2, 3};
    Hold(Type::Bomb, true);
    MatesTake(Type::Help, 2);
    Refresh();
    Tap("SettingsPanel");
    // The settings are open at this point. The taps that follow depend on the replaced dialog
    // leaving nothing behind that covers the chests or the cards.
    TeamQuestDialogService::ShowInfoDialog();
    Settle();
    TapOpenButton(0);
    OpenChests();
    OpenCard(Type::Rocket);
    Tap("CloseCard");
}

TEST_F(TeamQuest, ItsDialogWaitsForAQuestionThatTheBackKeyHasOpened) {
    OpenQuest();
    Hold(Type::Rocket);
    Quest().IncreaseProgress(20);
    // The info dialog is due but not yet there, so the back key still finds the home scene and
    // opens its question. The dialog has to hold back while the question is open and come once it
    // is closed.
    engine->StepSeconds(0.5f);
    engine->PressBack();
    ASSERT_TRUE(WaitForDialog<GameQuitDialog>(0.2f));
    engine->StepSeconds(3);
    ASSERT_TRUE(Shown<GameQuitDialog>());
    Tap("CloseButton");
    EXPECT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
}

TEST_F(TeamQuest, AConfirmedLeaveWithoutAConnectionIsRefused) {
    OpenQuest();
    Hold(Type::Bomb);
    OpenDialog();
    OpenCard(Type::Bomb);
    Tap("LeaveButton");
    // The connection goes after the question was asked, so the refusal comes with the
    // confirmation. The question stays open, which is why NoButton can still be tapped.
    server->SetReachable(false);
    Tap("YesButton");
    EXPECT_EQ(FloatingMessage(), "No internet connection!");
    EXPECT_EQ(UserFlowStatisticsService::Instance().CurrentState(), UserFlowState::TeamQuestInfoDialog);
    Tap("NoButton");
    EXPECT_EQ(Card(Type::Bomb).GetStatus(), Status::Active);
}

TEST_F(TeamQuest, AChestReachedWhileThePlayerWasAwayOutlastsTheFirstLookAtTheResult) {
    OpenQuest();
    Board().targets = {2, 20, 30};
    Hold(Type::Bomb, true);
    // Together with the player's own quest this reaches the target of 2. No refresh follows, so
    // the player's side can't know of the chest before the restart.
    MatesTake(Type::Rocket, 1);
    server->Calendar().ListOnly({});  // no event follows
    // The stored successor has to go as well. With nothing to follow, the state at the end is
    // NotAvailable instead of Playing.
    TeamQuestEventDao::Instance().DeleteByPrimaryKey(Quest().GetUpcomingEntry()->Id);
    const int coins = Coins();
    Restart(Quest().RemainingTime() + 60);
    ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
    Settle();
    Tap("CloseButton");
    Settle();

    // Closing the first result without opening the chest must not forfeit it.
    ASSERT_TRUE(Quest().IsRewardClaimable());
    OpenDialog();
    Tap("GoBackButton");
    OpenChests();
    Tap("GoBackButton");
    Settle();
    EXPECT_EQ(Coins(), coins + 100);
    EXPECT_EQ(Quest().State(), TeamQuestServiceState::NotAvailable);
    ExpectHomeAtRest();
}

TEST_F(TeamQuest, AChestOutlastsAResultThatWasShownTooEarly) {
    OpenQuest();
    Board().targets = {2, 20, 30};
    Hold(Type::Bomb, true);
    // A second quest for the player beside the finished one, so that there is some progress to
    // lose.
    Board().taken.push_back({UserId(), int(Type::Rocket)});
    Refresh();
    Quest().IncreaseProgress(7);
    const int coins = Coins();
    // Stored because the remaining time changes with the clock, while the same shift is needed in
    // both directions.
    const int64_t shift = Quest().RemainingTime() + StandIn::Hour;
    const auto lookAtTheResult = [this] {
        ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
        Settle();
        // A waiting chest hides the close button, so the way out depends on what the result has to
        // offer.
        Tap(Dialog().CloseButton->Object()->IsActive() ? "CloseButton" : "GoBackButton");
        Settle();
    };
    // The device's clock alone is wrong: the result is shown while the server still runs the
    // event. With the clock put right, the event has to go on with its 7 intact.
    ShiftDeviceClock(shift);
    Restart();
    lookAtTheResult();
    ShiftDeviceClock(-shift);
    Restart();
    WaitForBackend();
    EXPECT_TRUE(Quest().IsPlaying());
    EXPECT_EQ(Quest().ActiveQuestProgress(), 7);

    MatesTake(Type::Rocket, 1);  // after the player's last visit
    // The early look must not count as having seen the result. The mate's quest has raised the
    // total to 2, so the first chest has to be offered now.
    Restart(Quest().RemainingTime() + 60);
    ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
    Settle();
    Tap("GoBackButton");
    OpenChests();
    Tap("GoBackButton");
    Settle();
    EXPECT_EQ(Coins(), coins + 100);

    // The server no longer runs the event, so a clock that is behind doesn't bring its result back.
    ShiftDeviceClock(-shift);
    Restart();
    WaitForBackend();
    ShiftDeviceClock(shift);
    Restart();
    engine->StepSeconds(5);
    EXPECT_FALSE(Shown<TeamQuestInfoDialog>());
    EXPECT_EQ(Coins(), coins + 100);
}

TEST_F(TeamQuest, AClaimThatCostsTheLoginIsPaidOnceAndLeavesNothingBehind) {
    OpenQuest();
    Hold(Type::Rocket);
    const int coins = Coins();
    // The token is revoked on the claim itself, which the completed quest sends without a tap. The
    // logout thus falls into the payout, which may neither be lost nor happen twice.
    server->Order(Fault{Fault::TokenRevoked}.For<SyncQuest>());
    Quest().IncreaseProgress(20);
    ASSERT_TRUE(engine->StepUntil([] { return UserId() == 0; }));
    Settle();  // logs in as the same player again
    Refresh();
    engine->StepSeconds(3);
    EXPECT_FALSE(TopDialog());
    EXPECT_TRUE(Quest().IsUserContributor());
    EXPECT_EQ(Coins(), coins + 50);
    ExpectHomeAtRest();
}

TEST_F(TeamQuest, LeavingTheTeamForfeitsTheHeldQuestAndTheShutChests) {
    OpenQuest();
    Board().targets = {1, 20, 30};
    Hold(Type::Bomb, true);
    Board().taken.push_back({UserId(), int(Type::Rocket)});
    Refresh();
    Quest().IncreaseProgress(7);
    // Makes sure that the chest could have been opened, so that the refusal below comes from
    // losing the team.
    ASSERT_TRUE(Quest().CanClaimChest(0));
    Kick();
    EXPECT_FALSE(Quest().ClaimChest(0));
    EXPECT_FALSE(FindDisplay()->ChestIndicator->IsActive());

    engine->StepSeconds(2);
    // Announcing the event again must not bring back the quest that was held before the kick.
    AnnounceQuest();
    Refresh();
    EXPECT_EQ(Quest().ActiveQuestType(), Type::None);
    EXPECT_EQ(Quest().ActiveQuestProgress(), 0);
}

TEST_F(TeamQuest, TheQuestionBeforeLeavingTheTeamNamesWhatIsLost) {
    OpenQuest();
    Board().targets = {1, 20, 30};
    // The cases build on one another, so their order matters: the 7 goes to the Bomb quest held
    // one case earlier, and the chest opened last is the one reached just before. An untouched
    // quest is no loss and gets the plain question.
    const std::tuple<const char*, std::function<void()>, std::string> cases[] = {
        {"no quest", [] {}, "Do you really want\nto leave your team?"},
        {"an untouched quest", [this] { Hold(Type::Bomb); }, "Do you really want\nto leave your team?"},
        {"a quest in progress", [] { Quest().IncreaseProgress(7); }, "You will lose your progress\nin the Team Quest."},
        {"a shut chest", [this] { Hold(Type::Bomb, true); }, "You will lose your progress\nin the Team Quest."},
        {"an opened chest", [] { Quest().ClaimChest(0); },
         "You will lose your progress\nand can't take part again\nuntil the next Team Quest."},
    };
    TeamScreens::TurnTo(*engine, Pages::SocialPageIndex);
    for (const auto& [state, reach, words] : cases) {
        SCOPED_TRACE(state);
        reach();
        Tap("InfoButton");
        Tap("LeaveButton");
        EXPECT_EQ(TeamScreens::CountText(*WaitForDialog<TeamLeaveConfirmDialog>(), words), 1);
        // Answering no keeps the player in the team, which the next case needs.
        Tap("NoButton");
    }
}

TEST_F(TeamQuest, TheEndWaitsForAnOpenCard) {
    OpenBusyQuest();
    Hold(Type::Bomb);
    OpenDialog();
    OpenCard(Type::Bomb);
    // The event ends under an open card. The result has to wait until the card is closed instead
    // of replacing it.
    PassTime(Quest().RemainingTime() + 1);
    engine->StepSeconds(1.5f);
    EXPECT_FALSE(Dialog().ContributorView->IsShown());
    Tap("CloseCard");
    engine->StepSeconds(1);
    EXPECT_TRUE(Dialog().ContributorView->IsShown());
    // There is no chest to claim, so one tap is enough to finish the result and let the next event
    // in.
    Tap("GoBackButton");
    engine->StepSeconds(3);
    EXPECT_EQ(Quest().State(), TeamQuestServiceState::Playing) << "the next event";
    ExpectHomeAtRest();
}

TEST_F(TeamQuest, AChestThatAMateReachesBehindTheOpenDialogOutlastsTheEnd) {
    using Info = Messages::GetTeamQuestInfoMessage;
    const Fault late = Fault{.kind = Fault::ReplyLate, .seconds = 3}.For<Info>();
    const Fault refused = Fault::Edit<Messages::GetTeamQuestInfoResponseMessage>(
        [](auto& reply) { reply.set_status(int(TeamQuestCommandStatus::Error)); });
    const auto label = [] { return Dialog().ContributorView->GoBackText->GetText(); };
    const auto closeAndReturn = [this] {
        Tap("CloseButton");
        Settle();
        OpenDialog();
    };
    // Without an answer the dialog can't know of the mate's chest and has nothing to claim. Coming
    // back has to ask the server again, and this time the chest is found.
    const auto closeWithoutAnswer = [&] {
        Settle();
        EXPECT_EQ(label(), "Continue");
        closeAndReturn();
    };
    struct Case {
        const char* name;
        std::optional<Fault> fault;  // of the answer after the end
        std::function<void()> afterTheEnd;
    };
    const Case cases[] = {
        {"answered at once", {}, {}},
        {"answered late", late, {}},
        {"closed before the answer", late, closeAndReturn},
        {"closed without an answer", Fault{Fault::ReplyLost}.For<Info>(), closeWithoutAnswer},
        {"closed after a refusal", refused, closeWithoutAnswer},
        {"killed before the answer", late, [this] { Restart(); }},
    };
    for (const auto& [name, fault, afterTheEnd] : cases) {
        SCOPED_TRACE(name);
        OpenQuest();
        Board().targets = {2, 20, 30};
        Board().taken.clear();  // those of the players before
        Hold(Type::Bomb, true);
        OpenDialog();
        // With the contributors open before the end, the text starts as "Go Back". The wait
        // further down lasts until it has changed to that of a result.
        Tap("ContributorButton");
        const int coins = Coins(), eventId = Quest().CurrentEventId();
        // One quest of the player's and this one make the target of 2. The fault is ordered
        // between this and the end, so it meets the question that the end brings up.
        MatesTake(Type::Rocket, 1);
        if (fault) server->Order(*fault);
        PassTime(Quest().RemainingTime());
        // Some cases have no action, and calling an empty std::function would throw.
        if (afterTheEnd) afterTheEnd();

        ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
        ASSERT_TRUE(engine->StepUntil([&] { return Dialog().ContributorView->IsShown() && label() != "Go Back"; }));
        EXPECT_EQ(label(), "Claim");
        // The first tap claims the chest, the second leaves the result and makes way for the next
        // event.
        Tap("GoBackButton");
        OpenChests();
        Tap("GoBackButton");
        Settle();
        EXPECT_EQ(Coins(), coins + 100);
        EXPECT_EQ(Quest().CurrentEventId(), eventId + 1);
        ExpectHomeAtRest();
    }
}

TEST_F(TeamQuest, AChestOpenedAcrossTheEndDoesNotCostTheNextOne) {
    for (const bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled);
        OpenQuest();
        Board().targets = {1, 2, 30};
        Board().taken.clear();
        Hold(Type::Bomb, true);
        OpenDialog();
        const int coins = Coins();
        // The player's own quest has reached chest 0. This one makes 2 and so reaches chest 1,
        // which the open dialog doesn't know yet.
        MatesTake(Type::Rocket, 1);
        // The late answer lets chest 0 be opened before chest 1 is known, and the lost reply
        // leaves that claim unconfirmed across the end.
        server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 3}.For<Messages::GetTeamQuestInfoMessage>());
        server->Order(Fault{Fault::ReplyLost}.For<Messages::SyncTeamQuestTeamRewardClaimMessage>());
        PassTime(Quest().RemainingTime());
        TapOpenButton(0);
        if (isKilled) {
            // The restart cuts the opening short. Chest 0 still has to be paid exactly once, and
            // chest 1 offered afterwards: 100 + 250 in both passes.
            Restart();
            ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
        } else {
            OpenChests();
        }
        Settle();
        Tap("GoBackButton");
        OpenChests();
        EXPECT_EQ(Coins(), coins + 100 + 250);
        EXPECT_EQ(Dialog().ContributorView->GoBackText->GetText(), "Continue");
    }
}

TEST_F(TeamQuest, ThePlayersRowStaysInViewBelowTheContributors) {
    OpenBusyQuest();
    OpenDialog();
    Tap("ContributorButton");
    engine->StepSeconds(0.3f);
    Tap(*Dialog().ContributorButton);  // a double tap
    const TeamQuestContributorView& view = *Dialog().ContributorView;
    const auto rows = TeamScreens::Visible<TeamQuestContributorEntry>(view);
    EXPECT_EQ(rows.front()->ScoreText->GetText(), "1");
    EXPECT_EQ(rows.back()->NameText->GetText(), "Robin");
    EXPECT_TRUE(rows.back()->IsShownInBottom);
    // While the player's own row is out of view, a copy stands at the bottom. At the end of the
    // list the real row appears and the copy has to go, so the name may be found once.
    view.VerticalScrollableArea->ScrollContentToBottom();
    EXPECT_EQ(TeamScreens::CountText(view, "Robin"), 1);
    Tap("GoBackButton");
    EXPECT_TRUE(Dialog().QuestView->IsShown());
}

TEST_F(TeamQuest, APlayerWithoutATeamIsLedToOneAndBack) {
    OpenQuest(54, 0);
    Tap(Display);
    Tap("FindTeamButton");
    engine->StepSeconds(2);
    ExpectFreeLocks();
    // The player joins on the server's side, and the reconnect lets the game learn of it. Back on
    // the episode page the dialog has to open without another tap on the display.
    Teams().AddMember(TeamRules::OpenTeam, UserId());
    SocialService::Instance().TryConnectToSocial();
    Settle();
    TeamScreens::TurnTo(*engine, Pages::EpisodePageIndex);
    EXPECT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
}

TEST_F(TeamQuest, AnUnknownKindAndAnOddChestCostOneErrorEach) {
    const std::string coins = R"({"rewardType":1,"amount":10})";
    // A single chest with five equal rewards of 10 coins, which still has to pay 5 x 10 = 50. The
    // data has to be in place before the event is opened.
    EventData() = R"({"chests":[{"rewards":[)" + coins + "," + coins + "," + coins + "," + coins + "," + coins +
                  R"(]}],"quests":[]})";
    OfferQuests({99, int(Type::Bomb)}, 5);
    OpenQuest();
    Board().targets = {1};
    Hold(Type::Bomb, true);
    OpenDialog();
    // The unknown kind 99 gets no card, which leaves the one for Bomb.
    EXPECT_EQ(Dialog().Object()->GetComponentsBelow<TeamQuestQuestEntry>().size(), 1u);
    TapChest(0);
    const int before = Coins();
    TapOpenButton(0);
    OpenChests();
    EXPECT_EQ(Coins(), before + 50);
    // Counted over the whole test: one error for the unknown kind and one for the chest, however
    // often either is looked at.
    EXPECT_EQ(ReadLog("Error |").size(), 2u);
}

using TeamQuestAtHome = WithQuestScreens<EpisodeGame>;

TEST_F(TeamQuestAtHome, AQuestCompletedByAMovieIsClaimedAfterItsCelebration) {
    const auto tasks = StarTaskMigrateUtil::GetOrderOfPlay(2);
    OfferQuests({int(Type::ShootTheMovie)}, 1);
    // All tasks but the last are done, so that buying it leads to the movie that the quest counts.
    OpenEpisode(2, int(tasks.size()) - 1, 30);
    AnnounceQuest();
    Hold(Type::ShootTheMovie);
    BuyOnMap(tasks.back()->ActionId);
    CollectGift();
    WaitForProjector();
    // The dialog must not cover the movie or the celebration after it.
    EXPECT_FALSE(Shown<TeamQuestInfoDialog>());
    const auto tapThrough = [this] {
        // The taps carry the player through the celebration and stop as soon as the dialog is
        // there, since another one could press something in it.
        if (!Shown<TeamQuestInfoDialog>()) engine->Tap({0, -3});
        return Shown<TeamQuestInfoDialog>() != nullptr;
    };
    ASSERT_TRUE(engine->StepUntil(tapThrough, 90));
    WaitForBackend();
    WaitForAnimations();
    EXPECT_TRUE(Quest().IsUserContributor());
    Tap("CloseButton");
    ExpectFreeLocks();
}

}  // namespace
