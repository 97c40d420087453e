#include "data/rewards/DailyBonusService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "analytics/ab_tests/coins/CoinAbTestRewardControllers.h"
#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "app/time/TimeUtils.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/DailyBonusInfoCommand.h"
#include "data/rewards/RewardGiver.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/util/Numbers.h"
#include "event_ui/EventDisplayPanel.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

static constexpr const char* SyncFlagKey = "daily_bonus_sync_flag";
static constexpr int Lives = 5, UnlimitedLifeMinutes = 15;

bool DailyBonusService::IsLevelAvailable() const { return InventoryService::Instance().CurrentLevel() >= MinLevel; }

bool DailyBonusService::IsDailyBonusWaitingForClaim() const {
    return UserPropertiesDao::Instance().GetKey(SyncFlagKey, 0) != 0;
}

bool DailyBonusService::IsDailyBonusAvailable() const {
    return _isAvailable && IsLevelAvailable() && !IsDailyBonusWaitingForClaim();
}

RewardList DailyBonusService::GetDailyBonusRewards() const {
    RewardList rewards = CoinAbTestService::Instance().RewardController().GetDailyBonusRewards();
    rewards.push_back(InboxService::Instance().HasRoomFor(Lives)
                          ? MakeReward(RewardType::Life, Lives)
                          : MakeUnlimitedReward(RewardType::Life, UnlimitedLifeMinutes));
    RandomService::Instance().Shuffle(rewards);
    return rewards;
}

void DailyBonusService::ClaimDailyBonus(const std::shared_ptr<RewardData>& reward) {
    const bool isGiven = RewardGiver::Give({reward}, {.reason = InventoryChangedData::DailyBonusReward,
                                                      .markClaimed = [] { SetDailyWaitingClaimStatus(false); },
                                                      .inboxSource = InboxSourceType::DailyBonus});
    if (!isGiven) return;
    UpdateDailyBonusIcon();
    TessarBackendService::Instance().Send(std::make_shared<DailyBonusInfoCommand>());

    const InventoryType type = RewardTypeExtensions::ToInventoryId(reward->RewardType, reward->IsUnlimited);
    LogManager::LogInfo(LogTag::DailyBonus,
                        Format("Daily bonus claimed: {0} - {1}", LevelStatistics::GetInventoryItemName(type),
                               reward->IsUnlimited ? reward->Amount * 60 : reward->Amount));
}

void DailyBonusService::SetDailyWaitingClaimStatus(bool isSynced) {
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    properties.SetDailyBonusClaimTime(std::to_string(TimeUtils::CurrentUnixTimeInSeconds()));
    properties.SetKey(SyncFlagKey, isSynced ? "0" : "1");
}

int64_t DailyBonusService::GetClaimDuration() const {
    int64_t claimTime = 0;
    ParseNumber(UserPropertiesDao::Instance().DailyBonusClaimTime(), claimTime);
    const int64_t duration = TimeUtils::CurrentUnixTimeInSeconds() - claimTime;
    LogManager::LogInfo(LogTag::DailyBonus,
                        Format("Claim request send, Claim Time: {0}, Duration: {1}", claimTime, duration));
    return duration;
}

void DailyBonusService::TryAddDailyClaimCommand(CommandList& commands) const {
    if (IsDailyBonusWaitingForClaim()) commands.push_back(std::make_shared<DailyBonusInfoCommand>());
}

void DailyBonusService::UpdateDailyBonusStatus(bool isAvailable) {
    SetDailyWaitingClaimStatus(true);
    InformDailyBonusAvailability(isAvailable);
}

void DailyBonusService::InformDailyBonusAvailability(bool isAvailable) {
    const bool isWaiting = IsDailyBonusWaitingForClaim();
    LogManager::LogInfo(
        LogTag::DailyBonus,
        Format("Daily Bonus availability: {0}, Waiting for old Daily Bonus to claim: {1}", isAvailable, isWaiting));
    if (!isWaiting) _isAvailable = isAvailable;
    UpdateDailyBonusIcon();
}

void DailyBonusService::UpdateDailyBonusIcon() {
    if (const MainSceneUI* const home = MainSceneUI::Find())
        home->Panels->EventDisplayPanelRight->TryCreateEventDisplays();
}
