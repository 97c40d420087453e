#pragma once

#include "event_ui/ranking/RankingEntry.h"
#include "event_ui/team_quest/TeamQuestInnerView.h"

class ActionButton;
class Text;

/// One member's row.
class TeamQuestContributorEntry final : public RankingEntry {
public:
    static void Describe(Description<TeamQuestContributorEntry>& d);

    std::vector<Ref<SceneObject>> RankMedals;
    Ref<Text> RankText, NameText, ScoreText;

    void Initialize(int rank, const std::string& nickname, int completedCount);
};

/// Ranks the team's members by their completed quests; those with none follow below a note. After the event its button
/// opens the chests that are left, and then closes the dialog.
class TeamQuestContributorView final : public TeamQuestListView {
public:
    static void Describe(Description<TeamQuestContributorView>& d);

    Ref<ActionButton> GoBackButton;
    Ref<Text> GoBackText;
    Template<TeamQuestContributorEntry> ContributorEntry, CurrentContributorEntry;
    Template<SceneObject> ContributionInfoEntry;
    float EntryHeight = 0, InfoEntryHeight = 0;
    float Margin = 0;  // above the first row and below the last

    void Initialize(TeamQuestInfoDialog& infoDialog) override;

private:
    void UpdateList() override;
    void AddRow(SceneObject& row, float height);
    void AddMember(int rank, int64_t userId, int completedCount);
    void UpdateRowVisibility();
    void BackButtonAction();

    std::vector<Ref<SceneObject>> _rows;
    float _height = 0;
    /// The copy of the player's row that shows while that is scrolled out of sight.
    Ref<TeamQuestContributorEntry> _currentContributorEntry;
    Ref<SceneObject> _ownRow;
};
