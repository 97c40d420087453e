/*
 * Lays out ranking rows and keeps a pinned copy of the player's row in view. Rows are appended
 * below one another in the scrolled content, while the pinned copy hangs beside that content.
 * UpdateScrollContentVisibility runs on scrolling and after the show animation, and switches off
 * rows out of sight.
 */
#include "event_ui/ranking/RankingDialog.h"

#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/MaskedList.h"

void RankingDialog::Describe(Description<RankingDialog>& d) {
    d.Base<ScrollableDialog>();
    FIELD(EntriesHiddenAbove);
}

void RankingDialog::Initialize() {
    ScrollableDialog::Initialize();
    Listen(VerticalScrollableArea->OnScroll, [this](float) { UpdateScrollContentVisibility(); });
}

void RankingDialog::OnShowAnimationCompleted() {
    ScrollableDialog::OnShowAnimationCompleted();
    UpdateScrollContentVisibility();  // a list that arrived early was placed while the dialog was still scaled
}

void RankingDialog::ClearEntries() {
    // The list is emptied first, so the next row starts at the top again.
    for (const Ref<RankingEntry>& entry : std::exchange(_allEntries, {})) Destroy(entry->Object());
    ScrollContent->RemoveAllChildren(false);
    if (_currentUserEntry) Destroy(_currentUserEntry->Object());
}

void RankingDialog::Append(RankingEntry& entry) {
    Adopt(entry, ScrollContent->Object(), 0);
    // The size is read before the row is added: the first row lies at EntryStartPosition, the
    // third two heights below it.
    entry.Object()->SetLocalY(EntryStartPosition - RankingEntry::Height * float(_allEntries.size()));
    ScrollContent->AddSpace(RankingEntry::Height);
    _allEntries.push_back(&entry);
}

void RankingDialog::Pin(RankingEntry& entry) {
    if (_currentUserEntry) Destroy(_currentUserEntry->Object());
    Adopt(entry, ScrollContent->Object()->Parent(), RankingEntry::GreenSortingOffset);
    // The copy targets the row added last, so the list must not be empty here.
    entry.SetTargetTransform(_allEntries.back()->Object(), CurrentUserBottomEntryPosition, CurrentUserTopEntryPosition);
    _currentUserEntry = &entry;
}

void RankingDialog::Adopt(RankingEntry& entry, SceneObject* parent, int sortingOffset) {
    entry.Object()->SetParent(parent, Keep::Local);
    entry.SetSortingOffset(GetSortingOrderDiff(DialogSortingOrder) + sortingOffset);
    MaskedList::ClipButtons(*entry.Object(), *VerticalScrollableArea);
}

void RankingDialog::UpdateScrollContentVisibility() {
    float lowest = CurrentUserBottomEntryPosition - RankingEntry::Height;
    float highest = RelativeContainer->Position().y + EntriesHiddenAbove;
    if (RankingEntry* const pinned = PinnedEntry()) {
        // Comes before the flags are read. A copy shown at an edge moves that limit to its own
        // position, which hides the rows beyond it.
        pinned->CheckPosition();
        if (pinned->IsShownInBottom) lowest = CurrentUserBottomEntryPosition;
        if (pinned->IsShownOnTop) highest = CurrentUserTopEntryPosition;
    }
    for (const Ref<RankingEntry>& entry : _allEntries) {
        const float y = entry->Object()->Position().y;
        entry->Object()->SetActive(y >= lowest && y <= highest);
    }
}
