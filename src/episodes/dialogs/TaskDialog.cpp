/*
 * Lists the episode's progress with its open tasks, and carries a purchase from the button through
 * the reveal to the reward. Entries, listed tasks and content height grow together, which lets
 * ReplaceEntry find what is new and close the gap that a finished task leaves. PlayPurchase is
 * static and runs in the home scene's scope, because it has to go on after the dialog has closed.
 * A purchase that reaches a gift uses the same dialog again through HideForReveal and
 * ReturnWithGift.
 */
#include "episodes/dialogs/TaskDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "device/AudioService.h"
#include "episodes/HomeAccess.h"
#include "episodes/dialogs/NotEnoughStarDialog.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "home/panels/StarPanel.h"
#include "tutorials/MainTutorialService.h"

REGISTER_COMPONENT(TaskDialog);

static constexpr float EntryStartPosition = -0.17f;
static constexpr float FadeDuration = 0.3f, SlideStart = 0.285f, SlideDuration = 0.25f;

/// Unlike the dialog's data, this stays at the full count after the last task of an episode.
static int GetDoneCount() { return StarTaskService::Instance().GetProgressPanelData().CurrentActionCount; }

void TaskDialog::Describe(Description<TaskDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(EnableTutorial, _content, _taskEpisodeEntryPrefab, _taskSeparatorEntryPrefab, _taskEntryPrefab, _emptyText,
           _poster);
}

void TaskDialog::Initialize(std::string openedFrom) {
    OpenedFrom = std::move(openedFrom);
    Home::GetStarPanel().ChangeSortingLayer(true, 0);
    // Kept until OnDestroy, which also takes a held lock as the sign that Initialize has run.
    _episodePageLock = MainSceneStateService::Instance().EpisodePageLock.Hold();
    StarTaskService& tasks = StarTaskService::Instance();
    _poster->SetSprite(ResourcesService::Instance().GetMovieThumbnailSprite(tasks.ShownEpisodeId, false));

    StarTaskDialogData data = tasks.GetDialogData();
    _emptyText->SetActive(data.ActiveTasks.empty());
    // Without tasks there are no entries, and _taskEpisodeEntry stays null.
    if (data.ActiveTasks.empty()) return;

    _taskEpisodeEntry = &AddEntry(_taskEpisodeEntryPrefab);
    AddEntry(_taskSeparatorEntryPrefab);
    TaskEntry* completed = nullptr;
    // The remembered list comes first, because it still contains the task bought since then. Of
    // several finished tasks just the first gets an entry.
    for (const StarActionData* const task : data.LastActiveTasks.value_or(data.ActiveTasks)) {
        if (!task->Done())
            AddTaskEntry(*task);
        else if (!completed)
            completed = &AddTaskEntry(*task);
    }
    PlaceEntries([](AbstractTaskEntry& entry, float y) { entry.Object()->SetLocalY(y); });
    if (!completed) return _taskEpisodeEntry->Initialize(data, true);

    // The bar starts from before that purchase, but without a gift that the purchase has collected.
    const bool wasGiftCollected = std::ranges::count(data.Gifts, data.CurrentActionCount, &StarGiftData::Position);
    // With 5 tasks done and a gift at 5, the bar starts at 4. The gift would then count as still
    // ahead, so the flag below tells the entry to leave it out. With the next gift at 8 the flag
    // is true and that gift is shown.
    data.CurrentActionCount = std::max(0, data.CurrentActionCount - 1);
    _taskEpisodeEntry->Initialize(data, !wasGiftCollected);
    StartRoutine(ReplaceEntry(completed, false), {.whileInactive = true});
    // Otherwise the next opening would tick the same task off again.
    tasks.ResetLastActiveTasks();
}

// Without the pop-in nothing else would report its end, and the tutorial depends on that call.
void TaskDialog::PlayShowAnimation() { EnableTutorial ? OnShowAnimationCompleted() : DialogBase::PlayShowAnimation(); }

void TaskDialog::OnShowAnimationCompleted() {
    DialogBase::OnShowAnimationCompleted();
    MainTutorialService::Instance().TryTriggerTaskMapButtonTutorial();
}

