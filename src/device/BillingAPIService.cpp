#include "device/BillingAPIService.h"

#include "analytics/events/EconomyEvents.h"
#include "analytics/hosted/AppsflyerHelper.h"
#include "analytics/hosted/PurchaseHistoryService.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "app/log/Attempt.h"
#include "app/platform/Constants.h"
#include "app/platform/Settings.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "data/purchases/GrantedPurchaseDao.h"
#include "data/user/UserService.h"
#include "device/SalesData.h"
#include "device/ShopService.h"
#include "device/billing/BillingFacade.h"
#include "device/billing/ValidatePaymentCommand.h"
#include "engine/util/Json.h"
#include "engine/util/Unicode.h"
#include "home/shop/PurchaseClaim.h"

// All in game time, which stands still while the store's own window is in front of the game.
static constexpr float InitializationLimitSeconds = 20;
static constexpr float StoreLimitSeconds = 60;
static constexpr float FailureWaitSeconds = 1;  // a success may still follow the store's failure
static constexpr float VerdictPollSeconds = 0.1f;
static constexpr float LoginLimitSeconds = 20;

static void Info(const std::string& line) { LogManager::LogInfo(LogTag::Purchase, line); }
static void Warn(const std::string& line) { LogManager::LogWarning(LogTag::Purchase, line); }

BillingAPIService::BillingAPIService() {
    BillingFacade& facade = BillingFacade::Instance();
    const auto subscribe = [this](auto& event, auto handler) {
        _subscriptions.push_back(event.Subscribe(std::bind_front(handler, this)));
    };
    _subscriptions.push_back(facade.OnLog.Subscribe([](const std::string& message, bool) { Info(message); }));
    subscribe(facade.OnInitializeResult, &BillingAPIService::PerformOnInitializeResult);
    subscribe(facade.OnQueryInventoryResult, &BillingAPIService::PerformOnQueryInventoryResult);
    subscribe(facade.OnPurchaseFail, &BillingAPIService::PerformOnPurchaseFail);
    subscribe(facade.OnPurchaseSuccess, &BillingAPIService::PerformOnPurchaseSuccess);
}

// ---- initialization ----

void BillingAPIService::Initialize() {
    if (std::exchange(_initializationInProgress, true)) return;
    if (_initialized) {
        Info("Already initialized, continue with query inventory.");
        return QueryInventory();
    }
    Info("Initialization requested.");
    BillingFacade::Instance().InitializeBilling(Settings::Get("billing_public_key"));
}

void BillingAPIService::QueryInventory() {
    const auto query = [] { BillingFacade::Instance().QueryInventory(SalesData::ProductBundleIds()); };
    if (!Attempt(LogTag::Purchase, "Asking for the products", query)) _initializationInProgress = false;
}

void BillingAPIService::PerformOnInitializeResult(bool result, const std::string& errorMessage) {
    if (!result) {
        Warn("Payment initialization failed:" + errorMessage);
        _initializationInProgress = false;
        return;
    }
    Info("Initialization completed and continue with query inventory.");
    QueryInventory();
    _initialized = true;
}

void BillingAPIService::PerformOnQueryInventoryResult(bool result, const std::vector<BillingProduct>& products) {
    _initializationInProgress = false;
    Info(Format("Payment inventory result: {0}", result));
    if (!result) return;
    _products = products;
    if (products.empty()) Warn("No products received!");
    for (const BillingProduct& product : products)
        Info(Format("Payment inventory product: {0}-{1}-{2}", product.Identifier, product.Price, product.Currency));
    _ready = true;
    if (std::exchange(_isReplayMissed, false)) RetryPurchases();
}

void BillingAPIService::WhenInitialized(std::function<void(bool)> action) {
    if (_ready) {
        Info("Billing is ready; executing action.");
        return action(true);
    }
    Info("Billing is not ready; execute after initialization.");
    Initialize();
    Scope()->CreateTask([this, action]() -> Routine {
        const double deadline = Time::Game() + InitializationLimitSeconds;
        while (_initializationInProgress && Time::Game() < deadline) co_await NextFrame();
        if (std::exchange(_initializationInProgress, false)) {
            Warn("The store does not answer. The next purchase or replay tries again.");
            BillingFacade::Instance().GiveUpInitialization();
        }
        action(_ready);
    });
}

