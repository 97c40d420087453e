#include "analytics/SentEvents.h"
#include "analytics/SocialAnalyticsService.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "backend/FaultTable.h"
#include "backend/OnlineGame.h"
#include "events/leaderboards/GetLeaderboardCommand.h"
#include "events/leaderboards/LeaderboardService.h"
#include "home/MainSceneStateService.h"
#include "home/TeamScreens.h"
#include "home/leaderboard/LeaderboardEntryViews.h"
#include "home/leaderboard/LeaderboardViews.h"
#include "home/leaderboard/ViewTeamButton.h"
#include "home/profile/SetNicknameDialog.h"
#include "home/teams/PlayerText.h"
#include "home/teams/TeamCommands.h"
#include "home/teams/badges/TeamBadgeView.h"
#include "home/teams/dialogs/TeamInfoDialog.h"
#include "home/teams/dialogs/TeamMemberEntryView.h"
#include "home/teams/dialogs/TeamMetaDataContainer.h"
#include "home/teams/page/TeamSearchEntryView.h"
#include "protocol/core/createTeamMessage.pb.h"
#include "protocol/core/createTeamResponseMessage.pb.h"
#include "protocol/core/getSocialInfoMessage.pb.h"
#include "protocol/core/getTeamInfoMessage.pb.h"
#include "protocol/core/getTeamInfoResponseMessage.pb.h"
#include "protocol/core/joinTeamMessage.pb.h"
#include "protocol/core/joinTeamResponseMessage.pb.h"
#include "protocol/core/loginRequestMessage.pb.h"
#include "protocol/core/searchTeamMessage.pb.h"
#include "protocol/core/updateTeamMessage.pb.h"
#include "protocol/core/updateTeamResponseMessage.pb.h"
#include "protocol/core/usersDetailMetaData.pb.h"
#include "protocol/events/getLeaderboardMessage.pb.h"
#include "protocol/events/getLeaderboardResponseMessage.pb.h"

using namespace TeamScreens;
using enum SocialPageViewType;

class Teams : public OnlineGame {
protected:
    void OpenSocialPage(int level = 21) {
        OpenOnline(level);
        TurnTo(*engine, Pages::SocialPageIndex);
    }
    void Search(const std::string& term) {
        Tap("SearchField");
        for (int i = 0; i < 15; ++i) InputSystem::FeedKey(InputSystem::Key::Backspace);
        Enter(*engine, term);
        if (!term.empty()) Tap("SearchButton");
        WaitForBackend();
    }
    void TryJoinFirstTeam() {
        engine->StepSeconds(0.3f);  // the last dialog's backdrop fades
        Tap(*Visible<TeamSearchEntryView>(Social()).at(0)->JoinButton);
        Tap("JoinButton");
    }
    void FillInAndFound() {
        Tap("CreateButton");
        Tap("NameField");
        Enter(*engine, "Rabbit Champs");
        Tap("FoundButton");
    }
    TeamRules& Rules() { return server->Get<TeamRules>(); }
};

