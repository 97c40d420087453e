#pragma once

#include "analytics/payloads/JsonTeamQuestCardData.h"
#include "events/team_quest/TeamQuestTypes.h"

/// Reports the current team quest, and describes the held quest to other reports.
class TeamQuestAnalyticsHelper {
public:
    /// True while the event is played and a quest is held.
    static bool CanSendLevelStartEnd();
    static JsonTeamQuestCardData GetJsonTeamQuestInnerCardData();
    /// The same, or a record of type "None" if no quest is held.
    static JsonTeamQuestCardData GetActiveTeamQuestCardData();
    static TeamQuestProgressData GetProgressDataForActiveQuest();

    static void SendTeamQuestEnter();
    /// `old` is the quest that was held before the operation.
    static void SendQuestOperationAnalytics(TeamQuestOperationType operation, const TeamQuestProgressData& old);
    static void SendTeamQuestClaim();
    /// Chests count from 1 here.
    static void SendTeamQuestChestClaim(int rank);
    static bool WasResultSent(int64_t eventId);
    /// Waits until the team's members are known.
    static Routine TrySendTeamQuestResult();
};