// ---- requests to the store ----

void BillingAPIService::StartPurchase(const std::string& productId, const std::string& reason,
                                      PurchaseCallback callback) {
    _purchaseTriggerReason = reason;
    if (productId.empty()) {
        Warn("Can not purchase null item!");
        return callback(BillingResult::MoneyNotTaken, "", false);
    }
    Info("Starting purchase for product " + productId + ".");
    WhenInitialized([this, productId, callback](bool isReady) {
        if (!isReady) {
            Warn("Purchase failed: " + productId);
            return callback(BillingResult::MoneyNotTaken, "", false);
        }
        const auto purchase = std::make_shared<PurchaseInProgress>(callback);
        if (!_purchasesInProgress.emplace(productId, purchase).second) {
            Warn("There is already an operation for this product waiting: " + productId);
            return callback(BillingResult::PurchaseInProgress, "", false);
        }
        Info("Purchase " + productId + " will be requested from facade");
        _requestedPurchases.insert(productId);
        Scope()->CreateTask(GiveUpOnStore(productId, purchase));
        try {
            const std::string payload = "mirethorn_" + AnalyticsCommonDataService::Instance().DeviceId;
            BillingFacade::Instance().StartPurchase(productId, payload);
        } catch (const std::exception& error) {
            PerformOnPurchaseFail(ErrorCode::UNKNOWN_ERROR, error.what(), productId, false);
        }
    });
}

void BillingAPIService::RetryPurchases() {
    Info("Retry requested!");
    WhenInitialized([this](bool isReady) {
        _isReplayMissed = !isReady;
        if (!isReady) return;
        Attempt(LogTag::Purchase, "Replaying purchases", [] { BillingFacade::Instance().RetryPurchases(); });
        Info("Performing retry.");
    });
}

void BillingAPIService::Finish(const std::string& productId, BillingResult result, bool isHeldBack) {
    const auto waiting = _purchasesInProgress.extract(productId);
    if (!waiting) return;
    Attempt(LogTag::Purchase, "Showing a purchase's result",
            [&] { waiting.mapped()->OnEnd(result, productId, isHeldBack); });
}

/// Frees a caller whom the store doesn't answer.
Routine BillingAPIService::GiveUpOnStore(std::string productId, std::weak_ptr<PurchaseInProgress> purchase) {
    co_await Seconds(StoreLimitSeconds);
    if (const auto waiting = purchase.lock(); !waiting || waiting->IsAnswered) co_return;
    Warn("The store does not answer the purchase of " + productId + ".");
    Finish(productId, BillingResult::None);
    RetryPurchases();  // the player may have paid all the same
}

bool BillingAPIService::StoreAnswered(const std::string& productId) {
    const auto purchase = _purchasesInProgress.find(productId);
    return purchase != _purchasesInProgress.end() && !std::exchange(purchase->second->IsAnswered, true);
}

// ---- the store's answers ----

void BillingAPIService::PerformOnPurchaseFail(ErrorCode code, const std::string& errorMessage,
                                              const std::string& productId, bool isRetry) {
    const BillingResult result = code == ErrorCode::PURCHASE_PENDING ? BillingResult::PurchasePending
                                 : code == ErrorCode::USER_CANCELLED ? BillingResult::Canceled
                                                                     : BillingResult::MoneyNotTaken;
    // A failed replay doesn't concern the purchases that the player is making. Any other failure that names no product
    // may be the answer to each of them.
    const bool endsAll = !isRetry && productId.empty() && !_requestedPurchases.empty();
    std::erase_if(_failureWaits, [](const auto& wait) { return !wait.second->IsRunning(); });
    bool isRefused = false;
    for (const std::string& id : endsAll ? _requestedPurchases : std::set{productId}) {
        if (!isRetry && StoreAnswered(id)) isRefused = result == BillingResult::MoneyNotTaken;
        _failureWaits.emplace(id, Scope()->CreateTask(WaitAndFail(id, result, errorMessage, isRetry)));
    }
    // A store sells nothing again that is paid and not consumed. If that is the reason, the replay brings it.
    if (isRefused) RetryPurchases();
}

