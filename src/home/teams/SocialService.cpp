#include "home/teams/SocialService.h"

#include "analytics/SocialAnalyticsService.h"
#include "app/log/LogManager.h"
#include "app/platform/NetworkUtils.h"
#include "backend/channel/TessarBackendService.h"
#include "backend/socket/SocketService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/GeneralDao.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "device/notifications/NotificationService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "home/pages/SocialPage.h"
#include "home/teams/TeamCommands.h"
#include "home/teams/chat/TeamChatView.h"
#include "home/teams/page/SocialPageButtonIndicatorController.h"

namespace {

template <class C, class... Args> void Send(Args&&... args) {
    TessarBackendService::Instance().Send(std::make_shared<C>(std::forward<Args>(args)...));
}

/// Join and leave reasons have the same numbers.
int ReasonOf(int triggerChannel) {
    switch (triggerChannel) {
        case TeamJoinData::ChannelSuggested:
        case TeamJoinData::ChannelSearch: return SocialService::JoinReasonSocialPage;
        case TeamJoinData::ChannelLeaderboard: return SocialService::JoinReasonLeaderboardPage;
        default: return 0;
    }
}

}  // namespace

SocialService::SocialService() {
    _userChanged = ScopeManager::OnScopeCreated().Subscribe([this](ServiceScopeEnum scope) {
        if (scope != ServiceScopeEnum::UserDataScope) return;
        _teamData = nullptr;
        TeamChatView::TopBarAnimationAvailable = true;
    });
}

void SocialService::Initialize() {
    _payment.IsAwaitingAnswer = false;
    if (DoesSocialFeaturesAvailable()) return TryConnectToSocial();
    LogManager::LogInfo(LogTag::Social,
                        "Will not initialize social service because user did not reached minimum required level yet.");
}

bool SocialService::DoesSocialFeaturesAvailable() const {
    return InventoryService::Instance().CurrentLevel() >= MinLevel;
}

bool SocialService::TeamChatEnabled() const { return GeneralDao::Instance().TeamChatEnabled(); }

void SocialService::SetTeamChatEnabled(bool enabled) {
    if (enabled == TeamChatEnabled()) return;
    GeneralDao::Instance().SetTeamChatEnabled(enabled);
    OnTeamChatStateChanged.Raise();
}

// ---- the social page ----

void SocialService::TryConnectToSocial(bool updateUserFlowState) {
    // Each answer replaces the token. A chat that an earlier one connects is cut off by the next.
    GetSocialInfo([this, updateUserFlowState, number = ++_lastConnectNumber](int status, int64_t) {
        if (number == _lastConnectNumber) UpdateSocialPageView(status == ResultSuccess, updateUserFlowState);
    });
}

void SocialService::UpdateSocialPageView(bool successfulCommand, bool updateUserFlowState) {
    SocialPage* const page = SocialPage::Find();
    if (!page) return;
    const auto choose = [&] {
        using enum SocialPageViewType;
        if (!successfulCommand) return NoConnection;
        if (!DoesSocialFeaturesAvailable()) return Locked;
        if (!NetworkUtils::IsThereConnection()) return NoConnection;
        return UserService::Instance().TeamId() != 0 ? TeamPage : SocialPageViewType::SearchTeam;
    };
    page->SetPageView(choose(), updateUserFlowState);
}

void SocialService::RefreshSocialPageAfter(int status, bool updateUserFlowState) {
    if (!SocialPage::Find()) return;
    if (status == ResultSuccess)
        TryConnectToSocial(updateUserFlowState);
    else
        UpdateSocialPageView(status != ResultConnectionFailure, updateUserFlowState);
}

// ---- queries ----

void SocialService::GetSocialInfo(std::function<void(int, int64_t)> callback) {
    Send<GetSocialInfoCommand>([this, callback](int status, int64_t teamId, const std::string& token) {
        if (status == ResultSuccess) ApplySocialInfo(teamId, token);
        if (callback) callback(status, teamId);
    });
}

void SocialService::ApplySocialInfo(int64_t teamId, const std::string& token) {
    const int64_t previousTeamId = UserService::Instance().TeamId();
    UserService::Instance().SetTeamId(teamId);
    Json authentication;
    authentication.Set("team_id", teamId);
    authentication.Set("token", token);
    SocketService::Instance().SetAuthenticationData(std::move(authentication));
    if (teamId == 0 && previousTeamId != 0) {
        LogManager::LogWarning(LogTag::Social, "User was kicked while not connected to social!");
        TriggerTeamLeaveActions(LeaveReasonKick);
    } else if (teamId != previousTeamId) {  // joined on another device, or the reply to the join was lost
        _teamData = nullptr;
        EnterTeam(teamId);
    }
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    if (!properties.SocialInfoReceivedBefore()) properties.SetSocialInfoReceivedBefore(true);
    if (!_payment.IsAwaitingAnswer) _payment.Settle(teamId != 0);
}

void SocialService::GetTeamSuggestions(OnTeams onResponse) { Send<GetTeamSuggestionCommand>(std::move(onResponse)); }

