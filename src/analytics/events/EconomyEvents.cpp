/*
 * Reports changes to what the player owns: inventory changes, purchases, surplus purchases and
 * finished star tasks. Each sender reads the services at the moment of the call, adds its own
 * fields to the base data and hands the result to `Send`. A purchase takes two steps:
 * `CacheCurrentInventory` stores a snapshot in a static of this file, and the purchase event later
 * reports it beside the inventory of that moment. The order matters, because the current inventory
 * is read only when the event is built.
 */
#include "analytics/events/EconomyEvents.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/events/EventBasics.h"
#include "analytics/payloads/JsonBaseData.h"
#include "analytics/payloads/JsonInventory.h"
#include "analytics/payloads/JsonRewardPackInfo.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "app/files/FileService.h"
#include "app/log/LogManager.h"
#include "board/StateService.h"
#include "board/loading/LevelDataService.h"
#include "device/BillingProduct.h"
#include "engine/core/World.h"
#include "engine/util/Regex.h"
#include "episodes/tasks/StarTaskService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "level/LevelMoveSegmentationService.h"
#include "level/extra_moves/EgoService.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

using Rewards = std::vector<std::shared_ptr<RewardData>>;

// Shared between `CacheCurrentInventory`, which overwrites it, and the purchase event, which only
// reads it. Sending doesn't clear it, so every purchase has to cache its own snapshot first.
static std::optional<JsonInventory> inventoryBeforePurchase;
// Without this, the static would outlive an engine reset and a later purchase could report an
// inventory from before it.
static const EngineReset forgetInventory([] { inventoryBeforePurchase.reset(); });

void PurchaseData::CacheCurrentInventory() { inventoryBeforePurchase = JsonInventory(true); }

static std::string SegmentName() { return EnumName(LevelMoveSegmentationService::Instance().LevelMoveSegment()); }

// ---- inventory ----

void TessarAnalytics::InventoryChangedData(const std::string& triggerReason, const std::string& changeType,
                                           const std::string& amount, const Rewards& rewardData) {
    // Decides both the level number and whether the league stage may need correcting.
    const bool isInLevel = ScopeManager::GamePlayScope();
    // Lookup of a name before `::` ignores functions, so this finds the class although the
    // enclosing function has the same name. The result may be null, and then an empty `Json` is
    // sent as the previous inventory.
    const JsonInventory* const previous = InventoryChangedData::CachedInventory();
    Json payload = With(JsonBaseData::Fields(), {{"inventory", JsonInventory(true).Serialize()},
                                                 {"previous_inventory", previous ? previous->Serialize() : Json()},
                                                 {"reward_pack", JsonRewardPackInfo::ListOf(rewardData)},
                                                 {"level_move_segment", SegmentName()}});
    // A win has already advanced the league, but its rewards belong to the stage that was played.
    if (isInLevel && ChampionsLeagueEventService::Instance().IsPlayingOrWaitingForClaimChampionsLeague() &&
        StateService::Instance().LevelWinFlowStarted)
        payload.Set("cl_stage", GetChampionsLeagueRound() - 1);
    // In a level, the strategy supplies `l`. Elsewhere it is the main level or minus the league
    // level, while `v` holds the main level in both cases. As for the stage above, a current stage
    // of 3 in the win flow is reported as 2.
    Send({.n = "InventoryChanged",
          .l = isInLevel ? LevelStrategyService::Instance().GetLevelNoForLevelEndAnalytics()
                         : GetUserMainOrChampionsLeagueLevelNo(),
          .v = GetUserMainLevelNo(),
          .st1 = triggerReason,
          .st2 = changeType,
          .st3 = amount},
         payload);
}

// ---- purchases ----

static const char* StatusOf(BillingResult result) {
    // Results without a case of their own, including ones added to the enum later, are reported as
    // "failed".
    switch (result) {
        case BillingResult::Success: return "success";
        case BillingResult::Canceled: return "cancelled";
        case BillingResult::PurchasePending: return "pending";
        default: return "failed";
    }
}

// Searches for "Code" followed later by "UserInfo". An error text without that pattern gives an
// empty code instead of the whole text. The expression is static, so it is compiled on first use
// only.
static std::string ErrorCodeOf(const std::string& error) {
    static const Regex PurchaseErrorRegex("(Code.*)UserInfo");
    return std::string(PurchaseErrorRegex.Find(error).value_or(""));
}

/// Numbers the paid extra-moves offers of an attempt: "EGO-2" is the second one.
static std::string PurchaseTriggerOf(const std::string& reason) {
    if (reason != "EGO") return reason;
    // The offer being paid for isn't counted as used yet, hence the 1: with one used, this gives
    // "EGO-2". Outside a level session the service isn't asked, and the result is "EGO-0".
    const int offer = ScopeManager::IsLevelSessionExists() ? EgoService::Instance().UsedEgoCount() + 1 : 0;
    return Format("{0}-{1}", reason, offer);
}

