#include "items/obstacles/log/LogMachine.h"

#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(LogMachine);

void LogMachine::Describe(Description<LogMachine>& d) {
    FIELDS(_animator, _machineParent, _sortingGroup, _layerExplodeParticle);
    METHOD(PlayShrinkParticle);
    METHOD(StopShrinkParticle);
}

void LogMachine::Initialize(Direction direction) {
    if (direction == Direction::Left) _machineParent->SetLocalScale(Vec2(-1, 1));
}

void LogMachine::OnExecute() {
    if (!_loopSound.IsStarted()) _loopSound.PlayLoop(*Object(), AudioTag::Item_Log_Loop);
    if (!_hapticFeedbackTask.IsRunning() && Object()->IsActiveInHierarchy())
        _hapticFeedbackTask = StartRoutine(HapticFeedbackLoop());
    SetShrinkCount(_shrinkCount + 1);
}

Routine LogMachine::HapticFeedbackLoop() {
    constexpr int Pulses = 42;
    for (int pulse = 0; pulse < Pulses; ++pulse) {
        HapticFeedbackService::Instance().PlayHapticFeedback(pulse % 2 ? HapticFeedbackType::Medium
                                                                       : HapticFeedbackType::Light);
        co_await Seconds(0.06f);
    }
}

void LogMachine::OnStartShrink() {
    _animator->ResetTrigger("end");
    _animator->SetTrigger("start");
}

void LogMachine::OnShrink(int nextLength) {
    if (nextLength > 0) return;
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceLogExplode);
    AudioService::Instance().Play(AudioTag::Item_Log_Explode);
}

void LogMachine::OnEndShrink(int layerCount) {
    StopFeedback();
    if (layerCount > 0) AudioService::Instance().Play(AudioTag::Item_Log_Loop_End);
    _animator->SetTrigger("end");
    SetShrinkCount(0);
}

void LogMachine::OnExplode() {
    StopFeedback();
    _animator->SetBool("exploded", true);
}

void LogMachine::StopFeedback() {
    _loopSound.Stop();
    _hapticFeedbackTask.Kill();
}

void LogMachine::SetShrinkCount(int count) {
    _shrinkCount = count;
    _animator->SetInteger("shrink_count", count);
}

void LogMachine::PlayShrinkParticle() { _layerExplodeParticle->Play(); }
void LogMachine::StopShrinkParticle() { _layerExplodeParticle->Stop(); }
