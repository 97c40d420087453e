/*
 * Turns a picture into level data, plays it on a `BareBoard` and turns the grid back into a
 * picture. `WriteLevel` lays out the cells first and then fills them layer by layer;
 * `TestLevelStrategy` keeps the items back until the attempt has started. Unless shuffles are
 * wanted, the level holds one `WinLock` for the whole attempt, and `HoldShuffles`, `Retry` and
 * `Audit` must agree on that count.
 */
#include "board/TestLevel.h"

#include "app/levels/LevelType.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelBuilder.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"
#include "level/strategies/DefaultLevelStrategy.h"
#include "level_text/BoardPicture.h"
#include "level_text/ItemKinds.h"
#include "level_text/Words.h"
#include "play_levels/BoardAudit.h"
#include "protocol/level/LevelData.pb.h"

using Data::Level::ColumnData;
using Data::Level::ItemData;
using Data::Level::LevelData;

namespace {

// An unknown letter throws, so a typing error in a picture stops the test instead of leaving a
// cell empty.
void WriteItem(char letter, ItemData& record) {
    const ItemKind* const item = ItemKinds::WithLetter(letter);
    if (!item) throw std::invalid_argument(std::string("no item is written as ") + letter);
    record.set_itemtype(item->itemType);
    record.set_color(item->color);
    record.set_orientation(item->orientation);
    record.set_layercount(1);
}

// Asks the master item, so a part of a larger item shows the letter of the whole. A kind without a
// letter gives '!'.
char LetterOf(ItemBase* item) {
    if (!item) return '.';
    item = item->MasterItem();
    const ItemKind* const kind = ItemKinds::WithType(item->ItemType, int(item->MatchType));
    return kind ? kind->letter : '!';
}

std::vector<std::string> Rows(std::string_view picture) {
    // Begins with one row, so an empty picture is a single empty row and writes no items.
    std::vector<std::string> rows(1);
    for (const char c : picture) {
        if (c == '/')
            rows.emplace_back();
        else
            rows.back() += c;
    }
    return rows;
}

/// Items of one layer of the board.
void WriteItems(std::string_view picture, LevelData& level) {
    // Pictures start at the top, cell data at the bottom: in "rr/rrg" row 0 goes to height 1. A
    // floor or ceiling picture with fewer rows than the board would therefore land too low.
    const std::vector<std::string> rows = Rows(picture);
    for (size_t row = 0; row < rows.size(); ++row)
        for (size_t x = 0; x < rows[row].size(); ++x)
            if (const char letter = rows[row][x]; letter != '.' && letter != '#')
                WriteItem(
                    letter,
                    *level.mutable_columndata(int(x))->mutable_celldata(int(rows.size() - 1 - row))->add_itemdata());
}

void WriteBoard(std::string_view picture, LevelData& level) {
    const std::vector<std::string> rows = Rows(picture);
    // A blank anywhere selects the notation of level files. `BoardPicture` then writes the cells
    // and their items, so `WriteLevel` must not write the picture a second time.
    if (picture.find(' ') != picture.npos) {
        std::vector<BoardPicture::Row> cells;
        for (const std::string& row : rows) {
            const std::vector<std::string_view> words = Words::Of(row);
            cells.push_back({{words.begin(), words.end()}});
        }
        return BoardPicture::Read(cells, level);
    }
    level.set_height(int(rows.size()));
    // The longest row sets the width. Cells missing from shorter rows exist and are empty; only
    // '#' makes a hole.
    for (const std::string& row : rows) level.set_width(std::max(level.width(), int(row.size())));
    for (size_t x = 0; x < size_t(level.width()); ++x) {
        ColumnData& column = *level.add_columndata();
        for (auto row = rows.rbegin(); row != rows.rend(); ++row)
            column.add_celldata()->set_exist(x >= row->size() || (*row)[x] != '#');
    }
}

constexpr int EndlessRefillGroup = BoardPicture::DefaultGroup;

std::shared_ptr<LevelData> WriteLevel(std::string_view picture, const TestLevel::Options& options) {
    auto level = std::make_shared<LevelData>();
    WriteBoard(picture, *level);
    level->set_levelno(100);  // past all tutorials
    level->set_move(options.moves);
    // Turns plane machines off; `PlaneLevel` replaces the value through `adjust`.
    level->add_planemachinetargets(-1);
    for (const auto& [type, amount] : options.goals) {
        auto* const goal = level->add_goaldata();
        goal->set_goaltype(type);
        goal->set_amount(amount);
    }
    auto* const group = level->add_groupdata();
    group->set_groupid(EndlessRefillGroup);
    group->set_selectablecount(int(options.endlessRefill.size()));
    // Letters have equal ratios. A letter given twice makes two entries, so "rrg" favours `r`.
    for (const char letter : options.endlessRefill) {
        auto* const candidate = group->add_itemratiodata();
        candidate->set_ratio(1);
        WriteItem(letter, *candidate->mutable_itemdata());
    }
    for (int x = 0; x < level->width(); ++x) {
        ColumnData& column = *level->mutable_columndata(x);
        // Columns beyond the end of `refill` get no fixed items and go straight on to what
        // follows.
        if (x < int(options.refill.size()))
            for (const char letter : options.refill[size_t(x)])
                WriteItem(letter, *column.add_predefinedfillcolumndata());
        // Decides what comes after the fixed items: a random pick from the group, or a
        // placeholder, with which nothing more falls in.
        ItemData& last = *column.mutable_autofillcolumndata();
        if (options.endlessRefill.empty())
            last.set_itemtype(ItemType::PlaceholderItem);
        else
            last.set_groupid(EndlessRefillGroup);
    }
    // Items are appended to their cell, so the order of these calls is the order from floor to
    // ceiling.
    WriteItems(options.floor, *level);
    if (picture.find(' ') == picture.npos) WriteItems(picture, *level);
    WriteItems(options.ceil, *level);
    // Comes last, so a test can change anything written above.
    if (options.adjust) options.adjust(*level);
    return level;
}

/// Moves and goals without an interface. A board without a match would be shuffled when the attempt starts: the items
/// come after that.
class TestLevelStrategy final : public DefaultLevelStrategy {
public:
    explicit TestLevelStrategy(bool canEnd) : _canEnd(canEnd) {}

