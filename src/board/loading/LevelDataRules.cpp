/*
 * Checks level data against fixed limits and fills in optional values. Checker throws at the first
 * broken rule, and FindFault turns that into a text, so later checks may rely on earlier ones.
 * FindFaultForMode adds the demands of one level type and indexes columns by gate, so it needs a
 * level that has passed FindFault. Complete belongs after FindFault as well, because it fills the
 * gaps that FindFault would report.
 */
#include "board/loading/LevelDataRules.h"

#include <charconv>
#include <set>

#include "app/files/FileService.h"
#include "board/goals/GoalType.h"
#include "board/loading/LevelDataService.h"
#include "board/loading/ObstacleRules.h"
#include "engine/util/Format.h"
#include "items/ItemType.h"
#include "protocol/level/LevelData.pb.h"

using namespace Data::Level;

namespace {

// MaxLayers also limits the length of an item's colour and offset lists. MaxAmount covers moves,
// goal amounts, group ratios and the numbers of coin targets and countdowns.
constexpr int MaxItemsInCell = 10, MaxGroups = 500, MaxLayers = 100, MaxAmount = 1'000'000, MaxRepeats = 1000;
// Complete turns targets of 0 or -5 into 10, but leaves -1 alone, since it means that there is no
// machine.
constexpr int DefaultPlaneMachineTarget = 10, NoPlaneMachine = -1;

class BrokenRule : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The text is formatted only on failure, but the arguments are evaluated on each call, so they
// must be valid even when the rule holds.
template <class... A> void Require(bool holds, std::string_view elseSay, const A&... arguments) {
    if (!holds) throw BrokenRule(Format(elseSay, arguments...));
}

// The first range includes its last type, while the second stops before its end marker. A new type
// outside both ranges must be added here, or levels that use it are rejected.
bool IsKnownItem(int type) {
    return (type >= ::ItemType::PlaceholderItem && type <= ::ItemType::PlaneMachineItem) ||
           (type >= ::ItemType::BalloonItem && type < ::ItemType::EndOfList) || type == ::ItemType::InvisibleItem ||
           type == ::ItemType::CoinItem;
}

/// Matches "12", or "12-3" with a count after the hyphen.
bool IsRepeatedNumber(std::string_view text, bool needsCount) {
    const char* const end = text.data() + text.size();
    double number = 0;
    // Parsing stops at the first character that can't belong to the number: for "12-3" `hyphen`
    // points at "-". The fixed format takes no exponent, so "1e5" stops at "e" and fails below.
    const auto [hyphen, error] = std::from_chars(text.data(), end, number, std::chars_format::fixed);
    // Negated as a whole so that "nan", which from_chars accepts, fails too: no comparison with it
    // holds.
    if (error != std::errc() || !(number >= 0 && number <= MaxAmount)) return false;
    // Settles each case without a count: "12" passes only if none is needed, and "12-3" only goes
    // on if one is. After this line `hyphen` is before the end and may be read.
    if (!needsCount || hyphen == end) return !needsCount && hyphen == end;
    int count = 0;
    const auto parsed = std::from_chars(hyphen + 1, end, count);
    // "12-" fails because no digits follow, "12-3x" because the text must be used up, and "12--3"
    // because the count is negative. "12-0" passes.
    return *hyphen == '-' && parsed.ec == std::errc() && parsed.ptr == end && count >= 0 && count <= MaxRepeats;
}

class Checker {
public:
    explicit Checker(const LevelData& level) : _level(level) {}

    // The order matters. CheckItem looks groups up in the ids that CheckGroupIds collects, and
    // CheckRefills indexes columns by a width that CheckBoard has compared with the real number of
    // columns.
    void Check() {
        CheckGroupIds();
        CheckBoard();
        CheckGroups();
        CheckRefills();
        CheckGoals();
        CheckParties();
        Require(_level.move() >= 0 && _level.move() <= MaxAmount, "{0} moves", _level.move());
    }

private:
    void CheckGroupIds() {
        Require(_level.groupdata_size() <= MaxGroups, "{0} groups", _level.groupdata_size());
        // The insertion both finds duplicates and fills the set for CheckItem. Because ids are
        // unique, a reference to a group has a single meaning.
        for (const GroupData& group : _level.groupdata())
            Require(_groupIds.insert(group.groupid()).second, "group {0} exists twice", group.groupid());
    }

