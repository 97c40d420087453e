/*
 * Shows the remaining time and a bar on which one lock breaks for each item that arrives.
 * `RescueLevelService` pushes the time in each frame of the countdown and calls
 * `PlayProgressIncreaseSequence` for arrivals. `_reachedGoals` counts the arrivals and
 * `_brokenLocks` the finished steps of the bar; while they differ, a step is running, and each
 * step starts the next. `OnLevelStart` needs the service's goal count, so the scene has to exist
 * by then.
 */
#include "level/rescue/TopPanelControllerRescueLevel.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/time/TimeUtils.h"
#include "board/Level.h"
#include "board/loading/LevelDataService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "level/rescue/RescueLevelService.h"
#include "level/ui/top/RadialProgressController.h"
#include "protocol/level/LevelData.pb.h"

REGISTER_COMPONENT(RescuePanelTopPanelLock);
REGISTER_COMPONENT(TopPanelControllerRescueLevel);

static constexpr float Ratio9x16Offset = 0.5f, StepSeconds = 0.5f;
static constexpr int LastSeconds = 10;
static constexpr Vec2 TotemMarkScale{0.47f, 0.42f};

void RescuePanelTopPanelLock::Describe(Description<RescuePanelTopPanelLock>& d) { FIELDS(Renderer, LockSprites); }

void RescuePanelTopPanelLock::Initialize() {
    const bool isLava = Level::Instance().Data->rescueleveltheme() == RescueLevelTheme::Lava;
    // The sprites are in the order water, lava. Any theme other than lava gets the first one at
    // full scale.
    Renderer->SetSprite(LockSprites.at(isLava ? 1 : 0));
    Renderer->Object()->SetLocalScale(isLava ? TotemMarkScale : Vec2(1, 1));
}

void TopPanelControllerRescueLevel::Describe(Description<TopPanelControllerRescueLevel>& d) {
    d.Base<AbstractTopPanelController>();
    FIELDS(ProgressBarSprite, TimerCircleSprite, TimerFillController, TimerAnimator,
           _rescueLevelTopPanelLockDestroyParticle);
}

void TopPanelControllerRescueLevel::Initialize() {
    AbstractTopPanelController::Initialize();
    // The offset is added to the current position, so a second call would move the panel again.
    if (CameraService::Instance().Ratio == AspectRatio::Ratio9x16)
        Object()->SetLocalY(Object()->LocalPosition().y + Ratio9x16Offset);
    TimerFillController->Initialize(*TimerCircleSprite, -180, 180);
}

void TopPanelControllerRescueLevel::OnLevelStart() {
    // A step still running would break a lock by its index when it completes, while the locks and
    // counters are being replaced here.
    _progressSequence.Kill();
    _reachedGoals = _brokenLocks = 0;
    // Empty only for a moment: `RescueLevelService::ResetCountdown` shows the full time right
    // after the level's setup.
    UpdateTimerFill(0);
    SetProgressBar(0);
    GenerateLockIndicators();
}

// ---- the countdown ----

void TopPanelControllerRescueLevel::UpdateTimerFill(float ratio) { TimerFillController->SetRatio(ratio); }

void TopPanelControllerRescueLevel::SetTimeLeft(float seconds) {
    // Called each frame, but goes on only when the whole second changes, so the text is set and
    // the animation restarted once a second. 11.0 seconds still plays "Calm"; 10.9 is cut to 10
    // and plays "Beat". The initial -1 lets the first call through.
    if (std::exchange(_shownSeconds, int(seconds)) == int(seconds)) return;
    MoveText->SetText(TimeUtils::ToMinutes(_shownSeconds));
    TimerAnimator->PlayAt(_shownSeconds > LastSeconds ? "Calm" : "Beat", 0);
}

// ---- the bar ----

void TopPanelControllerRescueLevel::GenerateLockIndicators() {
    for (const Ref<SceneObject>& lock : _locks) Destroy(lock.Get());
    // The list gets its full size before the loop, since `GetProgressBarWidth` divides by it. With
    // three goals, the locks stand at 1.7, 3.4 and 5.1 from the start of the bar.
    _locks.assign(size_t(RescueLevelService::Instance().GoalCount()), {});
    const SceneObject& bar = *ProgressBarSprite->Object();
    for (size_t i = 0; i < _locks.size(); ++i) {
        auto& lock = CreateFromTemplate<RescuePanelTopPanelLock>("RescueLevel/RescueLevelTopPanelLock", bar.Parent());
        lock.Initialize();
        lock.Object()->SetLocalPosition(bar.LocalPosition() + Vec3(GetProgressBarWidth(i + 1), 0, 0));
        _locks[i] = lock.Object();
    }
}

// Isn't reached without locks: the loop above then has no turns, and the capped `_reachedGoals`
// stays equal to `_brokenLocks`.
float TopPanelControllerRescueLevel::GetProgressBarWidth(size_t reachedGoals) const {
    return ProgressMaxBaseSize * float(reachedGoals) / float(_locks.size());
}

void TopPanelControllerRescueLevel::SetProgressBar(float width) {
    ProgressBarSprite->SetSize({width, ProgressBarSprite->Size().y});
}

void TopPanelControllerRescueLevel::PlayProgressIncreaseSequence() {
    // Has to be read before the count goes up, or it would be true each time and no step would
    // ever start. If two items arrive close together, the first starts a step, and the second only
    // raises the count to 2 for that step to find when it ends.
    const bool isAnimating = _brokenLocks < _reachedGoals;
    // The cap keeps extra calls from breaking a lock past the end of the list.
    _reachedGoals = std::min(_reachedGoals + 1, _locks.size());
    if (!isAnimating) TryStartProgressAnimation();
}

void TopPanelControllerRescueLevel::TryStartProgressAnimation() {
    if (_brokenLocks == _reachedGoals) return;
    _progressSequence = WidthTo(ProgressBarSprite.Get(), GetProgressBarWidth(_brokenLocks + 1), StepSeconds);
    _progressSequence.OnComplete([this] {
        // The lock counts as broken only when the bar has reached it, so arrivals during the step
        // still see an animation running.
        SceneObject& lock = *_locks[_brokenLocks++];
        _rescueLevelTopPanelLockDestroyParticle->Object()->SetPosition(lock.Position());
        _rescueLevelTopPanelLockDestroyParticle->Play();
        lock.SetActive(false);
        TryStartProgressAnimation();
    });
}
