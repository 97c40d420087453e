#include "backend/FaultTable.h"

#include "backend/session/SyncInventoryCommand.h"
#include "protocol/MessageText.h"
#include "server/features/SessionRules.h"

struct FaultTable::Case {
    const char* name;
    Fault fault;
    bool isApplied;
    const char* reason;  // null if the command succeeds
};

void FaultTable::RunFaults(const Row& row) {
    const Case cases[] = {
        {"no connection", {Fault::NoConnection}, false, "HttpError"},
        {"HTTP 500", {Fault::HttpError}, false, "UnsuccessfulReplyError"},
        {"under maintenance", {Fault::ResultCode, 3}, false, "UnsuccessfulReplyError"},
        {"unknown result code", {Fault::ResultCode, 77}, false, "UnsuccessfulReplyError"},
        {"silence", {Fault::Silence}, false, "HttpTimeout"},
        {"reply lost", {Fault::ReplyLost}, true, "HttpTimeout"},
        {"reply late", {.kind = Fault::ReplyLate, .seconds = 2}, true, nullptr},
        {"reply too late", {.kind = Fault::ReplyLate, .seconds = 31}, true, "HttpTimeout"},
        {"token revoked", {Fault::TokenRevoked}, false, "Cancelled"},
        {"out of sync", {Fault::OutOfSync}, false, "FullSyncRequired"},
        {"garbage body", {Fault::GarbageBody}, true, "UnsuccessfulReplyError"},
        {"cut body", {Fault::CutBody}, true, "UnsuccessfulReplyError"},
        {"garbage data", {Fault::GarbageData}, true, "UnsuccessfulReplyError"},
        {"answer missing", {Fault::AnswerMissing}, true, "UnsuccessfulReplyError"},
        {"answer doubled", {Fault::AnswerDoubled}, true, nullptr},
        {"user forgotten", {Fault::UserForgotten}, false, "Cancelled"},
    };
    for (const Case& fault : cases) {
        SCOPED_TRACE(fault.name);
        ASSERT_NO_FATAL_FAILURE(RunFault(row, fault));
    }
    if (!row.isUnsent) return;
    TessarBackendService::Instance().Send(row.make());
    row.make();  // a later change, which nothing sends
    WaitForBackend();
    EXPECT_TRUE(row.isUnsent()) << "the answer has confirmed a change that it knows nothing of";
}

void FaultTable::RunFault(const Row& row, const Case& test) {
    const std::shared_ptr<Command> command = row.make();
    WaitForBackend();
    Fault fault = test.fault;
    fault.message = Protocol::PayloadOf(command->MessageType());
    if (fault.kind == Fault::GarbageData && !Protocol::PayloadOf(command->ReplyType())) return;  // nothing is parsed
    if (fault.kind == Fault::OutOfSync && fault.message == &Protocol::Payload<Messages::SyncFullMessage>::Empty())
        return;

    const int userId = UserId(), level = InventoryService::Instance().CurrentLevel();
    const int coins = InventoryService::Instance().Coins();
    const std::string failed = "Command failed: " + Protocol::LogName(command->MessageType()) + ",";
    const size_t failuresBefore = ReadLog(failed).size();
    const auto endCount = std::make_shared<int>(0);
    command->OnEnded = [endCount] { ++*endCount; };

    server->Order(fault);
    TessarBackendService::Instance().Send(command);
    WaitForBackend();
    ASSERT_FALSE(server->HasOrderedFaults());
    const std::vector<std::string> failures = ReadLog(failed);
    ASSERT_EQ(failures.size() - failuresBefore, test.reason ? 1u : 0u);
    if (test.reason) EXPECT_TRUE(failures.back().ends_with(test.reason)) << failures.back();

    // After a full sync whose reply was lost, the inventory arrives with another full sync.
    auto& stored = server->Get<StandIn::SessionRules>().SaveOf(userId).inventory;
    stored.reset();
    TessarBackendService::Instance().Send(std::make_shared<SyncInventoryCommand>());
    WaitForBackend();
    ASSERT_TRUE(stored) << "the next request does not go through";
    EXPECT_EQ(stored->coins(), InventoryService::Instance().Coins());

    EXPECT_EQ(*endCount, 1);
    EXPECT_EQ(UserId(), userId);
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), level);
    if (!row.changesCoins) EXPECT_EQ(InventoryService::Instance().Coins(), coins);
    if (row.check) row.check(test.isApplied, !test.reason);
    // After a refusal the home scene may reopen and send the change again.
    if (row.isUnsent && test.isApplied) EXPECT_EQ(row.isUnsent(), test.reason != nullptr);
    for (int i = 0; i < 15; ++i) engine->StepUneven(0.1f);  // a reopened home scene slides in
    if (!TopDialog()) ExpectFreeLocks();
}
