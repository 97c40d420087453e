#include "items/obstacles/log/LogBody.h"

#include "app/random/RandomService.h"
#include "board/StateService.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(LogBody);

void LogBody::Describe(Description<LogBody>& d) { FIELDS(_logContainer, _capEndGo, _logRenderer, _sortingGroup); }

// The template is laid out around the middle of the longest log, so the machine stands at x = -6.
void LogBody::SetLogSize(float length) {
    _length = length;
    _logRenderer->SetSize(Vec2(std::max(length - LogMiddleCapOffset, 0.f), 1));
    _logRenderer->Object()->SetLocalX((length - MaxLogSize) * 0.5f + LogMiddleOffset);
    _capEndGo->SetLocalX(length - 6);
}

void LogBody::OnStartShrink() {
    if (!std::exchange(_shrinking, true) && Object()->IsActiveInHierarchy()) StartRoutine(Shake());
}

Routine LogBody::Shake() {
    for (; _shrinking; co_await NextFrame()) {
        const float amplitude = RandomRotMin + float(MaxLogSize - _targetLength) * (RandomRotMax - RandomRotMin);
        _logContainer->SetLocalRotation(RandomService::Instance().Random(0.f, amplitude) - amplitude / 2);
    }
    _logContainer->SetLocalRotation(0);
}

void LogBody::DoShrinkAnimation(int nextLength, std::function<void()> onComplete) {
    _logicHold = StateService::Instance().LogicLock.Hold();
    TweenValue(
        _length, float(nextLength), ShrinkDuration, [this](float length) { SetLogSize(length); }, this)
        .SetEase(Ease::Linear)
        .OnComplete([this, onComplete = std::move(onComplete)] {
            const LockHold untilNextStep = std::move(_logicHold);
            _shrinking = false;
            onComplete();
        });
}
