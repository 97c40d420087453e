#pragma once

#include <map>

#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

struct AbTestLevelData {
    std::string LevelVersion;
    int LevelMove = 0;
};

/// Gives some levels another version and number of moves. It exists only while the player is in such a test.
class LevelMovesAbTestService final : public ApplicationScoped<LevelMovesAbTestService> {
public:
    using Table = std::map<std::string, AbTestLevelData>;  // by the version that is replaced

    /// Reads lines of "version,new version,moves". Throws for a malformed line or a repeated version.
    static Table ParseLevelMoveData(std::string_view data);

    /// Changes nothing if it throws.
    void Initialize(const std::string& data);
    void TryUpdateLevelDataWithAbTestValues(Data::Level::LevelData& levelData) const;

private:
    Table _dataDictionary;
};
