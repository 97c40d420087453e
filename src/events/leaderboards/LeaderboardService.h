#pragma once

#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"

/// Hands out the three global rankings: the stored ones when the home scene starts, then those of each reply.
class LeaderboardService final : public MainSceneScoped<LeaderboardService> {
public:
    // A ranking that the server left out is null.
    Event<const Messages::UsersDetailMetaData*> OnUsersGlobalDataReceived;
    Event<const Messages::TeamsMetaData*> OnTeamsGlobalDataReceived;
    Event<const Messages::UsersDetailMetaData*> OnAchievementsGlobalDataReceived;

    /// Set by the view of the team ranking.
    bool UserTeamEntryExistInCurrentLeaderboard = false;

    void OnMainSceneInitialize() { TryUpdateLeaderboardWithStoredData(); }
    void TryUpdateLeaderboardWithStoredData();
    bool DoesLeaderboardDataAvailable() const;

    void AddGetLeaderboardCommand(CommandList& commands) { commands.push_back(GetGetLeaderboardCommand()); }
    void SendGetLeaderboardCommand();

private:
    std::shared_ptr<Command> GetGetLeaderboardCommand();

    std::weak_ptr<Command> _lastRequest;  // expires when it has ended
};