void TaskDialog::OnDestroy() {
    DialogBase::OnDestroy();
    // Without the lock the star panel was not raised by this dialog, and without the service the
    // home scene is already gone.
    const bool isHomeOpen = _episodePageLock.IsHeld() && MainSceneStateService::Find();
    _episodePageLock.Release();
    // Another task dialog may be open by now, and it needs the star panel to stay in front.
    if (isHomeOpen && !DialogService::Instance().GetOpenedTopDialog<TaskDialog>())
        Home::GetStarPanel().ChangeSortingLayer(false, 0);
}

// ---- the list ----

template <class T> T& TaskDialog::AddEntry(const Template<T>& source) {
    T* const entry = Instantiate(source, _content->Object());
    // Inactive parts are shifted as well, so that those switched on later appear in the right
    // order.
    for (Sortable* const part : entry->Object()->template GetComponentsBelow<Sortable>(Inactive::Include))
        part->ShiftOrder(GetSortingOrderDiff(DialogSortingOrder));
    _allEntries.push_back(entry);
    _content->AddSpace(entry->Height());
    return *entry;
}

TaskEntry& TaskDialog::AddTaskEntry(const StarActionData& task) {
    TaskEntry& entry = AddEntry(_taskEntryPrefab);
    entry.Initialize(task, [this, &entry] { Buy(entry); });
    // Bought tasks stay in this list, so ReplaceEntry adds just those that have never had an entry
    // here.
    _listedTasks.push_back(&task);
    return entry;
}

// The callback chooses between jumping and sliding, while the positions come from one place.
// Entries with heights 1, 0.5 and 1 go to -0.17, -1.17 and -1.67.
void TaskDialog::PlaceEntries(const std::function<void(AbstractTaskEntry&, float)>& place) {
    float y = EntryStartPosition;
    for (const Ref<AbstractTaskEntry>& entry : _allEntries) {
        place(*entry, y);
        y -= entry->Height();
    }
}

Routine TaskDialog::ReplaceEntry(Ref<TaskEntry> completed, bool isGiftReached) {
    std::vector<Ref<TaskEntry>> newEntries;
    for (const StarActionData* const task : StarTaskService::Instance().GetActiveTasks()) {
        if (std::ranges::count(_listedTasks, task)) continue;
        newEntries.push_back(&AddTaskEntry(*task));
        newEntries.back()->Hide();
    }
    // New entries take their places at the end of the list while still hidden, so that they can
    // slide up with the others.
    PlaceEntries([](AbstractTaskEntry& entry, float y) { entry.Object()->SetLocalY(y); });
    co_await completed->PlayCompleteAnimation();

    // The finished entry leaves the layout before its object goes, so PlaceEntries works out the
    // final positions while it is still fading.
    _content->AddSpace(-completed->Height());
    std::erase(_allEntries, completed.Get());
    Sequence slide(this);
    slide.Append(completed->FadeOut(FadeDuration));
    PlaceEntries(
        [&](AbstractTaskEntry& entry, float y) { slide.Insert(SlideStart, MoveYTo(&entry, y, SlideDuration)); });
    // The finished entry fades from 0 to 0.3 s, the list and the bar move from 0.285 to 0.535 s,
    // and new entries fade in from then until 0.835 s.
    slide.Insert(SlideStart, _taskEpisodeEntry->UpdateProgressBar(GetDoneCount(), SlideDuration));
    slide.InsertCallback(SlideStart, [] { AudioService::Instance().Play(AudioTag::UI_Action_Bar); });
    if (!isGiftReached)
        for (const Ref<TaskEntry>& entry : newEntries)
            slide.Insert(SlideStart + SlideDuration, entry->FadeIn(FadeDuration));
    co_await slide;
    // The fade works on this object, so it has to wait for the end of the sequence.
    Destroy(completed->Object());
}

// ---- buying ----

