#pragma once

#include <deque>

#include "server/features/TeamRules.h"

namespace StandIn {

/// One thing that happened in a team's chat.
struct ChatEntry {
    enum Type { Message, CameOnline, WentOffline, Joined, Left, LifeRequest, Kicked };

    Type type = Message;
    int64_t userId = 0;
    std::string name;
    std::string text;             // a message's text, or the name of who kicked
    int64_t time = 0;             // milliseconds; unique in its team
    std::vector<int64_t> others;  // a message's reporters, or a request's helpers
};

/// A life that waits until its receiver asks for the inbox.
struct SentLife {
    int64_t senderId = 0;
    std::string senderName;
};

/// The teams' chats and life requests, and what simulated members do there. Nobody is notified of their own action.
class ChatRules final : public Feature {
public:
    explicit ChatRules(Server& owner);

    // A real or simulated member acts. These return false if the action is refused.
    bool Say(int64_t userId, const std::string& text);
    bool AskForLives(int64_t userId);
    bool Help(int64_t helperId, int64_t targetId);

    // For `TeamRules`, while the player is a member.
    void AnnounceJoin(const Team& team, int64_t userId);
    void AnnounceLeave(const Team& team, int64_t userId, int64_t kickerId);

    void Advance() override;
    void OnChannelOpened(Player& player, int64_t teamId) override;
    void OnChannelClosed(Player& player, int64_t teamId) override;

private:
    struct Schedule {
        int64_t nextMessageTime = 0, nextRequestTime = 0;
    };

    void Status(Player&, const SocketMessages::GetChatStatusRequest&, SocketMessages::GetChatStatusResponse&);
    void Send(Player&, const SocketMessages::SendChatMessageRequest&, SocketMessages::SendChatMessageResponse&);
    void Ask(Player&, const SocketMessages::SendLifeRequestRequest&, SocketMessages::SendLifeRequestResponse&);
    void SendHelp(Player&, const SocketMessages::HelpLifeRequestRequest&, SocketMessages::HelpLifeRequestResponse&);
    void Consume(Player&, const SocketMessages::ConsumeInboxRequest&, SocketMessages::ConsumeInboxResponse&);
    void Report(Player&, const Messages::ReportChatMessageMessage&, Messages::ReportChatMessageResponseMessage&);

    const Team* TeamOf(int64_t userId) { return server.Get<TeamRules>().TeamOf(userId); }
    ChatEntry* RequestOf(int64_t userId);
    void RemoveRequest(const Team& team, int64_t userId);
    /// Completes the entry with its name and time, keeps it and announces it.
    void Add(const Team& team, ChatEntry entry);
    template <class Notification> void Notify(int64_t teamId, const Notification& notification, int64_t actorId);
    void Announce(int64_t teamId, const ChatEntry& entry, int64_t actorId);
    void LetMatesAct(const Team& team, const std::vector<int64_t>& mates);

    std::map<int64_t, std::deque<ChatEntry>> _histories;  // by team, the oldest first
    std::map<int64_t, int64_t> _nextRequestTimes;         // by player, in milliseconds
    std::map<int64_t, std::vector<SentLife>> _inboxes;
    std::map<int64_t, Schedule> _schedules;  // by team
};

}  // namespace StandIn
