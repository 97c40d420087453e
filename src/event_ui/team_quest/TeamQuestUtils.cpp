/*
 * Small helpers for the team quest's screens, which pass sounds, messages and checks on to the
 * app's services and look up nicknames in the user and team data.
 */
#include "event_ui/team_quest/TeamQuestUtils.h"

#include "app/platform/NetworkUtils.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "home/FloatingMessage.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/teams/PlayerText.h"
#include "home/teams/SocialService.h"
#include "protocol/core/teamData.pb.h"

static constexpr float MessageY = -3.6f;

void TeamQuestUtils::PlaySound(AudioTag sound) { AudioService::Instance().Play(sound, AudioPlayMode::Frame); }

void TeamQuestUtils::ShowMessage(const std::string& message) { ShowFloatingMessage(message, {0, MessageY, 0}); }

bool TeamQuestUtils::CheckConnection() {
    if (NetworkUtils::IsThereConnection()) return true;
    MainSceneUI::Instance().Panels->ShowNoConnectionMessage();
    return false;
}

std::string TeamQuestUtils::GetTeamMemberNickname(int64_t userId) {
    // The player's own name comes from the user data, so it is found even while there is no team
    // data.
    if (userId == UserService::Instance().UserId())
        return PlayerText::Name(UserService::Instance().GetNicknameWithPlaceholder());
    // Team data can be missing. The result is then the same empty string as for an id that no
    // member has.
    if (const auto team = SocialService::Instance().TeamData())
        for (const auto& member : team->teammembers())
            if (member.userid() == userId) return PlayerText::Name(member.nickname());
    return {};
}
