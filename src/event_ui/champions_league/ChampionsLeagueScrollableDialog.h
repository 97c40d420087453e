#pragma once

#include "event_ui/ranking/RankingDialog.h"

class ChampionsLeagueParticipantEntry;
namespace Tessar::Protobuf::Messages {
class ChampionsLeagueInfoMeta;
}

/// Base of the two dialogs that list the player's group.
class ChampionsLeagueScrollableDialog : public RankingDialog {
public:
    using InfoMeta = Tessar::Protobuf::Messages::ChampionsLeagueInfoMeta;
    static void Describe(Description<ChampionsLeagueScrollableDialog>& d);

    Ref<ActionButton> TutorialButton;
    Template<ChampionsLeagueParticipantEntry> EntryTemplate, OwnEntryTemplate;

    void Initialize() override;

protected:
    /// Keeps a copy of the standings and lists them.
    void UpdateInfoMeta(const InfoMeta& info);
    void PrepareScrollableList() override;
    void UpdateRemainingTimeText() override;
    /// Closes the dialog in the next frame, since it may not be shown yet.
    void CloseWithError(const std::string& error);

    std::shared_ptr<const InfoMeta> _infoMeta;

private:
    Routine AddRows();
};