    void CheckBoard() {
        const int width = _level.width(), height = _level.height();
        Require(width >= 1 && width <= LevelDataRules::MaxSize && height >= 1 && height <= LevelDataRules::MaxSize,
                "a board of {0} x {1} cells", width, height);
        // Other code indexes columns and cells by width and height, so the lists must have exactly
        // these sizes. Cells that don't exist still need an entry.
        Require(_level.columndata_size() == width, "{0} columns instead of {1}", _level.columndata_size(), width);
        bool anyCell = false;
        for (int x = 0; x < width; ++x) {
            const ColumnData& column = _level.columndata(x);
            Require(column.celldata_size() == height, "column {0} has {1} cells instead of {2}", x,
                    column.celldata_size(), height);
            for (int y = 0; y < height; ++y) {
                const CellData& cell = column.celldata(y);
                anyCell |= cell.exist();
                Require(cell.itemdata_size() <= MaxItemsInCell, "{0} items in cell ({1}, {2})", cell.itemdata_size(), x,
                        y);
                for (const ItemData& item : cell.itemdata()) CheckItem(item, Format("cell ({0}, {1})", x, y));
            }
            const std::string place = Format("the refill of column {0}", x);
            for (const ItemData& item : column.predefinedfillcolumndata()) CheckItem(item, place);
            if (column.has_autofillcolumndata())
                CheckItem(column.autofillcolumndata(), place);
            else
                Require(!IsRefilled(column), "column {0} has nothing to refill it with", x);
        }
        Require(anyCell, "no cell exists");
    }

    /// Falling items always make room for more, except in a labyrinth, where nothing falls.
    bool IsRefilled(const ColumnData& column) const {
        // One entrance is enough to make the level a labyrinth, and then none of its columns needs
        // a refill.
        if (_level.labyrinthentrances_size() > 0) return false;
        // Only the existing cell with the highest y decides. If cells 8 and 7 of a column don't
        // exist, cell 6 does: an item there with a type beyond PlaneMachineItem means no refill. A
        // column without cells needs none either.
        for (int y = column.celldata_size() - 1; y >= 0; --y) {
            const CellData& cell = column.celldata(y);
            if (!cell.exist()) continue;
            for (const ItemData& item : cell.itemdata())
                if (item.itemtype() > ::ItemType::PlaneMachineItem) return false;
            return true;
        }
        return false;
    }

    void CheckItem(const ItemData& item, const std::string& place) {
        const int type = item.itemtype();
        Require(IsKnownItem(type), "unknown item {0} in {1}", type, place);
        Require(type != ::ItemType::GroupItem || _groupIds.contains(item.groupid()), "unknown group {0} in {1}",
                item.groupid(), place);
        // A cube must have a real colour. Other items may leave the field at 0, the value of an
        // unset number.
        const int leastColor = type == ::ItemType::CubeItem ? int(MatchType::Yellow) : 0;
        Require(item.color() >= leastColor && item.color() <= int(MatchType::Orange), "item {0} of colour {1} in {2}",
                type, item.color(), place);
        // There is no lower limit, because Complete raises anything below 1 to 1.
        Require(item.layercount() <= MaxLayers, "{0} layers in {1}", item.layercount(), place);
        Require(item.colorarray_size() <= MaxLayers && item.offset_size() <= MaxLayers, "endless lists in {0}", place);
        for (const int color : item.colorarray())
            Require(color >= 0 && color <= int(MatchType::Orange), "item {0} with colour {1} in {2}", type, color,
                    place);
        // Infinity and NaN can be stored in a float field and would spread through each position
        // or size computed from them.
        bool isFinite = std::isfinite(item.scale());
        for (const float offset : item.offset()) isFinite &= std::isfinite(offset);
        Require(isFinite, "item {0} without a size or place in {1}", type, place);
    }

    void CheckGroups() {
        for (const GroupData& group : _level.groupdata()) {
            const int id = group.groupid(), candidates = group.itemratiodata_size();
            Require(group.selectablecount() >= 0 && group.selectablecount() <= candidates,
                    "group {0} selects {1} of {2} candidates", id, group.selectablecount(), candidates);
            for (const ItemRatioData& candidate : group.itemratiodata()) {
                Require(candidate.has_itemdata(), "group {0} has a candidate without an item", id);
                // NaN fails as well, since it is not >= 0. A ratio of 0 is allowed.
                Require(candidate.ratio() >= 0 && candidate.ratio() <= MaxAmount, "group {0} has a ratio of {1}", id,
                        candidate.ratio());
                CheckItem(candidate.itemdata(), Format("group {0}", id));
                Require(candidate.itemdata().itemtype() != ::ItemType::PlaceholderItem,
                        "group {0} has an empty candidate", id);
            }
        }
    }