TEST_F(Teams, APlayerChoosesANicknameJoinsAndLeaves) {
    using TeamInfo = Messages::GetTeamInfoResponseMessage;
    server->Order(Fault::Edit<TeamInfo>([](TeamInfo& reply) {
                      reply.mutable_teamdata()->mutable_teammetadata()->set_count(2);  // lags behind the list
                  }).Times(Fault::Always));
    OpenSocialPage();
    TryJoinFirstTeam();
    ASSERT_TRUE(WaitForDialog<SetNicknameDialog>());
    engine->StepSeconds(0.5f);
    Enter(*engine, "ab");
    Tap("ContinueButton");
    EXPECT_EQ(FloatingMessage(), "Nickname should be at least 3 characters!");
    Tap("Body/Field");
    Enter(*engine, "<b>c</b>  d#0123456789012345");
    engine->StepSeconds(0.5f);
    ASSERT_TRUE(Shown<SetNicknameDialog>()) << "the keyboard's Done key only puts the keyboard away";
    Tap("ContinueButton");
    ASSERT_TRUE(engine->StepUntil(IsChatReady, 5));
    EXPECT_EQ(server->FindPlayer(UserId())->name, "abc d0123456789");
    EXPECT_EQ(CountText(Chat(), "Online: 4/13"), 1);
    EXPECT_FALSE(TopDialog());

    Tap("InfoButton");
    Tap("LeaveButton");
    Tap("YesButton");
    WaitForBackend();
    EXPECT_EQ(Social().CurrentViewType(), SearchTeam);
    EXPECT_FALSE(Rules().TeamOf(UserId()));
    EXPECT_EQ(SentEvents("TeamJoin").size(), 1u);
    EXPECT_EQ(SentEvents("TeamLeave").size(), 1u);
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(Teams, TheHeadingIsCompleteThoughItsEntranceWasCutShort) {
    OpenSocialPage();
    UserService::Instance().ChangeNickname("Robin");
    server->Order(Fault{Fault::ChannelRefused}.Times(3));
    TryJoinFirstTeam();
    ASSERT_TRUE(engine->StepUntil(IsChatReady, 60));
    EXPECT_FALSE(server->HasOrderedFaults());
    engine->Step(2);
    EXPECT_FLOAT_EQ(Chat().TeamBadge->Object()->LocalScale().x, 0.95f);
}

TEST_F(Teams, ARefusedJoinSaysWhyAndLeavesThePageUsable) {
    OpenSocialPage();
    UserService::Instance().ChangeNickname("Robin");
    for (const auto& [term, message] :
         {std::pair("full house", "Team is full!"), {"silver", "Your level is not enough for this team!"}}) {
        Search(term);
        TryJoinFirstTeam();
        EXPECT_EQ(FloatingMessage(), message);
        Tap("Title/CloseButton");
    }
    Search("");
    for (const auto& [status, message] : {std::pair(3, "You have been kicked from this team."),
                                          {2, "You are already in a team!"},
                                          {1, "Team is full!"}}) {
        server->Order(
            Fault::Edit<Messages::JoinTeamResponseMessage>([status](auto& reply) { reply.set_statuscode(status); }));
        TryJoinFirstTeam();
        WaitForBackend();
        EXPECT_EQ(FloatingMessage(), message);
        EXPECT_EQ(Social().CurrentViewType(), SearchTeam);
        EXPECT_EQ(UserService::Instance().TeamId(), 0);
        Rules().RemoveMember(UserId());  // only the reply was changed
    }
}

TEST_F(Teams, CoinsArePaidOnlyForATeamThatExists) {
    const auto refuse = [this](Messages::CreateTeamResponseMessage& reply) {
        reply.set_statuscode(1);
        Rules().RemoveMember(UserId());
    };
    const struct {
        Fault fault;
        int paid;
        SocialPageViewType view;
    } cases[] = {
        {Fault::Edit<Messages::CreateTeamResponseMessage>(refuse), 0, SearchTeam},
        {Fault{Fault::HttpError}.For<Messages::CreateTeamMessage>(), 0, SearchTeam},
        {Fault{Fault::ReplyLost}.For<Messages::CreateTeamMessage>(), 100, TeamPage},
    };
    OpenSocialPage();
    UserService::Instance().ChangeNickname("Robin");
    const int coins = Inventory().Coins();
    for (const auto& [fault, paid, view] : cases) {
        SCOPED_TRACE(fault.kind);
        server->Order(fault);
        FillInAndFound();
        WaitForBackend();
        EXPECT_EQ(Inventory().Coins(), coins - paid);
        EXPECT_EQ(Social().CurrentViewType(), view);
    }
}

TEST_F(Teams, AnAnswerFromBeforeThePaymentRefundsNothing) {
    OpenSocialPage();
    UserService::Instance().ChangeNickname("Robin");
    WaitForBackend();
    const int coins = Inventory().Coins();
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 10}.For<Messages::GetSocialInfoMessage>());
    SocialService::Instance().GetSocialInfo({});
    FillInAndFound();
    WaitForBackend();
    EXPECT_EQ(Social().CurrentViewType(), TeamPage);
    EXPECT_EQ(Inventory().Coins(), coins - 100);
}

TEST_F(Teams, AGameKilledAfterPayingRefundsOnce) {
    OpenSocialPage();
    const int coins = Inventory().Coins();
    FillInAndFound();
    ASSERT_TRUE(WaitForDialog<SetNicknameDialog>());
    EXPECT_EQ(Inventory().Coins(), coins - 100);
    for (int restart = 0; restart < 2; ++restart) {
        Restart();
        WaitForBackend();
        EXPECT_EQ(Inventory().Coins(), coins);
    }
}

