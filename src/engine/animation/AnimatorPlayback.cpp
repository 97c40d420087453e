/*
 * Plays an animator file on one object. Requests and parameters are only stored when they are set;
 * an evaluation then moves all layers, writes their properties, notifies the changed components
 * and finally runs the collected calls. State entries and clip events share one queue, so handlers
 * run in the order things happened and see the finished pose. Layers are written in order, so a
 * later one wins where two animate the same property. Targets, blend starts and parameters are
 * parallel to the lists of the file and use its indices. Two flags handle re-entry from hooks and
 * handlers.
 */
#include "engine/animation/AnimatorPlayback.h"

#include "engine/core/World.h"

// In seconds of clip time. It absorbs rounding from adding up frame times, so an event isn't
// missed or moved to the next frame by a tiny difference.
static constexpr float Tolerance = 1e-5f;

Animator::Playback::Playback(Animator& animator, Asset<AnimatorFile> file)
    : _animator(animator), _file(std::move(file)) {
    // Without a file the animator plays this empty content: no layers and no parameters, so the
    // loops below have nothing to do and need no null checks.
    static const File empty;
    _content = _file ? _file->content.get() : &empty;
    _layers.resize(_content->layers.size());
    for (const File::Parameter& parameter : _content->parameters) _parameters.push_back({parameter.initial});
    _targets.resize(_content->properties.size());
    _blendStarts.resize(_content->properties.size());
    _changed.reserve(_content->properties.size());
    _calls.reserve(8);
}

void Animator::Playback::FindTargets() {
    // Set even if some targets turn out to be missing, so that the search isn't repeated in every
    // evaluation. Enter repeats it when a clip needs a missing one.
    _hasTargets = true;
    _missesTargets = false;
    for (size_t i = 0; i < _targets.size(); ++i) {
        const AnimatedProperty& property = _content->properties[i];
        std::string reason;
        if (property.Find(*_animator.Object(), _targets[i], reason)) continue;
        _missesTargets = true;
        if (_targets[i].place) continue;  // found earlier and destroyed by the game since
        EngineLog::ErrorOnce(_file->Path() + " on " + _animator.Name() + ", " + property.Address() + ": " + reason);
    }
}

// ---- requests ----

void Animator::Playback::Ask(StateId state, int layer, Request request, float shareOfLength) {
    for (size_t i = 0; i < _layers.size(); ++i) {
        if (layer >= 0 && size_t(layer) != i) continue;
        request.state = _content->layers[i].FindState(state);
        if (request.state < 0) continue;
        const File::State& target = _content->layers[i].states[size_t(request.state)];
        // Adds to a blend time given in seconds: a share of 0.25 of a 2 second clip adds 0.5. A
        // state without a clip has no length and adds nothing.
        if (target.clip >= 0) request.blend += shareOfLength * _content->clips[size_t(target.clip)].length;
        // A waiting request for the same state may hold a start time or a blend, which a plain
        // request must not overwrite.
        const bool isAskedAlready =
            request.keepsRunning && request.state == _layers[i].request.state;  // maybe to start over
        if (!isAskedAlready) _layers[i].request = request;
        _isStopped = false;
        return;
    }
    EngineLog::ErrorOnce("the animator of " + _animator.Name() + " (" + (_file ? _file->Path() : "without a file") +
                         ") is asked for a state it does not have");
}

void Animator::Playback::SetParameter(StateId id, double value) {
    for (size_t i = 0; i < _parameters.size(); ++i)
        if (_content->parameters[i].id == id) {
            // The flag marks a value set since the last evaluation, which Forget must keep.
            _parameters[i] = {value, true};
            return;
        }
    EngineLog::ErrorOnce("the animator of " + _animator.Name() + " (" + (_file ? _file->Path() : "without a file") +
                         ") does not have a parameter that is set");
}
double Animator::Playback::GetParameter(StateId id) const {
    for (size_t i = 0; i < _parameters.size(); ++i)
        if (_content->parameters[i].id == id) return _parameters[i].value;
    return 0;
}

// Returns the layers to the point before their first state, but keeps waiting requests and fresh
// parameters, so what was set since the last evaluation still counts.
void Animator::Playback::Forget() {
    for (Layer& layer : _layers) layer = {.request = layer.request};
    for (size_t i = 0; i < _parameters.size(); ++i)
        if (!_parameters[i].isFresh) _parameters[i].value = _content->parameters[i].initial;
    _isStopped = false;
}

