#pragma once

#include "engine/core/SceneObject.h"

class Text;

/// One stage on the top panel's bar: a tick once it is passed, the mole while it is played, a coin before that.
class LabyrinthStepIndicator final : public Component {
public:
    static void Describe(Description<LabyrinthStepIndicator>& d);

    Ref<Text> StageText;
    Ref<SceneObject> MoleObject, TickObject, CoinObject;
    Color CurrentColor, NonCurrentColor;

    /// Stages count from 1.
    void Initialize(int stage);
    void SetCompletionState(bool isPassed) { Show(isPassed ? TickObject : CoinObject); }
    void SetAsCurrentStep() { Show(MoleObject); }

private:
    void Show(const Ref<SceneObject>& sign);

    Vec2 _initialScale;
};
