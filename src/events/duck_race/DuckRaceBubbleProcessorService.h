#pragma once

#include <optional>

#include "app/scopes/ServiceScope.h"

/// In the order of their priority.
NAMED_ENUM(DuckRaceBubbleType, YouPassed, YouHaveBeenPassedBy, RemainingStep, RandomMessage);

/// Decides when the race's display has something to say, and remembers what it said so that no news is repeated.
class DuckRaceBubbleProcessorService final : public ApplicationScoped<DuckRaceBubbleProcessorService> {
public:
    /// From here on, a ranking that makes a bubble due registers the home task that shows it.
    void Initialize();

    /// Returns the due bubble of the highest priority, or nullopt.
    std::optional<DuckRaceBubbleType> GetDueBubble() const;
    /// Records that the bubble was shown.
    void Save(DuckRaceBubbleType type);

    /// The rank that the next change of rank is measured from; 0 if there is none.
    static int ShownRank();
    static void SetShownRank(int rank);

private:
    void RegisterFlowTaskIfDue() const;
    static void Reset();

    Subscription _ranked, _finished;
};
