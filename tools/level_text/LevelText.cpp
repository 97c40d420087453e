/*
 * Turns the text of a level into a LevelData message. Reader first sorts the lines into board rows
 * and statements, then applies the statements in fixed stages: keys before the items that use
 * them, the board before refills and queues that need its width, and queues before goals that
 * count their items. Each stage removes the statements it has read, and the last rejects words it
 * doesn't know. Uses of groups are noted with their lines on the way and checked at the end, when
 * all groups have been read.
 */
#include "level_text/LevelText.h"

#include <algorithm>
#include <functional>
#include <set>

#include "board/goals/GoalType.h"
#include "level_text/BoardPicture.h"
#include "level_text/ItemKinds.h"
#include "level_text/Words.h"

using namespace Data::Level;

namespace {

// The error text in ReadQueue spells out the value of MaxRepeats, so change both together.
constexpr int DefaultPlaneTarget = 10, NoPlanes = -1, MaxRepeats = 1000;

// The position found is stored in the level as the value itself, so reordering the choices at a
// call changes what existing texts mean. "hard" among normal, hard, super hard gives 1.
int IndexOf(std::string_view word, std::initializer_list<std::string_view> choices) {
    const auto* const found = std::find(choices.begin(), choices.end(), word);
    if (found != choices.end()) return int(found - choices.begin());
    std::string known;
    for (const std::string_view choice : choices) known += (known.empty() ? "" : ", ") + std::string(choice);
    throw LevelTextError("expected one of " + known + "; found " + Words::Quote(word));
}

void SetNumbers(google::protobuf::RepeatedField<int>& field, std::string_view text) {
    // Replaces instead of appending, because the plane targets already hold a default when a
    // "planes" line is read.
    field.Clear();
    for (const std::string_view word : Words::Of(text)) field.Add(Words::ToInt(word));
}

void SetWords(google::protobuf::RepeatedPtrField<std::string>& field, std::string_view text) {
    for (const std::string_view word : Words::Of(text)) field.Add(std::string(word));
}

/// Splits "left = right".
std::pair<std::string_view, std::string_view> Sides(std::string_view text) {
    const std::vector<std::string_view> sides = Words::Split(text, '=');
    // A second = makes three pieces and is refused too, so neither side can contain one.
    if (sides.size() != 2 || sides[0].empty() || sides[1].empty()) throw LevelTextError("expected ... = ...");
    return {sides[0], sides[1]};
}

/// Splits "crate 20, balloon" into its entries of one or two words.
std::vector<std::vector<std::string_view>> Entries(std::string_view text) {
    std::vector<std::vector<std::string_view>> entries;
    for (const std::string_view entry : Words::Split(text, ',')) {
        entries.push_back(Words::Of(entry));
        // Split keeps empty pieces, so a doubled or trailing comma ends up here, and so does a
        // statement with nothing after its word.
        if (entries.back().empty() || entries.back().size() > 2)
            throw LevelTextError("expected one or two words between commas, found " + Words::Quote(entry));
    }
    return entries;
}

int GoalNamed(std::string_view name) {
    const ItemKind* const kind = ItemKinds::WithName(name);
    // A known item still fails here when its kind has no goal type.
    if (!kind || kind->GoalType() == GoalType::None) throw LevelTextError("there is no goal " + Words::Quote(name));
    return kind->GoalType();
}

// Serves a single call of Read: the result is moved out at the end, and the collected statements
// and keys are views into the caller's text, which must stay alive until Read returns.
class Reader {
public:
    LevelText Read(std::string_view text) {
        SortLines(text);
        _level.set_version("1");
        // Stands unless a "planes" line replaces it.
        _level.add_planemachinetargets(DefaultPlaneTarget);

        // Each stage relies on those before it, wherever the lines stand in the text.
        Apply({"key"}, &Reader::ReadKey);
        Apply({"colours", "group"}, &Reader::ReadGroup);
        ReadBoard();
        Apply({"refill"}, &Reader::ReadRefill);
        Apply({"queue"}, &Reader::ReadQueue);
        Apply({"goals", "limit"}, &Reader::ReadAmounts);
        Apply({}, &Reader::ReadSetting);
        CheckGroupsExist();
        // A member isn't moved implicitly on return, so without std::move the whole level would be
        // copied.
        return std::move(_result);
    }

private:
    struct Statement {
        std::string_view word, rest;
        int line = 0;
    };