TEST_F(Teams, AnotherTeamDoesNotKeepThePriceOfOneThatWasNotFounded) {
    OpenSocialPage();
    UserService::Instance().ChangeNickname("Robin");
    const int coins = Inventory().Coins();
    Messages::TeamData team;
    team.mutable_teammetadata()->set_teamid(TeamRules::OpenTeam);
    for (const bool isReplyLost : {false, true}) {
        SCOPED_TRACE(isReplyLost);
        server->Order(Fault{Fault::NoConnection}.For<Messages::CreateTeamMessage>());
        server->Order(Fault{Fault::NoConnection}.For<Messages::GetSocialInfoMessage>());
        FillInAndFound();
        WaitForBackend();
        EXPECT_EQ(Inventory().Coins(), coins - 100);

        if (isReplyLost) server->Order(Fault{Fault::ReplyLost}.For<Messages::JoinTeamMessage>());
        SocialService::Instance().JoinTeam(team, 0, [](int) {});
        WaitForBackend();
        Restart();
        WaitForBackend();
        EXPECT_EQ(UserService::Instance().TeamId(), TeamRules::OpenTeam);
        EXPECT_EQ(Inventory().Coins(), coins);

        SocialService::Instance().LeaveCurrentTeam(0, [](int) {});
        WaitForBackend();
        TurnTo(*engine, Pages::SocialPageIndex);
        SocialService::Instance().UpdateSocialPageView(true);
    }
}

TEST_F(Teams, OnlyTheButtonSearches) {
    OpenSocialPage();
    const auto rows = [] { return Visible<TeamSearchEntryView>(Social()).size(); };
    const size_t suggested = rows();
    Tap("SearchField");
    Enter(*engine, "no such team");
    EXPECT_EQ(rows(), suggested);
    Tap("SearchButton");
    WaitForBackend();
    EXPECT_EQ(rows(), 0u);
    EXPECT_EQ(SentEvents("Search").size(), 1u);
    Search("");
    EXPECT_EQ(rows(), suggested);
}

TEST_F(Teams, TheSearchIgnoresCaseAccentsAndPunctuation) {
    OpenSocialPage();
    for (const auto& [term, name] : {std::pair("matinee", "Matinée"),
                                     {"YILDIZ", "Yıldızlar"},
                                     {"cinéphiles", "Les Cinéphiles"},
                                     {"drive in ", "Drive-In"}}) {
        Search(term);
        EXPECT_FALSE(server->Received<Messages::SearchTeamMessage>().back().searchterm().ends_with(' '));
        const auto rows = Visible<TeamSearchEntryView>(Social());
        ASSERT_EQ(rows.size(), 1u) << term;
        EXPECT_EQ(rows[0]->TeamName->GetText(), PlayerText::Name(name));
    }
}

TEST_F(Teams, TheLeaderEditsAndKicks) {
    OpenOnline(60);
    JoinChat(*engine, *server, true);
    const auto team = [] { return SocialService::Instance().TeamData()->teammetadata(); };
    Tap("InfoButton");
    Tap("EditButton");
    Tap("TypeRight");
    engine->StepSeconds(0.2f);
    Tap(*TopDialog()->Object()->GetComponentBelow<TeamMetaDataContainer>()->TeamTypeRightButton);  // a double tap
    Tap("LevelRight");
    Tap("LevelRight");
    EXPECT_EQ(FloatingMessage(), "Reach level 100 to increase Required Level limit.");
    Tap("DescriptionField");
    InputSystem::FeedText("Popcorn!");
    engine->Step();
    TapBackdrop();  // only puts the keyboard away
    engine->StepSeconds(0.5f);
    Tap("SaveButton");
    EXPECT_EQ(team().closed(), 0) << "not before the server has agreed";
    ASSERT_TRUE(engine->StepUntil(IsChatReady, 5));
    EXPECT_EQ(std::tuple(team().closed(), team().level(), team().count()), std::tuple(1, 50, 13));
    EXPECT_TRUE(team().teamtext().ends_with("Popcorn!")) << team().teamtext();

    Tap("InfoButton");
    engine->StepSeconds(0.5f);
    const TeamMemberEntryView& best = *Visible<TeamMemberEntryView>(*TopDialog())[0];
    const std::string name = best.Nickname->GetText();
    Tap(best);
    Tap("KickBubble/Offset/Button");
    Tap("YesButton");
    EXPECT_EQ(CountText(*TopDialog(), name + " won't be\nable to rejoin your team."), 1);
    Tap("YesButton");
    WaitForBackend();
    EXPECT_EQ(CountText(*TopDialog(), name), 0);
    EXPECT_EQ(CountText(*TopDialog(), "12/50"), 1);
    Tap("Title/CloseButton");
    EXPECT_EQ(CountText(Chat(), name + " has been kicked from the team by Robin!"), 1);
    ExpectNoErrors();
}

