#pragma once

#include "app/dialog/DialogBase.h"
#include "app/util/LockCounter.h"
#include "episodes/dialogs/TaskEntries.h"

class DefaultScrollContent;

/// The film's progress and the tasks that can be bought now. A task bought since the last opening is ticked off first.
///
/// A purchase closes the dialog for the reveal. If it reaches a gift, the dialog only hides, comes back to tick the
/// task off, and hands over to the gift.
class TaskDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/TaskDialog/TaskDialog";
    static void Describe(Description<TaskDialog>& d);

    bool EnableTutorial = false;  // skips the pop-in
    std::string OpenedFrom;       // for analytics: "star" or "dialog"

    void Initialize(std::string openedFrom);

    UserFlowState FlowState() const override { return UserFlowState::TaskDialog; }
    void PlayShowAnimation() override;
    void OnShowAnimationCompleted() override;
    void OnDestroy() override;

private:
    template <class T> T& AddEntry(const Template<T>& source);
    TaskEntry& AddTaskEntry(const StarActionData& task);
    void PlaceEntries(const std::function<void(AbstractTaskEntry&, float y)>& place);
    /// Ticks the entry off and slides the list together. The tasks that it has unlocked appear unless `isGiftReached`.
    Routine ReplaceEntry(Ref<TaskEntry> completed, bool isGiftReached);

    void Buy(TaskEntry& entry);
    static Routine PlayPurchase(Ref<TaskDialog> dialog, Ref<TaskEntry> entry);
    void HideForReveal();
    Routine ReturnWithGift(Ref<TaskEntry> entry);

    Ref<DefaultScrollContent> _content;
    Template<TaskEpisodeEntry> _taskEpisodeEntryPrefab;
    Template<TaskSeparatorEntry> _taskSeparatorEntryPrefab;
    Template<TaskEntry> _taskEntryPrefab;
    Ref<SceneObject> _emptyText;
    Ref<SpriteRenderer> _poster;

    LockHold _episodePageLock;
    std::vector<Ref<AbstractTaskEntry>> _allEntries;
    Ref<TaskEpisodeEntry> _taskEpisodeEntry;
    StarTaskList _listedTasks;
};