    /// Covers lie over another item and never fall, so a column that is refilled with one stays empty.
    void CheckRefills() {
        for (int x = 0; x < _level.width(); ++x) {
            const ColumnData& column = _level.columndata(x);
            // Shared by all refills of one column, so a group named by several of them is searched
            // once.
            std::set<int> visitedGroups;
            for (const ItemData& item : column.predefinedfillcolumndata()) CheckRefill(item, x, visitedGroups);
            if (column.has_autofillcolumndata()) CheckRefill(column.autofillcolumndata(), x, visitedGroups);
        }
    }

    void CheckRefill(const ItemData& item, int column, std::set<int>& visitedGroups) {
        const int type = item.itemtype();
        // Tested before the group is followed, so a cover is found however deeply it is nested.
        Require(type != ::ItemType::BubbleItem && type != ::ItemType::IvyItem && type != ::ItemType::ChainItem,
                "item {0} can't fall into column {1}", type, column);
        // The id is recorded before the descent. If A names B and B names A, the second visit to A
        // returns here; without that the recursion would never end.
        if (type != ::ItemType::GroupItem || !visitedGroups.insert(item.groupid()).second) return;
        for (const GroupData& group : _level.groupdata())
            if (group.groupid() == item.groupid())
                for (const ItemRatioData& candidate : group.itemratiodata())
                    CheckRefill(candidate.itemdata(), column, visitedGroups);
    }

    /// Coin, reflex and labyrinth parties are won in other ways. A file shows its mode only by the fields it fills.
    bool IsWonByGoals() const {
        return _level.riskcoins_size() == 0 && _level.reflexcountdowns_size() == 0 &&
               _level.labyrinthentrances_size() == 0;
    }

    /// Bird houses, soap and ivy baskets raise the goal of what they release, so that goal may start at 0.
    bool IsRaisedByAnotherGoal(int goalType) const {
        const int source = GoalTypeExtensions::ToSourceGoal(goalType);
        return std::ranges::count(_level.goaldata(), source, &GoalData::goaltype) > 0;
    }

    void CheckGoals() {
        Require(_level.goaldata_size() > 0 || !IsWonByGoals(), "no goal");
        std::set<int> goals, rules;
        for (const GoalData& goal : _level.goaldata()) {
            // ToItemType answers -1 for a goal type that it doesn't know.
            Require(GoalTypeExtensions::ToItemType(goal.goaltype()) != -1, "unknown goal {0}", goal.goaltype());
            Require(goals.insert(goal.goaltype()).second, "goal {0} exists twice", goal.goaltype());
            // Negative amounts are allowed, because SetSelectedLevelData drops the sign: -5
            // becomes 5. The value is widened first, since the smallest int has no positive
            // counterpart in 32 bits.
            Require(std::abs(int64_t(goal.amount())) <= MaxAmount, "{0} of goal {1}", goal.amount(), goal.goaltype());
            // An amount of 0 passes in two cases: the level is won in another way, or it also has
            // the goal that raises this one. Otherwise the goal would be met from the start.
            Require(goal.amount() != 0 || !IsWonByGoals() || IsRaisedByAnotherGoal(goal.goaltype()), "0 of goal {0}",
                    goal.goaltype());
        }
        for (const CountOfData& rule : _level.countofdata())
            Require(rules.insert(rule.goaltype()).second, "two rules for the count of goal {0}", rule.goaltype());
    }

    void CheckParties() {
        // FindLabyrinthFault later uses these numbers as column indexes without testing them
        // again.
        for (const auto* gates : {&_level.labyrinthentrances(), &_level.labyrinthexits()})
            for (const int column : *gates)
                Require(column >= 0 && column < _level.width(), "a labyrinth gate in column {0}", column);
        for (int i = 0; i < _level.riskcoins_size(); ++i) {
            const std::string& target = _level.riskcoins(i);
            // The first target is a plain number such as "12", the later ones carry a count, as in
            // "20-3". The parser accepts fractions, so the point is ruled out here; countdowns may
            // have one, as in "2.5-3".
            Require(IsRepeatedNumber(target, i > 0) && target.find('.') == target.npos, "unreadable coin target {0}",
                    target);
        }
        for (const std::string& countdown : _level.reflexcountdowns())
            Require(IsRepeatedNumber(countdown, true), "unreadable countdown {0}", countdown);
    }

