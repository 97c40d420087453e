/*
 * Buys the smallest pack while the store, the server or the start of the game misbehaves, and
 * checks what the player is told and what arrives. ShakyStore sits between the game and the local
 * store and spoils one chosen call, while faults ordered from the server spoil the validation. A
 * purchase covers the screen, then a dialog tells the result, and whatever is still open is
 * settled when the main scene opens or the purchases are retried. In the end the coins must match
 * what was paid, with nothing left unconsumed.
 */
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "device/ShopService.h"
#include "device/StoreGame.h"
#include "device/billing/AndroidBillingProxy.h"
#include "device/billing/StringHelper.h"
#include "event_ui/team_quest/TeamQuestSmallDialogs.h"
#include "home/WaitingCharacterAnimationService.h"
#include "home/prompts/ReviewPopupFlowTask.h"
#include "home/shop/PurchaseCompletedDialog.h"

namespace {

/// The local store behind a billing library that handles one call badly.
class ShakyStore final : public BridgeObject, public std::enable_shared_from_this<ShakyStore> {
public:
    enum Mishap { Works, IsSlow, IsVerySlow, IgnoresIt, LosesTheAnswer, Throws };

    /// Affects the next call of that method.
    void Order(std::string method, Mishap mishap) {
        _method = std::move(method);
        _mishap = mishap;
    }

    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override {
        // The factory call passes the receiver of the store's answers. It is remembered for
        // LosesTheAnswer, and the wrapper returns itself so that later calls come through here
        // too.
        if (method == "getBillingProxy") {
            _receiver = arguments;
            _store->Call(method, arguments);
            return shared_from_this();
        }
        // An order is used up by the first call of its method, so a repeated attempt works. Until
        // that call comes, the order stays in place, even across a restart.
        const Mishap mishap = method == _method ? std::exchange(_mishap, Works) : Works;
        switch (mishap) {
            case Works: return _store->Call(method, arguments);
            case IgnoresIt: return {};
            case Throws: throw std::runtime_error("The store is closed.");
            case IsSlow:
            case IsVerySlow:
                // The game gets an empty result at once and the store does the work 9 or 60
                // seconds later. The task copies the store, the method and the arguments, because
                // this call has long returned by then.
                ScopeManager::ApplicationScope()->CreateTask([store = _store, mishap, method, arguments]() -> Routine {
                    co_await Seconds(mishap == IsSlow ? 9 : 60);
                    store->Call(method, arguments);
                });
                return {};
            case LosesTheAnswer:
                // The store does its work, but while its receiver is "nobody", so the game doesn't
                // hear of it. Afterwards the real receiver is put back for the calls that follow.
                _store->Call("getBillingProxy", {"nobody"});
                _store->Call(method, arguments);
                _store->Call("getBillingProxy", _receiver);
                return {};
        }
        return {};
    }

private:
    const std::shared_ptr<LocalStore> _store = std::make_shared<LocalStore>();
    BridgeArguments _receiver;
    std::string _method;
    Mishap _mishap = Works;
};

}  // namespace

class PurchaseMishaps : public StoreGame {
protected:
    using State = PurchaseCompletedDialog::State;
    using enum ShakyStore::Mishap;

    void BeforeFirstFrame() override {
        StoreGame::BeforeFirstFrame();
        // The same store object is installed at each start, so an order given before a restart
        // reaches the new run.
        Bridge::Install(AndroidBillingProxy::FactoryClass, store);
    }
    static BillingProxy& Proxy() {
        return *ScopeManager::ApplicationScope()->ScopeObject()->GetComponentBelow<BillingProxy>();
    }
    // Reports a failed purchase to the game as the billing library would, while the real payment
    // goes on undisturbed. The last field tells a replay of an old purchase from the current one.
    void FailAfter(float seconds, const std::string& product, bool isRetry) {
        engine->StepSeconds(seconds);
        Proxy().NativeCallPurchaseFail(
            StringHelper::ToStringRepresentation({"0", "Disconnected", product, isRetry ? "true" : "false"}));
    }
    /// Runs in the longest frames that game time allows.
    bool Wait(const std::function<bool()>& condition, int seconds) {
        // Ten steps of 0.1 seconds make one second of game time. The condition is checked before
        // each step and once more at the end, so a condition that is false throughout lets exactly
        // the given time pass.
        for (int i = 0; i < seconds * 10 && !condition(); ++i) engine->StepUneven(0.1f);
        return condition();
    }
    static bool IsCovered() { return WaitingCharacterAnimationService::Instance().IsPlaying(); }
    /// Waits for the result of a purchase, closes it, and lets the coins fly. Returns nullopt if there is none.
    std::optional<State> ReadResult() {
        if (!Wait([] { return Shown<PurchaseCompletedDialog>() != nullptr; }, 3)) return std::nullopt;
        // Read before the tap, which closes the dialog.
        const State state = Shown<PurchaseCompletedDialog>()->LastState();
        Tap("ContinueButton");
        Wait([] { return false; }, 8);
        return state;
    }