    // Nothing is interpreted yet beyond the first word of a line, which is why statements may
    // stand in any order. Blank lines and # lines are skipped but still counted, so the numbers
    // match the text.
    void SortLines(std::string_view text) {
        int number = 0;
        for (const std::string_view line : Words::Split(text, '\n')) {
            ++number;
            if (line.empty() || line.starts_with('#')) continue;
            if (line.starts_with('|')) {
                // A lone | both starts and ends with the bar. The size test refuses it, and keeps
                // the length passed to substr below from wrapping around.
                if (line.size() < 2 || !line.ends_with('|')) throw LevelTextError("a row must end with |", number);
                const std::vector<std::string_view> cells = Words::Of(line.substr(1, line.size() - 2));
                _rows.push_back({{cells.begin(), cells.end()}, number});
                continue;
            }
            // The line is trimmed and not empty, so there is at least one word.
            const std::string_view word = Words::Of(line).front();
            const bool mayRepeat = word == "key" || word == "group" || word == "queue";
            // LineOf gives 0 for a word not seen so far, since real lines count from 1.
            if (!mayRepeat && _result.LineOf(word) != 0)
                throw LevelTextError(Words::Quote(word) + " is given twice", number);
            _result.statementLines[std::string(word)] = number;
            _statements.push_back({word, Words::Trim(line.substr(word.size())), number});
        }
    }

    /// Reads and removes the statements that start with one of the words; without words, all that are left.
    void Apply(const std::set<std::string_view>& words, void (Reader::*read)(const Statement&)) {
        // The empty set fits everything, which makes that call the one for leftovers; it has to
        // come last.
        const auto fits = [&](const Statement& statement) { return words.empty() || words.contains(statement.word); };
        for (const Statement& statement : _statements) {
            if (!fits(statement)) continue;
            try {
                // ReadItem takes the line from here when it notes a group use.
                _line = statement.line;
                (this->*read)(statement);
            } catch (const LevelTextError& error) {
                // Errors from the parsers carry no line, so they are thrown again with the line of
                // the statement.
                throw LevelTextError(error.what(), statement.line);
            }
        }
        // Erased only after the loop, as erasing inside it would invalidate the iteration.
        std::erase_if(_statements, fits);
    }

    void ReadKey(const Statement& statement) {
        const auto [key, meaning] = Sides(statement.rest);
        // emplace leaves an existing key alone and reports false, which exposes the duplicate.
        if (!_keys.emplace(key, meaning).second) throw LevelTextError("key " + Words::Quote(key) + " is given twice");
    }

    // Looks a word up once and doesn't expand the result again, so a key defined through another
    // key isn't followed. A word that is no key stands for itself.
    std::string_view Expand(std::string_view word) const {
        const auto key = _keys.find(word);
        return key == _keys.end() ? word : key->second;
    }

    ItemData ReadItem(std::string_view word) {
        ItemData item = BoardPicture::ReadItem(Expand(word));
        NoteGroupUse(item, _line);
        return item;
    }

    void NoteGroupUse(const ItemData& item, int line) {
        // emplace keeps the entry that is already there, so a missing group is reported at the use
        // noted first.
        if (item.itemtype() == ItemType::GroupItem) _groupUses.emplace(item.groupid(), line);
    }