static std::string MainLevelVersion() {
    const LevelDataService& selected = LevelDataService::Instance();
    // The selected level counts only if it is a main level with loaded data. During a league level
    // the version is therefore looked up by the player's main level number, and describes that
    // level instead of the one being played.
    if (ScopeManager::GamePlayScope() && selected.LevelType == LevelType::Main && selected.SelectedLevelData())
        return selected.SelectedLevelData()->version();
    return FileService::Instance().GetLevelVersion(TessarAnalytics::GetUserMainLevelNo(), LevelType::Main);
}

void TessarAnalytics::PurchaseData(bool success, const BillingProduct& billingProduct, const std::string& transactionId,
                                   const std::string& orderId, const std::string& reason, BillingResult result,
                                   const std::string& error) {
    // The payload is built inside the block too, so a standard exception from a service or from
    // serializing is logged and doesn't interrupt the purchase flow.
    try {
        const std::string& id = billingProduct.Identifier;
        // Keeps what follows the last dot: "a.b.coins" becomes "coins". Without a dot, `rfind`
        // returns `npos`, adding 1 wraps it to 0, and the whole id is kept.
        const std::string shortId = id.substr(id.rfind('.') + 1);
        // `success` picks the event name and `result` the status field. Nothing here compares
        // them, so the caller must pass a matching pair.
        Send({.n = success ? "PurchaseSuccess" : "PurchaseFail",
              .v = GetUserMainLevelNo(),
              .st1 = shortId,
              .st2 = billingProduct.Price,
              .st3 = billingProduct.Currency},
             With(JsonBaseData::Fields(),
                  {{"game_session_id", AnalyticsCommonDataService::Instance().SessionId},
                   {"level_version", MainLevelVersion()},
                   {"inventory", JsonInventory(true).Serialize()},
                   {"previous_inventory", inventoryBeforePurchase ? inventoryBeforePurchase->Serialize() : Json()},
                   {"product_id", id},
                   {"product_id_short", shortId},
                   {"transaction_id", transactionId},
                   {"order_id", orderId},
                   {"trigger_reason", PurchaseTriggerOf(reason)},
                   {"status", StatusOf(result)},
                   {"error_code", ErrorCodeOf(error)},
                   {"level_move_segment", SegmentName()}}));
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::Analytics, Format("Can not send purchase EVT, Exception: {0}", e.what()));
    }
}

void TessarAnalytics::ExcessPurchaseData(const JsonInventory& previousInventory, const JsonInventory& excessInventory) {
    // Both earlier inventories come from the caller; the snapshot for purchases plays no part
    // here.
    Send({.n = "ExcessPurchase", .v = GetUserMainLevelNo()},
         With(JsonBaseData::Fields(), {{"inventory", JsonInventory(true).Serialize()},
                                       {"previous_inventory", previousInventory.Serialize()},
                                       {"excess_inventory", excessInventory.Serialize()}}));
}

// ---- star tasks ----

static Json JsonActiveTask(const StarActionData& task) {
    return JsonObject({{"episode_id", task.EpisodeId},
                       {"action_id", task.ActionId},
                       {"task_type", int(task.Type)},
                       {"task_name", task.Text},
                       {"star_needed", task.StarAmount}});
}

void TessarAnalytics::SendTaskCompleteData(const StarActionData& starActionData, const Rewards& rewardData,
                                           const std::string& triggeredFrom) {
    // Starts as a list, so that having no active tasks is still reported as a list, an empty one.
    Json activeTasks = Json::List();
    if (const auto& tasks = StarTaskService::Instance().GetLastActiveTasks())
        for (const StarActionData* const task : *tasks) activeTasks.Add(JsonActiveTask(*task));
    // `v` only tells whether the type differs from 0; the payload keeps the exact number. Type 3
    // gives `v` 1 and `task_type` 3.
    Send({.n = "TaskComplete",
          .v = int(starActionData.Type) != 0 ? 1 : 0,
          .st1 = std::to_string(starActionData.EpisodeId),
          .st2 = std::to_string(starActionData.ActionId),
          .st3 = std::to_string(starActionData.StarAmount)},
         With(JsonBaseData::Fields(), {{"inventory", JsonInventory(true).Serialize()},
                                       {"active_tasks", activeTasks},
                                       {"is_reward_gained", !rewardData.empty()},
                                       {"rewards", JsonRewardPackInfo::ListOf(rewardData)},
                                       {"task_name", starActionData.Text},
                                       {"task_type", int(starActionData.Type)},
                                       {"triggered_from", triggeredFrom}}));
}
