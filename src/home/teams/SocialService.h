#pragma once

#include "app/scopes/ServiceScope.h"
#include "home/teams/TeamPayment.h"
#include "protocol/Messages.h"

namespace Messages = Tessar::Protobuf::Messages;

/// The player's team, and every operation on teams. The team's id is `UserService::TeamId`.
///
/// Callbacks get status 0 for success, -1 if the command failed, and any other value for a refusal. They may run after
/// the home scene has closed.
class SocialService final : public ApplicationScoped<SocialService> {
public:
    static constexpr int TeamCreationCost = TeamPayment::Cost;
    static constexpr int MaxTeamMembersCount = 50;
    static constexpr int ResultSuccess = 0, ResultConnectionFailure = -1;
    static constexpr int MinLevel = 21;
    static constexpr int LeaveReasonSocialPage = 1, LeaveReasonLeaderboardPage = 2, LeaveReasonKick = 3;
    static constexpr int JoinReasonSocialPage = 1, JoinReasonLeaderboardPage = 2, JoinReasonTeamCreate = 3;

    using OnStatus = std::function<void(int status)>;
    using OnTeams = std::function<void(int status, const std::vector<Messages::TeamMetaData>& teams)>;

    SocialService();

    Event<> OnTeamDataChanged;
    /// With the reason. Raised after every attempt to create or join, including failed ones.
    Event<int> OnTeamJoin;
    Event<int> OnTeamLeave;  // with the reason
    Event<> OnTeamChatStateChanged;

    /// The last step of every start of the home scene.
    void Initialize();
    bool DoesSocialFeaturesAvailable() const;
    /// Returns null without a team, and until the team's info has been received.
    std::shared_ptr<const Messages::TeamData> TeamData() const { return _teamData; }

    /// The player's switch, stored on the device.
    bool TeamChatEnabled() const;
    void SetTeamChatEnabled(bool enabled);

    // These three do nothing to a home scene that has closed.
    void TryConnectToSocial(bool updateUserFlowState = false);
    void UpdateSocialPageView(bool successfulCommand, bool updateUserFlowState = false);
    /// Brings the social page out of its loading view after a command that creates, joins or edits a team.
    void RefreshSocialPageAfter(int status, bool updateUserFlowState = false);

    /// Stores the team id, and closes the team channel to give it a fresh token.
    void GetSocialInfo(std::function<void(int status, int64_t teamId)> callback);
    void GetTeamSuggestions(OnTeams onResponse);
    void SearchTeam(const std::string& searchTerm, OnTeams onResponse);
    /// The data is null after a failure.
    void GetTeamInfo(int64_t teamId, std::function<void(int status, const Messages::TeamData*)> callback);

    /// The coins come back if it turns out that no team was created, even after a restart.
    bool TrySpendCoinsForCreateTeam();
    void CreateTeam(const Messages::TeamMetaData& teamMetaData, OnStatus callback);
    /// `triggerChannel` is one of the channels of `TeamJoinData`.
    void JoinTeam(const Messages::TeamData& teamData, int triggerChannel, OnStatus callback);
    /// Of `changes`, only the description, the type and the required level are applied to `teamData`.
    void UpdateTeam(const Messages::TeamData& teamData, const Messages::TeamMetaData& changes, OnStatus callback);
    void LeaveCurrentTeam(int triggerChannel, OnStatus callback);
    /// Leaves `TeamData` as it is; refresh it with `GetTeamInfo`.
    void KickFromTeam(int64_t targetUserId, OnStatus callback);
    /// The only place where leaving a team takes effect.
    void TriggerTeamLeaveActions(int reason);

private:
    void ApplySocialInfo(int64_t teamId, const std::string& token);
    void SetTeamData(const Messages::TeamData& teamData);
    void EnterTeam(int64_t teamId);

    std::shared_ptr<const Messages::TeamData> _teamData;
    TeamPayment _payment;
    int _lastConnectNumber = 0;
    Subscription _userChanged;
};
