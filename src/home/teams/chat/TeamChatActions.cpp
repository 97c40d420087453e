// What `TeamChatView` does for each action that the server sends.

#include "app/log/LogManager.h"
#include "data/user/UserService.h"
#include "home/teams/PlayerText.h"
#include "home/teams/SocialService.h"
#include "home/teams/TeamDataUtils.h"
#include "home/teams/chat/SocialLifeRequestService.h"
#include "home/teams/chat/TeamChatList.h"
#include "home/teams/chat/TeamChatView.h"
#include "protocol/core/socket/ChatAction.h"
#include "protocol/core/teamMemberData.pb.h"

struct TeamChatView::ActionResolver {
    TeamChatView& view;
    const bool receivedNow;  // false for the history, which changes no counter
    const int64_t playerId = UserService::Instance().UserId();

    void operator()(const Protocol::ChatMessage& message) const {
        if (std::ranges::count(message.reporters, playerId))
            return LogManager::LogWarning(
                LogTag::Social,
                Format("Chat message reported by player, will not show entry of it. User Id: {0} Timestamp: {1}",
                       message.userId, message.timestamp));
        view.List->TryAddChatMessage(message.userId, SenderName(message.userId, message.name), message.text,
                                     message.timestamp, receivedNow);
    }

    void operator()(const Protocol::MemberCameOnline&) const { Count(view._onlineMemberCount, 1); }
    void operator()(const Protocol::MemberWentOffline&) const { Count(view._onlineMemberCount, -1); }

    void operator()(const Protocol::MemberJoined& member) const {
        Count(view._teamMemberCount, 1);
        view.List->AddTeamBroadcastMessage(CurrentName(member.userId, member.name) + " has joined the team!",
                                           receivedNow);
        RefreshTeamData();
    }

    void operator()(const Protocol::MemberLeft& member) const {
        if (receivedNow && member.userId == playerId)
            return view.LeaveTeam(SocialService::LeaveReasonSocialPage,
                                  "Received team leave message for current user!");
        RemoveMember(member.userId, CurrentName(member.userId, member.name) + " has left the team!");
    }

    void operator()(const Protocol::MemberKicked& member) const {
        if (receivedNow && member.userId == playerId)
            return view.LeaveTeam(SocialService::LeaveReasonKick, "Received team kick message for current user!");
        RemoveMember(member.userId, Format("{0} has been kicked from the team by {1}!", PlayerText::Name(member.name),
                                           PlayerText::Name(member.kickerName)));
    }

    void operator()(const Protocol::LifeRequest& request) const {
        if (!receivedNow && !TeamDataUtils::TryGetMemberDataFromCurrentTeam(request.userId)) return;
        if (request.helpers.size() >= SocialLifeRequestService::MaxHelpAmount)
            return SocialLifeRequestService::Instance().TryRemoveLifeRequest(request.userId);  // the history has both
        view.List->AddLifeRequestEntry(request.userId, SenderName(request.userId, request.name), request.helpers,
                                       receivedNow);
    }

    void operator()(const Protocol::UnknownChatAction& action) const {
        LogManager::LogError(
            LogTag::Social, Format("Unexpected chat action notification received from socket! Type: {0}", action.type));
    }

    void RemoveMember(int64_t userId, const std::string& announcement) const {
        Count(view._teamMemberCount, -1);
        SocialLifeRequestService::Instance().TryRemoveLifeRequest(userId);
        view.List->AddTeamBroadcastMessage(announcement, receivedNow);
        RefreshTeamData();
    }

    /// The team quest opens and closes with the number of members.
    void RefreshTeamData() const {
        if (receivedNow) SocialService::Instance().GetTeamInfo(UserService::Instance().TeamId(), {});
    }

    void Count(int& counter, int change) const {
        if (!receivedNow) return;
        counter += change;
        view.UpdateOnlineMemberCountView();
    }

    static std::string CurrentName(int64_t userId, const std::string& nameInAction) {
        const Messages::TeamMemberData* const member = TeamDataUtils::TryGetMemberDataFromCurrentTeam(userId);
        return PlayerText::Name(member ? member->nickname() : nameInAction);
    }

    std::string SenderName(int64_t userId, const std::string& nameInAction) const {
        return userId == playerId ? "You" : CurrentName(userId, nameInAction);
    }
};

void TeamChatView::ResolveChatActionNotification(const std::string& json, bool receivedNow) {
    if (const std::optional<Protocol::ChatAction> action = Protocol::ParseChatAction(json))
        std::visit(ActionResolver{*this, receivedNow}, *action);
    else
        LogManager::LogError(LogTag::Social, "A chat action couldn't be read and is skipped.");
}
