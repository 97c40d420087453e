#pragma once

#include <map>

#include "app/dialog/DialogBase.h"
#include "app/util/LockCounter.h"
#include "parties/PartyBase.h"

class CoinPanel;
class DefaultScrollContent;
class PartyEntry;
class PartyInfoBubble;
class PlayablePartyEntry;
class VerticalScrollableArea;

/// The full-screen list of the running parties, followed by the next party of each kind.
class PartyDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/Party/PartyDialog";
    static void Describe(Description<PartyDialog>& d);

    Ref<::VerticalScrollableArea> VerticalScrollableArea;
    Ref<DefaultScrollContent> ScrollContent;
    Ref<SceneObject> PartyDialogHeader, Backdrop, LoadingTransform, NoConnectionText;

    void Initialize(bool triggerTutorial);
    /// In display order.
    const std::vector<Ref<PartyEntry>>& Entries() const { return _allPartyEntries; }

    /// While a tutorial owns the dialog, nothing in it can be touched and the list is not refreshed.
    void EnableTutorial(bool enable);
    /// Returns null if no party is running.
    PlayablePartyEntry* GetFirstActivePartyEntry() const;

    // ---- for the rows ----
    void RemoveEndedEntry(PartyEntry& entry);
    void ReplaceByActiveEntry(PartyEntry& upcoming);
    PartyInfoBubble& GetInfoBubble(PartyType type);
    /// The home scene's coin counter stays in front of the dialog while any row holds it.
    LockHold HoldCoinPanel();
    void ReleaseCoinPanel(LockHold& hold);

    UserFlowState FlowState() const override { return UserFlowState::PartyDialog; }
    void SetInteractionsActive(bool active) override;
    void SetSortingOrder(int dialogOrder) override;
    void OnDestroy() override;

private:
    void FitToScreen();
    void DownloadFirstList(bool triggerTutorial);
    void RefreshList();
    bool TryTriggerTutorial(bool triggerTutorial);
    Routine TriggerTutorial();
    Routine RandomizeNewPartyAnimation();

    template <class T> T& CreateChild(const char* path, SceneObject* parent);
    PartyEntry& CreateEntry(const char* path, std::shared_ptr<PartyBase> party);
    void CreateMissingEntries();
    void RemoveExpiredEntries();
    void AddChildren(PartyEntry& entry);
    void RemoveChildren(PartyEntry& entry);
    void UpdateUpcomingHeader();
    void SetEntryPositions();
    void Reposition();
    void CloseInfoBubbles();
    void ResetCoinPanel();

    std::vector<Ref<PartyEntry>> _allPartyEntries;
    Ref<PartyEntry> _upcomingHeader;  // in the list only while an upcoming row is
    std::map<PartyType, Ref<PartyInfoBubble>> _infoBubbles;
    bool _tutorialEnabled = false;
    Sequence _repositionSequence;

    LockCounter _coinPanelAnimationLock{"Coin Panel Animation Lock Counter"};
    Ref<CoinPanel> _liftedCoinPanel;
    Tween _coinPanelTween;
    LockHold _episodePageHold;
};
