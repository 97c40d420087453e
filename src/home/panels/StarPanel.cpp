/*
 * Shows the player's stars and a badge with the number of open tasks they can pay for. Stars still
 * flying to the panel are kept in _delayedStarAmount and left out of the shown amount until
 * PlayHitAnimation lands them one by one. The badge is worked out separately by
 * UpdateTaskNotification, which pulses it when the count changes to another number above zero.
 */
#include "home/panels/StarPanel.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/scopes/ServiceScope.h"
#include "app/ui/touch/ActionButton.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "episodes/dialogs/TaskDialog.h"
#include "episodes/tasks/StarTaskService.h"

REGISTER_COMPONENT(StarPanel);

static constexpr float WideOffset = 0.094f;
static constexpr float BadgeScale = 0.5f, BadgePulseScale = 0.6f, BadgePulseDuration = 0.1f, BadgePulsePause = 0.05f;
static constexpr float FirstTaskDelay = 0.75f;

void StarPanel::Describe(Description<StarPanel>& d) {
    FIELDS(StarAmountText, TaskIndicatorText, StarHitParticle, GlowRenderer, StarIcon, TaskIndicator, TaskButton);
}

void StarPanel::Initialize() {
    ShiftOnWideScreen(WideOffset);
    GatherRenderers(Inactive::Include);
    UpdateStarAmount();
    AssignButton(*TaskButton, ShowTaskDialog);
    InitialPosition = Object()->Position();
}

void StarPanel::OnDestroy() {
    TopPanelItem::OnDestroy();
    // The badge has its own sequence next to the one in the base class, so it has to be stopped
    // here.
    _taskNotificationSequence.Kill();
}

void StarPanel::SetDelayedStarAmount(int amount) {
    _delayedStarAmount = amount;
    UpdateStarAmount();
}

void StarPanel::UpdateStarAmount() {
    // With 5 stars owned and 2 still flying it shows 3, then 4 and 5 as they land.
    StarAmountText->SetText(std::to_string(StarTaskService::Instance().GetCurrentStarAmount() - _delayedStarAmount));
}

void StarPanel::Enable(bool enable) {
    // The flag is set first, because UpdateTaskNotification returns at once while it is false.
    // That call also hides the indicator again if no task can be paid for.
    _enabled = enable;
    _taskNotificationSequence.Kill();
    TaskButton->Object()->SetActive(enable);
    TaskIndicator->SetActive(enable);
    if (enable) UpdateTaskNotification();
}

void StarPanel::UpdateTaskNotification() {
    if (!_enabled) return;
    const StarTaskService& tasks = StarTaskService::Instance();
    std::vector<int> costs;
    for (const StarActionData* const task : tasks.GetActiveTasks()) costs.push_back(task->StarAmount);
    // Paying for the cheapest first gives the highest count. With 4 stars and costs of 3, 1 and 2,
    // the tasks for 1 and 2 are paid, the one star left is too few for 3, and the count is 2.
    // Flying stars count here, as they are already owned.
    std::ranges::sort(costs);
    int stars = tasks.GetCurrentStarAmount(), count = 0;
    for (const int cost : costs) {
        if (cost > stars) break;
        stars -= cost;
        ++count;
    }
    TaskIndicator->SetActive(count > 0);
    // The new count is stored even when it is 0, so a later return to the old number pulses again.
    if (std::exchange(_lastCanBeCompletedCount, count) != count && count > 0) PlayBadgePulse();
}

void StarPanel::PlayBadgePulse() {
    const auto showCount = [this] { TaskIndicatorText->SetText(std::to_string(_lastCanBeCompletedCount)); };
    // A pulse still running is brought to its end first, so the new one doesn't start from a
    // half-scaled badge.
    _taskNotificationSequence.Kill(KillMode::Complete);
    _taskNotificationSequence = Sequence(this);
    _taskNotificationSequence.Append(
        ScaleTo(TaskIndicator, BadgePulseScale, BadgePulseDuration).SetEase(Ease::InOutSine));
    // The number changes while the badge is at its largest: 0.1 seconds up to 0.6, a pause of
    // 0.05, and 0.1 back to 0.5.
    _taskNotificationSequence.AppendCallback(showCount);
    _taskNotificationSequence.AppendInterval(BadgePulsePause);
    _taskNotificationSequence.Append(ScaleTo(TaskIndicator, BadgeScale, BadgePulseDuration).SetEase(Ease::InOutSine));
    _taskNotificationSequence.OnComplete(showCount);
}

void StarPanel::UpdateTaskNotificationBadge() {
    const float delay = StarTaskService::Instance().GetDialogData().CurrentActionCount == 0 ? FirstTaskDelay : 0;
    ScopeManager::MainSceneScope()->CreateTask([panel = Ref<StarPanel>(this), delay]() -> Routine {
        if (delay > 0) co_await Seconds(delay);
        // The scene may have destroyed the panel during the wait, so the reference is checked
        // afterwards.
        if (panel) panel->UpdateTaskNotification();
    });
}

void StarPanel::PlayHitAnimation() {
    // One star fewer in flight makes the shown amount grow by one. The flying stars must have been
    // set beforehand: from 0 this would go to -1 and show one star more than the player owns.
    SetDelayedStarAmount(_delayedStarAmount - 1);
    PlayHitPulse({GlowRenderer.Get()}, HapticFeedbackType::Light, *StarHitParticle);
}

Vec3 StarPanel::GetStarIconPosition() const { return StarIcon->Object()->Position(); }

void StarPanel::ShowTaskDialog() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::StarPanelButton;
    OpenDialog<TaskDialog>("star");
}
