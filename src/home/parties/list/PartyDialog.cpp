/*
 * Builds the list of parties and keeps it in step with the clock and the downloads. RefreshList
 * rebuilds it from the services and places the rows at once, while the rows' own changes go
 * through RemoveEndedEntry and ReplaceByActiveEntry to Reposition, which slides the rest into
 * place. Both ways share one vector in display order, and the scroll content's height has to
 * follow each row that enters or leaves it. Apart from the list, the dialog lends the home scene's
 * coin counter to the rows and must return it before it goes.
 */
#include "home/parties/list/PartyDialog.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "engine/render/Sorting.h"
#include "engine/util/Random.h"
#include "home/MainSceneSortingService.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/parties/list/NewPartyCard.h"
#include "home/parties/list/PartyInfoBubble.h"
#include "home/parties/list/PartyLooks.h"
#include "home/parties/list/PlayablePartyEntry.h"
#include "parties/BasePlayablePartyService.h"
#include "parties/PartyService.h"
#include "tutorials/MainTutorialService.h"

REGISTER_COMPONENT(PartyDialog);

static constexpr Vec2 DesignSize{9.5f, 20.55f};
static constexpr float BackdropAboveBottom = 4;  // at least, so that its dance floor is in view
static constexpr float RepositionDuration = 0.25f, SecondsBetweenWiggles = 2;
static constexpr float CoinPanelLift = 2, CoinPanelSlideDuration = 16 / 60.0f;
static constexpr int AboveRowsOffset = MainSceneSortingService::CoinSpriteRotatePartyDialogOffset;
static constexpr int TutorialDialogStep = 1;

