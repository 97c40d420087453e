/*
 * Names and locates party level files and handles a loss, which gives a light haptic tap and opens
 * the retry dialog. Level numbers are padded to three digits, so 7 ends in "Level007.tessar".
 */
#include "level/parties/PartyLevelStrategy.h"

#include "app/files/FileService.h"
#include "device/HapticFeedbackService.h"
#include "engine/util/Format.h"
#include "level/dialogs/ModeRetryDialog.h"

std::string PartyLevelStrategy::GetLevelName(int levelNo) { return Format("{0}Level{1:D3}.tessar", _name, levelNo); }
std::string PartyLevelStrategy::GetLevelFolder() { return FileService::PartyLevelsFolder(); }

void PartyLevelStrategy::LoseLevel() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    ModeRetryDialog::Open();
}
