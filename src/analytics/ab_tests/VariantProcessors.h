#pragma once

#include <memory>

#include "analytics/ab_tests/AbTestResult.h"

/// Enters one test: gets the variant's data, checks it, records the test and puts it into effect. A variant that can't
/// be used is not recorded, so the service offers it again.
class ProcessorBase : public std::enable_shared_from_this<ProcessorBase> {
public:
    ProcessorBase(AbTestResult abTest, std::string hash) : AbTest(std::move(abTest)), Hash(std::move(hash)) {}
    virtual ~ProcessorBase() = default;

    // Both log a variant that can't be used: it must not keep the player out of the tests listed after it.
    void ProcessVariantDataFromContent();
    /// Keeps the processor alive until the download ends.
    void ProcessVariantDataFromUrl();

protected:
    /// Throws if the variant is malformed.
    virtual void ProcessVariant(const std::string& data) = 0;

    /// Two replies in quick succession can each start a download of the same test.
    bool IsAlreadyEntered() const;
    void Record(const char* key, const std::string& data) const;
    void ReportEntry() const;

    const AbTestResult AbTest;
    const std::string Hash;

private:
    void TryProcessVariant(const std::string& data);
};

class LevelMoveProcessor final : public ProcessorBase {
    using ProcessorBase::ProcessorBase;
    void ProcessVariant(const std::string& data) override;
};

class ChampionsLeagueProcessor final : public ProcessorBase {
    using ProcessorBase::ProcessorBase;
    void ProcessVariant(const std::string& data) override;
};

class CoinProcessor final : public ProcessorBase {
    using ProcessorBase::ProcessorBase;
    void ProcessVariant(const std::string& data) override;
};

class CubeRatioProcessor final : public ProcessorBase {
    using ProcessorBase::ProcessorBase;
    void ProcessVariant(const std::string& data) override;
};
