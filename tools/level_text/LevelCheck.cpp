#include "level_text/LevelCheck.h"

#include <algorithm>
#include <set>

#include "board/goals/GoalType.h"
#include "level/rescue/RescueLevelIndexes.h"
#include "level_text/ItemKinds.h"

using namespace Data::Level;

namespace {

constexpr int MaxGoals = 4;  // the top panel has room for two by two
constexpr int MaxObstacleKinds = 4;

/// The main level at which each party opens.
constexpr std::pair<std::string_view, int> PartyEntryLevels[] = {
    {"ReflexLevel", 15}, {"PuzzleLevel", 23}, {"CoinLevel", 31}, {"LabyrinthLevel", 40}};

/// Kinds that only work together with a goal: what they make counts for it, or completing it removes them.
constexpr struct {
    int itemType, goalType;
    bool isEndless;
} Makers[] = {
    {ItemType::PopcornItem, GoalType::PopcornGoal, true}, {ItemType::CannonItem, GoalType::BalloonGoal, true},
    {ItemType::BirdHouseItem, GoalType::BirdGoal, false}, {ItemType::SoapItem, GoalType::BubbleGoal, false},
    {ItemType::IvyBasketItem, GoalType::IvyGoal, false},
};

/// The main level that a player has reached at least when this level is played; 0 for a name that the game never opens.
int MainLevelOf(std::string_view name) {
    const std::string_view mode = name.substr(0, name.find_first_of("0123456789"));
    name.remove_prefix(mode.size());
    const int number = Words::TakeNumber(name, 0);
    if (mode == "Level") return number;
    for (const auto& [party, entryLevel] : PartyEntryLevels)
        if (mode == party) return entryLevel;
    for (const RescueLevelIndex& index : RescueLevelIndexes)
        if (mode == "RescueLevel" && index.rescueLevel == number) return index.mainLevel;
    return 0;
}

const ItemKind* KindOf(const ItemData& item) { return ItemKinds::WithType(item.itemtype(), item.color()); }

class Checker {
public:
    Checker(const LevelText& text, std::string_view name)
        : _text(text), _level(text.level), _mainLevel(MainLevelOf(name)), _isMain(name.starts_with("Level")) {}

    std::vector<LevelTextError> Check() {
        CollectKinds();
        CheckIntroductions();
        CheckFirstMove();
        CheckGoals();
        CheckSinkingItems();
        if (_isMain) CheckMainLevel();
        return _mistakes;
    }

private:
    /// Every kind that an item record can turn out to be.
    void AddKinds(const ItemData& item, std::set<const ItemKind*>& kinds, std::set<int> outerGroups = {}) const {
        if (const ItemKind* const kind = KindOf(item)) kinds.insert(kind);
        if (item.itemtype() != ItemType::GroupItem || !outerGroups.insert(item.groupid()).second) return;
        for (const GroupData& group : _level.groupdata())
            for (const ItemRatioData& candidate : group.itemratiodata())
                if (group.groupid() == item.groupid() && candidate.ratio() > 0)
                    AddKinds(candidate.itemdata(), kinds, outerGroups);
    }

    void CollectKinds() {
        const auto note = [&](const ItemData& item, int line) {
            std::set<const ItemKind*> kinds;
            AddKinds(item, kinds);
            for (const ItemKind* const kind : kinds) _lineOfKind.emplace(kind, line);
        };
        for (const ColumnData& column : _level.columndata()) {
            for (int y = 0; y < _level.height(); ++y)
                for (const ItemData& item : column.celldata(y).itemdata()) note(item, LineOfRow(y));
            for (const ItemData& item : column.predefinedfillcolumndata()) note(item, _text.LineOf("queue"));
            if (!column.has_autofillcolumndata() || TopRow(column) < 0) continue;
            note(column.autofillcolumndata(), _text.LineOf("refill"));
            AddKinds(column.autofillcolumndata(), _endless);
        }
    }

    void CheckIntroductions() {
        if (_mainLevel == 0) return Report(0, "the game opens no level of this name");
        for (const auto& [kind, line] : _lineOfKind)
            if (kind->FirstLevel() > _mainLevel)
                Report(line, "players don't know the " + std::string(kind->name) + " before level " +
                                 std::to_string(kind->FirstLevel()));
    }

    /// What a tap on the cell may hit at the start; empty when something covers or holds it.
    std::set<const ItemKind*> TappableAt(int x, int y) const {
        std::set<const ItemKind*> kinds;
        if (x >= _level.width() || y >= _level.height() || !_level.columndata(x).celldata(y).exist()) return kinds;
        for (const ItemData& item : _level.columndata(x).celldata(y).itemdata()) {
            const ItemKind* const kind = KindOf(item);
            if (kind && (kind->Is(ItemKind::OnTop) || kind->Is(ItemKind::Fixed))) return {};
            AddKinds(item, kinds);
        }
        return kinds;
    }

    void CheckFirstMove() {
        for (int x = 0; x < _level.width(); ++x) {
            for (int y = 0; y < _level.height(); ++y) {
                for (const ItemKind* const kind : TappableAt(x, y)) {
                    if (ItemTypeExtensions::IsSpecialItem(kind->itemType)) return;
                    if (kind->itemType != ItemType::CubeItem) continue;
                    if (TappableAt(x + 1, y).contains(kind) || TappableAt(x, y + 1).contains(kind)) return;
                }
            }
        }
        Report(_text.rowLines.back(), "the board has no first move");
    }

