#pragma once

#include "app/ui/scroll/PoolableScrollEntryData.h"
#include "home/teams/chat/ReportChatMessageCommand.h"

// The rows of the chat. Their texts are ready to be drawn; see `PlayerText`.

struct TeamChatMessageEntryData final : PoolableScrollEntryData {
    /// `timestamp` is in Unix milliseconds.
    TeamChatMessageEntryData(std::string nickname, std::string message, int64_t timestamp);

    std::string Nickname, Message;
    std::string Date;  // the message's age when the row was made; empty for a new one
    // Only messages of other members have these two.
    std::optional<TeamChatReportData> ReportData;
    std::function<void(Vec3 position, const std::shared_ptr<TeamChatMessageEntryData>&)> OnEntryClicked;
};

struct TeamBroadcastMessageEntryData final : PoolableScrollEntryData {
    std::string Message;
};

/// `SocialLifeRequestService` keeps it up to date.
struct TeamLifeRequestEntryData final : PoolableScrollEntryData {
    int64_t UserId = 0;  // who asks
    std::string Nickname;
    std::vector<int64_t> Helpers;

    bool HasHelper(int64_t userId) const { return std::ranges::count(Helpers, userId) > 0; }
};
