#include "analytics/SentEvents.h"
#include "app/ReadLog.h"
#include "backend/FaultTable.h"
#include "data/StorageFaults.h"
#include "data/database/DatabaseHelperService.h"
#include "data/database/DatabaseService.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "data/purchases/GrantedPurchaseDao.h"
#include "device/StoreGame.h"
#include "device/billing/AndroidBillingProxy.h"
#include "device/billing/StringHelper.h"
#include "device/billing/ValidatePaymentCommand.h"
#include "engine/platform/Files.h"
#include "home/shop/PurchaseClaim.h"
#include "home/shop/PurchaseCompletedDialog.h"

using enum BillingResult;
using Billing = StoreGame;

static BillingProxy& Proxy() {
    return *ScopeManager::ApplicationScope()->ScopeObject()->GetComponentBelow<BillingProxy>();
}

TEST(BillingFormat, ListsKeepEmptyAndMissingElements) {
    const StringHelper::Elements elements{"a|b", std::nullopt, "", "€"};
    EXPECT_EQ(StringHelper::ToStringRepresentation(elements), "YXxi|X19udWxsX18=||4oKs");
    EXPECT_EQ(StringHelper::ToObjectsFromStringRepresentation("YXxi|X19udWxsX18=||4oKs"), elements);
    EXPECT_EQ(StringHelper::ToErrorCodeFromString("3"), ErrorCode::PURCHASE_PENDING);
    EXPECT_EQ(StringHelper::ToErrorCodeFromString("7"), ErrorCode::UNKNOWN_ERROR);
}

TEST(BillingFormat, PricesFollowTheirCurrency) {
    const std::array<const char*, 3> cases[] = {
        {"1.99", "usd", "<size=90%>   $  </size>1.99"},
        {"19.99", "GBP", "<size=90%>   £  </size>19.99"},
        {"109.99", "EUR", "<size=90%>  </size>109.99<size=90%> €</size>"},
        {"1099.99", "TRY", "<size=80%><size=80%>  </size>1099.99<size=72%> TL</size></size>"},
        {"250", "Jpy", "<size=90%>   </size>250<size=90%> Jpy</size>"},
    };
    for (const auto& [price, currency, text] : cases)
        EXPECT_EQ(BillingAPIService::CreatePriceText(price, currency), text);
}

TEST_F(Billing, APaidPurchaseIsGrantedExactlyOnceWhereverTheGameIsKilled) {
    enum Step { Tapped, Paid, AtTheServer, Ended, EndedButNotConsumed };
    struct Server {
        const char* name;
        std::optional<Fault> fault;
    };
    const Server servers[] = {{"answers"},
                              {"refuses", Refusal(false)},
                              {"is silent", OnPayment(Fault::Silence)},
                              {"loses its reply", OnPayment(Fault::ReplyLost)}};
    OpenOnline(30);
    for (const auto& [name, fault] : servers) {
        for (const Step killedAt : {Tapped, Paid, AtTheServer, Ended, EndedButNotConsumed}) {
            if (fault && (killedAt == Tapped || killedAt == EndedButNotConsumed)) continue;  // the same as other rows
            SCOPED_TRACE(Format("the server {0}, killed at step {1}", name, int(killedAt)));
            const int coins = Inventory().Coins();
            const std::string storeFile = LocalStore::FilePath();
            std::string paidStore;
            results.clear();
            if (fault) server->Order(*fault);

            StartPurchase();
            if (killedAt >= Paid) {
                ASSERT_TRUE(engine->StepUntil([] { return Unconsumed() == 1; }));
                paidStore = *Files::Read(storeFile);
            }
            if (killedAt >= AtTheServer) engine->Step(4);
            if (killedAt >= Ended) ASSERT_TRUE(engine->StepUntil([&] { return !results.empty(); }));
            server->ClearFaults();
            RestartAfter([&] {
                if (killedAt == EndedButNotConsumed) Files::Write(storeFile, paidStore);
            });
            WaitForBackend();

            EXPECT_TRUE(engine->StepUntil([] { return Unconsumed() == 0; }, 5));
            EXPECT_EQ(Inventory().Coins(), coins + (killedAt == Tapped ? 0 : 1000));
        }
    }
}

