/*
 * Builds the ranked list of members and decides which rows are active while it scrolls. An update
 * destroys the old rows, stacks new ones downward from a running height, and then checks their
 * visibility. The player gets two rows: one that scrolls with the list and a pinned copy outside
 * the content. Scrolling repeats just the visibility check, whereas a change of the team data asks
 * for a full update.
 */
#include "event_ui/team_quest/TeamQuestContributorView.h"

#include <ranges>

#include "app/collections/SortedPairList.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/text/TextFitHelper.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/LoadingAnimationContainer.h"
#include "data/user/UserService.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestProgressView.h"
#include "event_ui/team_quest/TeamQuestUtils.h"
#include "home/teams/SocialService.h"
#include "protocol/core/teamData.pb.h"

REGISTER_COMPONENT(TeamQuestContributorEntry);
REGISTER_COMPONENT(TeamQuestContributorView);

using namespace TeamQuestUtils;

static constexpr int PinnedSortingOffset = 10;

// Shared by the button's text and its action, so that "Claim" is shown under the same condition
// that opens the chests.
static bool HasChestsToOpen() { return Quest().IsUserContributor() && !Quest().IsClaimedAllClaimableChests(); }

void TeamQuestContributorEntry::Describe(Description<TeamQuestContributorEntry>& d) {
    d.Base<RankingEntry>();
    FIELDS(RankMedals, RankText, NameText, ScoreText);
}

void TeamQuestContributorEntry::Initialize(int rank, const std::string& nickname, int completedCount) {
    const int medalCount = int(RankMedals.size());
    // With three medals, rank 2 lights the second one and has no number, while rank 4 has no medal
    // and shows "4".
    for (int i = 0; i < medalCount; ++i) RankMedals[size_t(i)]->SetActive(rank == i + 1);
    RankText->SetText(rank > medalCount ? std::to_string(rank) : "");
    TextFitHelper::FitTextToWidth(*NameText, nickname.empty() ? "Player" : nickname);
    ScoreText->SetText(std::to_string(completedCount));
}

void TeamQuestContributorView::Describe(Description<TeamQuestContributorView>& d) {
    d.Base<TeamQuestListView>();
    FIELDS(GoBackButton, GoBackText, ContributorEntry, CurrentContributorEntry, ContributionInfoEntry, EntryHeight,
           InfoEntryHeight, Margin);
}

void TeamQuestContributorView::Initialize(TeamQuestInfoDialog& infoDialog) {
    TeamQuestListView::Initialize(infoDialog);
    GoBackButton->AssignAction([this] { BackButtonAction(); });
    infoDialog.LockWhileAnimating(*GoBackButton);
    Listen(VerticalScrollableArea->OnScroll, [this](float) { UpdateRowVisibility(); });
    Listen(SocialService::Instance().OnTeamDataChanged, [this] { UpdateState(); });
}

void TeamQuestContributorView::BackButtonAction() {
    // Before the result the button leads back to the quests. Afterwards it opens the remaining
    // chests, or closes the dialog if there are none.
    if (!InfoDialog->HasResult())
        InfoDialog->ShowContributors(false);
    else if (HasChestsToOpen())
        InfoDialog->ProgressView->OpenAllChests();
    else
        InfoDialog->DefaultCloseButtonAction();
}

void TeamQuestContributorView::UpdateList() {
    GoBackText->SetText(!InfoDialog->HasResult() ? "Go Back" : HasChestsToOpen() ? "Claim" : "Continue");
    SetBottomPanelVisibility(true);
    const auto team = SocialService::Instance().TeamData();
    InfoDialog->LoadingAnimation->Show(!team);
    // The old rows stay until there is team data to replace them.
    if (!team) return;

    for (const auto& row : std::exchange(_rows, {})) Destroy(row.Get());
    if (_currentContributorEntry) Destroy(_currentContributorEntry->Object());
    _height = Margin;

    const std::map<int64_t, int> counts = Quest().GetContributionCounts();
    SortedPairList<int, int64_t> contributors;
    for (const auto& [userId, count] : counts) contributors.Add(count, userId);
    int rank = 0;
    // The list is walked from its end to put the highest count first. The rows come from the
    // quest's counts and not from the team, so a contributor who is no longer a member keeps a
    // rank.
    for (const auto& [count, userId] : std::views::reverse(contributors.SortedList())) AddMember(++rank, userId, count);
    for (const auto& member : team->teammembers()) {
        if (counts.contains(member.userid())) continue;
        // True just once, before the first member without a contribution. With three contributors
        // `rank` is 3 here, then 4 and higher. If all have contributed the note is left out, and
        // if nobody has, 0 equals 0 and it comes first.
        if (rank == int(contributors.Count())) AddRow(*Instantiate(ContributionInfoEntry, Content()), InfoEntryHeight);
        AddMember(++rank, member.userid(), 0);
    }
    SetContentHeight(_height + Margin);
    UpdateRowVisibility();
}

void TeamQuestContributorView::AddRow(SceneObject& row, float height) {
    // Rows are placed by their centre. With a margin of 0.5 and rows 2 high, the first lies at
    // -1.5 and the second at -3.5.
    row.SetLocalY(-_height - height / 2);
    _height += height;
    _rows.push_back(&row);
}

void TeamQuestContributorView::AddMember(int rank, int64_t userId, int completedCount) {
    const bool isPlayer = userId == UserService::Instance().UserId();
    const std::string nickname = GetTeamMemberNickname(userId);
    TeamQuestContributorEntry& row = *Instantiate(isPlayer ? CurrentContributorEntry : ContributorEntry, Content());
    row.Initialize(rank, nickname, completedCount);
    AddRow(*row.Object(), EntryHeight);
    if (!isPlayer) return;
    _ownRow = row.Object();
    // Created under the view instead of the content, so it does not scroll. It is also kept out of
    // `_rows`, whose visibility is decided by another rule.
    _currentContributorEntry = Instantiate(CurrentContributorEntry, Object());
    _currentContributorEntry->Initialize(rank, nickname, completedCount);
    _currentContributorEntry->SetSortingOffset(PinnedSortingOffset);
}

void TeamQuestContributorView::UpdateRowVisibility() {
    const SceneObject& list = *VerticalScrollableArea->Object();
    const float window = VerticalScrollableArea->ColliderSize().y;
    // Depths are measured downward from the list object's origin: 0 is the top of the window and
    // `window` its bottom.
    const auto toWorld = [&](float depth) { return list.LocalToWorld({0, -depth}).y; };
    // Leaves one row's height to spare at both ends. With rows 2 high and a window of 10, centres
    // from 2 above the top to a depth of 12 stay active, so a row is switched on before its edge
    // comes into view.
    float highest = toWorld(-EntryHeight), lowest = toWorld(window + EntryHeight);
    if (TeamQuestContributorEntry* const pinned = _currentContributorEntry.Get()) {
        // Half a row inside the window, the real row is just fully visible. Beyond that the copy
        // takes its place at the same height.
        const float top = toWorld(EntryHeight / 2), bottom = toWorld(window - EntryHeight / 2);
        pinned->SetTargetTransform(_ownRow.Get(), bottom, top);
        pinned->CheckPosition();
        // Rows beyond the pinned copy are switched off, so that none shows past it at that end.
        // This needs the result of `CheckPosition`, and so comes after it.
        if (pinned->IsShownInBottom) lowest = bottom;
        if (pinned->IsShownOnTop) highest = top;
    }
    for (const auto& row : _rows) row->SetActive(row->Position().y >= lowest && row->Position().y <= highest);
}
