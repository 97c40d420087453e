/*
 * Runs the slides of the home scene's frame, one slot per part. The public methods pick slots,
 * directions and timings; Play then replaces the slot's sequence, and the part itself computes its
 * resting and hidden positions. Methods that bring parts in, and both episode progress methods,
 * first take a lock and tie its release to the kill of one sequence, which ends no earlier than
 * the others. Methods that place parts at once kill the sequences themselves.
 */
#include "home/pages/HomePageAnimator.h"

#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "home/MainSceneStateService.h"

static constexpr float InterfaceDuration = 0.5f, InterfaceShowDelay = 0.1f;
static constexpr float ProgressDuration = 0.27f, ProgressDelay = 0.175f;

HomePageAnimator::HomePageAnimator(const Parts& parts)
    : _topPanel{parts.topPanel, {}},
      _bottomPanel{parts.bottomPanel, {}},
      _eventDisplayPanelLeft{parts.eventDisplayPanelLeft, {}},
      _eventDisplayPanelRight{parts.eventDisplayPanelRight, {}},
      _playButton{parts.playButton, {}},
      _partyButton{parts.partyButton, {}},
      _marathonProgressPanel{parts.marathonProgressPanel, {}},
      _episodeProgressPanel{parts.episodeProgressPanel, {}} {}

void HomePageAnimator::Play(Slot& slot, float delay, Tween motion, std::function<void()> onKill) {
    // Killing the old sequence first gives back the lock tied to its OnKill and keeps two motions
    // from pulling at the same part.
    slot.sequence.Kill();
    slot.sequence = Sequence(slot.part->GetTransform());
    slot.sequence.AppendInterval(delay);
    slot.sequence.Append(motion);
    if (onKill) slot.sequence.OnKill(std::move(onKill));
}

/// Locks the active scene's UI and returns a function that unlocks it.
static std::function<void()> LockInput() {
    const std::shared_ptr<IScene> scene = SceneManager::Instance().ActiveScene;
    // Without a scene or input manager nothing is locked; the empty function returned here is
    // skipped by Play's check of onKill.
    if (!scene || !scene->GetInputManager()) return {};
    return [hold = scene->GetInputManager()->UILock.HoldShared()] { hold->Release(); };
}

static std::function<void()> LockButtons() {
    // std::function needs a callable that can be copied, so the holds sit behind a shared pointer
    // and its copies release the same set.
    const auto locks = std::make_shared<LockHolds>(MainSceneStateService::Instance().HoldAllButtonLocks());
    return [locks] { locks->Release(); };
}

/// Returns each part with the side to which it slides out.
std::array<std::pair<HomePageAnimator::Slot*, Direction>, 6> HomePageAnimator::Interface() {
    return {{{&_marathonProgressPanel, Direction::Up},
             {&_playButton, Direction::Down},
             {&_partyButton, Direction::Down},
             {&_eventDisplayPanelLeft, Direction::Left},
             {&_eventDisplayPanelRight, Direction::Right},
             {&_topPanel, Direction::Up}}};
}

void HomePageAnimator::HideUI() {
    for (const auto& [slot, direction] : Interface()) {
        // A sequence left running would carry the part away again from the place set here.
        slot->sequence.Kill();
        slot->part->Hide(direction);
    }
}

void HomePageAnimator::PlayHideUIAnimation() {
    for (const auto& [slot, direction] : Interface())
        Play(*slot, 0, slot->part->Hide(direction, InterfaceDuration).SetEase(Ease::InBack));
}

void HomePageAnimator::PlayShowUIAnimation(bool appendDelay) {
    // The new hold is taken before Play kills the top panel's old sequence and releases its hold,
    // so a repeated call leaves no gap in which input is open.
    const std::function<void()> unlock = LockInput();
    // All six motions have the same delay and duration, so the top panel's end stands for the rest
    // and one unlock is enough.
    for (const auto& [slot, direction] : Interface())
        Play(*slot, appendDelay ? InterfaceShowDelay : 0, slot->part->Show(InterfaceDuration).SetEase(Ease::OutBack),
             slot == &_topPanel ? unlock : nullptr);
}

void HomePageAnimator::PlayShowEpisodeProgressAnimation() {
    const std::function<void()> unlock = LockButtons();
    const std::pair<Slot*, Direction> leaving[] = {{&_marathonProgressPanel, Direction::Right},
                                                   {&_playButton, Direction::Left},
                                                   {&_partyButton, Direction::Right},
                                                   {&_eventDisplayPanelLeft, Direction::Left},
                                                   {&_eventDisplayPanelRight, Direction::Right}};
    for (const auto& [slot, direction] : leaving)
        Play(*slot, 0, slot->part->Hide(direction, ProgressDuration).SetEase(Ease::InBack));
    Play(_bottomPanel, 0, _bottomPanel.part->Hide(Direction::Down, ProgressDuration).SetEase(Ease::InSine));
    // Starts at 0.175 while the others are still leaving and ends at 0.175 + 0.27 = 0.445, after
    // their 0.27; hence it carries the unlock.
    Play(_episodeProgressPanel, ProgressDelay,
         _episodeProgressPanel.part->Show(ProgressDuration).SetEase(Ease::OutSine), unlock);
}

void HomePageAnimator::PlayHideEpisodeProgressAnimation(bool showUI) {
    const std::function<void()> unlock = LockButtons();
    // If the interface stays hidden this is the only motion and must unlock; otherwise the bottom
    // panel does, which finishes later.
    Play(_episodeProgressPanel, 0,
         _episodeProgressPanel.part->Hide(Direction::Down, ProgressDuration).SetEase(Ease::InSine),
         showUI ? nullptr : unlock);
    if (!showUI) return;
    for (Slot* const slot :
         {&_marathonProgressPanel, &_playButton, &_partyButton, &_eventDisplayPanelLeft, &_eventDisplayPanelRight})
        Play(*slot, ProgressDelay, slot->part->Show(ProgressDuration).SetEase(Ease::OutBack));
    Play(_bottomPanel, ProgressDelay, _bottomPanel.part->Show(ProgressDuration).SetEase(Ease::OutSine), unlock);
}

void HomePageAnimator::HideBottomPanel() {
    _bottomPanel.sequence.Kill();
    _bottomPanel.part->Hide(Direction::Down);
}
void HomePageAnimator::PlayHideBottomPanelAnimation() {
    Play(_bottomPanel, 0, _bottomPanel.part->Hide(Direction::Down, InterfaceDuration).SetEase(Ease::InBack));
}
void HomePageAnimator::PlayShowBottomPanelAnimation() {
    const std::function<void()> unlock = LockInput();
    Play(_bottomPanel, 0, _bottomPanel.part->Show(InterfaceDuration).SetEase(Ease::OutBack), unlock);
}

void HomePageAnimator::KillSequences() {
    // Covers all eight slots, two more than Interface(), and leaves the parts where they are.
    for (Slot* const slot : {&_topPanel, &_bottomPanel, &_eventDisplayPanelLeft, &_eventDisplayPanelRight, &_playButton,
                             &_partyButton, &_marathonProgressPanel, &_episodeProgressPanel})
        slot->sequence.Kill();
}