void SocialService::SearchTeam(const std::string& searchTerm, OnTeams onResponse) {
    SocialAnalyticsService::Instance().SendSearchData(searchTerm);
    Send<SearchTeamCommand>(searchTerm, std::move(onResponse));
}

void SocialService::GetTeamInfo(int64_t teamId, std::function<void(int, const Messages::TeamData*)> callback) {
    Send<GetTeamInfoCommand>(teamId, [this, teamId, callback](int status, const Messages::TeamData* teamData) {
        if (teamData && teamId == UserService::Instance().TeamId()) SetTeamData(*teamData);
        if (callback) callback(status, teamData);
    });
}

void SocialService::SetTeamData(const Messages::TeamData& teamData) {
    _teamData = std::make_shared<Messages::TeamData>(teamData);
    OnTeamDataChanged.Raise();
}

// ---- creating a team ----

bool SocialService::TrySpendCoinsForCreateTeam() { return _payment.Pay(); }

void SocialService::CreateTeam(const Messages::TeamMetaData& teamMetaData, OnStatus callback) {
    Send<CreateTeamCommand>(
        teamMetaData, [this, team = teamMetaData, callback](int status, int64_t teamId, int64_t location) mutable {
            _payment.IsAwaitingAnswer = false;
            if (status == ResultSuccess) {
                EnterTeam(teamId);
                team.set_location(location);
                SocialAnalyticsService::Instance().SendCreateTeamData(teamId, team);
            }
            // Without a reply the team may exist all the same; the next social info tells.
            if (status != ResultConnectionFailure) _payment.Settle(status == ResultSuccess);
            callback(status);
            OnTeamJoin.Raise(JoinReasonTeamCreate);
        });
}

// ---- membership ----

void SocialService::EnterTeam(int64_t teamId) {
    UserService::Instance().SetTeamId(teamId);
    if (auto* const indicator = SocialPageButtonIndicatorController::Find()) indicator->OnTeamJoin();
}

void SocialService::JoinTeam(const Messages::TeamData& teamData, int triggerChannel, OnStatus callback) {
    const int64_t teamId = teamData.teammetadata().teamid();
    const auto onResponse = [=, this](int status) {
        if (status == ResultSuccess) {
            EnterTeam(teamId);
            SocialAnalyticsService::Instance().SendJoinTeamData(teamData, TeamJoinData::MethodJoin, triggerChannel);
        }
        callback(status);
        OnTeamJoin.Raise(ReasonOf(triggerChannel));
    };
    if (!_payment.IsOpen()) return Send<JoinTeamCommand>(teamId, onResponse);
    // Once the player is in this team, nothing tells any more whether the team that they paid for was founded.
    _payment.IsAwaitingAnswer = false;
    GetSocialInfo([=](int status, int64_t) {
        if (status == ResultSuccess)
            Send<JoinTeamCommand>(teamId, onResponse);
        else
            onResponse(status);
    });
}

void SocialService::UpdateTeam(const Messages::TeamData& teamData, const Messages::TeamMetaData& changes,
                               OnStatus callback) {
    Send<UpdateTeamCommand>(changes, [=, this](int status) {
        if (status == ResultSuccess) {
            Messages::TeamData updated = teamData;
            updated.mutable_teammetadata()->set_teamtext(changes.teamtext());
            updated.mutable_teammetadata()->set_closed(changes.closed());
            updated.mutable_teammetadata()->set_level(changes.level());
            SetTeamData(updated);
            SocialAnalyticsService::Instance().SendEditTeamData(updated, teamData.teammetadata());
        }
        callback(status);
    });
}

void SocialService::LeaveCurrentTeam(int triggerChannel, OnStatus callback) {
    Send<LeaveTeamCommand>([=, this](int status) {
        if (status == ResultSuccess) {
            if (_teamData) SocialAnalyticsService::Instance().SendLeaveTeamData(*_teamData, TeamLeaveData::MethodLeave);
            TriggerTeamLeaveActions(ReasonOf(triggerChannel));
        }
        callback(status);
    });
}

void SocialService::KickFromTeam(int64_t targetUserId, OnStatus callback) {
    Send<KickFromTeamCommand>(targetUserId, [=, this](int status) {
        if (status == ResultSuccess && _teamData)
            SocialAnalyticsService::Instance().SendTeamLeaderActionData(*_teamData, targetUserId,
                                                                        TeamLeaderActionData::ActionKick);
        callback(status);
    });
}

void SocialService::TriggerTeamLeaveActions(int reason) {
    if (auto* const indicator = SocialPageButtonIndicatorController::Find()) indicator->OnTeamLeave();
    UserService::Instance().SetTeamId(0);
    _teamData = nullptr;
    SocketService::Instance().Reset();
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::AskLife);
    TeamQuestEventService::Instance().TryCloseActiveInfoDialog();
    OnTeamDataChanged.Raise();
    OnTeamLeave.Raise(reason);
    TeamChatView::TopBarAnimationAvailable = true;
}