    int LevelType() override { return ::LevelType::Main; }
    using DefaultLevelStrategy::GetLevelName;
    // The override would hide the other overloads of this name without the using declaration
    // above.
    std::string GetLevelName(int) override { return "Test.tessar"; }
    std::string GetLevelFolder() override { return ""; }
    std::string GetMode() override { return "Test"; }
    std::string GetLevelQuitDialogPath() override { return ""; }
    std::string GetLevelRetryDialogPath() override { return ""; }
    void CreateUI() override {}
    void CreateBorder() override {}
    // Finishes without doing anything, so the start of a level takes no time for an introduction.
    Routine PerformLevelStartOperations(LevelStartReason) override { co_return; }

    // A level without goals can't be won, but it can still run out of moves.
    bool CheckLevelWinCondition() override { return _canEnd && DefaultLevelStrategy::CheckLevelWinCondition(); }

    // Keeps a full copy of the level data and then strips the items from the cells, so the attempt
    // starts on an empty board. `OnLevelSessionStart` must follow before this runs again, or the
    // copy would be taken from stripped data.
    void UpdateResolvedItemGroups() override {
        LevelData& level = *Level::Instance().Data;
        _full = level;
        for (ColumnData& column : *level.mutable_columndata())
            for (auto& cell : *column.mutable_celldata()) cell.clear_itemdata();
    }
    // Puts the full data back and creates the items from it. The colours are counted again, as the
    // earlier count can't have included them.
    void OnLevelSessionStart() override {
        Level& level = Level::Instance();
        *level.Data = _full;
        LevelBuilder::Instance().CreateInitialItems(*level.Grid, *level.Data);
        level.CalculateColorCount();
    }

private:
    const bool _canEnd;
    LevelData _full;
};

}  // namespace

