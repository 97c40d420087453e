/*
 * Lines up tweens, pauses and callbacks on a common timeline and plays it forwards, backwards and
 * in loops. Add collects items until the sequence or one enclosing it has begun; Begin then has
 * Arrange turn their rules into start times and sorts them. Seek splits a time into a loop and a
 * rest and crosses loop borders through EnterLoop, while Play moves _head and hands it through
 * Visit to each child's Drive. Callbacks may jump or end the sequence midway, so the loops check
 * WasInterrupted and stop.
 */
#include "engine/animation/SequenceState.h"

using detail::MotionState;
using detail::SequenceState;

// ---- building ----

void SequenceState::Add(Item item) {
    // The walk covers enclosing sequences too: one that has begun has already fixed this one's
    // length, and an ancestor taken as an item would close a circle of parents.
    for (const SequenceState* above = this; above; above = above->parent) {
        if (above->HasBegun() || above->HasEnded())
            return EngineLog::Error("a sequence that runs takes nothing more in");
        if (above == item.tween.get()) return EngineLog::Error("a sequence can't hold itself");
    }
    if (item.tween) {
        if (item.tween->parent || item.tween->HasBegun())
            return EngineLog::Error("a tween that runs can't be put into a sequence");
        item.tween->parent = this;
        item.isMotion = dynamic_cast<MotionState*>(item.tween.get());
    }
    // Breaks ties between equal start times in Begin's sort. Append A, then prepend B and C: their
    // orders are 0, -1 and -2, so C comes before B and B before A.
    item.order = item.rule == Rule::InFront ? -int(_items.size()) : int(_items.size());
    _items.push_back(std::move(item));
}

// Needs insertion order, since the rules build on the items before. Append A of 1 s, then B of 2 s
// with a delay of 0.5 s: B starts at 1.5 and end is 3.5. Prepending 1 s moves A to 1, B to 2.5 and
// end to 4.5.
void SequenceState::Arrange() {
    double end = 0, lastStart = 0;
    for (size_t i = 0; i < _items.size(); ++i) {
        Item& item = _items[i];
        double delay = 0, length = item.length;
        if (item.tween) {
            if (item.tween->loops == Forever) {
                EngineLog::Error("an endless tween inside a sequence plays once");
                item.tween->loops = 1;
            }
            delay = item.tween->delay;
            length = delay + item.tween->Measure();
        }
        switch (item.rule) {
            case Rule::AtEnd: item.start = end; break;
            case Rule::WithLast: item.start = lastStart; break;
            case Rule::AtTime: item.start = item.time; break;
            case Rule::InFront:
                for (size_t other = 0; other < i; ++other) _items[other].start += length;
                end += length;
                lastStart += length;
                item.start = 0;
                break;
        }
        end = std::max(end, item.start + length);
        item.start += delay;
        if (item.rule == Rule::AtEnd) lastStart = item.start;
    }
    _duration = end;
}

double SequenceState::Measure() {
    if (!HasBegun() && !HasEnded()) Arrange();
    return Total();
}

void SequenceState::Begin() {
    // After Renew a sequence begins again, but by then the items are sorted and Arrange would
    // misread their order.
    if (std::exchange(_arranged, true)) return;
    Arrange();
    std::sort(_items.begin(), _items.end(),
              [](const Item& a, const Item& b) { return a.start != b.start ? a.start < b.start : a.order < b.order; });
}

// ---- running ----

void SequenceState::Seek(double time, Course course) {
    // With 3 loops of 2 s, time 5 gives loop 2 and rest 1. Time 6 would give loop 3, so it is held
    // at loop 2 with rest 2, the end of the last loop.
    int64_t index = loops == Forever ? 0 : loops - 1;
    double rest = 0;
    if (_duration > Tolerance) {
        const auto passed = int64_t((time + Tolerance) / _duration);
        index = loops == Forever ? passed : std::min(passed, index);
        rest = std::clamp(time - double(index) * _duration, 0.0, _duration);
    }
    if (course.silent) {
        if (index != _loopIndex) Play(IsMirrored() ? _duration : 0, course);  // to where loops begin
        _loopIndex = index;
        return Play(rest, course);
    }
    const uint32_t jumps = Jumps();
    while (_loopIndex != index) {
        const bool onwards = index > _loopIndex;
        if (onwards == course.backward) {  // an outer sequence's easing overshoots backwards: stay within this loop
            rest = onwards ? _duration : 0;
            break;
        }
        Play(onwards ? _duration : 0, course);
        if (WasInterrupted(jumps)) return;
        EnterLoop(_loopIndex + (onwards ? 1 : -1), course);
    }
    Play(rest, course);
}

