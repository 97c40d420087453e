/*
 * Shifts the cube ratios of a level's item groups according to how often the player has tried it.
 * ParseAbData turns the test's text into limits and shares, and FindThreshold picks the limit for
 * the current try count. TryChangeItemGroupsRatio then raises one colour in each suitable group,
 * preferring colours the level needs, and has the manager recompute its total. The control group
 * has no limits, so its ratios stay untouched.
 */
#include "analytics/ab_tests/variants/CubeRatioAbTestService.h"

#include <set>

#include "analytics/ab_tests/variants/AbTestGroup.h"
#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "app/text/TextUtils.h"
#include "board/Level.h"
#include "board/goals/GoalType.h"
#include "engine/util/Numbers.h"
#include "engine/util/Unicode.h"
#include "items/ItemGroup.h"
#include "items/ItemGroupManager.h"
#include "items/ItemType.h"
#include "level/LevelMoveSegmentationService.h"
#include "protocol/level/LevelData.pb.h"

using Cubes = std::vector<Data::Level::ItemRatioData*>;

// ---- rules ----

template <class Number> static Number Parse(std::string_view text) {
    Number number{};
    // The check for finite values also rejects text such as "nan" or "inf", which can parse as a
    // float and would pass the range comparison or spoil the ratios.
    if (!ParseNumber(text, number) || !std::isfinite(double(number)))
        throw std::invalid_argument("the cube ratios hold a malformed number");
    return number;
}

// After the group's name, the lines "5", "0,0.6,0.5", "10" and "0,0.7" give the limits 5 and 10.
// From 5 tries on, the raised colour gets 0.6 in a group of two cubes and 0.5 in a group of three.
CubeRatioAbTestService::Rules CubeRatioAbTestService::ParseAbData(std::string_view abData) {
    const std::vector<std::string_view> lines = TextUtils::Split(abData, '\n');
    Rules rules;
    // An unknown name counts as control too, and the remaining lines are then not even parsed.
    if (AbTestGroup::FromName(Trim(lines[0])) == AbTestGroup::Control) return rules;
    // Reading ends at the first blank line, so a closing line break does no harm and text after a
    // gap is ignored.
    for (size_t i = 1; i < lines.size() && !Trim(lines[i]).empty(); ++i) {
        const std::vector<std::string_view> fields = TextUtils::Split(Trim(lines[i]), ',');
        if (fields.size() == 1) {
            rules.TryCountLimits.push_back(Parse<int>(fields[0]));
            continue;
        }
        if (rules.TryCountLimits.empty()) throw std::invalid_argument("the cube ratios start without a try count");
        std::vector<float> shares;
        std::ranges::transform(fields, std::back_inserter(shares), Parse<float>);
        // The first one is for a single colour, and not used. A colour with the whole share would leave no other.
        if (std::any_of(shares.begin() + 1, shares.end(), [](float share) { return share < 0 || share >= 1; }))
            throw std::invalid_argument("the cube ratios hold a share that is not between 0 and 1");
        // Shares belong to the limit read last; a second line of shares for the same limit
        // replaces the first.
        rules.CubeRatio[rules.TryCountLimits.back()] = shares;
    }
    return rules;
}

void CubeRatioAbTestService::Initialize(const std::string& abData) {
    LogManager::LogInfo(LogTag::AbTest, "Cube ratio AB service initialized with data \"" + abData + "\"");
    _rules = ParseAbData(abData);
}

// Each limit holds until the next one, which requires them in ascending order. With 5 and 10, 4
// tries give nothing, 5 to 9 give 5, and 10 or more give 10.
std::optional<int> CubeRatioAbTestService::FindThreshold(int levelNo) const {
    const std::vector<int>& limits = _rules.TryCountLimits;
    if (limits.empty()) return std::nullopt;
    const int tries = LevelMoveSegmentationService::Instance().GetTryCount(levelNo);
    for (size_t i = 0; i < limits.size(); ++i)
        if (limits[i] <= tries && (i + 1 == limits.size() || tries < limits[i + 1])) return limits[i];
    return std::nullopt;
}

// ---- changing the ratios ----

