#include "event_ui/trophy_tournament/TrophyTournamentScrollableDialog.h"

#include "app/dialog/DialogService.h"
#include "app/input/InputService.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/user/UserService.h"
#include "event_ui/duck_race/DuckRaceRewardInfoBubble.h"
#include "event_ui/trophy_tournament/TrophyTournamentInfoDialog.h"
#include "event_ui/trophy_tournament/TrophyTournamentParticipantEntry.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "home/teams/SocialService.h"
#include "protocol/core/teamData.pb.h"

REGISTER_COMPONENT(TrophyTournamentProgressDialog);

static TrophyTournamentEventService& Tournament() { return TrophyTournamentEventService::Instance(); }

/// The player's row as far as the device knows it.
static TrophyTournamentParticipant MakeOwnParticipant() {
    TrophyTournamentParticipant player;
    player.UserId = UserService::Instance().UserId();
    player.Nickname = UserService::Instance().GetNicknameWithPlaceholder();
    player.Progress = Tournament().CurrentMeta()->Progress;
    if (const auto team = SocialService::Instance().TeamData()) {
        player.TeamName = team->teammetadata().name();
        player.TeamBadgeId = team->teammetadata().badgeid();
    }
    return player;
}

void TrophyTournamentScrollableDialog::Describe(Description<TrophyTournamentScrollableDialog>& d) {
    d.Base<RankingDialog>();
    FIELDS(InfoBubble, InfoCloseButton, TournamentParticipantEntry);
    FIELD(InfoButton).Optional();
}

void TrophyTournamentScrollableDialog::Initialize() {
    if (const auto meta = Tournament().CurrentMeta()) _eventId = meta->Id;
    RankingDialog::Initialize();
    InfoBubble->Initialize(RewardDataUtils::GetTrophyTournamentRewards);
    InfoCloseButton->IsBackdrop = true;
    InfoCloseButton->AssignAction([this] { HideRewardInfo(); });
    Listen(VerticalScrollableArea->OnScrollStarted, [this] { HideRewardInfo(); });
    if (InfoButton)
        InfoButton->AssignAction(UserFlowAction::TrophyTournamentInfoDialogButton, [this] {
            HideRewardInfo();
            OpenDialog<TrophyTournamentInfoDialog>();
        });
    _listReceived = Tournament().OnParticipantListReceived.Subscribe(
        WhileAlive([this](bool success) { OnParticipantListReceived(success); }));
    Tournament().SendTrophyTournamentParticipantListInfoCommand();
}

bool TrophyTournamentScrollableDialog::CanUpdateDialogData() const {
    const auto meta = Tournament().CurrentMeta();
    return meta && meta->Id == _eventId;
}

void TrophyTournamentScrollableDialog::OnParticipantListReceived(bool success) {
    if (!CanUpdateDialogData()) return;
    if (success) return PrepareScrollableList();
    // Without a network this runs inside `Initialize`, before the dialog is shown.
    _listReceived.End();
    DelayedCall(0, [this] { Close(); }, this);
}

void TrophyTournamentScrollableDialog::PrepareScrollableList() {
    ClearEntries();
    const auto* const participants = Tournament().TournamentParticipants();
    if (participants && !participants->empty()) {
        int rank = 0;
        for (const TrophyTournamentParticipant& participant : *participants) AddParticipant(++rank, participant);
    } else {
        AddParticipant(Tournament().GetRank(), MakeOwnParticipant());
        LogManager::LogWarning(LogTag::TrophyTournament, "Trophy info did not receive, temporary entry created");
    }
    UpdateScrollContentVisibility();
}

void TrophyTournamentScrollableDialog::AddParticipant(int rank, const TrophyTournamentParticipant& participant) {
    AddEntry(TournamentParticipantEntry).Initialize(rank, participant, *this);
    if (participant.UserId == UserService::Instance().UserId())
        PinLastEntry(TournamentParticipantEntry).Initialize(rank, participant, *this);
}

void TrophyTournamentScrollableDialog::UpdateRemainingTimeText() {
    if (!CanUpdateDialogData()) return;
    RemainingTimeText->ShowTime(Tournament().IsDurationFinished() ? 0 : Tournament().RemainingTime());
}

void TrophyTournamentScrollableDialog::ShowRewardInfo(int rank, Vec3 referencePosition) {
    // The rest of a double tap, on the chest or just beside it, must not close the bubble.
    InputService::Instance().IgnoreRepetition();
    VerticalScrollableArea->ChangeMeaning();
    if (rank == _infoRank) return HideRewardInfo();
    _infoRank = rank;
    InfoBubble->SetPosition(referencePosition);
    InfoBubble->Show(rank);
    InfoCloseButton->Object()->SetActive(true);
}

void TrophyTournamentScrollableDialog::HideRewardInfo() {
    if (std::exchange(_infoRank, 0) == 0) return;
    InfoBubble->Hide();
    InfoCloseButton->Object()->SetActive(false);
}