void SequenceState::EnterLoop(int64_t index, Course course) {
    _loopIndex = index;
    // Silent, so children return to where the loop begins without callbacks. It must precede the
    // resets below, because a silent visit sets called itself.
    if (loop == Loop::Restart) Play(course.backward ? _duration : 0, {.silent = true});
    for (Item& item : _items) {
        item.called = false;
        if (!item.tween) continue;
        if (loop == Loop::Incremental) item.tween->Renew();
        item.tween->ForgetCalls();
    }
    if (loop == Loop::Incremental) _head = 0;
}

void SequenceState::Play(double time, Course course) {
    const bool mirrored = IsMirrored();
    if (mirrored) {
        course.backward = !course.backward;
        time = _duration - time;
    }
    // Both ends bypass the easing and are hit exactly.
    if (IsWarped() && time > 0 && time < _duration) time = _duration * double(Eased(float(time / _duration)));
    const bool returns = time < _head;
    _head = time;

    // Going backwards, items run in reverse order. Motions still in progress write in start order, so that the latest
    // one wins in both directions.
    const uint32_t jumps = Jumps();
    const auto comesFirst = [&](const Item& item) {
        return returns && (!item.isMotion || item.start > time + Tolerance);
    };
    for (size_t i = returns ? _items.size() : 0; i-- > 0;) {
        if (!comesFirst(_items[i])) continue;
        Visit(_items[i], course);
        if (WasInterrupted(jumps)) return;
    }
    for (Item& item : _items) {
        if (comesFirst(item)) continue;
        Visit(item, course);
        if (WasInterrupted(jumps)) return;
    }
}

void SequenceState::Visit(Item& item, Course course) {
    if (item.tween) return item.tween->Drive(_head - item.start, course);
    // Distance past the callback in the direction of travel: with a start of 1, head 1.2 going
    // forwards and head 0.8 going backwards both give 0.2.
    const double way = course.backward ? item.start - _head : _head - item.start;
    if (course.silent) {
        // A jump landing right on the callback leaves it uncalled, so the next step that isn't
        // silent still runs it.
        item.called = way > Tolerance;
    } else if (!item.called && way >= -Tolerance) {
        item.called = true;
        if (item.call) Guard("callback", item.call);
    }
}

void SequenceState::ForgetCalls() {
    TweenState::ForgetCalls();
    for (Item& item : _items) {
        item.called = false;
        if (item.tween) item.tween->ForgetCalls();
    }
}

void SequenceState::Renew() {
    TweenState::Renew();
    _loopIndex = 0;
    _head = 0;
    for (Item& item : _items)
        if (item.tween) item.tween->Renew();
}

// ---- ending ----

void SequenceState::SeekEnd() {
    if (!IsMirrored())
        for (const Item& item : _items)
            if (item.tween && (!item.tween->IsOrphan() || IsFrozen())) item.tween->Finish();
    // The last loop may end where the first began.
    _loopIndex = 0;
    // With _loopIndex at 0 Play doesn't mirror, so the end is named directly: 0 after 2 yoyo
    // loops, _duration after 3.
    Play(loop == Loop::Yoyo && loops % 2 == 0 ? 0 : _duration, {.silent = true});
}

void SequenceState::EndChildren() {
    if (parent && !HasBegun()) Arrange();  // an outer sequence still reserves time for it
    for (const Item& item : _items)
        if (item.tween) item.tween->End();
}

void SequenceState::Release() {
    TweenState::Release();
    const auto items = std::move(_items);
    // Other handles can keep a child alive longer than this sequence, so its raw parent pointer
    // must be cleared.
    for (const Item& item : items)
        if (item.tween) item.tween->parent = nullptr;
}

void SequenceState::Find(Filter wanted, const void* argument, std::vector<std::shared_ptr<TweenState>>& found) {
    const size_t before = found.size();
    TweenState::Find(wanted, argument, found);
    if (HasEnded() || found.size() != before) return;
    for (const Item& item : _items)
        if (item.tween) item.tween->Find(wanted, argument, found);
}