Routine BillingAPIService::WaitAndFail(std::string productId, BillingResult result, std::string errorMessage,
                                       bool isRetry) {
    co_await Seconds(FailureWaitSeconds);
    Info(Format("Fail on productId: {0}, due to: {1}, is retry: {2}", productId, errorMessage, isRetry));
    SendAnalyticsData({.ProductId = productId}, _purchaseTriggerReason, result, errorMessage);
    // Without a request, a paid purchase is being verified, and that verdict ends the wait.
    if (isRetry || _requestedPurchases.erase(productId) == 0) co_return;
    if (!_purchasesInProgress.contains(productId)) co_return;
    _purchaseTriggerReason.clear();
    Finish(productId, result);
}

void BillingAPIService::CancelFailureWaits(const std::string& productId) {
    while (const auto wait = _failureWaits.extract(productId)) {
        if (wait.mapped()->IsRunning()) Info("Received Purchase Success while waiting for PerformOnPurchaseFail.");
        wait.mapped()->Destroy();
    }
}

void BillingAPIService::PerformOnPurchaseSuccess(const std::vector<BillingPurchase>& purchases, bool isRetry) {
    std::vector<BillingPurchase> accepted;
    for (const BillingPurchase& purchase : purchases) {
        const std::string& id = purchase.ProductId;
        if (GrantedPurchaseDao::Instance().Contains(purchase.TransactionId)) {
            Consume(purchase.TransactionId);
            continue;
        }
        CancelFailureWaits(id);
        StoreAnswered(id);
        _requestedPurchases.erase(id);
        // The verdict that is awaited already ends the wait of everybody who buys this product.
        if (!_purchasesInVerification.emplace(id, purchase.TransactionId).second) continue;
        Info(Format("Purchase accepted from mobile. Will validate receipt. productId: {0}, transactionId: {1}, "
                    "isRetry: {2}",
                    id, purchase.TransactionId, isRetry));
        accepted.push_back(purchase);
    }
    if (!accepted.empty()) Scope()->CreateTask(Verify(std::move(accepted), isRetry));
}

// ---- validation ----

Routine BillingAPIService::Verify(std::vector<BillingPurchase> purchases, bool isRetry) {
    try {
        co_await ValidateAndApply(purchases, isRetry);
    } catch (const std::exception& error) {
        LogManager::LogError(LogTag::Purchase, Format("Verification failed: {0}", error.what()));
        for (const BillingPurchase& purchase : purchases) Finish(purchase.ProductId, BillingResult::TechnicalProblem);
    }
    for (const BillingPurchase& purchase : purchases)
        _purchasesInVerification.erase({purchase.ProductId, purchase.TransactionId});
    _purchaseTriggerReason.clear();
}

Routine BillingAPIService::ValidateAndApply(std::vector<BillingPurchase> purchases, bool isRetry) {
    Verifications verifications = SendToBackend(purchases);
    if (Constants::IsEditor) co_await Seconds(0.5f);
    // Every command ends by itself, however long others keep it waiting in the queue, but not before the first login.
    double loginDeadline = Time::Game() + LoginLimitSeconds;
    while (!CollectVerdicts(verifications)) {
        if (UserService::Instance().UserId() != 0) loginDeadline = Time::Game() + LoginLimitSeconds;
        // Without a verdict a purchase counts as refused, and stays at the store.
        if (Time::Game() >= loginDeadline) {
            Warn("Verification did not end in time.");
            break;
        }
        co_await Seconds(VerdictPollSeconds);
    }

    Verifications genuine;
    for (PurchaseVerification& verification : verifications) {
        if (const std::string& id = verification.Command->Purchase.ProductId; !_purchasesInProgress.contains(id)) {
            Warn("There is no action for productId: " + id);
            verification.ForceRetry = !isRetry;
            if (!isRetry) Warn("Action is not found and not a retry. We will force retry.");
        }
        if (!TryRefuse(*verification.Command)) genuine.push_back(verification);
    }
    co_await NextFrame();
    for (const PurchaseVerification& verification : genuine) {
        // Another batch may have granted the same transaction in the meantime.
        if (TryRefuse(*verification.Command)) continue;
        Apply(verification.Command->Purchase, isRetry || verification.ForceRetry);
    }
}

