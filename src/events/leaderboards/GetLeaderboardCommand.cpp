#include "events/leaderboards/GetLeaderboardCommand.h"

#include "app/log/LogManager.h"
#include "events/leaderboards/LeaderboardDao.h"
#include "protocol/events/getLeaderboardMessage.pb.h"
#include "protocol/events/getLeaderboardResponseMessage.pb.h"

void GetLeaderboardCommand::Fill(Request& request) const { request.set_levelsegment(_levelSegment); }

bool GetLeaderboardCommand::IsComplete(const Reply& reply) const { return reply.has_data(); }

void GetLeaderboardCommand::Apply(const Reply& reply) {
    LeaderboardDao::Instance().Store(reply.data());
    _onResponse(ResultSuccess);
    LogManager::LogInfo(LogTag::Leaderboard, "Leaderboard data received and stored in database.");
}
