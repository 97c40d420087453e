#pragma once

#include <map>
#include <vector>

#include "app/scopes/ServiceScope.h"

class ItemGroupManager;

/// Helps a player of a test group who has failed a main level many times: in each fill group, the most frequent cube
/// colour gets a larger share and the other colours give it up in proportion.
class CubeRatioAbTestService final : public ApplicationScoped<CubeRatioAbTestService> {
public:
    /// Empty for the control group.
    struct Rules {
        std::vector<int> TryCountLimits;
        /// By limit: the raised colour's share in a fill group of one, two, three... colours.
        std::map<int, std::vector<float>> CubeRatio;
    };

    /// Reads the group's name, then lines that hold either one limit or its shares. Throws if they are malformed.
    static Rules ParseAbData(std::string_view abData);

    /// Changes nothing if it throws.
    void Initialize(const std::string& abData);
    /// Call for every attempt, before it is counted as a try.
    void TryChangeItemGroupsRatio(int levelNo, ItemGroupManager& itemGroupManager);
    void ClearRatioType() { _activeThreshold = 0; }
    /// The limit that applies to this attempt, or 0.
    int ActiveThreshold() const { return _activeThreshold; }

private:
    std::optional<int> FindThreshold(int levelNo) const;

    Rules _rules;
    int _activeThreshold = 0;
};