BillingAPIService::Verifications BillingAPIService::SendToBackend(const std::vector<BillingPurchase>& purchases) {
    Verifications verifications;
    for (const BillingPurchase& purchase : purchases) {
        const char* const missing = purchase.Signature.empty()         ? "signature"
                                    : purchase.TransactionInfo.empty() ? "transaction info"
                                    : purchase.TransactionId.empty()   ? "transaction id"
                                                                       : nullptr;
        if (missing) {
            Warn(Format("Couldn't sent to verification because of missing parameter {0}:{1}:{2}", missing,
                        purchase.ProductId, purchase.TransactionId));
            _purchasesInVerification.erase({purchase.ProductId, purchase.TransactionId});
            Finish(purchase.ProductId, BillingResult::TechnicalProblem);
            continue;
        }
        const auto command = std::make_shared<ValidatePaymentCommand>(purchase);
        verifications.push_back({command});
        if (Constants::IsEditor) {
            command->Completed = command->RequestArrived = command->Result = command->ConsumeAdvice = true;
            continue;
        }
        Info("Verification sent for " + purchase.TransactionId);
        TessarBackendService::Instance().Send(command);
    }
    return verifications;
}

/// Logs the verdicts that are new, and returns true when all have arrived.
bool BillingAPIService::CollectVerdicts(Verifications& verifications) {
    for (PurchaseVerification& verification : verifications) {
        const ValidatePaymentCommand& command = *verification.Command;
        if (!command.Completed || std::exchange(verification.Ended, true)) continue;
        Info(Format("Verification ended for {0}. Result:{1} RequestArrived:{2} Advice:{3}",
                    command.Purchase.TransactionId, command.Result, command.RequestArrived, command.ConsumeAdvice));
    }
    return std::ranges::all_of(verifications, &PurchaseVerification::Ended);
}

/// Ends a purchase that must not be granted, and returns true if it is one.
bool BillingAPIService::TryRefuse(const ValidatePaymentCommand& verdict) {
    const BillingPurchase& purchase = verdict.Purchase;
    const bool isGranted = GrantedPurchaseDao::Instance().Contains(purchase.TransactionId);
    if (verdict.Result && !isGranted) return false;

    _purchasesInVerification.erase({purchase.ProductId, purchase.TransactionId});
    const bool isConsumeAdvised = verdict.RequestArrived && verdict.ConsumeAdvice;
    if (isConsumeAdvised || isGranted) Consume(purchase.TransactionId);
    if (isConsumeAdvised)
        SendAnalyticsData(purchase, _purchaseTriggerReason, BillingResult::TechnicalProblem,
                          "Code=-1 Backend validation failed and consume advised. UserInfo");
    Finish(purchase.ProductId, BillingResult::TechnicalProblem);
    return true;
}

// ---- granting ----

void BillingAPIService::Apply(const BillingPurchase& purchase, bool isRetry) {
    const std::string& id = purchase.ProductId;
    Info("Applying purchase for " + id);
    const BillingProduct* const listed = GetBillingProduct(id);
    if (!listed) {
        Warn("No real purchase for " + id + "!");
        return Finish(id, BillingResult::TechnicalProblem);
    }
    const BillingProduct product = *listed;
    const bool hasCaller = _purchasesInProgress.contains(id);
    Info(isRetry ? Format("Retry arrived for productId: {0}, with {1} to take.", id, hasCaller ? "action" : "no action")
                 : "Purchase arrived for productId:" + id);
    const bool isAnimated = hasCaller && ShopService::Instance().ShouldPlayClaimAnimation();
    try {
        if (!Grant(purchase, isAnimated)) return Finish(id, BillingResult::TechnicalProblem);
    } catch (const std::exception& error) {
        LogManager::LogError(LogTag::Purchase,
                             Format("Can not apply {0}: {1}", isRetry ? "retry" : "purchase", error.what()));
        return Finish(id, BillingResult::TechnicalProblem);
    }

    AppsflyerHelper::SendFirstPurchaseEvent();
    if (hasCaller)
        Finish(id, BillingResult::Success, isAnimated);
    else
        ShopService::Instance().AnnounceOldPurchase(SalesData::GetClaimList(id));
    PurchaseHistoryService::Instance().Record(id, product.Currency, product.Price, isRetry);
    SendAnalyticsData(purchase, isRetry ? "Retry" : _purchaseTriggerReason, BillingResult::Success);
    Consume(purchase.TransactionId);
}

