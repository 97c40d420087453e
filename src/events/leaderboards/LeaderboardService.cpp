#include "events/leaderboards/LeaderboardService.h"

#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "backend/channel/TessarBackendService.h"
#include "data/user/UserService.h"
#include "events/leaderboards/GetLeaderboardCommand.h"
#include "events/leaderboards/LeaderboardDao.h"
#include "protocol/events/leaderboardData.pb.h"

void LeaderboardService::TryUpdateLeaderboardWithStoredData() {
    const auto data = LeaderboardDao::Instance().GetStoredLeaderboardData();
    if (!data) return;
    OnUsersGlobalDataReceived.Raise(data->has_userglobal() ? &data->userglobal() : nullptr);
    OnTeamsGlobalDataReceived.Raise(data->has_teamglobal() ? &data->teamglobal() : nullptr);
    OnAchievementsGlobalDataReceived.Raise(data->has_achievementglobal() ? &data->achievementglobal() : nullptr);
}

bool LeaderboardService::DoesLeaderboardDataAvailable() const {
    return LeaderboardDao::Instance().GetStoredLeaderboardData() != nullptr;
}

void LeaderboardService::SendGetLeaderboardCommand() {
    // Until the login the last request waits, while the page asks every half minute.
    if (UserService::Instance().UserId() == 0 && !_lastRequest.expired()) return;
    TessarBackendService::Instance().Send(GetGetLeaderboardCommand());
}

std::shared_ptr<Command> LeaderboardService::GetGetLeaderboardCommand() {
    const int segment = ChampionsLeagueAbTestService::Instance().GetLeaderboardSegmentLevel();
    const auto command = std::make_shared<GetLeaderboardCommand>(segment, [](int status) {
        LeaderboardService* const service = Find();
        if (service && status == Command::ResultSuccess) service->TryUpdateLeaderboardWithStoredData();
    });
    _lastRequest = command;
    return command;
}