    const std::shared_ptr<ShakyStore> store = std::make_shared<ShakyStore>();
};

// `BillingTest` kills the game at each of these steps.
TEST_F(PurchaseMishaps, WhatIsPaidForArrivesOnceAndThePlayerIsToldTheTruth) {
    struct Case {
        const char* name;
        std::function<void()> prepare;
        std::function<void()> meanwhile;  // right after the tap
        // What the dialog says once the cover has lifted; empty if no dialog may appear.
        std::optional<State> told;
        // How many packs must have arrived in the end, 1000 coins each. It is 0 where the payment
        // never took place.
        int paid = 1;
        bool restarts = false;  // the mishap belongs to the start of the game
    };
    const auto storeThat = [this](ShakyStore::Mishap mishap, const char* method) {
        // Gives the order when `prepare` runs and not while the table is built; otherwise the
        // cases would overwrite each other's orders.
        return [=, this] { store->Order(method, mishap); };
    };
    const auto order = [this](Fault fault) { return [=, this] { server->Order(fault); }; };
    const auto failedReplay = [this](float seconds, const std::string& product) {
        return [=, this] { FailAfter(seconds, product, true); };
    };
    // `told` and `paid` are separate because the player may hear of the coins late. With
    // Unconfirmed the payment is made but not yet validated: the first dialog says so, and the
    // coins come with a second one, Retry, when the main scene opens. A reported failure must not
    // win over a payment that then succeeds, and trouble with consuming doesn't concern the
    // player, who is told Success.
    const Case cases[] = {
        {"all goes well", {}, {}, State::Success},

        {"slow to connect", storeThat(IsSlow, "initializeBilling"), {}, State::Success, 1, true},
        {"never connects", storeThat(IgnoresIt, "initializeBilling"), {}, State::Failed, 0, true},
        {"never lists its products", storeThat(LosesTheAnswer, "queryInventory"), {}, State::Failed, 0, true},

        {"slow payment", storeThat(IsSlow, "startPurchase"), {}, State::Success},
        {"a payment after the cover has gone", storeThat(IsVerySlow, "startPurchase"), {}, State::Retry},
        {"the payment can't begin", storeThat(Throws, "startPurchase"), {}, State::Failed, 0},
        {"no payment window", storeThat(IgnoresIt, "startPurchase"), {}, std::nullopt, 0},
        {"the payment's answer is lost", storeThat(LosesTheAnswer, "startPurchase"), {}, State::Retry},
        {"a failure just before the success", {}, [this] { FailAfter(0.5f, SmallestPack(), false); }, State::Success},
        {"a replay fails during the payment", {}, failedReplay(0.5f, ""), State::Success},
        {"so does one of the same product", {}, failedReplay(0.5f, SmallestPack()), State::Success},

        {"slow validation behind other commands", order(Fault{.kind = Fault::ReplyLate, .seconds = 9}.Times(3)),
         [] {
             // Two commands ahead of the validation. With three late replies ordered, the
             // validation is delayed as well as both pings.
             Backend().Ping();
             Backend().Ping();
         },
         State::Success},
        {"no validation", order(OnPayment(Fault::Silence)), {}, State::Unconfirmed},
        {"the verdict is lost", order(OnPayment(Fault::ReplyLost)), {}, State::Unconfirmed},
        {"a replay fails during the validation", order(Fault{.kind = Fault::ReplyLate, .seconds = 3}),
         failedReplay(2, ""), State::Success},

        {"slow to consume", storeThat(IsSlow, "consumePurchase"), {}, State::Success},
        {"never consumes", storeThat(IgnoresIt, "consumePurchase"), {}, State::Success},
        {"can't consume", storeThat(Throws, "consumePurchase"), {}, State::Success},
    };
    // All cases share one game, so the checks at the end of the loop also make sure that a case
    // leaves nothing behind for the next.
    OpenOnline(30);
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        const int coins = Inventory().Coins();
        if (test.prepare) test.prepare();
        // The order has to come first, because connecting and listing the products happen during
        // the start.
        if (test.restarts) Restart();

        ShopService::Instance().Buy(SmallestPack());
        // The cover has to swallow the back button; no dialog may open beneath it.
        engine->PressBack();
        EXPECT_EQ(TopDialog(), nullptr) << "beneath the cover";
        if (test.meanwhile) test.meanwhile();
        ASSERT_TRUE(Wait([] { return !IsCovered(); }, 90));
        EXPECT_EQ(ReadResult(), test.told);

        SceneManager::Instance().OpenMainScene();
        WaitForBackend();
        // An unconfirmed purchase is settled here and announced once. In the other cases a second
        // dialog would tell the player of the same purchase twice.
        EXPECT_EQ(ReadResult(), test.told == State::Unconfirmed ? std::optional(State::Retry) : std::nullopt);
        EXPECT_EQ(Inventory().Coins(), coins + 1000 * test.paid);
        EXPECT_EQ(Unconsumed(), 0u);
        EXPECT_EQ(TopDialog(), nullptr);
        ExpectFreeLocks();
    }
}