static void ShiftOrders(SceneObject& root, int difference) {
    for (Sortable* const sortable : root.GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->ShiftOrder(difference);
}

void PartyDialog::Describe(Description<PartyDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(VerticalScrollableArea, ScrollContent, PartyDialogHeader, Backdrop, LoadingTransform, NoConnectionText);
}

void PartyDialog::Initialize(bool triggerTutorial) {
    FitToScreen();
    ShiftOrders(*PartyDialogHeader, MainSceneSortingService::PartyDialogHeaderSortingOffset);
    // Made once and reused. It stays inactive and out of the list until an upcoming row needs it,
    // and RemoveExpiredEntries spares it.
    _upcomingHeader = &CreateEntry("UI/Party/PartyUpcomingHeaderEntry", nullptr);
    _upcomingHeader->Object()->SetActive(false);
    Listen(PartyService::Instance().OnRemainingTimeChanged, [this] {
        // Walks a copy, because updating a row can replace it by an active one, which changes the
        // list during the loop. The check skips rows that were destroyed along the way.
        for (const auto& entry : std::vector(_allPartyEntries))
            if (entry) entry->UpdateRemainingTimeText();
    });

    // If no service knows a party, the loading sign stands in until the first download ends.
    // Otherwise the known parties appear at once and the download refreshes them in the
    // background.
    if (std::ranges::all_of(PartyService::PlayablePartyServiceList(),
                            [](auto* kind) { return kind->Parties().empty(); })) {
        DownloadFirstList(triggerTutorial);
    } else {
        RefreshList();
        if (TryTriggerTutorial(triggerTutorial)) return;
        const auto refresh = [this] {
            // Reads the flag when the download ends and not when it starts, since a tutorial may
            // have taken over in between.
            if (!_tutorialEnabled) RefreshList();
        };
        PartyService::Instance().DownloadPartyData(
            {.onSuccess = refresh, .validityCheck = [self = Ref<PartyDialog>(this)] { return bool(self); }});
    }
    StartRoutine(RandomizeNewPartyAnimation(), {.whileInactive = true});
}

/// The dialog fills the screen's width and hangs from its top; the list takes whatever height remains.
void PartyDialog::FitToScreen() {
    const CameraService& camera = CameraService::Instance();
    const float scale = camera.ScreenWidth / DesignSize.x;
    // With a screen of 9.5 by 22 the scale is 1 and 1.45 remains. Moving the container up by 0.725
    // puts its top at 11, the screen's upper edge, and the bottom below becomes 10.275 - 22 =
    // -11.725 in the container's own units.
    const float extra = camera.ScreenHeight - DesignSize.y * scale;
    RelativeContainer->SetLocalScale(scale);
    RelativeContainer->SetLocalPosition(Vec3(0, extra / 2, 0));
    auto& area = *VerticalScrollableArea;
    const float top = PartyDialogHeader->LocalPosition().y, bottom = DesignSize.y / 2 - camera.ScreenHeight / scale;
    area.SetColliderSize({DesignSize.x, top - bottom});
    area.SetColliderOffset({0, (top + bottom) / 2});
    area.UpdateScrollAreaSizeAndOffset();
    area.SetOffsets(-0.55f,
                    0.3f + camera.BottomSafeOffset / scale);  // clear of the header's fringe and the screen's edge
    LoadingTransform->SetLocalPosition(Vec3(area.ColliderOffset()));
    Backdrop->SetLocalY(std::max(Backdrop->LocalPosition().y, bottom + BackdropAboveBottom));
}

void PartyDialog::DownloadFirstList(bool triggerTutorial) {
    LoadingTransform->SetActive(true);
    const auto showList = [this, triggerTutorial] {
        LoadingTransform->SetActive(false);
        RefreshList();
        TryTriggerTutorial(triggerTutorial);
    };
    const auto showFailure = WhileAlive([this] {
        LoadingTransform->SetActive(false);
        NoConnectionText->SetActive(true);
    });
    PartyService::Instance().DownloadPartyData(
        {showList, showFailure, [self = Ref<PartyDialog>(this)] { return bool(self); }});
}

Routine PartyDialog::RandomizeNewPartyAnimation() {
    while (true) {
        // Looks the cards up anew in each round, because rows come and go and a curtain may have
        // been opened since the last one.
        std::vector<NewPartyCard*> closed = ScrollContent->Object()->GetComponentsBelow<NewPartyCard>();
        std::erase_if(closed, [](const NewPartyCard* card) { return !card->IsClosed(); });
        if (!closed.empty()) closed[size_t(Random::Integer(0, int(closed.size())))]->StartIdleAnimation();
        co_await Seconds(SecondsBetweenWiggles);
    }
}

// ---- tutorial ----

bool PartyDialog::TryTriggerTutorial(bool triggerTutorial) {
    if (!triggerTutorial || !GetFirstActivePartyEntry()) return false;
    StartRoutine(TriggerTutorial());
    return true;
}

/// Waits a frame, because this dialog must be shown before the tutorial's dialog opens above it.
Routine PartyDialog::TriggerTutorial() {
    co_await NextFrame();
    MainTutorialService::Instance().TriggerPartyTutorial(TutorialDialogStep);
}

void PartyDialog::EnableTutorial(bool enable) {
    // The flag is set first and the base is called directly, because the dialog's own
    // SetInteractionsActive ignores calls while the flag is on.
    _tutorialEnabled = enable;
    DialogBase::SetInteractionsActive(!enable);
}

void PartyDialog::SetInteractionsActive(bool active) {
    if (!_tutorialEnabled) DialogBase::SetInteractionsActive(active);
}

PlayablePartyEntry* PartyDialog::GetFirstActivePartyEntry() const {
    for (const auto& entry : _allPartyEntries)
        if (auto* const playable = dynamic_cast<PlayablePartyEntry*>(entry.Get())) return playable;
    return nullptr;
}

// ---- the list ----

template <class T> T& PartyDialog::CreateChild(const char* path, SceneObject* parent) {
    T& child = CreateFromTemplate<T>(path, parent);
    // Lifts the new child by the dialog's current order, so that a row made later lies level with
    // the rest of the dialog.
    ShiftOrders(*child.Object(), GetSortingOrderDiff(DialogSortingOrder));
    return child;
}

PartyEntry& PartyDialog::CreateEntry(const char* path, std::shared_ptr<PartyBase> party) {
    auto& entry = CreateChild<PartyEntry>(path, ScrollContent->Object());
    entry.Initialize(std::move(party), *this);
    return entry;
}

// The order matters: expired rows must go before missing ones are created, and the header can only
// be decided once the upcoming rows are known. Sorting and placing come last.
void PartyDialog::RefreshList() {
    PartyService::Instance().PrepareDialogLists();
    RemoveExpiredEntries();
    CreateMissingEntries();
    UpdateUpcomingHeader();
    std::ranges::stable_sort(_allPartyEntries, {}, [](const Ref<PartyEntry>& entry) {
        // Running parties get 0, upcoming ones 2 and the header, which is neither, 1, so it lands
        // between them. Within a section the rows go by type and then by target time.
        const int section = entry->State() == PartyEntryState::Active     ? 0
                            : entry->State() == PartyEntryState::Upcoming ? 2
                                                                          : 1;
        return std::tuple(section, entry->Party ? int(entry->Party->Type) : 0, entry->TargetTime());
    });
    SetEntryPositions();
}

/// Keeps only the header and the running parties that are still listed.
void PartyDialog::RemoveExpiredEntries() {
    // Walks a copy, because RemoveChildren erases from the list. Upcoming rows are dropped here
    // too, even if their party is still the next one.
    for (const auto& entry : std::vector(_allPartyEntries)) {
        if (entry->State() == PartyEntryState::UpcomingHeader) continue;
        const auto isSame = [&](const auto& party) { return party->Equals(*entry->Party); };
        if (entry->State() == PartyEntryState::Active &&
            std::ranges::any_of(PartyService::ServiceOf(entry->Party->Type).PartyListToShow, isSame))
            continue;
        // Leaves the list before it is destroyed, since its height is still needed to shrink the
        // scroll content.
        RemoveChildren(*entry);
        ::Destroy(entry->Object());
    }
}

void PartyDialog::CreateMissingEntries() {
    for (const PartyType type : AvailablePartyTypes) {
        const BasePlayablePartyService& kind = PartyService::ServiceOf(type);
        for (const auto& party : kind.PartyListToShow) {
            const auto showsIt = [&](const auto& entry) { return entry->Party && entry->Party->Equals(*party); };
            if (std::ranges::none_of(_allPartyEntries, showsIt))
                AddChildren(CreateEntry(PartyLooks::Of(type).entryPath, party));
        }
        // Needs no search for an existing row, because RemoveExpiredEntries has just removed the
        // upcoming ones.
        if (kind.UpcomingParty) AddChildren(CreateEntry(PartyLooks::Of(type).upcomingEntryPath, kind.UpcomingParty));
    }
    // The header has no party and doesn't count, so this row appears exactly when no other row has
    // a party to show.
    if (std::ranges::none_of(_allPartyEntries, [](const auto& entry) { return entry->Party != nullptr; }))
        AddChildren(CreateEntry("UI/Party/Puzzle/PuzzleUpcomingIndefiniteEntry", nullptr));
}

void PartyDialog::AddChildren(PartyEntry& entry) {
    _allPartyEntries.emplace_back(&entry);
    ScrollContent->AddSpace(entry.Height());
}

void PartyDialog::RemoveChildren(PartyEntry& entry) {
    // Only a row that was listed gives its space back. UpdateUpcomingHeader relies on this when it
    // removes a header that isn't in the list.
    if (std::erase_if(_allPartyEntries, [&](const auto& listed) { return listed.Get() == &entry; }) > 0)
        ScrollContent->AddSpace(-entry.Height());
}

void PartyDialog::UpdateUpcomingHeader() {
    const bool isNeeded = std::ranges::any_of(
        _allPartyEntries, [](const auto& entry) { return entry->State() == PartyEntryState::Upcoming; });
    // Removing the header first keeps it from being listed twice. It returns at the end of the
    // list, so the caller has to sort afterwards.
    RemoveChildren(*_upcomingHeader);
    if (isNeeded) AddChildren(*_upcomingHeader);
    _upcomingHeader->Object()->SetActive(isNeeded);
}

void PartyDialog::SetEntryPositions() {
    // A slide still under way would pull the rows away from the places set here.
    _repositionSequence.Kill();
    float y = 0;
    int index = 0;
    for (const auto& entry : _allPartyEntries) {
        // Remembers the place for Reposition. Rows stack downwards from 0: heights of 3 and 2 put
        // the first three rows at 0, -3 and -5.
        entry->SortIndex = index++;
        entry->Object()->SetLocalPosition(Vec3(0, y, 0));
        y -= entry->Height();
    }
    VerticalScrollableArea->ClampContentAnimated();
}

void PartyDialog::Reposition() {
    CloseInfoBubbles();  // the row that one points at moves, or has gone
    UpdateUpcomingHeader();
    // A party that has just started moves above the header.
    std::ranges::stable_sort(_allPartyEntries, {}, [](const Ref<PartyEntry>& entry) {
        // False sorts before true, so active rows come first and the old order holds otherwise. If
        // rows 0 to 3 are active, header, upcoming, upcoming and row 2 starts, the result is 0, 2,
        // 1, 3. The header, just added at the end, finds its way back by its index.
        return std::pair(entry->State() != PartyEntryState::Active, entry->SortIndex);
    });
    _repositionSequence.Kill();
    _repositionSequence = Sequence(this);
    float y = 0;
    for (const auto& entry : _allPartyEntries) {
        _repositionSequence.Insert(0, MoveTo(entry->Object(), Vec2(0, y), RepositionDuration));
        y -= entry->Height();
    }
    _repositionSequence.OnComplete([this] { VerticalScrollableArea->ClampContentAnimated(); });
}

void PartyDialog::RemoveEndedEntry(PartyEntry& entry) {
    RemoveChildren(entry);
    ::Destroy(entry.Object());
    Reposition();
    // Reposition has already taken out a header without upcoming rows, so an empty list really
    // means that nothing is left to show.
    if (_allPartyEntries.empty()) RefreshList();  // shows what comes next
}

void PartyDialog::ReplaceByActiveEntry(PartyEntry& upcoming) {
    PartyEntry& active = CreateEntry(PartyLooks::Of(upcoming.Party->Type).entryPath, upcoming.Party);
    active.Object()->SetPosition(upcoming.Object()->Position());
    active.SortIndex = upcoming.SortIndex;
    // The new row joins before the old one leaves. The list is thus never empty in between, which
    // would make RemoveEndedEntry rebuild it.
    AddChildren(active);
    RemoveEndedEntry(upcoming);
}

PartyInfoBubble& PartyDialog::GetInfoBubble(PartyType type) {
    // Each type gets one bubble, made on first use and kept. It hangs below the container and not
    // the scroll content, so it doesn't scroll with the rows.
    Ref<PartyInfoBubble>& bubble = _infoBubbles[type];
    if (!bubble) {
        bubble = &CreateChild<PartyInfoBubble>(PartyLooks::Of(type).bubblePath, RelativeContainer.Get());
        ShiftOrders(*bubble->Object(), AboveRowsOffset);
        bubble->Initialize(PartyLooks::Of(type).bubbleText);
    }
    return *bubble;
}

void PartyDialog::CloseInfoBubbles() {
    for (const auto& [type, bubble] : _infoBubbles)
        if (bubble->Object()->IsActive()) bubble->CloseAnimation();
}

void PartyDialog::SetSortingOrder(int dialogOrder) {
    // Adds only the difference to the order so far, so it has to be worked out before the base
    // takes over the new order.
    VerticalScrollableArea->SortingOrder += GetSortingOrderDiff(dialogOrder - DialogSortingOrder);
    DialogBase::SetSortingOrder(dialogOrder);
}

// ---- the coin counter ----

LockHold PartyDialog::HoldCoinPanel() {
    // Only the first holder lifts the panel and places it 2 units above its rest. If a row asks
    // while the panel is sliding out, it is still lifted, so just the tween turns round from where
    // the panel is.
    if (!_liftedCoinPanel) {
        _liftedCoinPanel = MainSceneUI::Instance().Panels->TopPanel->CoinPanel;
        _episodePageHold = MainSceneStateService::Instance().EpisodePageLock.Hold();
        _liftedCoinPanel->Object()->SetPosition(_liftedCoinPanel->InitialPosition + Vec3(0, CoinPanelLift, 0));
        _liftedCoinPanel->ChangeSortingLayer(true, AboveRowsOffset);
    }
    _coinPanelTween.Kill();
    _coinPanelTween =
        MoveWorldYTo(_liftedCoinPanel->Object(), _liftedCoinPanel->InitialPosition.y, CoinPanelSlideDuration)
            .SetEase(Ease::OutSine);
    return _coinPanelAnimationLock.Hold();
}

void PartyDialog::ReleaseCoinPanel(LockHold& hold) {
    // A row may call this twice, at the end of its animation and when it is destroyed; the second
    // call finds nothing held. The panel leaves only when the last row lets go.
    if (!hold.IsHeld()) return;
    hold.Release();
    if (_coinPanelAnimationLock.IsLocked() || !_liftedCoinPanel) return;
    _coinPanelTween.Kill();
    _coinPanelTween = MoveWorldYTo(_liftedCoinPanel->Object(), _liftedCoinPanel->InitialPosition.y + CoinPanelLift,
                                   CoinPanelSlideDuration)
                          .SetEase(Ease::OutSine)
                          .OnComplete(WhileAlive([this] { ResetCoinPanel(); }));
}

void PartyDialog::ResetCoinPanel() {
    _coinPanelTween.Kill();
    _episodePageHold.Release();
    // Emptying the reference makes a second call harmless, so the end of the slide and OnDestroy
    // can both come here. The sorting offset must be the exact negative of the one in
    // HoldCoinPanel.
    if (const auto panel = std::exchange(_liftedCoinPanel, nullptr)) {
        panel->ChangeSortingLayer(false, -AboveRowsOffset);
        panel->Object()->SetPosition(panel->InitialPosition);
    }
}

void PartyDialog::OnDestroy() {
    DialogBase::OnDestroy();
    // The panel belongs to the home scene and outlives the dialog, so it is put back at once, even
    // in the middle of a slide.
    ResetCoinPanel();
}
