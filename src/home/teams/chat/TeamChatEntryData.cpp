#include "home/teams/chat/TeamChatEntryData.h"

#include "app/time/TimeUtils.h"

static constexpr int64_t NewMessageAge = 6000;  // milliseconds

TeamChatMessageEntryData::TeamChatMessageEntryData(std::string nickname, std::string message, int64_t timestamp)
    : Nickname(std::move(nickname)), Message(std::move(message)) {
    const int64_t age = TimeUtils::CurrentUnixTimeInMilliseconds() - std::max<int64_t>(timestamp, 0);
    if (age >= NewMessageAge) Date = TimeUtils::ToShortTimeFormat(age / 1000);
}