/// Stores the items, the transaction id and the paying-user flag together, or none of them.
bool BillingAPIService::Grant(const BillingPurchase& purchase, bool isAnimated) {
    const ClaimList items = SalesData::GetClaimList(purchase.ProductId);
    if (items.empty()) throw std::runtime_error("the catalogue has no product " + purchase.ProductId);
    // After a refused token the open save is a temporary one, which the next login replaces.
    if (UserService::Instance().UserId() == 0 && !Constants::IsEditor)
        throw std::runtime_error("no player is logged in");

    Attempt(LogTag::Purchase, "Reading the inventory", PurchaseData::CacheCurrentInventory);
    GrantedPurchaseDao& granted = GrantedPurchaseDao::Instance();
    return PurchaseClaim::ClaimPurchase(items, isAnimated, [&] {
        granted.Add(purchase.TransactionId);
        InventoryUserTypeHelper::Instance().SetUserTypePaid(true);
    });
}

void BillingAPIService::Consume(const std::string& transactionId) {
    // While the save can't be written, the store's record is the only lasting one. A later replay consumes it.
    if (!GrantedPurchaseDao::Instance().IsSaved()) return;
    Attempt(LogTag::Purchase, "Consuming a purchase",
            [&] { BillingFacade::Instance().ConsumePurchase(transactionId); });
}

void BillingAPIService::SendAnalyticsData(const BillingPurchase& purchase, const std::string& reason,
                                          BillingResult result, const std::string& error) const {
    const bool isSuccess = result == BillingResult::Success;
    const BillingProduct* const product = GetBillingProduct(purchase.ProductId);
    TessarAnalytics::PurchaseData(isSuccess, product ? *product : BillingProduct(), purchase.TransactionId,
                                  GetOrderId(purchase.TransactionInfo), reason, result, error);
    if (isSuccess) AppsflyerHelper::SendPurchaseEvent(product);
}

// ---- products and prices ----

const BillingProduct* BillingAPIService::GetBillingProduct(const std::string& productId) const {
    const auto found = std::ranges::find(_products, productId, &BillingProduct::Identifier);
    const bool isListed = !productId.empty() && found != _products.end();
    Info("Product " + productId + " fetched for " + (isListed ? found->Identifier : "NULL"));
    return isListed ? &*found : nullptr;
}

std::optional<std::string> BillingAPIService::GetPriceText(const std::string& productId) const {
    const BillingProduct* const product = GetBillingProduct(productId);
    if (!product || product->Currency.empty() || product->Price.empty()) return std::nullopt;
    return CreatePriceText(product->Price, product->Currency);
}

std::string BillingAPIService::CreatePriceText(const std::string& price, const std::string& currency) {
    const std::string code = ToLower(currency);
    const size_t length = price.size();
    if (code == "usd" || code == "cad" || code == "aud")
        return Format("<size=90%>   ${0}</size>{1}", length < 5 ? "  " : " ", price);
    if (code == "gbp") return Format("<size=90%>   £{0}</size>{1}", length < 5 ? "   " : "  ", price);
    if (code == "try") {
        if (length == 7) return "<size=80%><size=80%>  </size>" + price + "<size=72%> TL</size></size>";
        if (length == 6) return "<size=90%><size=80%>  </size>" + price + "<size=81%> TL</size></size>";
        return "<size=80%>  </size>" + price + "<size=90%> TL</size>";
    }
    return Format("<size=90%>{0}</size>{1}<size=90%> {2}</size>", GetInitialSpaces(length), price,
                  code == "eur" ? "€" : currency);
}

std::string BillingAPIService::GetInitialSpaces(size_t characterCount) {
    if (characterCount >= 1 && characterCount <= 5) return "   ";
    return characterCount == 6 ? "  " : " ";
}

std::string BillingAPIService::GetOrderId(const std::string& receipt) {
    if (!Constants::IsAndroid && !Constants::IsStandalone) return "";
    return Json::Parse(receipt)["orderId"].Text();
}