    // "colours" fills the default group with equal ratios and selects all of its items. "group 5 =
    // A 2, B, pick 1" makes group 5 with ratios 2 and 1, of which 1 is selectable; without "pick"
    // it would be 2.
    void ReadGroup(const Statement& statement) {
        GroupData& group = *_level.add_groupdata();
        const auto add = [&](std::string_view item, float ratio) {
            ItemRatioData& candidate = *group.add_itemratiodata();
            *candidate.mutable_itemdata() = ReadItem(item);
            candidate.set_ratio(ratio);
        };
        int pick = -1;
        if (statement.word == "colours") {
            group.set_groupid(BoardPicture::DefaultGroup);
            for (const std::string_view cube : Words::Of(statement.rest)) add(cube, 1);
        } else {
            const auto [id, candidates] = Sides(statement.rest);
            group.set_groupid(Words::ToInt(id));
            for (const auto& entry : Entries(candidates)) {
                if (entry.front() == "pick")
                    pick = Words::ToInt(entry.back());
                else
                    add(entry.front(), entry.size() > 1 ? Words::ToFloat(entry.back()) : 1);
            }
        }
        // Checked after the loop because "pick" may stand before some of the candidates.
        if (pick > group.itemratiodata_size()) throw LevelTextError("the group picks more candidates than it has");
        group.set_selectablecount(pick < 0 ? group.itemratiodata_size() : pick);
        if (!_groupIds.insert(group.groupid()).second) throw LevelTextError("this group is given twice");
    }

    void ReadBoard() {
        for (BoardPicture::Row& row : _rows) {
            for (std::string& cell : row.cells) cell = std::string(Expand(cell));
            _result.rowLines.insert(_result.rowLines.begin(), row.line);
        }
        BoardPicture::Read(_rows, _level);
        for (const ColumnData& column : _level.columndata())
            for (int y = 0; y < column.celldata_size(); ++y)
                for (const ItemData& item : column.celldata(y).itemdata())
                    NoteGroupUse(item, _result.rowLines[size_t(y)]);
        // Without a refill line, every column gets the item that * stands for. The later refill
        // stage then finds no statement, so the columns aren't filled in twice.
        if (_result.LineOf("refill") == 0) ReadRefill({.rest = "*"});
    }

    void ReadRefill(const Statement& statement) {
        const std::vector<std::string_view> words = Words::Of(statement.rest);
        // An empty statement fails here too, unless the board has no width, and then the loop
        // below doesn't run. The modulo therefore can't divide by zero.
        if (words.size() != 1 && int(words.size()) != _level.width())
            throw LevelTextError("expected one item for all columns, or one for each");
        for (int x = 0; x < _level.width(); ++x)
            if (const std::string_view word = words[size_t(x) % words.size()]; word != "none")
                *_level.mutable_columndata(x)->mutable_autofillcolumndata() = ReadItem(word);
    }

    // "0 2 = 3A B" appends A, A, A, B to columns 0 and 2. Several queue lines for one column add
    // up in the order of the text.
    void ReadQueue(const Statement& statement) {
        const auto [columns, items] = Sides(statement.rest);
        for (const std::string_view column : Words::Of(columns)) {
            const int x = Words::ToInt(column);
            if (x < 0 || x >= _level.width()) throw LevelTextError("there is no column " + std::string(column));
            // The word is a copy because TakeNumber cuts the count off its front.
            for (std::string_view word : Words::Of(items)) {
                const int times = Words::TakeNumber(word, 1);
                if (times > MaxRepeats) throw LevelTextError("an item is repeated more than 1000 times");
                for (int i = 0; i < times; ++i)
                    *_level.mutable_columndata(x)->add_predefinedfillcolumndata() = ReadItem(word);
            }
        }
    }

    // In "goals", a name without a number asks for everything that the board and the queues hold,
    // so both must be read before. In "limit", the name itself is then parsed as the amount and
    // fails.
    void ReadAmounts(const Statement& statement) {
        std::set<int> seen;
        for (const auto& entry : Entries(statement.rest)) {
            const int goalType = GoalNamed(entry.front());
            // Compares goal types and not names, so two names for the same goal clash as well.
            if (!seen.insert(goalType).second) throw LevelTextError(Words::Quote(entry.front()) + " is given twice");
            const bool isGoal = statement.word == "goals", meansAll = isGoal && entry.size() == 1;
            const int amount = meansAll ? CountForGoal(_level, goalType) : Words::ToInt(entry.back());
            if (meansAll && amount == 0)
                throw LevelTextError("the board holds no " + std::string(entry.front()) + " to count: give an amount");
            // Generic because goals and limits are different message types with the same two
            // setters.
            const auto set = [&](auto* record) {
                record->set_goaltype(goalType);
                record->set_amount(amount);
            };
            if (isGoal)
                set(_level.add_goaldata());
            else
                set(_level.add_countofdata());
        }
    }

