#pragma once

#include "event_ui/team_quest/TeamQuestInnerView.h"
#include "events/team_quest/TeamQuestTypes.h"

class ActionButton;
class TeamQuestQuestEntry;
class Text;

/// The event's quests as cards, three in a row, and a button that starts the next level while a quest is held.
class TeamQuestQuestView final : public TeamQuestListView {
public:
    static void Describe(Description<TeamQuestQuestView>& d);

    Ref<ActionButton> PlayButton;
    Ref<Text> PlayButtonText;
    /// Dims the dialog behind an open card. A tap on it closes the card.
    Ref<ActionButton> DetailBackdrop;
    Template<TeamQuestQuestEntry> QuestEntry;
    float EntryStartPosition = 0;
    Vec2 EntrySpacing;
    float ExtraSpace = 0;  // below the last row

    void Initialize(TeamQuestInfoDialog& infoDialog) override;
    /// Returns null for a kind that has no card.
    TeamQuestQuestEntry* GetEntryOfType(TeamQuestQuestType questType) const;
    /// Scrolls the card to the middle of the list, or as near as the list's ends allow.
    void InitializePositionToEntry(const TeamQuestQuestEntry* entry);
    bool IsAnyDetailOpen() const { return bool(_openEntry); }

    // Called by the cards.
    void OnDetailOpened(TeamQuestQuestEntry& entry);
    void OnDetailClosed();
    /// While it is off, the list neither scrolls nor passes taps to its cards.
    void SetScrollActive(bool active);

private:
    void UpdateList() override;
    void CreateEntries();
    void UpdateButtonState();

    std::vector<Ref<TeamQuestQuestEntry>> _allEntries;
    Ref<TeamQuestQuestEntry> _openEntry;
    Tween _backdropFade;
    bool _hasEntries = false;
};
