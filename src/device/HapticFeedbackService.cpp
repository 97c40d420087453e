#include "device/HapticFeedbackService.h"

#include "data/stores/GeneralDao.h"

void HapticFeedbackService::Initialize() {
    _enabled = GeneralDao::Instance().HapticFeedbackEnabled();
    NOT_BUILT_YET("haptics");
}

void HapticFeedbackService::SetEnabled(bool enabled) {
    _enabled = enabled;
    GeneralDao::Instance().SetHapticFeedbackEnabled(enabled);
}
