#include "journey/Ledger.h"

#include <mutex>

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "analytics/client/AnalyticsFacade.h"
#include "analytics/client/AndroidAnalyticsProxy.h"
#include "analytics/local/LocalAnalyticsClient.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "analytics/pipeline/AnalyticsEventSender.h"
#include "data/inventory/InventoryService.h"
#include "engine/util/Format.h"
#include "journey/Phone.h"

namespace {

using enum InventoryType;

constexpr InventoryType Items[] = {Coin,
                                   Life,
                                   TaskStar,
                                   Hammer,
                                   AnvilAndGlove,
                                   Dice,
                                   Rocket,
                                   Bomb,
                                   Plane,
                                   UnlimitedLife,
                                   UnlimitedBomb,
                                   UnlimitedDice,
                                   UnlimitedPlane,
                                   UnlimitedHammer,
                                   UnlimitedRocket,
                                   UnlimitedWreckingBall};
constexpr int64_t MostLives = 5, SecondsPerLife = 30 * 60, MostBoosters = 99;
constexpr int64_t ToleratedSeconds = 3;  // the game reads its clock once a second

std::string NameOf(InventoryType item) { return LevelStatistics::GetInventoryItemName(item == TaskStar ? Star : item); }

bool IsBookedByPlayer(const std::string& reason) {
    using Reasons = InventoryChangedData;
    return reason == Reasons::LevelEnd || reason == Reasons::EgoPurchase || reason == Reasons::ShopPurchase ||
           reason.ends_with("Use");
}

}  // namespace

/// Stands between the game and its analytics client, which may be called from another thread.
class Ledger::Listener final : public BridgeObject, public std::enable_shared_from_this<Listener> {
public:
    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override {
        const auto text = [&](size_t index) { return std::get<std::string>(arguments.at(index)); };
        if (method == "sendEvent" && text(0) == "InventoryChanged") {
            const std::lock_guard lock(_lock);
            _reports.push_back({.reason = text(3), .item = text(4), .amount = text(5)});
        }
        const BridgeValue result = _client->Call(method, arguments);
        return method == "getAnalyticsInstance" ? BridgeValue(shared_from_this()) : result;
    }

    std::vector<Report> TakeReports() {
        if (AnalyticsFacade::Find() && AnalyticsAPIService::Instance().Ready())
            AnalyticsEventSender::ConsumeEventsInstantly();
        const std::lock_guard lock(_lock);
        return std::exchange(_reports, {});
    }

private:
    const std::shared_ptr<LocalAnalyticsClient> _client = std::make_shared<LocalAnalyticsClient>();
    std::mutex _lock;
    std::vector<Report> _reports;
};

void Ledger::Open() {
    for (const InventoryType item : Items) _amounts[item] = InventoryService::Instance().GetItemAmount(item);
}

void Ledger::ListenToReports() {
    _listener = std::make_shared<Listener>();
    Bridge::Install(AndroidAnalyticsProxy::FactoryClass, _listener);
}

void Ledger::Update() {
    if (_amounts.empty()) return;
    for (; _amounts[Life] < MostLives && Phone::Now() >= _nextLifeAt; _nextLifeAt += SecondsPerLife) ++_amounts[Life];
    for (const Report& report : _listener->TakeReports()) Book(report);
}

void Ledger::Book(const Report& report) {
    ++_timesReported[report.reason];
    if (IsBookedByPlayer(report.reason)) return;
    for (const InventoryType item : Items)
        if (NameOf(item) == report.item) Earn(item, std::stoi(report.amount));
}

void Ledger::Earn(InventoryType item, int amount) {
    int64_t& owned = _amounts.at(item);
    if (InventoryTypeUtil::IsUnlimited(item)) owned = std::max(owned, Phone::Now());
    owned += amount;
    if (item == Life) owned = std::min(owned, MostLives);
    if (item >= Hammer && item <= Plane) owned = std::min(owned, MostBoosters);
}

void Ledger::Spend(InventoryType item, int amount) {
    if (IsUnlimited(item)) return;
    if (item == Life && _amounts[Life] == MostLives) _nextLifeAt = Phone::Now() + SecondsPerLife;
    _amounts.at(item) -= amount;
}

int Ledger::Amount(InventoryType item) const { return int(_amounts.at(item)); }

bool Ledger::IsUnlimited(InventoryType item) const {
    const InventoryType unlimited = InventoryTypeUtil::GetVariant(item, true);
    return InventoryTypeUtil::IsUnlimited(unlimited) && _amounts.at(unlimited) > Phone::Now();
}

int Ledger::TimesReported(const std::string& reason) const {
    return _timesReported.contains(reason) ? _timesReported.at(reason) : 0;
}

std::string Ledger::FindDifferences() const {
    std::string lines;
    for (const auto& [item, expected] : _amounts) {
        const int64_t owned = InventoryService::Instance().GetItemAmount(item);
        if (std::abs(owned - expected) > (InventoryTypeUtil::IsUnlimited(item) ? ToleratedSeconds : 0))
            lines += Format("\n  {0}: {1} in the inventory, {2} in the ledger", NameOf(item), owned, expected);
    }
    return lines;
}
