/*
 * Evaluates the enabled animators in one step of the frame, and forwards requests and queries to a
 * `Playback` that an animator creates when it is first needed. Enabling adds an animator to the
 * running list and disabling takes it out. The playback remembers where it was as long as the
 * object stays active, and forgets it once the object is deactivated.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/AnimatorPlayback.h"
#include "engine/core/World.h"

/// Evaluates the animators that run.
class AnimatorSystem {
public:
    static AnimatorSystem& Get() {
        static auto* const system = new AnimatorSystem();
        return *system;
    }

    void Add(Animator* animator) { _running.push_back(animator); }
    // Leaves a gap instead of erasing, because an animator can be disabled while `Step` walks the
    // list, and erasing would shift the ones behind it. The animator must be in the list.
    void Remove(Animator* animator) {
        *std::find(_running.begin(), _running.end(), animator) = nullptr;
        _hasGaps = true;
        if (animator->Object()->IsActiveInHierarchy()) _resting.push_back(animator);
    }
    void Step() {
        std::erase_if(_resting, [](const Ref<Animator>& animator) {
            // A destroyed animator needs nothing more, and one that was enabled again is back in
            // the running list.
            if (!animator || animator->IsEnabled()) return true;
            const bool forgets = !animator->Object()->IsActiveInHierarchy();
            if (forgets) animator->Prepared().Forget();
            return forgets;
        });
        // Goes by index and reads the size anew each time, because `Add` can move the vector's
        // storage during the loop.
        for (size_t i = 0; i < _running.size(); ++i)  // animators enabled during this loop still show their first pose
            if (Animator* const animator = _running[i]; animator && animator->IsAlive())
                animator->Prepared().Evaluate(Time::Delta(), true);
        if (std::exchange(_hasGaps, false)) std::erase(_running, nullptr);
    }

private:
    std::vector<Animator*> _running;
    std::vector<Ref<Animator>> _resting;  // disabled, but remember where they were until their object is deactivated
    bool _hasGaps = false;
};

static const FrameStep stepAnimators(Phase::Animators, [] { AnimatorSystem::Get().Step(); });

REGISTER_COMPONENT(Animator);
void Animator::Describe(Description<Animator>& d) { FIELDS(_file, _speed); }

Animator::Animator() = default;
Animator::~Animator() = default;

Animator::Playback& Animator::Prepared() const {
    // A changed file calls for a new playback, but a busy one is kept, as replacing it would
    // destroy it in the middle of its work. The change then waits for a later call.
    if (!_playback || (!_playback->IsFor(_file) && !_playback->IsBusy()))
        _playback = std::make_unique<Playback>(const_cast<Animator&>(*this), _file);
    return *_playback;
}

void Animator::OnEnable() {
    AnimatorSystem::Get().Add(this);
    if (_playback) _playback->FindTargetsAgain();
}
void Animator::OnDisable() {
    AnimatorSystem::Get().Remove(this);
    // If just the component is disabled, the playback remembers for now, and `Step` makes it
    // forget when the object is deactivated.
    if (_playback && !Object()->IsActiveInHierarchy()) _playback->Forget();
}

// ---- requests ----

void Animator::Play(StateId state, int layer) { Prepared().Ask(state, layer, {.keepsRunning = true}); }
void Animator::PlayAt(StateId state, float normalizedTime, int layer) {
    Prepared().Ask(state, layer, {.normalizedTime = normalizedTime});
}
// The share travels as an argument of its own, apart from `blend`, which `CrossFadeSeconds` fills
// with seconds.
void Animator::CrossFade(StateId state, float shareOfLength, int layer, float timeOffset) {
    Prepared().Ask(state, layer, {.normalizedTime = timeOffset}, shareOfLength);
}
void Animator::CrossFadeSeconds(StateId state, float seconds, int layer) {
    Prepared().Ask(state, layer, {.blend = seconds});
}
void Animator::Stop() { Prepared().Stop(); }

// Parameters are passed on as numbers whatever their kind: true becomes 1, and a trigger is set
// with 1 and reset with 0.
void Animator::SetBool(StateId parameter, bool value) { Prepared().SetParameter(parameter, value); }
bool Animator::GetBool(StateId parameter) const { return Prepared().GetParameter(parameter) != 0; }
void Animator::SetInteger(StateId parameter, int value) { Prepared().SetParameter(parameter, value); }
void Animator::SetFloat(StateId parameter, float value) { Prepared().SetParameter(parameter, double(value)); }
void Animator::SetTrigger(StateId parameter) { Prepared().SetParameter(parameter, 1); }
void Animator::ResetTrigger(StateId parameter) { Prepared().SetParameter(parameter, 0); }

void Animator::Advance(float seconds) {
    if (IsActiveAndEnabled()) Prepared().Evaluate(seconds, false);
}

void Animator::RememberPose() { Prepared().RememberPose(); }
// Without a playback there is nothing to reset, so none is created.
void Animator::Reset() {
    if (_playback) _playback->Reset();
}

// ---- queries ----

Animator::StateInfo Animator::Current(int layer) const { return Prepared().Current(layer); }
bool Animator::IsInTransition(int layer) const { return Prepared().IsInTransition(layer); }
bool Animator::HasState(StateId state) const {
    const auto& layers = Prepared().Content().layers;
    return std::any_of(layers.begin(), layers.end(), [&](const auto& layer) { return layer.FindState(state) >= 0; });
}
// An unknown clip has the length 0, so callers that divide by the result must check it.
float Animator::ClipLength(StateId clip) const {
    for (const auto& known : Prepared().Content().clips)
        if (StateId(known.name) == clip) return known.length;
    return 0;
}
