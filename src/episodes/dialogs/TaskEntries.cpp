/*
 * Implements the rows of the task dialog: the episode's bar with its gifts, and the tasks with
 * price button, check mark and fades. The dialog awaits the tweens that the rows return or puts
 * them into its own sequence. Fill and gift boxes use the same width formula, so the fill ends at
 * a box when its count is reached. A newly unlocked task is hidden first and faded in later, with
 * its button locked in between.
 */
#include "episodes/dialogs/TaskEntries.h"

#include "app/UserFlow.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/task_ui/BarFill.h"
#include "episodes/task_ui/StarTaskAnimation.h"

REGISTER_COMPONENT(TaskSeparatorEntry);
REGISTER_COMPONENT(TaskEpisodeGift);
REGISTER_COMPONENT(TaskEpisodeEntry);
REGISTER_COMPONENT(TaskEntry);

static constexpr float ProgressBarWidth = 5.227f, ChestX = 2.474f;
static constexpr float HiddenEntryScale = 0.75f;

void AbstractTaskEntry::Describe(Description<AbstractTaskEntry>& d) { FIELD(Container); }

// ---- the episode ----

void TaskEpisodeGift::Describe(Description<TaskEpisodeGift>& d) {
    FIELDS(_rewardSpriteRenderer, _giftBoxRewardSprite, _chestRewardSprite);
}

void TaskEpisodeGift::Initialize(const StarGiftData& gift) {
    _position = gift.Position;
    Object()->SetName(Format("Gift_{0}", gift.Id));
    _rewardSpriteRenderer->SetSprite(gift.Type == StarGiftType::Chest ? _chestRewardSprite : _giftBoxRewardSprite);
}

void TaskEpisodeEntry::Describe(Description<TaskEpisodeEntry>& d) {
    d.Base<AbstractTaskEntry>();
    FIELDS(_movieNameText, _movieProgressText, _progressBar, _giftContainer, _taskEpisodeGiftPrefab);
}

void TaskEpisodeEntry::Initialize(const StarTaskDialogData& data, bool shouldShowNextGift) {
    // Set before the text and the bar, which both use it. GetBarWidth divides by it, so it must
    // not be 0.
    _taskCount = data.AvailableActionCount;
    _movieNameText->SetText(data.MovieName);
    SetProgressText(data.CurrentActionCount);
    SetBarWidth(*_progressBar, GetBarWidth(data.CurrentActionCount));
    for (const StarGiftData& gift : data.Gifts) {
        // Gifts already reached are skipped without touching the flag. A false flag leaves out
        // just the first of the others: with 4 tasks done and gifts at 5 and 10, only the one at
        // 10 appears. This relies on gifts sorted by position.
        if (gift.Position <= data.CurrentActionCount || !std::exchange(shouldShowNextGift, true)) continue;
        TaskEpisodeGift* const view = Instantiate(_taskEpisodeGiftPrefab, _giftContainer.Get());
        view->Initialize(gift);
        const float onBar = _progressBar->Object()->LocalPosition().x + GetBarWidth(gift.Position);
        // A chest has a fixed place on the bar, whatever its position.
        view->Object()->SetLocalX(gift.Type == StarGiftType::Chest ? ChestX : onBar);
    }
}

float TaskEpisodeEntry::GetBarWidth(int doneCount) const {
    // With 4 of 10 tasks done this is 4 * 5.227 / 10, about 2.09.
    return float(doneCount) * ProgressBarWidth / float(_taskCount);
}

void TaskEpisodeEntry::SetProgressText(int doneCount) {
    _movieProgressText->SetText(Format("Movie Progress: {0}/{1}", doneCount, _taskCount));
}

Tween TaskEpisodeEntry::UpdateProgressBar(int doneCount, float duration) {
    const auto setWidth = [this](float width) { SetBarWidth(*_progressBar, width); };
    // The start width is read when the tween is created, not when it begins to play, so nothing
    // else should change the bar in between. The text follows at the end.
    return TweenValue(_progressBar->Size().x, GetBarWidth(doneCount), duration, setWidth, this)
        .SetEase(Ease::OutSine)
        .OnComplete([this, doneCount] { SetProgressText(doneCount); });
}

// The match is exact, and null means that no gift view stands at this count. Inactive gifts are
// searched too, because PlayPurchase asks while the dialog is still hidden.
TaskEpisodeGift* TaskEpisodeEntry::FindGift(int doneCount) const {
    for (TaskEpisodeGift* const gift : _giftContainer->GetComponentsBelow<TaskEpisodeGift>(Inactive::Include))
        if (gift->GetPosition() == doneCount) return gift;
    return nullptr;
}

