#pragma once

#include "analytics/payloads/JsonTeamQuestCardData.h"
#include "app/NotBuiltYet.h"

/// Describes the quest that the player holds to analytics.
class TeamQuestAnalyticsHelper {
public:
    /// True while the event is played and a quest is held.
    static bool CanSendLevelStartEnd() {
        NOT_BUILT_YET("the held quest, here and in the record below");
        return false;
    }
    static JsonTeamQuestCardData GetJsonTeamQuestInnerCardData() { return NoQuest(); }
    static JsonTeamQuestCardData GetActiveTeamQuestCardData() {
        return CanSendLevelStartEnd() ? GetJsonTeamQuestInnerCardData() : NoQuest();
    }

private:
    static JsonTeamQuestCardData NoQuest() { return {"None", -1, -1, -1, -1}; }
};
