#include "home/inbox/InboxDialog.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/log/LogManager.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/MaskedList.h"
#include "app/ui/scroll/VerticalScrollableMaskArea.h"
#include "app/ui/text/FadingAndFloatingText.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "device/AudioService.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/inbox/InboxEntry.h"
#include "home/inbox/InboxLifeAnimation.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"

REGISTER_COMPONENT(InboxDialog);

static constexpr float InboxEntryStartPosition = -0.922f, InboxEntryHeight = 1.75f, InboxEntrySpacing = 0.05f;
static constexpr float RowDistance = InboxEntryHeight + InboxEntrySpacing;

static float RowY(size_t index) { return InboxEntryStartPosition - float(index) * RowDistance; }

void InboxDialog::Describe(Description<InboxDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ScrollableArea, Content, ListMask, InboxEntryPrefab, EmptyText, FloatingText);
}

void InboxDialog::Initialize(ShownFromType shownFrom) {
    _shownFrom = shownFrom;
    AddNewEntries();
    Listen(InboxService::Instance().OnCountChanged, [this] { AddNewEntries(); });
    ScrollableArea->ScrollContentToTop();
}

void InboxDialog::AddNewEntries() {
    for (const std::shared_ptr<InboxEntity>& record : InboxService::Instance().GetAllInboxEntity()) {
        const auto isRecord = [&](const Ref<InboxEntry>& entry) { return entry->Id() == record->Id; };
        if (std::ranges::any_of(_allInboxEntries, isRecord)) continue;
        InboxEntry* const entry = Instantiate(InboxEntryPrefab, Content->Object());
        entry->Initialize(*record);
        for (Sortable* const sortable : entry->Object()->GetComponentsBelow<Sortable>(Inactive::Include))
            sortable->ShiftOrder(GetSortingOrderDiff(DialogSortingOrder));
        // Below the last row, which may still be moving up.
        entry->Object()->SetLocalY(
            _allInboxEntries.empty() ? RowY(0) : _allInboxEntries.back()->Object()->LocalPosition().y - RowDistance);
        MaskedList::ClipButtons(*entry->Object(), *ScrollableArea);
        entry->GetButton->AssignAction([this, entry] { GetLife(*entry); });
        if (!_allInboxEntries.empty()) Content->AddSpace(InboxEntrySpacing);
        Content->AddChild(entry->RectTransform.Get(), false);
        _allInboxEntries.emplace_back(entry);
    }
    EmptyText->SetActive(_allInboxEntries.empty());
    if (_repositionSequence.IsActive()) CloseGaps();
}

UserFlowState InboxDialog::FlowState() const {
    switch (_shownFrom) {
        case ShownFromType::LifePanel: return UserFlowState::InboxDialog_LifePanel;
        case ShownFromType::Prelevel: return UserFlowState::InboxDialog_Prelevel;
        case ShownFromType::LevelRetry: return UserFlowState::InboxDialog_LevelRetry;
    }
    return UserFlowState::InboxDialog;
}

void InboxDialog::SetSortingOrder(int dialogOrder) {
    const int difference = GetSortingOrderDiff(dialogOrder - DialogSortingOrder);
    MaskedList::ShiftOrders(*ScrollableArea, *ListMask, difference);
    if (difference != 0) LowerTopPanel();
    DialogBase::SetSortingOrder(dialogOrder);
}

void InboxDialog::OnDestroy() {
    if (!ScopeManager::IsApplicationQuit) LowerTopPanel();
    DialogBase::OnDestroy();
}

void InboxDialog::LowerTopPanel() {
    _topPanelLock.Release();
    const std::optional<int> offset = std::exchange(_topPanelOffset, std::nullopt);
    if (const MainSceneUI* const home = MainSceneUI::Find(); home && offset)
        home->Panels->TopPanel->ChangeTopPanelSorting(false, -*offset);
}

// ---- taking a life ----

void InboxDialog::GetLife(InboxEntry& entry) {
    const LifeState state = LifeService::Instance().State();
    if (state == LifeState::Full) return Refuse(entry, UserFlowState::LifeFull, "Your lives are full");
    if (state == LifeState::Unlimited) return Refuse(entry, UserFlowState::LifeUnlimited, "You have unlimited lives");

    UserFlowStatisticsService::Instance().ExceptionalFlowInboxLifeUsed(UserFlowState::LifeUsed);
    std::shared_ptr<InboxEntity> record;
    InventoryChangedData::ChangeAndReport(InventoryChangedData::InboxLifeUse, InventoryType::Life, 1, [&] {
        InventoryService::Instance().ChangeTogether([&] {
            record = InboxService::Instance().RemoveById(entry.Id());
            if (record) AddLife(entry.HeartTransform->Position());
            return true;
        });
        RemoveEntry(entry);
        return record != nullptr;
    });
    if (!record) return;
    LogManager::LogInfo(LogTag::Inbox, Format("Life used {0}, from {1} sourceType: {2}", *entry.Id(), record->From,
                                              record->SourceType));
}

void InboxDialog::Refuse(const InboxEntry& entry, UserFlowState reason, const std::string& message) {
    UserFlowStatisticsService::Instance().ExceptionalFlowInboxLifeUsed(reason);
    const Vec2 position(0, entry.Object()->Position().y - 2);
    FloatingText->SetPosition(Vec3(FloatingText->Object()->Parent()->WorldToLocal(position)));
    FloatingText->SetText(message);
    FloatingText->DoAnimation(1, 2, true);
}

void InboxDialog::AddLife(Vec3 heartPosition) {
    const MainSceneUI* const home = MainSceneUI::Find();
    if (!home) {
        LifeService::Instance().AddLife();
        LifeService::Instance().UpdateCurrentLifeStates();
        return AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
    }
    _topPanelOffset = GetSortingOrderDiff(DialogSortingOrder);
    _topPanelLock = MainSceneStateService::Instance().EpisodePageLock.Hold();
    home->Panels->TopPanel->ChangeTopPanelSorting(true, *_topPanelOffset);
    auto& heart =
        CreateFromTemplate<InboxLifeAnimation>("UI/InboxLifeAnimation", ScopeManager::MainSceneScope()->ScopeObject());
    heart.Object()->SetPosition(heartPosition);
    heart.StartAnimation(*_topPanelOffset);
}

void InboxDialog::RemoveEntry(InboxEntry& entry) {
    Content->RemoveChild(entry.RectTransform.Get());
    std::erase(_allInboxEntries, &entry);
    if (!_allInboxEntries.empty()) Content->AddSpace(-InboxEntrySpacing);
    Destroy(entry.Object());
    CloseGaps();
    ScrollableArea->ClampContentAnimated();  // the list may have been scrolled to its old end
    EmptyText->SetActive(_allInboxEntries.empty());
}

void InboxDialog::CloseGaps() {
    _repositionSequence.Kill();
    _repositionSequence = Sequence(this);
    for (size_t i = 0; i < _allInboxEntries.size(); ++i)
        _repositionSequence.Insert(0, MoveYTo(_allInboxEntries[i], RowY(i), 0.25f));
}