TEST_F(Billing, EveryPurchaseEndsInOneResult) {
    struct Case {
        const char* store;
        std::optional<Fault> fault;
        BillingResult result;
        size_t leftAtTheStore, reports;
    };
    const Case cases[] = {
        {"cancel", {}, Canceled, 0, 1},
        {"fail", {}, MoneyNotTaken, 0, 1},
        {"pending", {}, PurchasePending, 1, 1},
        {"pay", Refusal(true), TechnicalProblem, 0, 1},
        {"pay", Refusal(false), TechnicalProblem, 1, 0},
        {"pay", OnPayment(Fault::AnswerMissing), TechnicalProblem, 1, 0},
        {"pay", {}, Success, 0, 1},
    };
    OpenOnline(30);
    const int coins = Inventory().Coins();
    for (const Case& row : cases) {
        SCOPED_TRACE(&row - cases);
        const char* const event = row.result == Success ? "PurchaseSuccess" : "PurchaseFail";
        const size_t reports = SentEvents(event).size();
        Files::Delete(LocalStore::FilePath());
        Settings::Override("local_store", row.store);
        if (row.fault) server->Order(*row.fault);
        results.clear();
        StartPurchase();
        StartPurchase();
        engine->StepSeconds(2.5f);
        EXPECT_EQ(results, std::vector({PurchaseInProgress, row.result}));
        EXPECT_EQ(Unconsumed(), row.leftAtTheStore);
        EXPECT_EQ(SentEvents(event).size(), reports + row.reports);
        EXPECT_EQ(Inventory().Coins(), coins + (row.result == Success ? 1000 : 0));
        EXPECT_EQ(InventoryUserTypeHelper::Instance().UserTypePaid(), row.result == Success);
    }
}

TEST_F(Billing, TheWaitEndsWhenTheFirstLoginNeverSucceeds) {
    server->Order(Fault{Fault::NoConnection}.Times(Fault::Always));
    OpenHome(30);
    StartPurchase();
    ASSERT_TRUE(engine->StepUntil([&] { return !results.empty(); }));
    EXPECT_EQ(results, std::vector({TechnicalProblem}));
    EXPECT_EQ(Unconsumed(), 1u);
}

TEST_F(Billing, AGrantThatFailsLeavesThePurchaseAtTheStore) {
    OpenOnline(30);
    const int coins = Inventory().Coins();
    DatabaseService& database = *ScopeManager::UserDataScope()->GetService<DatabaseService>();
    GrantedPurchaseDao::Instance();
    database.ExecuteUpdate(
        "CREATE TRIGGER broken BEFORE INSERT ON granted_purchase BEGIN SELECT RAISE(ABORT, 'no'); END");
    StartPurchase();
    engine->StepSeconds(2);
    EXPECT_EQ(results, std::vector({TechnicalProblem}));
    EXPECT_EQ(Inventory().Coins(), coins);

    database.ExecuteUpdate("DROP TRIGGER broken");
    BillingAPIService::Instance().RetryPurchases();
    BillingAPIService::Instance().RetryPurchases();  // both batches are validated side by side
    engine->StepSeconds(2);
    EXPECT_EQ(Inventory().Coins(), coins + 1000);
    EXPECT_EQ(Unconsumed(), 0u);
}

TEST_F(Billing, AReplayInALevelIsGrantedAtOnceAndAnnouncedAtHome) {
    OpenLevel(28);
    WaitForBackend();
    const int coins = Inventory().Coins();
    Settings::Override("local_store", "pending");
    StartPurchase();
    engine->StepSeconds(2.5f);
    BillingAPIService::Instance().RetryPurchases();
    engine->StepSeconds(1);
    EXPECT_EQ(Inventory().Coins(), coins + 1000);
    EXPECT_EQ(TopDialog(), nullptr);

    WinAndLeave();
    const auto* const dialog = WaitForDialog<PurchaseCompletedDialog>();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->TitleText->GetText(), "Coins Added!");
}

TEST_F(Billing, APaymentThatIsApprovedWhileTheGameIsOpenArrivesAtOnce) {
    OpenOnline(30);
    const int coins = Inventory().Coins();
    Settings::Override("local_store", "pending");
    StartPurchase();
    engine->StepSeconds(2.5f);
    const std::string approval = StringHelper::ToPurchaseMessage(LocalStore::UnconsumedPurchases(), false);
    for (int i = 0; i < 2; ++i) Proxy().NativeCallPurchaseSuccess(approval);
    engine->StepSeconds(2);
    EXPECT_EQ(Inventory().Coins(), coins + 1000);
    EXPECT_EQ(Unconsumed(), 0u);
    EXPECT_EQ(server->Received<Messages::ValidatePaymentMessage>().size(), 1u);
}

TEST_F(Billing, WhoeverBuysAgainWhatIsPaidGetsItWithoutPayingTwice) {
    struct Case {
        double verdictSeconds;
        bool isReplayed;  // the payment is then being checked already when the player taps
    };
    OpenOnline(30);
    for (const auto& [verdictSeconds, isReplayed] : {Case{0, false}, {4, false}, {4, true}}) {
        SCOPED_TRACE(Format("{0} {1}", verdictSeconds, isReplayed));
        const int coins = Inventory().Coins();
        results.clear();
        server->Order(OnPayment(Fault::AnswerMissing));
        StartPurchase();
        ASSERT_TRUE(engine->StepUntil([&] { return results.size() == 1; }));

        server->Order(
            Fault{.kind = Fault::ReplyLate, .seconds = verdictSeconds}.For<Messages::ValidatePaymentMessage>());
        engine->Step();
        if (isReplayed) BillingAPIService::Instance().RetryPurchases();
        StartPurchase();
        ASSERT_TRUE(engine->StepUntil([&] { return results.size() == 2; }));
        EXPECT_EQ(Inventory().Coins(), coins + 1000);
        EXPECT_EQ(Unconsumed(), 0u);

        StartPurchase();  // now it is for sale again
        ASSERT_TRUE(engine->StepUntil([&] { return results.size() == 3; }));
        EXPECT_EQ(results, std::vector({TechnicalProblem, Success, Success}));
        EXPECT_EQ(Inventory().Coins(), coins + 2000);
    }
}