void Animator::Playback::RememberPose() {
    if (!_hasTargets) FindTargets();
    _pose.clear();
    for (size_t i = 0; i < _targets.size(); ++i) {
        if (!_targets[i].owner) continue;
        const AnimatedProperty& property = _content->properties[i];
        // The index is stored because missing targets are skipped, so positions in the pose don't
        // match the properties.
        _pose.push_back({i, ValueList(property.Ops(), 1)});
        property.Read(_targets[i], _pose.back().value[0]);
    }
}

void Animator::Playback::Reset() {
    // Unlike Forget, this drops requests too. With no state set, the next evaluation enters the
    // initial one.
    for (Layer& layer : _layers) layer = {};
    for (size_t i = 0; i < _parameters.size(); ++i) _parameters[i] = {_content->parameters[i].initial};
    _isStopped = false;
    for (const Remembered& remembered : _pose)
        if (_targets[remembered.property].owner) WriteProperty(remembered.property, remembered.value[0]);
    // During an evaluation the components are left in the list, and the running Evaluate notifies
    // them.
    if (!_isEvaluating) NotifyChanged();
}

Animator::StateInfo Animator::Playback::Current(int layer) const {
    return layer >= 0 && size_t(layer) < _layers.size() ? _layers[size_t(layer)].shown : StateInfo();
}
bool Animator::Playback::IsInTransition(int layer) const {
    return layer >= 0 && size_t(layer) < _layers.size() &&
           _layers[size_t(layer)].blend < _layers[size_t(layer)].blendLength;
}

// ---- states ----

const AnimatorFile::Content::Clip* Animator::Playback::ClipOf(size_t index) const {
    // The layer must have a state, as -1 would index far outside the list. Null means a state
    // without a clip.
    const int clip = _content->layers[index].states[size_t(_layers[index].state)].clip;
    return clip < 0 ? nullptr : &_content->clips[size_t(clip)];
}

void Animator::Playback::Enter(size_t index, int state, float normalizedTime, float blend) {
    Layer& layer = _layers[index];
    // Replaces the whole layer, including time, passes and next event. Move has taken the request
    // out before, so none is lost here.
    layer = {.state = state, .isFresh = true, .blendLength = blend};
    const File::Clip* const clip = ClipOf(index);
    if (clip) {
        const auto isMissing = [this](const File::Track& track) { return !_targets[track.property].owner; };
        if (std::any_of(clip->tracks.begin(), clip->tracks.end(), isMissing))
            FindTargets();  // the target may have been replaced
        normalizedTime = std::max(normalizedTime, 0.f);
        // A start at 2.25 in a looping 2 second clip gives 2 passes and a time of 0.5. Without
        // looping it is capped at 1, the end pose.
        layer.passes = clip->loops ? int(normalizedTime) : 0;
        layer.time = std::min(normalizedTime - float(layer.passes), 1.f) * clip->length;
        // Events before the start are skipped; one exactly at the start is still called.
        while (layer.nextEvent < clip->events.size() && clip->events[layer.nextEvent].time < layer.time - Tolerance)
            ++layer.nextEvent;
        if (blend > 0)
            for (const File::Track& track : clip->tracks) {
                // Reads what the object has now, so a blend that interrupts another starts from
                // the half-blended pose.
                const AnimatedProperty& property = _content->properties[track.property];
                if (property.IsBlended() && _targets[track.property].owner)
                    property.Read(_targets[track.property], &_blendStarts[track.property]);
            }
    }
    // Queued before the state's own events, so its entry is announced first.
    _calls.push_back({nullptr, _content->layers[index].states[size_t(state)].id});
}

// The first match in file order wins. Transitions at the end and those on conditions alone are
// asked for separately, because Move checks them at different moments.
const AnimatorFile::Content::Transition* Animator::Playback::FindTransition(size_t index, bool atEnd) {
    const int state = _layers[index].state;
    for (const File::Transition& transition : _content->layers[index].transitions) {
        if (transition.atEnd != atEnd) continue;
        // An any-state transition re-enters its own state only on a trigger; otherwise it would restart forever.
        if (transition.from != state && (transition.from >= 0 || (transition.to == state && !transition.hasTrigger)))
            continue;
        const auto holds = [this](const File::Condition& condition) {
            return condition.Holds(_parameters[condition.parameter].value);
        };
        if (std::all_of(transition.conditions.begin(), transition.conditions.end(), holds)) return &transition;
    }
    return nullptr;
}