TEST_F(Teams, ARefusedEditLeavesTheTeamAsItWas) {
    OpenOnline(60);
    JoinChat(*engine, *server, true);
    const auto team = [] { return SocialService::Instance().TeamData()->teammetadata().DebugString(); };
    const std::string before = team();
    Messages::UpdateTeamResponseMessage refusal;
    refusal.set_statuscode(1);
    Tap("InfoButton");
    Tap("EditButton");
    Tap("TypeRight");
    server->Order(Fault::Replace(refusal));
    server->Order(Fault{Fault::Silence}.For<Messages::GetTeamInfoMessage>());  // only the reply was changed
    Tap("SaveButton");
    engine->StepSeconds(1);
    EXPECT_EQ(server->Received<Messages::UpdateTeamMessage>().size(), 1u);
    EXPECT_EQ(Social().CurrentViewType(), TeamPage);
    EXPECT_EQ(team(), before);
}

TEST_F(Teams, TheLeaderboardWorksFromItsStoredCopyWithoutNetwork) {
    OpenOnline(995);
    using Rankings = Messages::GetLeaderboardResponseMessage;
    server->Order(Fault::Edit<Rankings>([](Rankings& reply) { reply.clear_data(); }));
    LeaderboardService::Instance().SendGetLeaderboardCommand();
    WaitForBackend();
    server->SetReachable(false);
    server->Order(Fault{Fault::NoConnection}.Times(Fault::Always));
    Restart();
    TurnTo(*engine, Pages::LeaderboardPageIndex);
    const auto rows = Visible<UserLeaderboardEntryView>(Leaderboard());
    EXPECT_LT(rows.size(), 10u) << "only the rows in sight have views";
    ASSERT_EQ(std::ranges::count(rows, "UserLeaderboardEntryPlayer(Pooled)", &Component::Name), 1);
    EXPECT_EQ(CountText(Leaderboard(), "You"), 1);

    auto& list = *Leaderboard().Object()->GetComponentBelow<VerticalScrollableArea>();
    list.ScrollContentToBottom();
    UnloadUnused();  // as after a film
    list.ScrollContentToTop();
    EXPECT_EQ(engine->Log(), std::vector<std::string>()) << "every row can be made again";
    Tap("TeamsTab");
    EXPECT_EQ(CountText(Leaderboard(), "Full House"), 1);
    Tap("AchievementsTab");
    EXPECT_FALSE(Visible<AchievementLeaderboardEntryView>(Leaderboard()).empty());
}

TEST_F(Teams, ANewPlayerWhoWaitsForTheLoginAsksForTheRankingsOnce) {
    server->Order(Fault{Fault::NoConnection}.For<Messages::LoginRequestMessage>().Times(Fault::Always));
    OpenHome(5);
    TurnTo(*engine, Pages::LeaderboardPageIndex);
    for (int i = 0; i < 6000; ++i) engine->StepUneven(0.1f);
    Tap("TeamsTab");
    server->ClearFaults();
    WaitForBackend();
    EXPECT_EQ(server->Received<Messages::GetLeaderboardMessage>().size(), 1u);
    EXPECT_EQ(CountText(Leaderboard(), "Full House"), 1);
}

TEST_F(Teams, JoiningFromTheLeaderboardTurnsToTheChat) {
    OpenOnline(21);
    UserService::Instance().ChangeNickname("Robin");
    TurnTo(*engine, Pages::LeaderboardPageIndex);
    Tap("TeamsTab");
    Tap(*Visible<TeamLeaderboardEntryView>(Leaderboard())[3]);
    Tap("ViewTeamButton/Offset/Button");
    Tap("JoinButton");
    ASSERT_TRUE(engine->StepUntil(IsChatReady, 5));
    EXPECT_EQ(MainSceneUI::Instance().Pages->CurrentPageIndex, Pages::SocialPageIndex);
    TurnTo(*engine, Pages::LeaderboardPageIndex);
    EXPECT_EQ(Visible<TeamLeaderboardEntryView>(Leaderboard())[3]->Name(), "TeamLeaderboardEntryPlayerTeam(Pooled)");

    const LockHolds film = MainSceneStateService::Instance().HoldAllButtonLocks();
    SocialService::Instance().LeaveCurrentTeam(TeamJoinData::ChannelLeaderboard, [](int) {});
    WaitForBackend();
    EXPECT_FALSE(Rules().TeamOf(UserId()));
    EXPECT_EQ(MainSceneUI::Instance().Pages->CurrentPageIndex, Pages::LeaderboardPageIndex) << "a late answer";
}