/// The colours that the level's goals, walls and gloves need.
static std::set<int> GeneratePreferredMatchTypes(const Data::Level::LevelData& level) {
    std::set<int> colors;
    for (const auto& column : level.columndata())
        for (const auto& cell : column.celldata())
            for (const auto& item : cell.itemdata())
                if (cell.exist() && (item.itemtype() == ItemType::WallItem || item.itemtype() == ItemType::GloveItem))
                    colors.insert(item.color());
    // Only goals that ask for cubes count. Their match type is stored as a number because
    // MostFrequent compares it with the colour of a cube's item data.
    for (const auto& goal : level.goaldata())
        if (GoalTypeExtensions::ToItemType(goal.goaltype()) == ItemType::CubeItem)
            colors.insert(int(GoalTypeExtensions::ToMatchType(goal.goaltype())));
    return colors;
}

// The pointers lead into the group's own lists, so setting a ratio through them changes the group.
// They must not be kept once those lists change.
static Cubes CubesOf(ItemGroup& group) {
    Cubes cubes;
    for (auto* const list : {&group.ItemRatioList, &group.ItemWithCountOfRuleRatioList})
        for (auto& entry : *list)
            if (entry.itemdata().itemtype() == ItemType::CubeItem) cubes.push_back(&entry);
    return cubes;
}

/// Returns the cubes with the largest ratio; only the preferred ones if any of them is preferred.
static Cubes MostFrequent(Cubes cubes, const std::set<int>& preferred) {
    // Needs at least one cube, since an empty list has no maximum; the caller passes two or more.
    const float largest = std::ranges::max(cubes, {}, [](auto* cube) { return cube->ratio(); })->ratio();
    // The tolerance is a millionth of the largest ratio, so ratios that differ only by rounding
    // count as tied, whatever their scale.
    std::erase_if(cubes, [&](auto* cube) { return largest - cube->ratio() > 1e-6f * std::abs(largest); });
    const auto isOther = [&](auto* cube) { return !preferred.contains(cube->itemdata().color()); };
    // Without the check, a tie with no preferred colour would lose all its cubes, and
    // RaiseOneColor would have nothing to pick from.
    if (!std::ranges::all_of(cubes, isOther)) std::erase_if(cubes, isOther);
    return cubes;
}

/// Keeps the sum of the cubes' ratios.
static void RaiseOneColor(const Cubes& cubes, float share, const std::set<int>& preferred, int levelNo) {
    float sum = 0;
    for (const auto* const cube : cubes) sum += cube->ratio();
    const Cubes candidates = MostFrequent(cubes, preferred);
    const auto* const pick = candidates[size_t(RandomService::Instance().Random(0, int(candidates.size())))];
    // Leaves the group alone if the pick already has its share. The first test also covers a pick
    // that holds the whole sum and a sum of zero, either of which would lead to a division by
    // zero.
    if (pick->ratio() >= sum || pick->ratio() / sum >= share) return;

    // For ratios 4, 3 and 3 with a share of 0.6, the sum is 10 and the pick rises from 4 to 6. The
    // factor is 10 * 0.4 / 6, about 0.667, so the others drop to 2 each and the sum stays 10.
    const float othersFactor = sum * (1 - share) / (sum - pick->ratio());
    for (auto* const cube : cubes) {
        cube->set_ratio(cube == pick ? sum * share : cube->ratio() * othersFactor);
        if (cube->ratio() <= 0)
            LogManager::LogError(LogTag::AbTest,
                                 Format("Cube ratio become less than or equal 0. Level: {0} Color Type: {1}", levelNo,
                                        cube->itemdata().color()));
    }
}

void CubeRatioAbTestService::TryChangeItemGroupsRatio(int levelNo, ItemGroupManager& itemGroupManager) {
    const std::optional<int> threshold = FindThreshold(levelNo);
    // Set before the checks below, so ActiveThreshold reports the limit even when it has no shares
    // and no ratio changes.
    _activeThreshold = threshold.value_or(0);
    LogManager::LogInfo(LogTag::AbTest, Format("Cube ratio is change to {0} and active threshold is {1}",
                                               threshold ? "Threshold" : "None", _activeThreshold));
    if (!threshold || !_rules.CubeRatio.contains(*threshold)) return;

    const std::vector<float>& shares = _rules.CubeRatio.at(*threshold);
    const std::set<int> preferred = GeneratePreferredMatchTypes(*Level::Instance().Data);
    // Three cubes use shares[2]. Groups with fewer than two cubes, or with more than the line has
    // shares for, keep their ratios.
    for (const auto& [id, group] : itemGroupManager.ItemGroups())
        if (const Cubes cubes = CubesOf(*group); cubes.size() >= 2 && cubes.size() <= shares.size())
            RaiseOneColor(cubes, shares[cubes.size() - 1], preferred, levelNo);
    itemGroupManager.RecalculateTotalRatio();
}
