#pragma once

#include "app/dialog/DialogBase.h"
#include "app/ui/text/FadingAndFloatingText.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "engine/input/InputSystem.h"
#include "engine/test/TestEngine.h"
#include "home/MainSceneUI.h"
#include "home/pages/LeaderboardPage.h"
#include "home/pages/Pages.h"
#include "home/pages/SocialPage.h"
#include "home/panels/Panels.h"
#include "home/teams/SocialService.h"
#include "home/teams/chat/TeamChatView.h"
#include "server/InProcessServer.h"
#include "server/features/ChatRules.h"

// Reads the social and leaderboard pages as a player sees them, and sets up teams on the server.
namespace TeamScreens {

using StandIn::ChatRules;
using StandIn::TeamRules;

inline SocialPage& Social() { return *SocialPage::Find(); }
inline LeaderboardPage& Leaderboard() { return *MainSceneUI::Instance().Pages->LeaderboardPage; }
inline TeamChatView& Chat() { return *Social().Object()->GetComponentBelow<TeamChatView>(Inactive::Include); }
inline bool IsChatReady() { return Social().CurrentViewType() == SocialPageViewType::TeamPage && !Chat().IsLoading(); }
inline std::string FloatingMessage() { return MainSceneUI::Instance().Panels->FloatingText->Text->GetText(); }

/// The active components of that class below `root`, from the top of the screen down.
template <class T> std::vector<T*> Visible(const Component& root) {
    std::vector<T*> found = root.Object()->GetComponentsBelow<T>();
    std::ranges::stable_sort(found, std::greater(), [](const T* item) { return item->Object()->Position().y; });
    return found;
}

/// How often a text is shown below `root`.
inline int CountText(const Component& root, const std::string& text) {
    return int(std::ranges::count(Visible<Text>(root), text, &Text::GetText));
}

inline void TurnTo(TestEngine& engine, int pageIndex) {
    MainSceneUI::Instance().ChangePage(pageIndex, false);
    engine.Step(2);
}

/// Types into the open keyboard and presses Enter.
inline void Enter(TestEngine& engine, const std::string& text) {
    InputSystem::FeedText(text);
    engine.Step();
    InputSystem::FeedKey(InputSystem::Key::Return);
    engine.Step(2);
}

/// Makes the logged-in player a member of a simulated team, or its leader, and shows the chat. The other members keep
/// quiet. Returns them.
inline std::vector<int64_t> JoinChat(TestEngine& engine, InProcessServer& server, bool asLeader = false) {
    TeamRules& teams = server.Get<TeamRules>();
    teams.areMatesMuted = true;
    UserService::Instance().ChangeNickname("Robin");
    engine.StepSeconds(0.2f);
    const std::vector<int64_t> mates = teams.Teams().at(TeamRules::OpenTeam).members;
    teams.AddMember(TeamRules::OpenTeam, UserService::Instance().UserId());
    if (asLeader)
        for (const int64_t mate : mates) {
            teams.RemoveMember(mate);
            teams.AddMember(TeamRules::OpenTeam, mate);
        }
    SocialService::Instance().TryConnectToSocial();
    TurnTo(engine, Pages::SocialPageIndex);
    EXPECT_TRUE(engine.StepUntil(IsChatReady, 5));
    return mates;
}

}  // namespace TeamScreens
