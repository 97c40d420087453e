#pragma once

#include "event_ui/ranking/RankingDialog.h"

class DuckRaceRewardInfoBubble;
class TrophyTournamentParticipantEntry;
struct TrophyTournamentParticipant;

/// The standings of the player's group. It opens empty, asks the server for the list, and closes if that fails. It
/// keeps to the tournament that it was opened for.
class TrophyTournamentScrollableDialog : public RankingDialog {
public:
    static void Describe(Description<TrophyTournamentScrollableDialog>& d);

    Ref<ActionButton> InfoButton;  // optional
    Ref<DuckRaceRewardInfoBubble> InfoBubble;
    Ref<ActionButton> InfoCloseButton;  // covers the screen while the bubble shows
    Template<TrophyTournamentParticipantEntry> TournamentParticipantEntry;

    void Initialize() override;
    /// Hides the bubble if it shows that rank already. `referencePosition` is that of the row's reward, in the world.
    void ShowRewardInfo(int rank, Vec3 referencePosition);

protected:
    void PrepareScrollableList() override;
    void UpdateRemainingTimeText() override;
    bool CanUpdateDialogData() const;

    Subscription _listReceived;

private:
    void OnParticipantListReceived(bool success);
    void AddParticipant(int rank, const TrophyTournamentParticipant& participant);
    void HideRewardInfo();

    int _eventId = -1;
    int _infoRank = 0;  // whose reward the bubble shows, or 0
};

/// The standings while the tournament runs.
class TrophyTournamentProgressDialog final : public TrophyTournamentScrollableDialog {
public:
    static constexpr const char* TemplatePath = "UI/TrophyTournament/TrophyTournamentProgressDialog";
    static void Describe(Description<TrophyTournamentProgressDialog>& d) { d.Base<TrophyTournamentScrollableDialog>(); }

    UserFlowState FlowState() const override { return UserFlowState::TrophyTournamentProgressDialog; }
};
