/*
 * Asks the A/B service for the player's tests, enters those whose conditions call for it now and
 * stores those to be tried again later. A reply goes from `ReadResults` to `ConsumeAbTests`, which
 * evaluates the conditions and hands a test to `ProcessAbTest`; that picks a processor by the
 * test's type. Stored tests take the same path, so `ProcessSavedAbTests` needs no rules of its
 * own. Two stores carry the state: `AbTestDao` holds entered tests and `SavedAbTestDao` those that
 * wait. A separate status request finds entered level tests that have ended and removes their
 * files and entries.
 */
#include "analytics/ab_tests/AbTestService.h"

#include "analytics/ab_tests/AbTestRequests.h"
#include "analytics/ab_tests/AbTestResult.h"
#include "analytics/ab_tests/EarlyAbTestService.h"
#include "analytics/ab_tests/LevelProcessor.h"
#include "analytics/ab_tests/VariantProcessors.h"
#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "analytics/ab_tests/variants/CubeRatioAbTestService.h"
#include "analytics/ab_tests/variants/LevelMovesAbTestService.h"
#include "analytics/hosted/FirebaseService.h"
#include "analytics/payloads/JsonBuilding.h"
#include "app/files/FileService.h"
#include "app/log/Attempt.h"
#include "data/ab_tests/AbTestDao.h"
#include "data/user/UserService.h"
#include "engine/network/Http.h"
#include "engine/platform/Files.h"
#include "engine/util/Encoding.h"
#include "engine/util/Unicode.h"

static void LogInfo(const std::string& line) { LogManager::LogInfo(LogTag::AbTest, line); }
static void LogWarning(const std::string& line) { LogManager::LogWarning(LogTag::AbTest, line); }
static void LogError(const std::string& line) { LogManager::LogError(LogTag::AbTest, line); }

/// Returns the reply's list of results, or nullopt after logging why there is none.
static std::optional<std::vector<Json>> ReadResults(const HttpResponse& response, const std::string& subject) {
    Json reply;
    if (std::string error; !Json::Parse(response.body, reply, &error)) {
        LogError("Can not parse " + subject + " due to " + error);
        return std::nullopt;
    }
    // A missing list and an empty one are different results: {"result": null} gives nullopt, which
    // is logged here, while {"result": []} gives an empty vector, which the callers log
    // themselves.
    if (reply["result"].IsList()) return reply["result"].Items();
    LogInfo(Format("No {0} found! Response is {1}.", subject, reply.IsNull() ? "null" : "not null"));
    return std::nullopt;
}

// ---- entering tests ----

static void ProcessAbTest(const AbTestResult& test) {
    const std::string& name = test.abtest_name;
    // A missing type list skips just this test. An empty one throws, which ends the whole run in
    // `ConsumeAbTests`.
    if (!test.test_types) return LogWarning("Test type of " + name + " is null! Can not process AB Test.");
    if (test.test_types->empty()) throw std::invalid_argument("the list of test types is empty");
    // The normalised type goes into the hash as well as into the choice below, so " Level " and
    // "level" count as the same test. For id 12 the encoded text is
    // "12levelServices.AbTest.Json.Variant". Any change to this text gives recorded tests a new
    // hash, and they would be entered a second time.
    const std::string type = ToLower(Trim(test.test_types->front()));
    // The last part is the same for all variants, so a test is entered once whichever variant the service names later.
    const std::string hash = "ab_" + Base64Encode(test.abtest_id + type + "Services.AbTest.Json.Variant");
    if (AbTestDao::Instance().DoesAbTestEntryExist(hash)) return LogInfo(name + " is already consumed.");
    LogInfo(name + " is not consumed yet.");

    // The first two kinds finish after this function has returned, and their callbacks hold the
    // processor through `shared_from_this`, which throws unless a `shared_ptr` owns the object.
    // The kinds that read the variant's inline content are done when the call returns, so a
    // temporary is enough for them.
    if (type == "level")
        std::make_shared<LevelProcessor>(test, hash)->ProcessVariantDataFromUrl();
    else if (type == "level_moves")
        std::make_shared<LevelMoveProcessor>(test, hash)->ProcessVariantDataFromUrl();
    else if (type == "champions_league")
        ChampionsLeagueProcessor(test, hash).ProcessVariantDataFromContent();
    else if (type == "client_decided_coin")
        CoinProcessor(test, hash).ProcessVariantDataFromContent();
    else if (type == "cube_ratio")
        CubeRatioProcessor(test, hash).ProcessVariantDataFromContent();
    else
        LogWarning("Can not process " + name + " due to unimplemented " + type + " test type!");
}

