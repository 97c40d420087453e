#pragma once

#include "app/AudioTag.h"
#include "engine/text/Text.h"
#include "events/team_quest/TeamQuestEventService.h"

/// What the team quest's screens share.
namespace TeamQuestUtils {

inline TeamQuestEventService& Quest() { return TeamQuestEventService::Instance(); }
/// Plays it at most once per frame.
void PlaySound(AudioTag sound);
void ShowMessage(const std::string& message);
/// Returns false, and tells the player, if there is no network.
bool CheckConnection();
/// Returns the name ready for display, or an empty string for somebody who is not in the team.
std::string GetTeamMemberNickname(int64_t userId);

}  // namespace TeamQuestUtils