    const LevelData& _level;
    std::set<int> _groupIds;
};

void CompleteItem(ItemData& item) { item.set_layercount(std::max(1, item.layercount())); }

}  // namespace

std::string LevelDataRules::FindFault(const LevelData& levelData) {
    try {
        Checker(levelData).Check();
        // Reached only if the Checker found nothing, so the obstacle rules see a board of
        // consistent size. Exceptions other than BrokenRule are not caught here.
        return ObstacleRules::FindFault(levelData);
    } catch (const BrokenRule& fault) {
        return fault.what();
    }
}

static std::string FindReflexFault(const LevelData& levelData) {
    if (levelData.reflexcountdowns().empty()) return "no countdown";
    return levelData.reflextargetscore() < 1 ? "no target score" : "";
}

static std::string FindLabyrinthFault(const LevelData& levelData) {
    if (levelData.labyrinthentrances().empty()) return "no entrance";
    if (levelData.labyrinthexits().empty()) return "no exit";
    // A gate needs at least one existing cell in its column, at any height.
    for (const auto* gates : {&levelData.labyrinthentrances(), &levelData.labyrinthexits()})
        for (const int column : *gates)
            if (std::ranges::none_of(levelData.columndata(column).celldata(), &CellData::exist))
                return Format("no cell for the gate in column {0}", column);
    return {};
}

std::string LevelDataRules::FindFaultForMode(const LevelData& levelData, int levelType) {
    // The fallback level is won by goals alone: it has no coins, countdowns, gates or timer.
    const bool needsOwnFile = levelType == LevelType::Coin || levelType == LevelType::Reflex ||
                              levelType == LevelType::Labyrinth || levelType == LevelType::Rescue;
    if (needsOwnFile && levelData.levelenvironment() == int(LevelDataEnvironment::Fallback)) return "no valid file";
    if (levelType == LevelType::Reflex) return FindReflexFault(levelData);
    if (levelType == LevelType::Labyrinth) return FindLabyrinthFault(levelData);
    if (levelType != LevelType::Rescue) return {};

    const int theme = levelData.rescueleveltheme();
    if (levelData.rescuelevelduration() <= 0) return "no duration";
    if (theme != RescueLevelTheme::Lava && theme != RescueLevelTheme::Water) return Format("unknown theme {0}", theme);
    // The check above leaves only two themes, so anything but Lava is Water here.
    const int goalType = theme == RescueLevelTheme::Lava ? GoalType::TotemGoal : GoalType::KeyGoal;
    return std::ranges::count(levelData.goaldata(), goalType, &GoalData::goaltype) > 0 ? ""
                                                                                       : "no goal of its theme's item";
}

void LevelDataRules::Complete(LevelData& levelData) {
    for (ColumnData& column : *levelData.mutable_columndata()) {
        for (CellData& cell : *column.mutable_celldata())
            for (ItemData& item : *cell.mutable_itemdata()) CompleteItem(item);
        for (ItemData& item : *column.mutable_predefinedfillcolumndata()) CompleteItem(item);
        // FindFault accepts a missing refill only for columns that need none. The placeholder
        // makes the field present in each column, so running FindFault afterwards could no longer
        // notice a missing one.
        if (!column.has_autofillcolumndata())
            column.mutable_autofillcolumndata()->set_itemtype(::ItemType::PlaceholderItem);
        CompleteItem(*column.mutable_autofillcolumndata());
    }
    // Candidates need their layers too, since groups copy these records and items are created from
    // them.
    for (GroupData& group : *levelData.mutable_groupdata())
        for (ItemRatioData& candidate : *group.mutable_itemratiodata()) CompleteItem(*candidate.mutable_itemdata());
    // A bar that is always full would never stop making planes.
    for (int& target : *levelData.mutable_planemachinetargets())
        if (target <= 0 && target != NoPlaneMachine) target = DefaultPlaneMachineTarget;
}