TEST_F(Teams, ADoubleTapOnARowLeavesItsBubbleOpen) {
    OpenOnline(21);
    TurnTo(*engine, Pages::LeaderboardPageIndex);
    Tap("TeamsTab");
    engine->StepSeconds(1);
    const auto rows = Visible<TeamLeaderboardEntryView>(Leaderboard());
    const ViewTeamButton& bubble = *Leaderboard().Object()->GetComponentBelow<ViewTeamButton>();
    struct Case {
        float pause;  // since the tap before
        size_t row;
        bool isOpen;
    };
    for (const auto& [pause, row, isOpen] :
         {Case{1, 3, true}, {0.3f, 3, true}, {0.3f, 2, true}, {0.3f, 2, true}, {0.7f, 2, false}, {0.3f, 2, false}}) {
        SCOPED_TRACE(testing::Message() << pause << " s later, row " << row);
        engine->StepSeconds(pause - TestEngine::TapSeconds);
        Tap(*rows[row]);
        EXPECT_EQ(bubble.ViewActive, isOpen);
        if (isOpen) EXPECT_EQ(bubble.LastSetPosition.y, rows[row]->Object()->Position().y);
    }
}

TEST_F(Teams, ABubbleFollowsItsRowWhileTheListReturnsToItsEnd) {
    OpenOnline(21);
    TurnTo(*engine, Pages::LeaderboardPageIndex);
    Tap("TeamsTab");
    for (const float y : {2.0f, 1.0f, 0.0f, -1.0f, -2.0f})
        engine->Touch({0, y}, y == 2 ? TouchPhase::Began : TouchPhase::Moved), engine->Step();
    engine->Touch({0, -2}, TouchPhase::Ended);
    engine->Step(3);

    const TeamLeaderboardEntryView& row = *Visible<TeamLeaderboardEntryView>(Leaderboard())[3];
    const ViewTeamButton& bubble = *Leaderboard().Object()->GetComponentBelow<ViewTeamButton>();
    Tap(row);
    EXPECT_FALSE(bubble.ViewActive) << "the finger only stops the list, which then goes on returning";
    engine->StepSeconds(0.4f);
    Tap(row);
    EXPECT_TRUE(bubble.ViewActive);
    const float before = row.Object()->Position().y, distance = bubble.Object()->Position().y - before;
    engine->StepSeconds(2);
    EXPECT_GT(row.Object()->Position().y, before + 0.05f);
    EXPECT_NEAR(bubble.Object()->Position().y - row.Object()->Position().y, distance, 0.001f);
    Tap(row);
    EXPECT_FALSE(bubble.ViewActive);
}

TEST_F(Teams, ThePlayerMovesUpInAnOlderRanking) {
    OpenOnline(52);
    // Levels, best first; the player's entry is negative.
    const std::pair<std::vector<int>, std::vector<int>> cases[] = {
        {{90, 60}, {90, 60}},
        {{90, 52, 40, 30}, {90, 52, -52, 40}},
        {{90, 40, -35, 30}, {90, -52, 40, 30}},
        {{-70, 60, 30}, {-52, 60, 30}},
        {{10}, {-52}},
    };
    for (const auto& [before, after] : cases) {
        Messages::UsersDetailMetaData ranking;
        for (const int level : before) {
            Messages::UserDetailMetaData& user = *ranking.add_users();
            user.set_userid(level < 0 ? UserId() : level);
            user.set_level(std::abs(level));
            user.set_clprogress(-1);
        }
        UsersGlobalLeaderboardView::TryUpdateUserState(ranking);
        std::vector<int> levels;
        for (const auto& user : ranking.users())
            levels.push_back(user.userid() == UserId() ? -user.level() : user.level());
        EXPECT_EQ(levels, after);
    }
}

TEST_F(FaultTable, GetSocialInfo) {
    OpenOnline(10);
    int status = 1;
    RunFaults({.make =
                   [&] {
                       return std::make_shared<GetSocialInfoCommand>(
                           [&](int result, int64_t, const std::string&) { status = result; });
                   },
               .check = [&](bool, bool isAnswered) { EXPECT_EQ(std::exchange(status, 1), isAnswered ? 0 : -1); }});
}

TEST_F(FaultTable, GetLeaderboard) {
    OpenOnline(10);
    std::vector<int> statuses;
    RunFaults(
        {.make = [&] { return std::make_shared<GetLeaderboardCommand>(-1, [&](int s) { statuses.push_back(s); }); },
         .check = [&](bool,
                      bool isAnswered) { EXPECT_EQ(std::exchange(statuses, {}), std::vector{isAnswered ? 0 : -1}); }});
}
