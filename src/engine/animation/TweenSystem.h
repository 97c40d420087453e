#pragma once

#include "engine/animation/TweenState.h"

namespace detail {

/// Steps all lone tweens and sequences, in the order in which their own time came: the latest started writes last.
class TweenSystem {
public:
    static TweenSystem& Get();

    Tween Start(std::shared_ptr<TweenState> state);
    void Step();
    /// Kills what has lost its owner or target. Their hooks have run, their memory still exists.
    void EndOrphans();
    void Kill(TweenState::Filter wanted, const void* argument, KillMode mode);
    void Reset();

    void Reserve(int count);
    int Count() const;
    /// Equal runs shake alike.
    uint32_t NextShake() { return ++_shakes; }

private:
    using List = std::vector<std::shared_ptr<TweenState>>;
    void Find(TweenState::Filter wanted, const void* argument, List& found) const;

    List _running;  // their own time has come
    List _waiting;  // new or delayed
    List _orphans;
    uint32_t _shakes = 0;
};

}  // namespace detail
