#include "server/features/ChatRules.h"

#include <algorithm>

#include "protocol/core/reportChatMessageMessage.pb.h"
#include "protocol/core/socket/chatActionNotification.pb.h"
#include "protocol/core/socket/consumeInboxResponse.pb.h"
#include "protocol/core/socket/getChatStatusResponse.pb.h"
#include "protocol/core/socket/helpLifeRequestNotification.pb.h"
#include "protocol/core/socket/helpLifeRequestRequest.pb.h"
#include "protocol/core/socket/helpLifeRequestResponse.pb.h"
#include "protocol/core/socket/sendChatMessageRequest.pb.h"
#include "protocol/core/socket/sendChatMessageResponse.pb.h"
#include "protocol/core/socket/sendLifeRequestResponse.pb.h"
#include "server/core/Persist.h"
#include "server/core/TeamChannel.h"

namespace StandIn {

using namespace SocketMessages;

PERSISTED_FIELDS(ChatEntry, type, userId, name, text, time, others)
PERSISTED_FIELDS(SentLife, senderId, senderName)
REGISTER_FEATURE(ChatRules);

namespace {

constexpr size_t HistoryLength = 100, MaxHelpers = 5, OnlineMates = 3;
// Seconds.
constexpr int64_t RequestCooldown = 4 * 3600;
constexpr int64_t MateMessageInterval = 5 * 60, MateRequestInterval = 10 * 60, MateHelpInterval = 20;

constexpr const char* MateLines[] = {"Hello everyone! 👋",
                                     "Finally beat that level 🎉",
                                     "Thanks for the lives ❤️",
                                     "One move short. Again 😅",
                                     "Tip: save your rockets and put them next to a bomb 🚀💣",
                                     "My new film set looks great 🎬",
                                     "Herkese iyi oyunlar!",
                                     "Всем привет!",
                                     "みんな、がんばろう！",
                                     "오늘도 화이팅!",
                                     "Good night, team 🌙"};

std::string ToJson(const ChatEntry& entry) {
    nlohmann::json json = {{"type", entry.type}};
    if (entry.type == ChatEntry::Kicked)
        json["data"] = {{"kickedMember", {{"id", entry.userId}, {"name", entry.name}}},
                        {"kickerMember", {{"name", entry.text}}}};
    else if (entry.userId != 0)
        json.update({{"uid", entry.userId}, {"name", entry.name}});
    if (entry.type == ChatEntry::Message)
        json.update({{"data", entry.text}, {"timestamp", entry.time}, {"reporters", entry.others}});
    if (entry.type == ChatEntry::LifeRequest) {
        nlohmann::json& helpers = json["data"]["helpers"] = nlohmann::json::array();
        for (const int64_t helper : entry.others) helpers.push_back({{"uid", helper}});
    }
    return json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

std::vector<int64_t> MatesOf(const Team& team) {
    std::vector<int64_t> mates;
    std::ranges::copy_if(team.members, std::back_inserter(mates), SimulatedPlayers::IsSimulated);
    return mates;
}

/// Only the first few mates count as online. Beyond that number, one who joins or leaves changes nothing. Expects a
/// team that includes the member.
bool ChangesOnlineCount(const Team& team, int64_t userId) {
    return SimulatedPlayers::IsSimulated(userId) && MatesOf(team).size() <= OnlineMates;
}

}  // namespace

ChatRules::ChatRules(Server& owner) : Feature(owner) {
    Persist("chats", _histories);
    Persist("nextLifeRequests", _nextRequestTimes);
    Persist("inboxes", _inboxes);
    On(&ChatRules::Status);
    On(&ChatRules::Send);
    On(&ChatRules::Ask);
    On(&ChatRules::SendHelp);
    On(&ChatRules::Consume);
    On(&ChatRules::Report);
}

// ---- history and notifications ----

template <class Notification>
void ChatRules::Notify(int64_t teamId, const Notification& notification, int64_t actorId) {
    for (const int64_t userId : server.Channel().Online(teamId))
        if (const Team* const team = TeamOf(userId); userId != actorId && team && team->id == teamId)
            server.Channel().Notify(userId, notification);
}

void ChatRules::Announce(int64_t teamId, const ChatEntry& entry, int64_t actorId) {
    ChatActionNotification notification;
    notification.set_action(ToJson(entry));
    Notify(teamId, notification, actorId);
}

void ChatRules::Add(const Team& team, ChatEntry entry) {
    std::deque<ChatEntry>& history = _histories[team.id];
    entry.name = server.ProfileOf(entry.userId).name;
    entry.time = std::max(server.NowInMilliseconds(), history.empty() ? 0 : history.back().time + 1);
    history.push_back(entry);
    if (history.size() > HistoryLength) history.pop_front();
    Announce(team.id, entry, entry.type == ChatEntry::Kicked ? 0 : entry.userId);
}

ChatEntry* ChatRules::RequestOf(int64_t userId) {
    if (const Team* const team = TeamOf(userId))
        for (ChatEntry& entry : _histories[team->id])
            if (entry.type == ChatEntry::LifeRequest && entry.userId == userId) return &entry;
    return nullptr;
}

void ChatRules::RemoveRequest(const Team& team, int64_t userId) {
    std::erase_if(_histories[team.id], [&](const ChatEntry& entry) {
        return entry.type == ChatEntry::LifeRequest && entry.userId == userId;
    });
}

void ChatRules::AnnounceJoin(const Team& team, int64_t userId) {
    Add(team, {.type = ChatEntry::Joined, .userId = userId});
    if (ChangesOnlineCount(team, userId)) Announce(team.id, {.type = ChatEntry::CameOnline}, userId);
}

void ChatRules::AnnounceLeave(const Team& team, int64_t userId, int64_t kickerId) {
    RemoveRequest(team, userId);
    if (kickerId == 0)
        Add(team, {.type = ChatEntry::Left, .userId = userId});
    else
        Add(team, {.type = ChatEntry::Kicked, .userId = userId, .text = server.ProfileOf(kickerId).name});
    if (ChangesOnlineCount(team, userId)) Announce(team.id, {.type = ChatEntry::WentOffline}, userId);
}

void ChatRules::OnChannelOpened(Player& player, int64_t teamId) {
    Announce(teamId, {.type = ChatEntry::CameOnline}, player.id);
}
void ChatRules::OnChannelClosed(Player& player, int64_t teamId) {
    Announce(teamId, {.type = ChatEntry::WentOffline}, player.id);
}

// ---- actions ----

bool ChatRules::Say(int64_t userId, const std::string& text) {
    const Team* const team = TeamOf(userId);
    if (team) Add(*team, {.userId = userId, .text = text});
    return team != nullptr;
}

bool ChatRules::AskForLives(int64_t userId) {
    const Team* const team = TeamOf(userId);
    if (!team || server.NowInMilliseconds() < _nextRequestTimes[userId]) return false;
    _nextRequestTimes[userId] = (server.Now() + RequestCooldown) * 1000;
    RemoveRequest(*team, userId);
    Add(*team, {.type = ChatEntry::LifeRequest, .userId = userId});
    return true;
}

bool ChatRules::Help(int64_t helperId, int64_t targetId) {
    ChatEntry* const request = RequestOf(targetId);
    if (!request || helperId == targetId || TeamOf(helperId) != TeamOf(targetId) ||
        request->others.size() >= MaxHelpers || std::ranges::count(request->others, helperId))
        return false;
    request->others.push_back(helperId);
    ++server.Get<TeamRules>().StandingOf(helperId).helps;
    if (!SimulatedPlayers::IsSimulated(targetId))
        _inboxes[targetId].push_back({helperId, server.ProfileOf(helperId).name});

    HelpLifeRequestNotification notification;
    notification.set_helperuserid(helperId);
    notification.set_targetuserid(targetId);
    notification.set_chataction(ToJson(*request));
    Notify(TeamOf(targetId)->id, notification, helperId);
    return true;
}

// ---- simulated members ----

void ChatRules::Advance() {
    const TeamRules& teams = server.Get<TeamRules>();
    if (teams.areMatesMuted) return;
    for (const auto& [id, team] : teams.Teams())
        if (HasRealMember(team))
            if (const std::vector<int64_t> mates = MatesOf(team); !mates.empty()) LetMatesAct(team, mates);
}

void ChatRules::LetMatesAct(const Team& team, const std::vector<int64_t>& mates) {
    const int64_t now = server.Now();
    Schedule& schedule =
        _schedules.try_emplace(team.id, Schedule{now + MateMessageInterval, now + MateRequestInterval}).first->second;
    SeededRandom random = server.RandomFor("chat", {team.id, now});
    if (now >= schedule.nextMessageTime) {
        schedule.nextMessageTime = now + MateMessageInterval;
        const int64_t mate = mates[random.Next() % mates.size()];
        Say(mate, MateLines[random.Next() % std::size(MateLines)]);
    }
    if (now >= schedule.nextRequestTime) {
        schedule.nextRequestTime = now + MateRequestInterval;
        for (const int64_t mate : mates)
            if (AskForLives(mate)) break;
    }
    for (const int64_t member : team.members) {
        const ChatEntry* const request = SimulatedPlayers::IsSimulated(member) ? nullptr : RequestOf(member);
        if (!request) continue;
        const int64_t due = std::min((now - request->time / 1000) / MateHelpInterval, int64_t(mates.size()));
        for (int64_t i = 0; i < due; ++i) Help(mates[size_t(i)], member);
    }
}

// ---- rows ----

void ChatRules::Status(Player& player, const GetChatStatusRequest&, GetChatStatusResponse& reply) {
    const Team* const team = TeamOf(player.id);
    if (!team) return;
    reply.set_online(int(server.Channel().Online(team->id).size() + std::min(MatesOf(*team).size(), OnlineMates)));
    reply.set_nextliferequesttime(_nextRequestTimes[player.id]);
    const std::deque<ChatEntry>& history = _histories[team->id];
    for (auto entry = history.rbegin(); entry != history.rend(); ++entry) reply.add_chat(ToJson(*entry));
}

void ChatRules::Send(Player& player, const SendChatMessageRequest& request, SendChatMessageResponse& reply) {
    if (!Say(player.id, request.chat())) reply.set_status(1);
}

void ChatRules::Ask(Player& player, const SendLifeRequestRequest&, SendLifeRequestResponse& reply) {
    if (AskForLives(player.id))
        reply.set_chatobject(ToJson(*RequestOf(player.id)));
    else
        reply.set_status(1);
    reply.set_nextliferequesttime(_nextRequestTimes[player.id]);
}

void ChatRules::SendHelp(Player& player, const HelpLifeRequestRequest& request, HelpLifeRequestResponse& reply) {
    if (Help(player.id, request.targetuserid()))
        reply.set_chataction(ToJson(*RequestOf(request.targetuserid())));
    else
        reply.set_status(1);
}

void ChatRules::Consume(Player& player, const ConsumeInboxRequest&, ConsumeInboxResponse& reply) {
    for (const SentLife& life : std::exchange(_inboxes[player.id], {})) {
        InboxItem& item = *reply.add_items();
        item.set_type(1);
        item.set_amount(1);
        item.set_senderid(life.senderId);
        item.set_sendername(life.senderName);
    }
}

void ChatRules::Report(Player& player, const Messages::ReportChatMessageMessage& request,
                       Messages::ReportChatMessageResponseMessage&) {
    for (ChatEntry& entry : _histories[request.teamid()])
        if (entry.type == ChatEntry::Message && entry.userId == request.userid() && entry.time == request.timestamp() &&
            !std::ranges::count(entry.others, player.id))
            entry.others.push_back(player.id);
}

}  // namespace StandIn
