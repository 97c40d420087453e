#pragma once

#include "engine/animation/TweenState.h"

namespace detail {

/// Steps all top-level tweens and sequences in the order in which they started, so the latest one writes last.
class TweenSystem {
public:
    static TweenSystem& Get();

    Tween Start(std::shared_ptr<TweenState> state);
    void Step();
    /// Kills tweens whose owner or target was destroyed. Runs after those objects' hooks, before they are freed.
    void EndOrphans();
    void Kill(TweenState::Filter wanted, const void* argument, KillMode mode);
    void Reset();

    void Reserve(int count);
    int Count() const;
    /// Seeds shakes, so that identical runs shake identically.
    uint32_t NextShake() { return ++_shakes; }

private:
    using List = std::vector<std::shared_ptr<TweenState>>;
    void Find(TweenState::Filter wanted, const void* argument, List& found) const;

    List _running;  // started
    List _waiting;  // new or delayed
    List _orphans;
    uint32_t _shakes = 0;
};

}  // namespace detail
