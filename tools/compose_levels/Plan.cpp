/*
 * Picks a layout, a star and up to three casts for each composed level, going through the levels
 * upwards with one planner. For each level the planner ranks the known kinds and the rested
 * layouts, and takes the first pair that yields at least one cast. Its choice goes back into its
 * records of last use and taken casts, so each plan depends on the plans before it.
 */
#include "compose_levels/Plan.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "tutorials/ItemIntroductionLevels.h"

namespace {

constexpr int LastLevelByHand = 50;
/// A layout does not return within this many levels.
constexpr int LayoutRest = 30;
/// A new kind stars in this many levels after its introduction, and then in every third for a while.
constexpr int DebutLevels = 3, RunLevels = 30;
constexpr size_t CastsPerLevel = 3;
constexpr int TriesPerLayout = 12;

class Planner {
public:
    explicit Planner(const std::vector<Layout>& layouts) : _layouts(layouts) {}

    Plan Next(int levelNo) {
        // The star matters more than the layout: every rested layout is tried with the first star
        // before the second star gets a turn. A pair that fails gave no cast, so it leaves nothing
        // in `_taken`.
        for (const ItemKind* const star : StarsFor(levelNo)) {
            for (const Layout* const layout : LayoutsFor(levelNo)) {
                const Plan plan{layout, star, ChooseCasts(*layout, levelNo, star)};
                if (plan.casts.empty()) continue;
                _layoutLastUsed[layout] = _starLastUsed[star] = levelNo;
                return plan;
            }
        }
        throw std::runtime_error("no layout is left for level " + std::to_string(levelNo));
    }

private:
    /// The known kinds, starting with the one whose turn it is.
    std::vector<const ItemKind*> StarsFor(int levelNo) {
        std::vector<std::pair<double, const ItemKind*>> ranked;
        for (const auto& [introduced, itemType] : ItemIntroductionLevels::All) {
            const int age = levelNo - introduced;
            if (age <= 0) continue;
            const ItemKind* const kind = ItemKinds::WithType(itemType);
            // A kind introduced at level 60 is new at levels 61 to 63, then at 66, 69 and so on up
            // to 90. New kinds score below zero, which puts them ahead of the others, the latest
            // first.
            const bool isNew = age <= DebutLevels || (age <= RunLevels && age % 3 == 0);
            ranked.emplace_back(isNew ? -introduced : _starLastUsed[kind] + 8 * _dice.Fraction(), kind);
        }
        return InOrder(ranked);
    }

    /// The layouts that may be used, starting with about the one that has rested longest.
    std::vector<const Layout*> LayoutsFor(int levelNo) {
        std::vector<std::pair<double, const Layout*>> ranked;
        // A layout that was never used counts as used at level 0. One used at level 51 is back at
        // level 82 at the earliest.
        for (const Layout& layout : _layouts)
            if (const int used = _layoutLastUsed[&layout]; levelNo - used > LayoutRest)
                ranked.emplace_back(used + 40 * _dice.Fraction(), &layout);
        return InOrder(ranked);
    }

    std::vector<Cast> ChooseCasts(const Layout& layout, int levelNo, const ItemKind* star) {
        std::vector<Cast> casts;
        for (int i = 0; i < TriesPerLayout && casts.size() < CastsPerLevel; ++i)
            if (const auto cast = Cast::Choose(layout, levelNo, star, _dice);
                cast && _taken.insert({&layout, *cast}).second)
                casts.push_back(*cast);
        return casts;
    }

    template <class T> static std::vector<T> InOrder(std::vector<std::pair<double, T>> ranked) {
        std::sort(ranked.begin(), ranked.end());
        std::vector<T> values;
        for (const auto& entry : ranked) values.push_back(entry.second);
        return values;
    }

    // The addresses of its elements serve as keys and go into the plans, so the vector must
    // outlive the plans and must not be resized.
    const std::vector<Layout>& _layouts;
    Dice _dice{1};
    std::map<const Layout*, int> _layoutLastUsed;
    std::map<const ItemKind*, int> _starLastUsed;
    std::set<std::pair<const Layout*, Cast>> _taken;
};

}  // namespace

bool Plan::IsComposed(int levelNo) {
    return levelNo > LastLevelByHand && ItemIntroductionLevels::GetAvailableTutorialItemType(levelNo) ==
                                            ItemIntroductionLevels::TutorialIsNotAvailable;
}

std::map<int, Plan> Plan::ForAllLevels(const std::vector<Layout>& layouts, int lastLevel) {
    Planner planner(layouts);
    std::map<int, Plan> plans;
    for (int levelNo = 1; levelNo <= lastLevel; ++levelNo)
        if (IsComposed(levelNo)) plans[levelNo] = planner.Next(levelNo);
    return plans;
}