// ---- a task ----

void TaskEntry::Describe(Description<TaskEntry>& d) {
    d.Base<AbstractTaskEntry>();
    FIELDS(Button, _titleText, _costText, _buttonContainer, _starSpriteRenderer, _checkSpriteRenderer, _checkParticle);
}

void TaskEntry::Initialize(const StarActionData& task, std::function<void()> onButtonClicked) {
    // Only the address is kept, so the task's data must outlive the entry.
    _starActionData = &task;
    _titleText->SetText(task.Text);
    _costText->SetText(std::to_string(task.StarAmount));
    Button->AssignAction(UserFlowAction::TaskEntryButton, std::move(onButtonClicked));
}

// One star flies for each star of the price, 0.2 s apart: a price of 3 throws at 0, 0.2 and 0.4 s.
// `onComplete` goes with the last star, so the price must be at least 1.
void TaskEntry::PlayStarAnimation(std::function<void()> onComplete) {
    constexpr float step = 0.2f, half = step / 2;
    const Vec2 scale = _buttonContainer->LocalScale();
    Sequence sequence(this);
    for (int i = 0; i < _starActionData->StarAmount; ++i) {
        const float time = step * float(i), arrival = time + StarTaskAnimation::CollectDuration;
        const bool isLast = i + 1 == _starActionData->StarAmount;
        StarTaskAnimation::Throw(sequence, time, half, _starSpriteRenderer->Object(), isLast ? onComplete : nullptr);
        if (isLast) {
            sequence.Insert(arrival, ScaleTo(_buttonContainer, scale * 0.5f, 0.25f).SetEase(Ease::InSine));
        } else {
            // Shrinking and growing back take 0.1 s each, so a pulse is over just when the next
            // star lands.
            sequence.Insert(arrival, ScaleTo(_buttonContainer, scale * 0.9f, half));
            sequence.Insert(arrival + half, ScaleTo(_buttonContainer, scale, half));
        }
    }
    sequence.OnComplete([this] { _buttonContainer->SetActive(false); });
}

Tween TaskEntry::PlayCompleteAnimation() {
    // An entry built for a task bought earlier has not played PlayStarAnimation, so its button is
    // still visible here.
    _buttonContainer->SetActive(false);
    // The mark gets its large size while it is still hidden. It appears at 0.3 s and shrinks to
    // 1.35 by 0.6 s, and the pause at the end makes the tick last 0.8 s.
    _checkSpriteRenderer->Object()->SetLocalScale(3.0f);
    Sequence tick(this);
    tick.InsertCallback(0.1f, [] { AudioService::Instance().Play(AudioTag::UI_Action_Tick); });
    tick.InsertCallback(0.3f, [this] { _checkSpriteRenderer->Object()->SetActive(true); });
    tick.Insert(0.3f, ScaleTo(_checkSpriteRenderer, 1.35f, 0.3f).SetEase(Ease::OutBack, 2));
    tick.InsertCallback(0.4f, [this] { _checkParticle->Play(); });
    return tick.AppendInterval(0.2f);
}

std::vector<RendererBase*> TaskEntry::GetRenderers() const {
    std::vector<RendererBase*> renderers = Object()->GetComponentsBelow<RendererBase>();
    // The particles of the check mark keep their own alpha, so that the fades do not disturb them.
    std::erase(renderers, _checkParticle.Get());
    return renderers;
}

Tween TaskEntry::FadeOut(float duration) {
    Sequence fade(this);
    fade.Append(ScaleTo(Container, HiddenEntryScale, duration).SetEase(Ease::OutBack));
    for (RendererBase* const renderer : GetRenderers()) fade.Join(FadeTo(renderer, 0, duration));
    return fade;
}

void TaskEntry::Hide() {
    // Scale and alpha hide the entry while its object stays active, so GetRenderers still finds
    // the parts that FadeIn has to bring back.
    Container->SetLocalScale(HiddenEntryScale);
    for (RendererBase* const renderer : GetRenderers()) renderer->SetAlpha(0);
    // An invisible button could still be tapped, so it counts as locked until FadeIn is complete.
    Button->AssignLockCheck([] { return true; });
}

Tween TaskEntry::FadeIn(float duration) {
    Sequence fade(this);
    fade.Append(ScaleTo(Container, 1.0f, duration).SetEase(Ease::OutBack));
    for (RendererBase* const renderer : GetRenderers()) fade.Join(FadeTo(renderer, 1, duration));
    // The usual lock check returns at the end of the fade, so a half visible entry can't be
    // bought.
    return fade.OnComplete([this] { Button->AssignLockCheck(ButtonBase::DefaultCheckInputIsLocked); });
}