// Replaces the whole saved list, so a test that is missing from `tests` is no longer saved
// afterwards. Each test is stored as Base64 of its JSON, the form that `ProcessSavedAbTests`
// decodes. Exceptions end here, among them the one from `Id` for an id that is not a number.
static void UpdateSavedAbTests(const std::vector<AbTestResult>& tests) {
    try {
        SavedAbTestDao& saved = SavedAbTestDao::Instance();
        saved.ClearTable();
        for (const AbTestResult& test : tests)
            saved.InsertOrUpdateAbTestEntry(test.Id(), test.abtest_name, Base64Encode(test.ToJson().Dump()));
    } catch (const std::exception& e) {
        LogError(Format("Error occured on updating saved results list! Error:{0}", e.what()));
    }
}

/// A malformed condition or type list ends the run, and leaves the kept tests as they were. A variant that can't be
/// used only loses its own test.
static void ConsumeAbTests(const std::vector<Json>& results) {
    // Returns before the saved list is rewritten, so an empty reply leaves the tests kept by an
    // earlier run in place.
    if (results.empty()) return LogInfo("There are no available AB tests to consume.");
    LogInfo("Consuming AB tests.");
    std::vector<AbTestResult> kept;
    try {
        for (const Json& result : results) {
            const AbTestResult test = AbTestResult::FromJson(result);
            // Checked before the conditions because the processors read `variant` without testing
            // it. Such a test is not kept for later either.
            if (!test.variant) {
                LogError("AB test: " + test.abtest_name + " Status: NoVariantError");
                continue;
            }
            const ConditionResult status = test.GetResultStatus(AbTestPlayer::Current());
            LogInfo(Format("AB test: {0} Status: {1}", test.abtest_name, EnumName(status)));
            // A test with any other status is neither entered nor kept. If three results give
            // `Process`, `Save` and `Discard`, the first is entered, the second goes into the new
            // saved list and the third is dropped, even if it was saved before.
            if (status == ConditionResult::Process) ProcessAbTest(test);
            if (status == ConditionResult::Save) kept.push_back(test);
        }
    } catch (const std::exception& e) {
        return LogError(Format("Can not consume AB tests due to {0}", e.what()));
    }
    // Runs with an empty list too, which is how the last saved test leaves the table once it has
    // been entered or discarded.
    UpdateSavedAbTests(kept);
}

void AbTestService::FetchAbTests() {
    const int userId = UserService::Instance().UserId();
    if (userId == 0) return LogWarning("User ID is 0, will not fetch AB tests!");
    const AbTestPlayer player = AbTestPlayer::Current();
    AbTestRequests::Call("AB.getTests&id=abtest",
                         {{"uid", userId},
                          {"version", DictionaryExtensions::Value::Bare(player.version.ToText())},
                          {"platform", player.platform},
                          {"level", player.level},
                          {"star", player.stars}},
                         [](const HttpResponse& response) {
                             if (!AbTestRequests::CheckSuccess(response, "Can not download AB tests")) return;
                             // Comes before the results are read, so the coin group is reported
                             // even when the reply lists no tests: a successful answer is enough
                             // to show that the service can be reached.
                             EarlyAbTestService::Instance().TrySyncEarlyAbTests();
                             if (const auto results = ReadResults(response, "AB test")) ConsumeAbTests(*results);
                         });
}

void AbTestService::ProcessSavedAbTests() {
    const std::vector<std::string> saved = SavedAbTestDao::Instance().GetAllSavedAbTestSerializedData();
    if (saved.empty()) return;
    std::vector<Json> results;
    // The texts are all parsed before a single test is consumed. One that can't be parsed clears
    // the whole saved list, and none of the others is entered in this run.
    for (const std::string& text : saved) {
        if (std::string error; !Json::Parse(Base64Decode(text).value_or(""), results.emplace_back(), &error)) {
            SavedAbTestDao::Instance().ClearTable();
            return LogError("Error occured on processing saved AB tests! Saved AB tests are cleared. Error:" + error);
        }
    }
    // Evaluates the conditions again for the player as he is now. Tests that are entered drop out
    // of the saved list, and those that still say `Save` are written back.
    ConsumeAbTests(results);
}

