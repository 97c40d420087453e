/*
 * Places a player in one of three coin economies and records it as three user properties.
 * Membership, group and ids are read back from those properties on each call; the only state in
 * memory is the flag for an unsent analytics event. The device's own draw and the result of the
 * A/B service both end in PerformVariantOperations, which stores the group and raises that flag.
 * TrySendAnalyticsData then uses it up.
 */
#include "analytics/ab_tests/coins/CoinAbTestService.h"

#include "analytics/ab_tests/AbTestResult.h"
#include "analytics/ab_tests/EarlyAbTestService.h"
#include "analytics/events/ProfileEvents.h"
#include "app/log/LogManager.h"
#include "app/platform/Settings.h"
#include "app/random/RandomService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/util/Numbers.h"

// The presence of this key is the mark of membership. Under another name, stored players would
// count as outside the test, and those still on level 1 would be drawn again.
static constexpr const char* IdKey = "coin_ab_id_key";
static constexpr const char* VariantIndexKey = "coin_ab_variant_index_key";
static constexpr const char* VariantIdKey = "coin_ab_variant_id_key";

// The position is the group number, so the order must match VariantNames, the switch in
// RewardController and the numbers in RestoreAbTest.
static constexpr int VariantIds[] = {CoinAbTestService::Variant0Id, CoinAbTestService::Variant1Id,
                                     CoinAbTestService::Variant2Id};
static constexpr const char* VariantNames[] = {"control", "test1", "test2"};

static bool IsGroup(int group) { return group >= 0 && group < std::ssize(VariantIds); }

bool CoinAbTestService::IsInCoinAb() const { return UserPropertiesDao::Instance().HasKey(IdKey); }
int CoinAbTestService::VariantIndex() const { return UserPropertiesDao::Instance().GetKey(VariantIndexKey, -1); }
int CoinAbTestService::Id() const { return UserPropertiesDao::Instance().GetKey(IdKey, 0); }
int CoinAbTestService::VariantId() const { return UserPropertiesDao::Instance().GetKey(VariantIdKey, 0); }

// Looks up the group on each call, so a reference kept across RestoreAbTest may belong to the
// former group. The index -1 of a player outside the test falls to the control case.
const CoinAbTestRewardControllerBase& CoinAbTestService::RewardController() const {
    static const CoinAbTestRewardControllerControl control;
    static const CoinAbTestRewardControllerVariantOne variantOne;
    static const CoinAbTestRewardControllerVariantTwo variantTwo;
    switch (VariantIndex()) {
        case 1: return variantOne;
        case 2: return variantTwo;
        default: return control;
    }
}

void CoinAbTestService::TrySetupCoinAbTest() {
    InventoryService& inventory = InventoryService::Instance();
    if (IsInCoinAb() || inventory.CurrentLevel() > 1) return;
    inventory.ChangeTogether([&] {
        // The group must be stored first, because RewardController reads it back to find the coin
        // amount. The other way round, every player would start with the control amount.
        PerformVariantOperations(DecideVariant());
        inventory.SetItemAmount(InventoryType::Coin, RewardController().InitialCoinAmount(), {.sync = false});
        return true;
    });
}

int CoinAbTestService::DecideVariant() {
    int group = -1;
    ParseNumber(Settings::Get("coin_group"), group);
    // A number outside 0 to 2, such as 3, leads to the draw. Draws 0 to 32 give group 1, 33 to 65
    // group 2 and 66 to 99 the control group.
    if (!IsGroup(group)) group = GroupOfDraw(RandomService::Instance().Random(0, 100));
    LogManager::LogWarning(LogTag::EarlyAbTest, Format("Decided to join coin ab variant {0} for current user.", group));
    return group;
}

void CoinAbTestService::RestoreAbTest(const AbTestResult& result) {
    const std::string& id = result.variant.value().variant_id;
    // Id 1179 gives group 2 and 1178 group 1; an id that matches neither becomes the control
    // group.
    PerformVariantOperations(id == std::to_string(Variant2Id) ? 2 : id == std::to_string(Variant1Id) ? 1 : 0);
}

// Needs a group from 0 to 2, since it indexes VariantIds without a check. A repeated call
// overwrites the stored group and makes the analytics event due again.
void CoinAbTestService::PerformVariantOperations(int group) {
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    properties.SetKey(IdKey, std::to_string(AbId));
    properties.SetKey(VariantIndexKey, std::to_string(group));
    properties.SetKey(VariantIdKey, std::to_string(VariantIds[group]));
    LogManager::LogInfo(LogTag::EarlyAbTest,
                        Format("Coin ab test consumed. Variant is {0}, variant id is {1}", group, VariantIds[group]));
    EarlyAbTestService::Instance().SetNeedSync(true);
    _shouldSendAnalyticsData = true;
}

void CoinAbTestService::SendAnalyticsData(bool isClientDecided) {
    const int group = VariantIndex();
    const AbTestResult::Variant variant{.variant_id = std::to_string(VariantId()),
                                        .variant_name = IsGroup(group) ? VariantNames[group] : "unknown"};
    TessarAnalytics::SendAbTestEnterData(
        {.abtest_id = std::to_string(Id()), .abtest_name = CoinAbTestServiceName, .variant = variant}, isClientDecided);
}

void CoinAbTestService::TrySendAnalyticsData(bool isClientDecided) {
    // The flag is cleared in the same step that reads it, so a second call sends nothing until a
    // group is recorded again.
    if (std::exchange(_shouldSendAnalyticsData, false)) SendAnalyticsData(isClientDecided);
}