void TaskDialog::Buy(TaskEntry& entry) {
    StarTaskService& tasks = StarTaskService::Instance();
    if (tasks.GetCurrentStarAmount() < entry.GetTask().StarAmount) {
        OpenDialog<NotEnoughStarDialog>(true);
        Close();
    } else if (tasks.ClaimTask(entry.GetTask().ActionId, OpenedFrom)) {
        Home::Start(PlayPurchase(this, &entry));
    }
}

// Both parameters are Refs held by value. A Ref tests false once its object is gone, so `dialog`
// is tested again after the waits.
Routine TaskDialog::PlayPurchase(Ref<TaskDialog> dialog, Ref<TaskEntry> entry) {
    const StarActionData& task = entry->GetTask();
    MainSceneStateService& home = MainSceneStateService::Instance();
    LockHolds locks(home.LogicLock, home.PageLock, home.EpisodeActionLock, Home::UILock());
    // Copies of a Signal share their state, so each callback sets its own copy and need not refer
    // to the routine's locals.
    Signal paid, revealed;
    entry->PlayStarAnimation([paid]() mutable { paid.Set(); });
    // If the dialog goes before the last star has landed, `paid` may not be set any more, so that
    // ends the wait too.
    co_await Until([&] { return paid.IsSet() || !dialog; });

    Home::GetPanels().PlayHideUIAnimation();
    StarTaskService::Instance().TriggerTask(task, [revealed]() mutable { revealed.Set(); }, true);
    if (dialog) task.HasGift() ? dialog->HideForReveal() : dialog->Close();
    co_await revealed;

    Home::GetProgressPanel().LoadProgressData();
    StarTaskButtonService::Instance().UpdateButtons(StarTaskService::GetSetIndex(task.EpisodeId, task.ActionId - 1), 0,
                                                    0);
    // This type has no reward to wait for, so the character appears right away in place of the
    // interface. After a gift it comes from the callback at the end.
    if (task.Type == StarActionType::RevealAndNextSetWithoutReward)
        EpisodeService::Instance().ShowNextSetCharacter(task);
    else
        Home::GetPanels().PlayShowUIAnimation(false);
    if (!task.HasGift()) {
        // Nothing is left to protect, so the player gets control back before the badge is updated.
        locks.Release();
        co_await Seconds(0.5f);
        Home::GetStarPanel().UpdateTaskNotificationBadge();
        co_return;
    }

    // ReturnWithGift ticks the task off below, so the next opening must not do it again.
    StarTaskService::Instance().ResetLastActiveTasks();
    co_await Seconds(0.75f);
    Vec3 giftPosition;
    if (dialog) {
        const Ref<TaskEpisodeGift> gift = dialog->_taskEpisodeEntry->FindGift(GetDoneCount());
        const RoutineHandle tick = dialog->StartRoutine(dialog->ReturnWithGift(entry), {.whileInactive = true});
        // The animation is the dialog's own routine. Polling its handle ends the wait when it
        // finishes and also when it stops along with the dialog.
        co_await While([&] { return tick.IsRunning(); });
        // Read after the animation, when the list has come to rest. Without a gift the position
        // keeps its default.
        if (gift) giftPosition = gift->Object()->Position();
    }
    if (dialog) dialog->Close({.changeUserFlowState = false});
    // The callback refers to the task after this routine has ended, so the task's data must stay
    // in place until the reward is over.
    StarTaskService::Instance().PlayEpisodeReward(RewardTrigger::TaskDialog, giftPosition, [&task] {
        if (task.LeadsToNextSet()) EpisodeService::Instance().ShowNextSetCharacter(task);
    });
}

void TaskDialog::HideForReveal() {
    DialogService::Instance().SetDialogsActive(false, nullptr);
    DialogService::Instance().SetTouchBlockAreaActive(false, 0);
    ModalBackdropService::Instance().FadeOut();
}

Routine TaskDialog::ReturnWithGift(Ref<TaskEntry> entry) {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TaskEntryButton;
    // HideForReveal left the dialogs inactive, so they are switched on before this one is shown.
    DialogService::Instance().SetDialogsActive(true, nullptr);
    Show();
    co_await ReplaceEntry(entry, true);
}
