#pragma once

#include "engine/assets/Template.h"
#include "event_ui/ranking/RankingEntry.h"
#include "event_ui/ranking/ScrollableDialog.h"

/// A ranking in which the player's row stays in view. A subclass fills it in `PrepareScrollableList`:
///
///     ClearEntries();
///     for (...) {
///         AddEntry(RowTemplate).Initialize(...);
///         if (isPlayer) PinLastEntry(RowTemplate).Initialize(...);
///     }
///     UpdateScrollContentVisibility();
///
/// Rows are not masked. The template's header must cover them up to `EntriesHiddenAbove`, with orders above theirs.
class RankingDialog : public ScrollableDialog {
public:
    static void Describe(Description<RankingDialog>& d);

    /// The height in the dialog's body above which a row is switched off.
    float EntriesHiddenAbove = EntryStartPosition + 4.75f;

    void Initialize() override;
    void OnShowAnimationCompleted() override;
    /// Best first.
    const std::vector<Ref<RankingEntry>>& Entries() const { return _allEntries; }
    /// Returns null if the list does not hold the player.
    RankingEntry* PinnedEntry() const { return _currentUserEntry.Get(); }

protected:
    void ClearEntries();
    template <class Entry> Entry& AddEntry(const Template<Entry>& entryTemplate) {
        Entry& entry = *Instantiate(entryTemplate);
        Append(entry);
        return entry;
    }
    /// Makes the pinned copy of the row that was added last.
    template <class Entry> Entry& PinLastEntry(const Template<Entry>& entryTemplate) {
        Entry& entry = *Instantiate(entryTemplate);
        Pin(entry);
        return entry;
    }
    void UpdateScrollContentVisibility();

private:
    void Append(RankingEntry& entry);
    void Pin(RankingEntry& entry);
    void Adopt(RankingEntry& entry, SceneObject* parent, int sortingOffset);

    std::vector<Ref<RankingEntry>> _allEntries;
    Ref<RankingEntry> _currentUserEntry;
};
