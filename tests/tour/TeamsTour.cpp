/*
 * Covers the social page, the team chat, the leader's dialogs and the leaderboard. Rows with a
 * server call StartServer() before OpenHome(), and those that need a team then call JoinChat(),
 * which returns the ids of the mates who can speak through ChatRules. Mates act on the server side
 * and the player by taps, so engine time has to pass before a message or reply can be seen.
 * Visible() gives the rows on screen, and a fixed index into it relies on enough of them being
 * there.
 */
#include "app/dialog/DialogService.h"
#include "home/TeamScreens.h"
#include "home/leaderboard/LeaderboardEntryViews.h"
#include "home/teams/chat/TeamChatEntryViews.h"
#include "home/teams/dialogs/TeamLeaveConfirmDialog.h"
#include "home/teams/dialogs/TeamMemberEntryView.h"
#include "home/teams/page/TeamSearchEntryView.h"
#include "protocol/events/getLeaderboardResponseMessage.pb.h"
#include "tour/Tour.h"

using namespace TeamScreens;

TEST_F(Tour, Teams_Locked) {
    OpenHome(8);
    TurnTo(*engine, Pages::SocialPageIndex);
}

TEST_F(Tour, Teams_NoConnection) {
    // No server is started, so both pages are pictured without a connection.
    OpenHome(21);
    TurnTo(*engine, Pages::SocialPageIndex);
    Look("Social");
    TurnTo(*engine, Pages::LeaderboardPageIndex);
    Tap("TeamsTab");
    Look("LeaderboardLoading");
}

TEST_F(Tour, Teams_SearchAndCreate) {
    StartServer();
    OpenHome(21);
    TurnTo(*engine, Pages::SocialPageIndex);
    Look("Search");
    Tap(*Visible<TeamSearchEntryView>(Social())[0]->JoinButton);
    engine->StepSeconds(1);
    Look("Info");
    Tap("Title/CloseButton");
    Tap("CreateButton");
    Tap("NameField");
    Enter(*engine, "Movie Stars");
    Tap("DescriptionField");
    Enter(*engine, "We love popcorn 🍿");
    Look("Create");
}

TEST_F(Tour, Teams_Chat) {
    StartServer();
    OpenHome(21);
    const std::vector<int64_t> mates = JoinChat(*engine, *server);
    ChatRules& chat = server->Get<ChatRules>();
    // Mixes several scripts and emoji in one message; Look() keeps stepping until their glyphs are
    // complete.
    chat.Say(mates[0], "Welcome! 👋🏽 Всем привет! Hoş geldin 🇹🇷 ようこそ 환영해요 ❤️");
    engine->StepSeconds(0.5f);
    Tap("ChatButton");
    Enter(*engine, "Thanks, glad to be here 😀");
    chat.AskForLives(mates[1]);
    // The third mate helps the second, so the request already has one helper when the player taps
    // HelpButton.
    chat.Help(mates[2], mates[1]);
    engine->StepSeconds(2);
    Look();
    Tap("HelpButton");
    engine->StepSeconds(1.2f);
    Look("Helped");
    engine->StepSeconds(2);
    Tap(*Visible<TeamChatMessageEntryView>(Chat())[0]);
    engine->StepSeconds(0.5f);
    Look("Report");
    Tap("AskButton");
    engine->StepSeconds(1);
    Tap("ChatButton");
    // Feeds the text without the Enter() helper used above, and the picture is taken while the
    // field is still in use.
    InputSystem::FeedText("See you later 🎬");
    engine->StepSeconds(0.2f);
    Look("Typing");
}

TEST_F(Tour, Teams_HostileTexts) {
    StartServer();
    OpenHome(21);
    const std::vector<int64_t> mates = JoinChat(*engine, *server);
    std::string accents = "Z";
    // Sixty rounds of three code points after the Z make 181 code points in 421 bytes, yet they
    // all attach to a single base letter.
    for (int i = 0; i < 60; ++i) accents += "\u0301\u200D\u0308";
    // Three extremes: markup with line breaks and a byte that is invalid in UTF-8, ten thousand
    // letters with no place to break, and the stacked accents.
    for (const std::string& text :
         {std::string("<size=90><color=#FF0000>big\n\n\nred \xff"), std::string(10'000, 'W'), accents})
        server->Get<ChatRules>().Say(mates[0], text);
    engine->StepSeconds(1);
    Look();
    for (const TeamChatMessageEntryView* row : Visible<TeamChatMessageEntryView>(Chat())) {
        // Both rectangles are upright, so testing two opposite corners of the text is enough to
        // show that it lies inside the frame.
        const Rect frame = row->FrameSpriteRenderer->Bounds(), text = row->MessageText->Bounds();
        EXPECT_TRUE(frame.Contains(text.min) && frame.Contains(text.max)) << row->MessageText->GetText();
        EXPECT_LT(frame.Height(), 6);
    }
    // The tags must appear as plain text, the three line breaks as one space and the invalid byte
    // as U+FFFD, in exactly one place.
    EXPECT_EQ(CountText(Chat(), "<size=90><color=#FF0000>big red \uFFFD"), 1);
}

TEST_F(Tour, Teams_Leader) {
    StartServer();
    OpenHome(21);
    JoinChat(*engine, *server, true);
    Tap("InfoButton");
    engine->StepSeconds(1);
    Tap(*Visible<TeamMemberEntryView>(*TopDialog())[1]);
    engine->StepSeconds(0.5f);
    Look("Members");
    Tap("KickBubble/Offset/Button");
    Tap("YesButton");
    engine->StepSeconds(0.5f);
    Look("Kick");
    // Declines the question, so the member stays and the team can still be edited.
    Tap("NoButton");
    Tap("EditButton");
    engine->StepSeconds(0.5f);
    Look("Edit");
    Tap("Body/CloseButton");
    // Opened directly with a template path instead of through the team's own buttons. NoButton
    // dismisses this variant before the second one opens.
    DialogService::Instance().OpenDialog<TeamLeaveConfirmDialog>(TeamLeaveConfirmDialog::TeamQuestTemplatePath, 0);
    engine->StepSeconds(0.5f);
    Look("Leave");
    Tap("NoButton");
    DialogService::Instance().OpenDialog<TeamLeaveConfirmDialog>(TeamLeaveConfirmDialog::TeamQuestProgressTemplatePath,
                                                                 0);
    engine->StepSeconds(0.5f);
    Look("LeaveInProgress");
}

TEST_F(Tour, Teams_Leaderboard) {
    StartServer();
    OpenHome(995);
    JoinChat(*engine, *server);
    using Reply = Messages::GetLeaderboardResponseMessage;
    // Ordered before ReloadPage() so that the reloaded reply carries the edit: the first global
    // player gets a name in two scripts and large numbers.
    server->Order(StandIn::Fault::Edit<Reply>([](Reply& reply) {
        Messages::UserDetailMetaData& best = *reply.mutable_data()->mutable_userglobal()->mutable_users(0);
        best.set_nickname("Александра映画監督です");
        best.set_level(1001);
        best.set_clprogress(128);
    }));
    Leaderboard().ReloadPage();
    TurnTo(*engine, Pages::LeaderboardPageIndex);
    WaitForBackend();
    Look("Players");
    Tap("TeamsTab");
    // Takes the seventh visible team, so at least seven rows must be on screen.
    Tap(*Visible<TeamLeaderboardEntryView>(Leaderboard())[6]);
    engine->StepSeconds(0.5f);
    Look("Teams");
    Tap("AchievementsTab");
    Look("Achievements");
}
