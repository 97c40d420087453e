#include "engine/animation/TweenSystem.h"

#include "engine/core/World.h"

using detail::TweenState;
using detail::TweenSystem;

static const FrameStep stepTweens(Phase::Tweens, [] { TweenSystem::Get().Step(); });
static const EngineReset resetTweens([] { TweenSystem::Get().Reset(); });

TweenSystem& TweenSystem::Get() {
    static auto* const system = new TweenSystem();
    // The step registered last runs first in its phase. This one must run before retired services are freed in the same
    // phase, because a tween killed with their scope still calls them.
    static const FrameStep endOrphans(Phase::Destruction, [] { TweenSystem::Get().EndOrphans(); });
    return *system;
}

Tween TweenSystem::Start(std::shared_ptr<TweenState> state) {
    _waiting.push_back(state);
    return Tween(std::move(state));
}

/// True if it has ended or has been moved into a sequence.
static bool IsOver(const std::shared_ptr<TweenState>& state) { return !state || state->HasEnded() || state->parent; }

void TweenSystem::Step() {
    const double delta = Time::Delta();
    // Tweens created by callbacks in this phase start in the next frame.
    const size_t running = _running.size(), waiting = _waiting.size();
    for (size_t i = 0; i < running; ++i) _running[i]->Step(delta);
    for (size_t i = 0; i < waiting; ++i) {
        const std::shared_ptr<TweenState> state = _waiting[i];  // the list may grow meanwhile
        if (!IsOver(state) && state->Step(delta)) _running.push_back(std::move(_waiting[i]));
    }
    std::erase_if(_running, IsOver);
    std::erase_if(_waiting, IsOver);
}

void TweenSystem::Find(TweenState::Filter wanted, const void* argument, List& found) const {
    for (const List* list : {&_running, &_waiting})
        for (const auto& state : *list)
            if (!IsOver(state)) state->Find(wanted, argument, found);
}

void TweenSystem::EndOrphans() {
    Find([](const TweenState& state, const void*) { return state.IsOrphan(); }, nullptr, _orphans);
    for (const auto& state : std::exchange(_orphans, {})) state->End();
}

void TweenSystem::Kill(TweenState::Filter wanted, const void* argument, KillMode mode) {
    List found;
    Find(wanted, argument, found);
    for (const auto& state : found) state->Kill(mode);
}

void TweenSystem::Reset() {
    // Handles may outlive the engine, so every tween must read as ended.
    for (List* list : {&_running, &_waiting})
        for (const auto& state : std::exchange(*list, {}))
            if (!IsOver(state)) state->End();
    *this = {};
}

void TweenSystem::Reserve(int count) {
    _running.reserve(size_t(std::max(count, 0)));
    _waiting.reserve(size_t(std::max(count, 0)));
}

int TweenSystem::Count() const {
    int count = 0;
    for (const List* list : {&_running, &_waiting})
        count += int(std::count_if(list->begin(), list->end(), [](const auto& state) { return !IsOver(state); }));
    return count;
}
