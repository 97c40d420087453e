#pragma once

#include "engine/animation/TweenState.h"

namespace detail {

/// The state behind a `Sequence` handle. Start times are computed when it begins, so its items may change until then.
class SequenceState final : public TweenState {
public:
    enum class Rule : uint8_t { AtEnd, WithLast, AtTime, InFront };
    struct Item {
        Rule rule = Rule::AtEnd;
        double time = 0;    // AtTime
        double length = 0;  // of an interval
        std::shared_ptr<TweenState> tween;
        std::function<void()> call;
        double start = 0;
        int order = 0;
        bool isMotion = false;
        bool called = false;  // in this loop
    };

    void Add(Item item);
    bool IsWarped() const { return easeCurve || (ease != Ease::Unset && ease != Ease::Linear); }

    double Measure() override;
    void ForgetCalls() override;
    void Renew() override;
    void Find(Filter wanted, const void* argument, std::vector<std::shared_ptr<TweenState>>& found) override;

protected:
    void Begin() override;
    void SeekStart(Course course) override { Seek(0, course); }
    void Seek(double time, Course course) override;
    void SeekEnd() override;
    void EndChildren() override;
    void Release() override;

private:
    void Arrange();
    void EnterLoop(int64_t index, Course course);
    void Play(double time, Course course);
    void Visit(Item& item, Course course);
    bool IsMirrored() const { return loop == Loop::Yoyo && _loopIndex % 2 != 0; }

    std::vector<Item> _items;  // in insertion order; sorted by start time once begun
    int64_t _loopIndex = 0;
    double _head = 0;  // the current time within the loop
    bool _arranged = false;
};

}  // namespace detail
