#pragma once

#include <vector>

/// Remembers, in the save, the completed steps whose reward is given only when it is shown: a choice, or double score.
/// A game that is killed before then pays them at its next home scene.
class MarathonPendingRewards {
public:
    struct Step {
        int eventId = 0;
        int position = 0;
        bool operator==(const Step&) const = default;
    };

    /// The oldest first.
    static std::vector<Step> All();
    static bool Contains(Step step);
    static void Add(Step step);
    static void Remove(Step step);
};
