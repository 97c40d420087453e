/*
 * Lists the standings over several frames, so that a long group doesn't stall one. UpdateInfoMeta
 * stores a new copy of the message and starts AddRows, which numbers the rows by their order in
 * the message; participants must therefore arrive sorted.
 */
#include "event_ui/champions_league/ChampionsLeagueScrollableDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "data/user/UserService.h"
#include "event_ui/champions_league/ChampionsLeagueParticipantEntry.h"
#include "event_ui/champions_league/ChampionsLeagueTutorialDialog.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

using Standings = ChampionsLeagueScrollableDialog;

/// More than a screenful, and few enough to keep the frame rate.
static constexpr int RowsPerFrame = 10;

void Standings::Describe(Description<Standings>& d) {
    d.Base<RankingDialog>();
    FIELDS(TutorialButton, EntryTemplate, OwnEntryTemplate);
}

void Standings::Initialize() {
    RankingDialog::Initialize();
    TutorialButton->AssignAction(UserFlowAction::ChampionsLeagueTutorialButton,
                                 [] { ChampionsLeagueTutorialDialog::Open({.overlay = true}); });
}

void Standings::UpdateInfoMeta(const InfoMeta& info) {
    _infoMeta = std::make_shared<InfoMeta>(info);
    PrepareScrollableList();
}

void Standings::PrepareScrollableList() {
    ClearEntries();
    // ChampionsLeagueResultDialog fills the list in Initialize, before Show, so the routine must
    // also run while the dialog is inactive.
    StartRoutine(AddRows(), {.whileInactive = true});
}

Routine Standings::AddRows() {
    // This reference keeps the message alive across the waits, even if UpdateInfoMeta replaces
    // _infoMeta meanwhile.
    const auto info = _infoMeta;
    int rank = 0;
    for (const auto& participant : info->participants()) {
        const bool isPlayer = participant.userid() == UserService::Instance().UserId();
        AddEntry(isPlayer ? OwnEntryTemplate : EntryTemplate).Initialize(++rank, participant);
        // The player appears twice with the same rank, once in the list and once pinned.
        if (isPlayer) PinLastEntry(OwnEntryTemplate).Initialize(rank, participant);
        // With 25 participants the routine waits after ranks 10 and 20, and the call below the
        // loop covers the last five.
        if (rank % RowsPerFrame != 0) continue;
        UpdateScrollContentVisibility();
        co_await NextFrame();
        // A different pointer means newer standings, whose own routine fills the list; going on
        // would mix old rows into it.
        if (info != _infoMeta) co_return;
    }
    UpdateScrollContentVisibility();
}

void Standings::UpdateRemainingTimeText() {
    RemainingTimeText->ShowTime(ChampionsLeagueEventService::Instance().RemainingTime());
}

void Standings::CloseWithError(const std::string& error) {
    LogManager::LogError(LogTag::ChampionsLeague, error);
    DelayedCall(0, [this] { Close(); }, this);
}
