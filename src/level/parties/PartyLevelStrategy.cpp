#include "level/parties/PartyLevelStrategy.h"

#include "analytics/payloads/JsonRewardPackInfo.h"
#include "app/files/FileService.h"
#include "device/HapticFeedbackService.h"
#include "engine/util/Format.h"
#include "engine/util/Json.h"
#include "level/dialogs/ModeRetryDialog.h"

std::string PartyLevelStrategy::GetLevelName(int levelNo) { return Format("{0}Level{1:D3}.tessar", _name, levelNo); }
std::string PartyLevelStrategy::GetLevelFolder() { return FileService::PartyLevelsFolder(); }

void PartyLevelStrategy::LoseLevel() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    ModeRetryDialog::Open();
}

void PartyLevelStrategy::AddRewardIfWon(Json& json, const JsonRewardPackInfo& reward) {
    if (json["win_state"].Integer() < 1) return;  // a coin party reports its coins here
    if (!json.Has("level_rewards")) json.Set("level_rewards", Json::List());
    json.FindToChange("level_rewards")->Add(reward.Serialize());
}
