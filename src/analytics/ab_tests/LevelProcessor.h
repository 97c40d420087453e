#pragma once

#include "analytics/ab_tests/VariantProcessors.h"

/// Enters a test that replaces level files. The archive is checked and unpacked in the background; its folder appears
/// only when every level in it is playable.
class LevelProcessor final : public ProcessorBase {
public:
    using ProcessorBase::ProcessorBase;

    static std::string FolderOf(int abId);

private:
    void ProcessVariant(const std::string& data) override;
    void OnUnpacked(const std::string& stagingFolder, std::string error);
};
