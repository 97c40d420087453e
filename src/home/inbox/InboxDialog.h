#pragma once

#include "app/dialog/DialogBase.h"
#include "app/util/LockCounter.h"
#include "engine/assets/Template.h"
#include "level/dialogs/OutOfLivesDialog.h"

class DefaultScrollContent;
class FadingAndFloatingText;
class InboxEntry;
class SpriteMask;
class VerticalScrollableMaskArea;

/// Lists the lives that teammates and rewards have left for the player, who takes them one at a time.
class InboxDialog final : public DialogBase {
public:
    using ShownFromType = OutOfLivesDialog::ShownFromType;

    static constexpr const char* TemplatePath = "UI/InboxDialog";

    static void Describe(Description<InboxDialog>& d);

    Ref<VerticalScrollableMaskArea> ScrollableArea;
    Ref<DefaultScrollContent> Content;
    Ref<SpriteMask> ListMask;
    Template<InboxEntry> InboxEntryPrefab;
    Ref<SceneObject> EmptyText;
    Ref<FadingAndFloatingText> FloatingText;

    void Initialize(ShownFromType shownFrom);

    UserFlowState FlowState() const override;
    void SetSortingOrder(int dialogOrder) override;
    void OnDestroy() override;

private:
    void AddNewEntries();
    void GetLife(InboxEntry& entry);
    void Refuse(const InboxEntry& entry, UserFlowState reason, const std::string& message);
    void AddLife(Vec3 heartPosition);
    void RemoveEntry(InboxEntry& entry);
    void CloseGaps();
    void LowerTopPanel();

    ShownFromType _shownFrom = ShownFromType::LifePanel;
    std::vector<Ref<InboxEntry>> _allInboxEntries;
    Sequence _repositionSequence;
    std::optional<int> _topPanelOffset;  // set while the top bar is lifted above the dialog
    LockHold _topPanelLock;              // its buttons rest meanwhile
};