TEST_F(Billing, ABadMessageGrantsNothingAndFreesTheCaller) {
    const BillingPurchase paid{"t1", SmallestPack(), "", "{}", "signature"};
    const std::string whole = StringHelper::ToPurchaseMessage({paid}, false);
    BillingPurchase withoutSignature = paid;
    withoutSignature.Signature.clear();
    const std::string messages[] = {whole.substr(0, whole.size() / 2), whole.substr(0, whole.find('#')), "!?#false",
                                    "dDE=#false", StringHelper::ToPurchaseMessage({withoutSignature}, false)};
    OpenOnline(30);
    Settings::Override("local_store", "cancel");
    const int coins = Inventory().Coins();
    for (const std::string& message : messages) {
        SCOPED_TRACE(message);
        results.clear();
        StartPurchase();
        Proxy().NativeCallPurchaseSuccess(message);
        engine->StepSeconds(2.5f);
        ASSERT_EQ(results.size(), 1u);
        EXPECT_NE(results[0], Canceled);  // the store's own, later answer
        EXPECT_EQ(Inventory().Coins(), coins);
    }

    Proxy().NativeCallPurchaseSuccess(
        StringHelper::ToPurchaseMessage({{"t2", "unknown", "", "{}", "signature"}}, true));
    engine->StepSeconds(1);
    EXPECT_FALSE(GrantedPurchaseDao::Instance().Contains("t2"));
}

TEST_F(Billing, AReplayThatFailsIsReportedAndEndsNoPurchase) {
    OpenOnline(30);
    StartPurchase();
    Proxy().NativeCallPurchaseSuccess("unreadable#true");
    engine->StepSeconds(2.5f);
    EXPECT_EQ(results, std::vector({Success}));
    EXPECT_EQ(SentEvents("PurchaseFail").size(), 1u);
}

TEST_F(Billing, TheSuccessOfOneProductDoesNotSwallowTheFailureOfAnother) {
    OpenOnline(30);
    Settings::Override("local_store", "cancel");
    StartPurchase();
    engine->StepSeconds(0.5f);
    StartPurchase(SalesData::FirstTimeOffer.ProductId);
    engine->StepSeconds(0.75f);
    Settings::Override("local_store", "pay");
    engine->StepSeconds(2);
    EXPECT_EQ(results, std::vector({Success, Canceled}));
}

TEST_F(Billing, APurchaseIsNotConsumedWhileTheSaveCannotBeWritten) {
    OpenOnline(30);
    const int coins = Inventory().Coins();
    GrantedPurchaseDao::Instance();
    const std::string save = DatabaseHelperService::GetDatabasePath(Format("ud{0}", UserId()));
    std::optional<LockedFile> fault(save);
    StartPurchase();
    engine->StepSeconds(2);
    EXPECT_EQ(results, std::vector({Success}));
    EXPECT_EQ(Unconsumed(), 1u);

    RestartAfter([&] { fault.reset(); });
    WaitForBackend();
    EXPECT_TRUE(engine->StepUntil([] { return Unconsumed() == 0; }, 5));
    EXPECT_EQ(Inventory().Coins(), coins + 1000);
}

TEST_F(Billing, PaidBoostersAreKeptBeyondTheUsualCap) {
    OpenHome(30);
    Inventory().SetItemAmount(InventoryType::Hammer, 95);
    ASSERT_TRUE(PurchaseClaim::ClaimPurchase({{InventoryType::Hammer, 13}}, false, {}));
    EXPECT_EQ(Inventory().GetItemAmount(InventoryType::Hammer), 108);
}

TEST_F(FaultTable, ValidatePayment) {
    OpenOnline(3);
    const BillingPurchase purchase{"t1", SalesData::CoinPackages[0].ProductId, "", "secret receipt",
                                   "secret signature"};
    std::shared_ptr<ValidatePaymentCommand> command;
    RunFaults({.make = [&] { return command = std::make_shared<ValidatePaymentCommand>(purchase); },
               .check =
                   [&](bool, bool isAnswered) {
                       EXPECT_TRUE(command->Completed);
                       EXPECT_EQ(command->Result, isAnswered);
                       if (!isAnswered) EXPECT_FALSE(command->ConsumeAdvice);
                   }});
    EXPECT_EQ(ReadLog("secret "), std::vector<std::string>());
}