void Animator::Playback::Follow(size_t index, const File::Transition& transition) {
    // Uses up the triggers of this transition only; others stay set until a transition that tests
    // them is followed.
    for (const File::Condition& condition : transition.conditions)
        if (_content->parameters[condition.parameter].isTrigger) _parameters[condition.parameter].value = 0;
    Enter(index, transition.to, 0, transition.blend);
}

void Animator::Playback::PassEvents(Layer& layer, const File::Clip* clip) {
    if (!clip) return;
    // The index moves past each queued event, so it is called once per pass.
    for (; layer.nextEvent < clip->events.size() && clip->events[layer.nextEvent].time <= layer.time + Tolerance;
         ++layer.nextEvent)
        _calls.push_back({&clip->events[layer.nextEvent], {}});
}

void Animator::Playback::Move(size_t index, float seconds, bool isFrame) {
    Layer& layer = _layers[index];
    const File::Layer& states = _content->layers[index];
    const Request request = std::exchange(layer.request, {});
    // A request that keeps the state running is dropped if that state is already playing; others
    // start it over.
    if (request.state >= 0 && !(request.keepsRunning && request.state == layer.state))
        Enter(index, request.state, request.normalizedTime, request.blend);
    else if (layer.state < 0)
        Enter(index, states.initial, 0, 0);
    // Checked once per evaluation, so a chain of such transitions advances by one state at a time.
    if (!_isStopped)
        if (const File::Transition* transition = FindTransition(index, false)) Follow(index, *transition);

    // A state entered in a frame shows its start pose first and loses no time to the frame that
    // entered it.
    if (_isStopped || (isFrame && layer.isFresh)) seconds = 0;
    // The blend runs in the animator's time; the speed of the state doesn't affect it.
    layer.blend += seconds;
    // A long frame may go through many passes and states; the limit is for clips of no length that lead to each other.
    for (int round = 0; round < 1000; ++round) {
        const File::Clip* const clip = ClipOf(index);
        const float length = clip ? clip->length : 0, speed = std::max(states.states[size_t(layer.state)].speed, 0.f);
        const float end = layer.time + seconds * speed;
        const bool wasOver = layer.time >= length;
        layer.time = std::min(end, length);
        PassEvents(layer, clip);
        if (end < length - Tolerance || seconds <= 0) break;

        // The time left after the end, converted back from clip time. At 0.9 of a 1 second clip
        // with speed 2, a step of 0.2 ends at 1.3 and leaves 0.3 / 2 = 0.15. A clip that was
        // already waiting at its end passes nothing on.
        const float left = wasOver || speed <= 0 ? 0 : std::max(end - length, 0.f) / speed;
        if (const File::Transition* transition = FindTransition(index, true)) {
            Follow(index, *transition);
            layer.isFresh = false;
            // The remaining time belongs to the new state, so it already counts towards its blend.
            layer.blend = seconds = left;
        } else if (clip && clip->loops && length > Tolerance) {
            // PassEvents has already run up to the end, so events there come before those of the
            // next pass. From 0.8 in a 1 second clip, 1.5 seconds add 2 passes and stop at 0.3.
            layer.time = 0;
            layer.nextEvent = 0;
            ++layer.passes;
            seconds = left;
        } else {
            layer.time = length;
            break;
        }
    }
    if (isFrame) layer.isFresh = false;
}

// ---- evaluation ----