TestLevel::TestLevel(std::string_view picture) : TestLevel(picture, {}) {}

TestLevel::TestLevel(std::string_view picture, Options options)
    : _board(std::make_shared<TestLevelStrategy>(!options.goals.empty()), WriteLevel(picture, options),
             {.graphics = options.graphics, .seed = options.seed, .listening = options.listening}),
      _shuffles(options.shuffles) {
    // The lock must be held before the first frame, or the loop could already look for moves.
    HoldShuffles();
    Step();
}

/// The loop looks for possible moves only while no lock at all is held.
void TestLevel::HoldShuffles() {
    // Adds exactly one, which `Audit` takes off and puts back, so it has to run once per attempt.
    if (!_shuffles) StateService::Instance().WinLock.Increase();
}

void TestLevel::Tap(int x, int y) { Engine().Tap(BareBoard::PlaceOf(At(x, y))); }
void TestLevel::Step(int frames) { Engine().Step(frames); }

void TestLevel::Retry() {
    Level().Retry();
    // The new attempt needs its own hold, again before its first frame.
    HoldShuffles();
    Step();
}

void TestLevel::RunUntilSettled(float seconds) {
    int quietFrames = 0;
    const auto isSettled = [&] {
        // A single busy frame starts the count over, so short pauses between two falls do not pass
        // for rest.
        quietFrames = BareBoard::IsQuiet() ? quietFrames + 1 : 0;
        return quietFrames > BareBoard::QuietFramesBeforeRest || IsOver();
    };
    // A timeout is recorded without stopping, so the audit still runs and may show the cause. A
    // level that is over is not audited.
    if (!Engine().StepUntil(isSettled, seconds)) ADD_FAILURE() << "The board does not come to rest: " << Picture();
    if (!IsOver()) Audit();
}

bool TestLevel::IsOver() const {
    return StateService::Instance().LevelWinFlowStarted || StateService::Instance().MainLoopLock.IsLocked();
}

void TestLevel::Audit() const {
    LockCounter& win = StateService::Instance().WinLock;
    // The audit must not see the fixture's own lock. The check is an EXPECT because an ASSERT
    // would return early and leave the lock lowered.
    if (!_shuffles) win.Decrease();  // raised by `HoldShuffles`
    EXPECT_EQ(BoardAudit::FindFaults(Grid()), "") << Picture();
    if (!_shuffles) win.Increase();
}

std::string TestLevel::Picture(ItemLayer layer) const {
    std::string picture;
    // Runs from the top row down, the reverse of the grid's own numbering, so that the result can
    // be compared with the picture passed in.
    for (int y = Grid().Height - 1; y >= 0; --y) {
        for (int x = 0; x < Grid().Width; ++x) {
            const Cell& cell = At(x, y);
            ItemBase* const item = layer == ItemLayer::Main   ? cell.LogicalItemWithoutCeilItem()
                                   : layer == ItemLayer::Ceil ? static_cast<ItemBase*>(cell.CeilItem())
                                                              : static_cast<ItemBase*>(cell.FloorItem());
            const char letter = LetterOf(item);
            // Holes come first, whatever the cell holds. Both rocket directions are written as
            // `R`, so a test need not know which way a new rocket lies.
            picture += !cell.Exist ? '#' : letter == 'H' ? 'R' : letter;
        }
        if (y > 0) picture += '/';
    }
    return picture;
}

uint64_t TestLevel::Checksum() const { return BoardAudit::Checksum(Grid()); }

// The `::` is needed because the member function hides the class of the same name.
Level& TestLevel::Level() const { return ::Level::Instance(); }
Grid& TestLevel::Grid() const { return *Level().Grid; }
// Coordinates are not checked, so they must lie on the grid; a hole is found through the cell's
// `Exist`.
Cell& TestLevel::At(int x, int y) const { return *Grid().Item(x, y); }
ItemBase* TestLevel::ItemAt(int x, int y) const { return At(x, y).LogicalItemWithoutCeilItem(); }
