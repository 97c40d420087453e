/*
 * Lays the quests out as a grid of cards and manages the one that is open. The first refresh
 * creates the cards and scrolls to the active quest; later ones update the button and the existing
 * cards. A card reports its opening and closing here, which moves _openEntry, the backdrop and the
 * meaning of touches along with it. Closing does not switch the scroll back on: that takes a
 * separate call of SetScrollActive.
 */
#include "event_ui/team_quest/TeamQuestQuestView.h"

#include "app/dialog/DialogOptions.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inventory/InventoryService.h"
#include "engine/input/Input.h"
#include "engine/render/SpriteRenderer.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestQuestEntry.h"
#include "event_ui/team_quest/TeamQuestUtils.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/panels/MainScenePlayButtonService.h"

REGISTER_COMPONENT(TeamQuestQuestView);

using namespace TeamQuestUtils;

// The column offset in CreateEntries subtracts 1 to centre three columns, so the two have to
// change together.
static constexpr int Columns = 3;
static constexpr float BackdropFadeDuration = 0.35f;

void TeamQuestQuestView::Describe(Description<TeamQuestQuestView>& d) {
    d.Base<TeamQuestListView>();
    FIELDS(PlayButton, PlayButtonText, DetailBackdrop, QuestEntry, EntryStartPosition, EntrySpacing, ExtraSpace);
}

void TeamQuestQuestView::Initialize(TeamQuestInfoDialog& infoDialog) {
    TeamQuestListView::Initialize(infoDialog);
    const auto close = WhileAlive([this] { InfoDialog->Close(); });
    PlayButton->AssignAction(UserFlowAction::TeamQuestPlayButton, [close] {
        MainScenePlayButtonService::Instance().EventInfoDialogPlayButtonBehavior(close);
    });
    infoDialog.LockWhileAnimating(*PlayButton);
    DetailBackdrop->IsBackdrop = true;
    DetailBackdrop->AssignAction([this] {
        // The backdrop stays active while it fades out, so a tap can still arrive when no card is
        // open.
        if (_openEntry) _openEntry->CloseDetail();
    });
}

void TeamQuestQuestView::UpdateList() {
    // Comes before the cards are made, because it sizes the list's collider, and CreateEntries
    // ends by centring a card with that collider's offset.
    UpdateButtonState();
    // A flag marks the creation as done, not the number of cards, so an event without any card to
    // show does not go through it again.
    if (!std::exchange(_hasEntries, true)) CreateEntries();
    for (const auto& entry : _allEntries) entry->UpdateQuestEntry();
}

void TeamQuestQuestView::CreateEntries() {
    for (const TeamQuestQuestData& quest : Quest().TeamQuestModels()) {
        if (!QuestTypeExtension::IsKnown(TeamQuestQuestType(quest.QuestType))) {
            LogManager::LogError(LogTag::TeamQuest, Format("The quest of type {0} is not shown.", quest.QuestType));
            continue;
        }
        // Counted from the cards made so far, so a skipped quest leaves no gap. The fifth card
        // finds 4 before it and lands in row 1, column 1, at x = 0.
        const int row = int(_allEntries.size()) / Columns, column = int(_allEntries.size()) % Columns;
        TeamQuestQuestEntry* const entry = Instantiate(QuestEntry, Content());
        entry->Object()->SetLocalPosition(
            Vec2(float(column - 1) * EntrySpacing.x, EntryStartPosition - float(row) * EntrySpacing.y));
        // Follows the positioning, because the card stores its current position as its place in
        // the list.
        entry->Initialize(quest, *InfoDialog);
        entry->QuestDetailButton->TargetMask = VerticalScrollableArea.Get();
        _allEntries.push_back(entry);
        // Sets the total height after each card: seven cards reach row 2 and give three rows of
        // spacing plus ExtraSpace.
        SetContentHeight(float(row + 1) * EntrySpacing.y + ExtraSpace);
    }
    InitializePositionToEntry(GetEntryOfType(Quest().ActiveQuestType()));
}

TeamQuestQuestEntry* TeamQuestQuestView::GetEntryOfType(TeamQuestQuestType questType) const {
    for (const auto& entry : _allEntries)
        if (entry->QuestType() == questType) return entry.Get();
    return nullptr;
}

void TeamQuestQuestView::InitializePositionToEntry(const TeamQuestQuestEntry* entry) {
    ::VerticalScrollableArea& list = *VerticalScrollableArea;
    const float middle = list.Object()->LocalPosition().y + list.ColliderOffset().y;
    // Content moves opposite to the card's offset: with the list's middle at 0 and a card at -4,
    // the content goes to 4. Without a card the list takes its bottom position.
    const float centred = entry ? middle - entry->Object()->LocalPosition().y : list.BottomPosition();
    // Stopped first, so that a scroll still running does not carry the content away from its new
    // place.
    list.StopScroll();
    Content()->SetLocalY(std::clamp(centred, list.BottomPosition(), list.TopPosition()));
}

void TeamQuestQuestView::UpdateButtonState() {
    // The panel shows only while a quest is held and not yet claimable; otherwise the list takes
    // over its room.
    SetBottomPanelVisibility(Quest().ActiveQuestType() != TeamQuestQuestType::None && !Quest().IsQuestClaimable());
    ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
    PlayButtonText->SetText(league.IsPlayingOrWaitingForClaimChampionsLeague()
                                ? Format("Round {0}", league.CurrentStage())
                                : Format("Level {0}", InventoryService::Instance().CurrentLevel()));
}

// ---- an open card ----

void TeamQuestQuestView::OnDetailOpened(TeamQuestQuestEntry& entry) {
    _openEntry = &entry;
    SetScrollActive(false);
    VerticalScrollableArea->ChangeMeaning();  // the card's own buttons come up in the list
    DetailBackdrop->Object()->SetActive(true);
    // A fade-out may still be running from the last card, and its completion would switch off the
    // backdrop that has just been shown.
    _backdropFade.Kill();
    _backdropFade = FadeTo(DetailBackdrop->BackgroundSprite, ModalDefaults::Alpha, BackdropFadeDuration);
}

void TeamQuestQuestView::OnDetailClosed() {
    _openEntry = {};
    VerticalScrollableArea->ChangeMeaning();
    _backdropFade.Kill();
    // The backdrop is switched off only at the end of the fade, as it would otherwise vanish at
    // once.
    _backdropFade = FadeTo(DetailBackdrop->BackgroundSprite, 0, BackdropFadeDuration).OnComplete([this] {
        DetailBackdrop->Object()->SetActive(false);
    });
}

/// The collider is switched because the dialog turns `Enabled` on again whenever it pops in.
void TeamQuestQuestView::SetScrollActive(bool active) {
    VerticalScrollableArea->BoxCollider->SetEnabled(active);
    // The bottom panel may have gone meanwhile, which makes the list's window larger.
    active ? VerticalScrollableArea->ClampContentAnimated() : VerticalScrollableArea->StopScroll();
}
