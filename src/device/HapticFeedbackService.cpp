#include "device/HapticFeedbackService.h"

#include "app/log/LogManager.h"
#include "data/stores/GeneralDao.h"
#include "device/native/NativeCallService.h"

void HapticFeedbackService::Initialize() {
    _available = NativeCallService::Instance().CheckHapticFeedbackSupport();
    _enabled = GeneralDao::Instance().HapticFeedbackEnabled();
}

void HapticFeedbackService::SetEnabled(bool enabled) {
    _enabled = enabled;
    GeneralDao::Instance().SetHapticFeedbackEnabled(enabled);
}

void HapticFeedbackService::PlayHapticFeedback(int intensity) {
    if (!_available || !_enabled) return;
    int64_t& lastFrame = _lastTriggerFrameCountArray.at(size_t(intensity));
    if (lastFrame >= Time::Frame()) return;
    lastFrame = Time::Frame();
    NativeCallService::Instance().PlayHapticFeedback(int(intensity));
}

void HapticFeedbackService::PlayHapticFeedbackSequence(const HapticFeedbackSequence& sequence) {
    if (!_available || !_enabled) return;
    Sequence pulses(Scope()->ScopeObject());
    pulses.AppendInterval(sequence.delays.front());
    for (size_t i = 0; i < sequence.intensities.size(); ++i) {
        pulses.AppendCallback([this, intensity = sequence.intensities[i]] { PlayHapticFeedback(intensity); });
        pulses.AppendInterval(sequence.delays[std::min(i + 1, sequence.delays.size() - 1)]);
    }
    std::erase_if(_activeSequences, [](const Sequence& other) { return !other.IsActive(); });
    _activeSequences.push_back(pulses);
}

void HapticFeedbackService::StopActiveSequences() {
    for (; !_activeSequences.empty(); _activeSequences.pop_back()) _activeSequences.back().Kill();
}

void HapticFeedbackService::PrepareHapticFeedbackGenerators() {
    if (NativeCallService::Instance().PrepareHapticFeedbackGenerators())
        LogManager::LogInfo(LogTag::Haptic, "Haptic feedback generators prepared successfully.");
    else
        LogManager::LogWarning(LogTag::Haptic, "Haptic feedback generators could not be prepared!");
}

void HapticFeedbackService::ReleaseHapticFeedbackGenerators() {
    NativeCallService::Instance().ReleaseHapticFeedbackGenerators();
    LogManager::LogInfo(LogTag::Haptic, "Haptic feedback generators released.");
}