void Animator::Playback::Write(size_t index) {
    const Layer& layer = _layers[index];
    // A hook run by an earlier write may have called Reset, which leaves the layer without a
    // state.
    const File::Clip* const clip = layer.state < 0 ? nullptr : ClipOf(index);
    if (!clip) return;
    // At 0.1 of a 0.4 second blend the weight is 0.25. The comparison also keeps a blend length of
    // 0 from being a divisor.
    const float weight = layer.blend < layer.blendLength ? layer.blend / layer.blendLength : 1;
    // Two buffers, because the track's value may lie in the first while the blend is written to
    // the second.
    alignas(std::max_align_t) std::byte between[AnimatedProperty::LargestPlain],
        blended[AnimatedProperty::LargestPlain];
    for (const File::Track& track : clip->tracks) {
        const AnimatedProperty::Target& target = _targets[track.property];
        if (!target.owner) continue;
        const AnimatedProperty& property = _content->properties[track.property];
        const void* value = track.Evaluate(layer.time, property, between);
        // Properties that can't be blended switch to the new state at once.
        if (weight < 1 && property.IsBlended()) {
            property.Ops().blend(blended, &_blendStarts[track.property], value, weight);
            value = blended;
        }
        WriteProperty(track.property, value);
    }
}

void Animator::Playback::WriteProperty(size_t property, const void* value) {
    const AnimatedProperty::Target& target = _targets[property];
    // Lists a component once, however many of its properties change, so it gets one notification
    // for them.
    if (_content->properties[property].Write(target, value) &&
        std::find(_changed.begin(), _changed.end(), target.component) == _changed.end())
        _changed.push_back(target.component);
}

void Animator::Playback::NotifyChanged() {
    // Goes by index because a hook may add components, for example through Reset. One hook may
    // also destroy a component that is still waiting.
    for (size_t i = 0; i < _changed.size(); ++i)
        if (_changed[i]->IsAlive()) Guarded("OnFieldsChanged", _changed[i], [&] { _changed[i]->OnFieldsChanged(); });
    _changed.clear();
}

void Animator::Playback::Evaluate(float seconds, bool isFrame) {
    // A hook that asks for an evaluation during this one is ignored, as the layers are in the
    // middle of being moved or written.
    if (_isEvaluating) return;
    _isEvaluating = true;
    if (!_hasTargets) FindTargets();
    seconds = std::max(seconds * _animator.Speed(), 0.f);
    // All layers move before the first write, so blends start from the pose of the previous
    // evaluation. A trigger used by one layer is off for the layers after it.
    for (size_t i = 0; i < _layers.size(); ++i) Move(i, seconds, isFrame);
    for (Parameter& parameter : _parameters) parameter.isFresh = false;
    for (size_t i = 0; i < _layers.size(); ++i) {
        Layer& layer = _layers[i];
        const File::Clip* const clip = ClipOf(i);
        const float share = clip && clip->length > 0 ? layer.time / clip->length : 1;
        // Taken before writing, so hooks already see the new state. After 2 passes, 0.5 in a 2
        // second clip shows as 2.25; a state without length shows as 1.
        layer.shown = {_content->layers[i].states[size_t(layer.state)].id, float(layer.passes) + share};
    }
    for (size_t i = 0; i < _layers.size(); ++i) Write(i);  // may activate objects, whose hooks may do anything
    NotifyChanged();
    // Cleared before the calls, so a handler can evaluate again at once.
    _isEvaluating = false;
    RunCalls();
}

void Animator::Playback::RunCalls() {
    if (_isCalling) return;  // re-entered from a handler: the new events are queued after the others
    _isCalling = true;
    // An animator that was inactive from the start still gets its calls; only becoming inactive on
    // the way stops them.
    const bool wasActive = _animator.IsActiveAndEnabled();
    for (size_t i = 0; i < _calls.size(); ++i) {
        // A handler destroyed or disabled the animator.
        if (!_animator.IsAlive() || (wasActive && !_animator.IsActiveAndEnabled())) break;
        // A copy, because a handler may queue more calls and move the list in memory.
        const Call call = _calls[i];
        if (!call.event) {
            _animator.OnStateEntered.Raise(call.state);
            continue;
        }
        bool found = false;
        // The method is called on all components that have it. The list is read anew each time
        // because a handler may add or remove components.
        for (size_t c = 0; c < _animator.Object()->Components().size(); ++c) {
            Component* const component = _animator.Object()->Components()[c];
            const MethodInfo* const method =
                component->IsAlive() ? component->Class().FindMethod(call.event->method) : nullptr;
            if (!method) continue;
            found = true;
            method->Call(*component, call.event->argument, {});
        }
        if (!found)
            EngineLog::ErrorOnce(_file->Path() + ": no method " + call.event->method + " on " + _animator.Name());
    }
    // Also discards what was left when the loop stopped early.
    _calls.clear();
    _isCalling = false;
}
