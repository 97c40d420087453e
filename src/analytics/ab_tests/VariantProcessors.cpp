/*
 * Holds the steps that entering a test has in common, and what each kind adds to them. Inline
 * content goes directly to `TryProcessVariant`, a file at an address goes there after its
 * download. That method is the gate to `ProcessVariant`: it skips a test that is already entered
 * and logs what the kinds throw, so they can reject data simply by throwing. `Record` stores the
 * data under a key from which it is restored at later starts.
 */
#include "analytics/ab_tests/VariantProcessors.h"

#include "analytics/ab_tests/AbTestRequests.h"
#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "analytics/ab_tests/variants/CubeRatioAbTestService.h"
#include "analytics/ab_tests/variants/LevelMovesAbTestService.h"
#include "analytics/events/ProfileEvents.h"
#include "app/log/LogManager.h"
#include "data/ab_tests/AbTestDao.h"
#include "engine/network/Http.h"
#include "engine/network/Url.h"
#include "engine/util/Unicode.h"

void ProcessorBase::ProcessVariantDataFromContent() {
    // `variant` is read without a check, here and for the address. `ConsumeAbTests` passes on only
    // tests that have one.
    const std::optional<std::string>& content = AbTest.variant->file_content;
    if (!content) return LogManager::LogError(LogTag::AbTest, "File content is null for " + AbTest.abtest_name);
    TryProcessVariant(*content);
}

void ProcessorBase::TryProcessVariant(const std::string& data) {
    try {
        // `ProcessAbTest` has looked already, but a download can take long enough for another one
        // to enter the test. The catch covers only what happens during this call; work that
        // `LevelProcessor` leaves to the background has to handle its own failures.
        if (!IsAlreadyEntered()) ProcessVariant(data);
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::AbTest,
                             Format("Can not process {0} variant data due to {1}", AbTest.abtest_name, e.what()));
    }
}

void ProcessorBase::ProcessVariantDataFromUrl() {
    const std::string address(Trim(AbTest.variant->file_url));
    LogManager::LogInfo(LogTag::AbTest,
                        "Variant data of " + AbTest.abtest_name + " will be downloaded from " + address + ".");
    if (const std::optional<Url> url = Url::Parse(address); !url || !url->IsAllowed())
        return LogManager::LogError(LogTag::AbTest, "Can not fetch variant data from " + AbTest.variant->file_url +
                                                        " due to an address that is not https");
    AbTestRequests::Download(address, [self = shared_from_this()](const HttpResponse& response) {
        if (!AbTestRequests::CheckSuccess(response, "Can not fetch variant data")) return;
        self->TryProcessVariant(response.body);
    });
}

bool ProcessorBase::IsAlreadyEntered() const { return AbTestDao::Instance().DoesAbTestEntryExist(Hash); }

void ProcessorBase::Record(const char* key, const std::string& data) const {
    // The key groups tests by kind for `SetupEnteredAbTests`, while the hash identifies the single
    // test for `IsAlreadyEntered`. A malformed id throws before the store is called, so nothing is
    // written.
    AbTestDao::Instance().InsertOrUpdateAbTestEntry(AbTest.Id(), key, AbTest.abtest_name, Hash, data);
}

void ProcessorBase::ReportEntry() const { TessarAnalytics::SendAbTestEnterData(AbTest, false); }

void LevelMoveProcessor::ProcessVariant(const std::string& data) {
    LevelMovesAbTestService::ParseLevelMoveData(data);  // throws before anything is recorded
    Record(AbTestKey::LevelMoves, data);
    // Gets the same text that will be read back from the store at the next start, so a change of
    // its format must still accept what is already recorded.
    LevelMovesAbTestService::Instance().Initialize(data);
    ReportEntry();
}

void ChampionsLeagueProcessor::ProcessVariant(const std::string& data) {
    Record(AbTestKey::ChampionsLeague, data);
    ReportEntry();
    ChampionsLeagueAbTestService::Instance().Initialize(data);
}

// The entry is reported once the group has been confirmed to the service.
void CoinProcessor::ProcessVariant(const std::string& data) {
    Record(AbTestKey::Coin, data);
    // Nothing is reported here. `EarlyAbTestService` calls `SendAnalyticsData` when the service
    // has accepted the group.
    CoinAbTestService::Instance().RestoreAbTest(AbTest);
}

// When the parse throws, `TryProcessVariant` logs it and no hash is stored. The next reply with
// this test then finds no entry and tries again.
void CubeRatioProcessor::ProcessVariant(const std::string& data) {
    CubeRatioAbTestService::ParseAbData(data);  // throws before anything is recorded
    Record(AbTestKey::CubeRatio, data);
    ReportEntry();
    CubeRatioAbTestService::Instance().Initialize(data);
}
