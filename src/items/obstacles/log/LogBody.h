#pragma once

#include "app/ui/Sorting.h"
#include "app/util/LockCounter.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

/// Draws the log that lies in front of a log machine. Lengths are in cells.
class LogBody final : public Component {
public:
    static constexpr int MaxLogSize = 11;

    static void Describe(Description<LogBody>& d);

    void Initialize(int size) { SetLogSize(float(size)); }
    void ChangeSorting(Sorting sorting) { sorting.ApplyTo(*_sortingGroup); }

    void OnExecute(int layerCount) { _targetLength = layerCount; }
    /// Shakes the log until the next step is complete.
    void OnStartShrink();
    /// Shortens the log by one step, during which it holds the logic lock.
    void DoShrinkAnimation(int nextLength, std::function<void()> onComplete);
    void OnExplode() { _logContainer->SetActive(false); }

private:
    static constexpr float ShrinkDuration = 0.4f;
    static constexpr float LogMiddleOffset = 0.03f, LogMiddleCapOffset = 0.26f;
    static constexpr float RandomRotMin = 0.4f, RandomRotMax = 0.7f;

    void SetLogSize(float length);
    Routine Shake();

    Ref<SceneObject> _logContainer, _capEndGo;
    Ref<SpriteRenderer> _logRenderer;
    Ref<SortingGroup> _sortingGroup;
    bool _shrinking = false;
    float _length = 0;
    int _targetLength = 0;
    LockHold _logicHold;
};