TEST_F(PurchaseMishaps, WhatWasPaidArrivesAlsoFromAStoreThatIsReadyLate) {
    OpenOnline(30);
    const int coins = Inventory().Coins();
    // The purchase is paid for but its validation gets no proper answer, so it is still unconsumed
    // when the game restarts.
    server->Order(OnPayment(Fault::AnswerMissing));
    StartPurchase();
    ASSERT_TRUE(Wait([&] { return !results.empty(); }, 5));
    store->Order("initializeBilling", IsVerySlow);
    Restart();
    // The store begins to connect 60 seconds after the start, so 70 seconds leave time for the
    // purchase to be found, validated and consumed.
    EXPECT_TRUE(Wait([] { return Unconsumed() == 0; }, 70));
    EXPECT_EQ(Inventory().Coins(), coins + 1000);
}

TEST_F(PurchaseMishaps, AnOpenShopTellsOfWhatArrivesMeanwhile) {
    OpenOnline(30);
    // Without coins the rockets can't be bought until the pack arrives.
    Inventory().SetCoins(0);
    ShopService::Instance().TriggerShopDialog(ShopTrigger::RocketPurchase, {});
    engine->StepSeconds(1);
    Settings::Override("local_store", "pending");
    Tap("tinycoinpack0/BuyButton");
    ASSERT_TRUE(Wait([] { return Shown<PurchaseCompletedDialog>() != nullptr; }, 5));
    EXPECT_EQ(ReadResult(), State::Unconfirmed);

    BillingAPIService::Instance().RetryPurchases();
    EXPECT_EQ(ReadResult(), State::Retry);
    // Of the 1000 coins of the pack 900 have gone on the rockets for which the shop was opened, so
    // 100 are left.
    EXPECT_EQ(Inventory().Coins(), 100) << "the shop has bought the rockets";
    EXPECT_EQ(ReadResult(), std::nullopt);
    EXPECT_EQ(TopDialog(), nullptr);
    ExpectFreeLocks();
}

TEST_F(PurchaseMishaps, TheShopPageTellsOfWhatArrivesWhileAPromptWaitsForTheStudio) {
    OpenOnline(60);
    OpenDialog<TeamQuestJoinTeamDialog>();
    // The prompt is registered while a dialog is open, and the player then goes on to the shop
    // page. It is still waiting there and must not hold back the two results.
    std::make_shared<ReviewPopupFlowTask>()->Register();
    Tap("FindTeamButton");
    Tap("ShopButton");
    Settings::Override("local_store", "pending");
    ShopService::Instance().Buy(SmallestPack());
    ASSERT_TRUE(Wait([] { return !IsCovered(); }, 5));
    EXPECT_EQ(ReadResult(), State::Unconfirmed);
    // The retry brings the payment that was pending, and the page tells of it without the player
    // leaving it.
    BillingAPIService::Instance().RetryPurchases();
    EXPECT_EQ(ReadResult(), State::Retry);
}