    // Receives every statement that no earlier stage took, so a misspelt word such as "gaols" ends
    // in the final branch.
    void ReadSetting(const Statement& statement) {
        const auto [word, rest, line] = statement;
        if (word == "moves")
            _level.set_move(Words::ToInt(rest));
        else if (word == "difficulty")
            _level.set_leveldifficulty(IndexOf(rest, {"normal", "hard", "super hard"}));
        else if (word == "planes")
            SetNumbers(*_level.mutable_planemachinetargets(),
                       rest == "none" ? std::to_string(NoPlanes) : std::string(rest));
        else if (word == "version")
            _level.set_version(std::string(rest));
        else if (word == "risk-moves")
            SetNumbers(*_level.mutable_riskmoves(), rest);
        else if (word == "risk-coins")
            SetWords(*_level.mutable_riskcoins(), rest);
        else if (word == "entrances")
            SetNumbers(*_level.mutable_labyrinthentrances(), rest);
        else if (word == "exits")
            SetNumbers(*_level.mutable_labyrinthexits(), rest);
        else if (word == "target-score")
            _level.set_reflextargetscore(Words::ToInt(rest));
        else if (word == "countdowns")
            SetWords(*_level.mutable_reflexcountdowns(), rest);
        else if (word == "seconds")
            _level.set_rescuelevelduration(Words::ToInt(rest));
        else if (word == "theme")
            _level.set_rescueleveltheme(IndexOf(rest, {"lava", "water"}));
        else
            throw LevelTextError("unknown statement " + Words::Quote(word));
    }

    // Runs after all stages, so a group may be used by another that stands above it. With several
    // missing groups, the lowest id is reported.
    void CheckGroupsExist() const {
        for (const auto& [id, line] : _groupUses) {
            if (_groupIds.contains(id)) continue;
            throw LevelTextError(id == BoardPicture::DefaultGroup ? "* needs a line with the colours"
                                                                  : "there is no group " + std::to_string(id),
                                 line);
        }
    }

    LevelText _result;
    // Refers into _result, so it must stay declared after it, and everything written through it is
    // already in place when _result is returned.
    LevelData& _level = _result.level;
    std::vector<Statement> _statements;
    std::vector<BoardPicture::Row> _rows;
    std::map<std::string_view, std::string_view> _keys;
    std::set<int> _groupIds;
    std::map<int, int> _groupUses;  // the first line that uses each group
    int _line = 0;                  // of the statement being read
};

}  // namespace

LevelText LevelText::Read(std::string_view text) { return Reader().Read(text); }

int LevelText::LineOf(std::string_view statement) const {
    const auto found = statementLines.find(statement);
    // 0 can't be confused with a real line, as those start at 1.
    return found == statementLines.end() ? 0 : found->second;
}

// Adds up matching items in existing cells and in the queues; automatic refills are left out. A
// kind marked GoalByLayer adds its layers, so an item with 3 layers counts 3, and other items
// count 1.
int CountForGoal(const LevelData& level, int goalType) {
    int count = 0;
    std::set<std::pair<int, int>> walls;  // a wall counts once, however many cells it has
    const auto add = [&](const ItemData& item) {
        if (GoalTypeExtensions::ToGoalType(item) != goalType) return;
        // Colour and variation together identify a wall. insert reports true only for a new pair,
        // so four cells of the same wall add 1 + 0 + 0 + 0.
        if (goalType == GoalType::WallGoal)
            count += walls.insert({item.color(), item.variation()}).second;
        else
            count += ItemKinds::WithGoal(goalType)->Is(ItemKind::GoalByLayer) ? item.layercount() : 1;
    };
    for (const ColumnData& column : level.columndata()) {
        for (const CellData& cell : column.celldata())
            if (cell.exist()) std::for_each(cell.itemdata().begin(), cell.itemdata().end(), add);
        std::for_each(column.predefinedfillcolumndata().begin(), column.predefinedfillcolumndata().end(), add);
    }
    return count;
}
