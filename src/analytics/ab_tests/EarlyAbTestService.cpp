/*
 * Reports the coin group to the A/B service and keeps the state of a short wait for an early test.
 * A stored flag says whether a report is owed: `SetNeedSync` sets it, `TrySyncEarlyAbTests` sends
 * the report while it is set, and the answer's handler clears it once the service has given a
 * final answer. The wait ends either by an accepted response or by the time limit, and whichever
 * comes first settles the state.
 */
#include "analytics/ab_tests/EarlyAbTestService.h"

#include "analytics/ab_tests/AbTestRequests.h"
#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "engine/network/Http.h"
#include "engine/util/Json.h"
#include "engine/util/Unicode.h"

// Despite its name, the value 1 means that a report is still owed, and 0 that none is.
static constexpr const char* NeedSyncKey = "early_ab_synced_flag";
static constexpr int TryAgainLater = 6;  // an error code of the A/B service

static void LogWarning(const std::string& line) { LogManager::LogWarning(LogTag::EarlyAbTest, line); }
// A player without the flag counts as synced, so nothing is sent until `SetNeedSync(true)` has
// been called.
static bool IsSynced() { return UserPropertiesDao::Instance().GetKey(NeedSyncKey, 0) == 0; }

void EarlyAbTestService::SetupEnteredAbTests() { CoinAbTestService::Instance().TrySetupCoinAbTest(); }

// ---- waiting for an early answer ----

void EarlyAbTestService::FetchAbTests() {
    if (UserService::Instance().UserId() != 0 || InventoryService::Instance().CurrentLevel() > 1)
        return LogWarning("Early ab test fetch is not required");
    _state = EarlyAbTestState::Inactive;
    _waitStartTime = Time::Real();
}

float EarlyAbTestService::SecondsWaited() const { return float(Time::Real() - _waitStartTime); }

Routine EarlyAbTestService::TryWaitResponseUntilTimeOut() {
    // Ends when the state changes or the time is up. The check after it tells the two apart, so a
    // response that arrived in time is not discarded.
    co_await While([this] { return IsWaitingForResponseOrTimeout() && SecondsWaited() < MaxWaitSeconds; });
    if (!IsWaitingForResponseOrTimeout()) co_return;
    // Set before the event is raised, so that listeners already see the final state and a response
    // that comes later is refused by `ConsumeResponse`.
    _state = EarlyAbTestState::Discarded;
    LogManager::LogError(LogTag::EarlyAbTest, "Waited time exceeded limit, discarding early Ab");
    OnDiscard.Raise();
}

void EarlyAbTestService::ConsumeResponse(const HttpResponse& response) {
    if (_state == EarlyAbTestState::Discarded)
        LogWarning(
            Format("Discarded early Ab test response due to time exceed. Response time is {0}.", SecondsWaited()));
    else if (AbTestRequests::CheckSuccess(response, "Can not download early AB tests", LogTag::EarlyAbTest))
        _state = EarlyAbTestState::Processed;
}

// ---- reporting the coin group ----

void EarlyAbTestService::SetNeedSync(bool needSync) {
    UserPropertiesDao::Instance().SetKey(NeedSyncKey, needSync ? "1" : "0");
}

static void OnEarlyAbSyncRequestFinished(const HttpResponse& response, int reportedVariantId) {
    // The flag stays set on this and the next two exits, so the next call of `TrySyncEarlyAbTests`
    // sends the report again.
    if (response.state != HttpResponse::State::Finished) return;
    if (!response.IsSuccess())
        return LogWarning(
            Format("Couldn't sync Early AB tests with existing Ab service! Response code: {0}", response.status));
    const Json reply = Json::Parse(response.body);
    if (!reply.IsObject()) return LogWarning("Couldn't sync Early AB tests because response data is null.");
    // Another request has been answered first, or the group has changed and needs a report of its own.
    if (IsSynced() || CoinAbTestService::Instance().VariantId() != reportedVariantId) return;

    const int64_t code = reply["error"]["code"].Integer();
    const std::string& message = reply["error"]["message"].Text();
    // Every code but `TryAgainLater` is final, including other errors: 0 and 3 both clear the
    // flag, while 6 leaves it set for another try.
    if (code != TryAgainLater) EarlyAbTestService::Instance().SetNeedSync(false);
    // Code 0 alone is not enough for success; a message or a result text makes it a logged
    // failure, and no entry is sent to analytics.
    if (code == 0 && Trim(message).empty() && Trim(reply["result"].Text()).empty())
        CoinAbTestService::Instance().SendAnalyticsData(false);
    else
        LogWarning(Format("Couldn't sync Early AB tests due to error code {0}: {1}", code, message));
}

void EarlyAbTestService::TrySyncEarlyAbTests() {
    if (IsSynced()) return;
    const CoinAbTestService& coins = CoinAbTestService::Instance();
    // Remembered so that the answer can be matched with the group. If variant 1 is reported and
    // the group becomes 2 before the answer arrives, the handler ignores it and the flag stays set
    // for a report of 2.
    const int variantId = coins.VariantId();
    AbTestRequests::Call(
        "AB.setVariantOfUser",
        {{"uid", UserService::Instance().UserId()},
         {"abtest_id", std::to_string(coins.Id())},
         {"variant_id", std::to_string(variantId)}},
        [variantId](const HttpResponse& response) { OnEarlyAbSyncRequestFinished(response, variantId); });
}