void AbTestService::SetupEnteredAbTests() {
    // Passes the data that `Record` stored under a key to the service that applies it, or does
    // nothing if the key has no entry. Each key has its own `Attempt`, so one kind of test is
    // restored separately from the next. `apply` is a plain function pointer, so the lambdas given
    // to it can't capture anything.
    const auto restore = [](const char* key, void (*apply)(const std::string& data)) {
        Attempt(LogTag::AbTest, Format("Restoring {0}", key), [&] {
            AbTestDao& entered = AbTestDao::Instance();
            if (entered.DoesAbTestExist(key)) apply(entered.GetAbTestDataByAbKey(key));
        });
    };
    restore(AbTestKey::LevelMoves, [](auto& data) { LevelMovesAbTestService::Instance().Initialize(data); });
    // Ignores the stored data, because `LevelProcessor` records an empty text for a level test and
    // keeps the levels in the test's folder.
    restore(AbTestKey::Level, [](auto&) { FileService::Instance().TryLoadAbTestLevels(true); });
    restore(AbTestKey::ChampionsLeague, [](auto& data) { ChampionsLeagueAbTestService::Instance().Initialize(data); });
    restore(AbTestKey::CubeRatio, [](auto& data) { CubeRatioAbTestService::Instance().Initialize(data); });
}

// ---- ending tests ----

static void DeleteLevelAb(const AbTestDao::Entity& test) {
    // The folder goes first. If deleting the entry then fails, `FetchAbTestStatuses` still finds
    // the id and asks about it again, so the removal is repeated. In the other order, a failure
    // could leave a folder that no entry leads to.
    Files::Delete(LevelProcessor::FolderOf(test->AbId));
    try {
        AbTestDao::Instance().DeleteEntity(test);
        LogWarning("Deleting " + test->AbName + " test!");
    } catch (const std::exception& e) {
        LogError(Format("Error occured while deleting AB test entry from database due to: {0}", e.what()));
        FirebaseService::LogEvent(FirebaseEventNames::DatabaseDeleteFailed);
    }
}

static void ProcessAbTestStatus(const Json& status) {
    // A status is read as a test result only to get its id and name; `is_running` is not part of
    // that struct and comes straight from the JSON.
    const AbTestResult reported = AbTestResult::FromJson(status);
    const std::string& name = reported.abtest_name;
    if (status["is_running"].Bool())
        return LogWarning("Test type of " + name + " is running! Can not process AB Test status.");
    const AbTestDao::Entity test = AbTestDao::Instance().GetAbTestEntityByAbId(reported.Id());
    if (!test) return LogWarning("Test type of " + name + " is null! Can not process AB Test status.");
    // The key stored on entry decides here, not a type named in the reply. Only level tests have
    // files to remove.
    if (test->AbKey != AbTestKey::Level)
        return LogWarning("Can not process " + name + " due to unimplemented " + test->AbKey + " test type!");
    DeleteLevelAb(test);
}

static void ConsumeAbTestStatuses(const HttpResponse& response) {
    if (!AbTestRequests::CheckSuccess(response, "Can not download AB test statuses")) return;
    const auto statuses = ReadResults(response, "AB test status");
    if (!statuses) return;
    if (statuses->empty()) return LogInfo("There are no available AB test statuses to consume.");
    LogInfo("Consuming AB test statuses.");
    try {
        // An exception from one status skips those after it, while removals already made stay
        // done.
        std::ranges::for_each(*statuses, ProcessAbTestStatus);
    } catch (const std::exception& e) {
        LogError(Format("Can not consume AB test statuses due to {0}", e.what()));
    }
}

void AbTestService::FetchAbTestStatuses() {
    if (UserService::Instance().UserId() == 0) return LogWarning("User ID is 0, will not fetch AB test statuses!");
    std::vector<int> ids;
    for (const auto& test : AbTestDao::Instance().GetAllAbTestEntitiesByKey(AbTestKey::Level))
        ids.push_back(test->AbId);
    // Without an entered level test there is nothing to ask about. Otherwise the ids go out as one
    // text: 12 and 15 become "12,15".
    if (ids.empty()) return;
    AbTestRequests::Call("AB.getTestDetails", {{"abtest_ids", JoinNumbers(ids, ",")}}, ConsumeAbTestStatuses);
}