    bool HasGoal(int goalType) const {
        return std::any_of(_level.goaldata().begin(), _level.goaldata().end(),
                           [&](const GoalData& goal) { return goal.goaltype() == goalType; });
    }

    bool IsEndless(const ItemKind& kind) const {
        if (_endless.contains(&kind) || ItemTypeExtensions::IsSpecialItem(kind.itemType)) return true;
        return std::any_of(std::begin(Makers), std::end(Makers), [&](const auto& maker) {
            return maker.isEndless && maker.goalType == kind.GoalType() &&
                   _lineOfKind.contains(ItemKinds::WithType(maker.itemType));
        });
    }

    void CheckGoals() {
        const int line = _text.LineOf("goals");
        if (_level.goaldata_size() > MaxGoals) Report(line, "a level has room for four goals");
        for (const GoalData& goal : _level.goaldata()) {
            const ItemKind& kind = *ItemKinds::WithGoal(goal.goaltype());
            const int supply = CountForGoal(_level, goal.goaltype());
            if (kind.itemType != ItemType::CoinItem && !IsEndless(kind) && supply < std::abs(goal.amount()))
                Report(line,
                       "the level supplies only " + std::to_string(supply) + " for the goal " + std::string(kind.name));
        }
    }

    /// They are collected when a fall ends, so one that starts at the bottom stays there.
    void CheckSinkingItems() {
        for (const ColumnData& column : _level.columndata()) {
            const auto& cells = column.celldata();
            const auto bottom =
                std::find_if(cells.begin(), cells.end(), [](const CellData& cell) { return cell.exist(); });
            if (bottom == cells.end() || bottom->itemdata_size() == 0) continue;
            const ItemKind* const kind = KindOf(*bottom->itemdata().rbegin());
            if (kind && kind->Is(ItemKind::Sinks))
                Report(LineOfRow(int(bottom - cells.begin())),
                       "a " + std::string(kind->name) + " starts at the bottom");
        }
    }

    /// The other modes may do without goals, moves or refills.
    void CheckMainLevel() {
        if (_level.move() <= 0) Report(_text.LineOf("moves"), "the level has no moves");
        if (_level.goaldata_size() == 0) Report(0, "the level has no goal");
        const auto isObstacle = [](const auto& entry) { return entry.first->IsObstacle(); };
        if (std::count_if(_lineOfKind.begin(), _lineOfKind.end(), isObstacle) > MaxObstacleKinds)
            Report(0, "the level has more than four kinds of obstacle");
        for (const auto& maker : Makers)
            if (const auto used = _lineOfKind.find(ItemKinds::WithType(maker.itemType));
                used != _lineOfKind.end() && !HasGoal(maker.goalType))
                Report(used->second, "the " + std::string(used->first->name) + " needs the goal " +
                                         std::string(ItemKinds::WithGoal(maker.goalType)->name));
        for (int x = 0; x < _level.width(); ++x) CheckColumnIsRefilled(x);
    }

    void CheckColumnIsRefilled(int x) {
        const ColumnData& column = _level.columndata(x);
        const std::string name = "column " + std::to_string(x);
        std::set<const ItemKind*> refills;
        if (column.has_autofillcolumndata()) AddKinds(column.autofillcolumndata(), refills);
        // Goal items stop coming once there are enough of them; cubes never do.
        const auto isCube = [](const ItemKind* kind) { return kind->itemType == ItemType::CubeItem; };
        if (TopRow(column) >= 0 && std::none_of(refills.begin(), refills.end(), isCube))
            Report(_text.LineOf("refill"), name + " gets no new cubes and would stay empty");
        for (int y = 0; y < _level.height(); ++y)
            for (const ItemData& item : column.celldata(y).itemdata())
                if (NeverLeaves(item))
                    Report(LineOfRow(y), name + ": the " + std::string(KindOf(item)->name) +
                                             " never leaves, so nothing refills the cells below it");
    }

    /// Walls and gloves only go when they have collected cubes of their colour.
    bool NeverLeaves(const ItemData& item) const {
        if (item.itemtype() == ItemType::InvisibleItem) return true;
        return (item.itemtype() == ItemType::WallItem || item.itemtype() == ItemType::GloveItem) &&
               !_endless.contains(ItemKinds::WithType(ItemType::CubeItem, item.color()));
    }

    /// -1 for a column of holes.
    static int TopRow(const ColumnData& column) {
        int y = column.celldata_size() - 1;
        while (y >= 0 && !column.celldata(y).exist()) --y;
        return y;
    }

    int LineOfRow(int y) const { return _text.rowLines[size_t(y)]; }
    void Report(int line, const std::string& reason) { _mistakes.emplace_back(reason, line); }

    const LevelText& _text;
    const LevelData& _level;
    const int _mainLevel;
    const bool _isMain;
    std::map<const ItemKind*, int> _lineOfKind;  // every kind in the level, with one line that uses it
    std::set<const ItemKind*> _endless;          // what the refills keep supplying
    std::vector<LevelTextError> _mistakes;
};

}  // namespace

std::vector<LevelTextError> FindDesignMistakes(const LevelText& text, std::string_view name) {
    return Checker(text, name).Check();
}
