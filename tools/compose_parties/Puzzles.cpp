/*
 * Makes puzzles by colouring a layout at random until one turns out solvable, long enough and
 * hard. `Compose` drafts the colours, searches the quick `PuzzleBoard` for a solution and writes
 * the level text with that solution in a comment line. `IsSolved` reads the line back and replays
 * it on the real level, while `IsHard` makes sure that a simple player and random taps mostly
 * fail. The dice are seeded with the position, so a position gives the same candidates each time.
 */
#include "compose_parties/Puzzles.h"

#include <map>
#include <sstream>

#include "app/levels/LevelType.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "compose_levels/Dice.h"
#include "compose_parties/PartyLevels.h"
#include "compose_parties/PuzzleBoard.h"
#include "engine/util/Format.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/Trial.h"
#include "protocol/level/LevelData.pb.h"

namespace {

using Rows = std::vector<std::string>;

// `Write` puts this before the taps and `ReadSolution` searches for it, so both must agree on the
// format.
constexpr std::string_view SolutionPrefix = "# solution";
constexpr float QuickFrame = 1 / 15.f;
constexpr int MaxCandidates = 20000;
constexpr size_t NarrowBeam = 25, WideBeam = 1500;

struct Draft {
    Rows rows;
    std::string goalColours;
};

char LetterOf(char role) {
    // The two strings are read in parallel: `Y` is third in both orders and becomes `C`. A role
    // that isn't listed makes `at` throw.
    constexpr std::string_view Roles = "#XYod><^v!", Letters = "#cCadHHRRB";
    return Letters.at(Roles.find(role));
}

/// Cubes often repeat a neighbour, so that the board shows shapes instead of noise.
Draft Colour(const Layout& layout, Dice& dice) {
    std::string palette = "yrbgp";
    dice.Shuffle(palette);
    palette.resize(dice.Chance(0.4) ? 3 : 4);
    // Only a symmetrical layout can get mirrored colours, and then in about half of the drafts.
    const bool isMirrored = layout.Mirrored().rows == layout.rows && dice.Chance(0.5);
    Draft draft{layout.rows};
    for (int y = 0; y < layout.Height(); ++y) {
        std::string& row = draft.rows[size_t(y)];
        for (int x = 0; x < layout.Width(); ++x) {
            char& cell = row[size_t(x)];
            // The right half copies cells of the same row that are already coloured: at width 7, x
            // 4 to 6 take x 2 to 0. To repeat the left neighbour, the layout is asked whether it
            // was a cube, since the row already holds its final letter.
            if (cell != '*')
                cell = LetterOf(cell);
            else if (isMirrored && x > (layout.Width() - 1) / 2)
                cell = row[size_t(layout.Width() - 1 - x)];
            else if (layout.LetterAt({x - 1, y}) == '*' && dice.Chance(0.12))
                cell = row[size_t(x - 1)];
            else
                cell = palette[size_t(dice.Below(int(palette.size())))];
        }
    }
    // Without goal colours only obstacles count. If there are none, every colour becomes a goal
    // and all cubes must go. Otherwise one colour is added in about three of ten drafts.
    const bool hasObstacles = PuzzleBoard(draft.rows, "").Remaining() > 0;
    draft.goalColours = !hasObstacles ? palette : palette.substr(0, dice.Chance(0.3));
    return draft;
}

std::string Write(const Layout& layout, const Draft& draft, const PuzzleBoard::Taps& solution) {
    static const std::map<char, const char*> goalNames = {{'a', "balloon"}, {'c', "crate"}, {'d', "bird"},
                                                          {'y', "yellow"},  {'r', "red"},   {'b', "blue"},
                                                          {'g', "green"},   {'p', "purple"}};
    const std::string picture =
        PartyLevels::Picture(draft.rows, [](char c) { return c == 'C' ? "c2" : std::string(1, c); });
    std::string goals, taps;
    // Only goals that are on the board are listed. Crates of two layers are drawn as `c2`, so the
    // search for `c` finds them too.
    for (const char letter : "acd" + draft.goalColours)
        if (picture.find(letter) != picture.npos)
            goals += (goals.empty() ? "" : ", ") + std::string(goalNames.at(letter));
    for (const GridPoint tap : solution) taps += Format(" {0},{1}", tap.x, tap.y);
    // The move limit is exactly the length of the solution, with none to spare.
    return Format("# {0}\n{1}{2}\nmoves {3}\ngoals {4}\nrefill .\nplanes none\n\n{5}", layout.idea,
                  std::string(SolutionPrefix), taps, int(solution.size()), goals, picture);
}

PuzzleBoard::Taps ReadSolution(const std::string& text) {
    const size_t start = text.find(SolutionPrefix);
    if (start == text.npos) return {};
    std::istringstream line(text.substr(start + SolutionPrefix.size()));
    PuzzleBoard::Taps taps;
    char comma = 0;
    // Stops at the first thing that isn't a number, which is the word `moves` on the next line. A
    // text without a solution gives no taps.
    for (GridPoint tap; line >> tap.x >> comma >> tap.y;) taps.push_back(tap);
    return taps;
}

/// Every cell that can be tapped.
PuzzleBoard::Taps MovesOn(const Grid& grid) {
    const auto colourAt = [&](int x, int y) {
        const bool isInside = x >= 0 && x < grid.Width && y >= 0 && y < grid.Height;
        const ItemBase* const item = isInside ? grid.Item(x, y)->LogicalItem() : nullptr;
        return item && item->ItemType == ItemType::CubeItem ? item->MatchType : MatchType::None;
    };
    PuzzleBoard::Taps moves;
    for (int x = 0; x < grid.Width; ++x) {
        for (int y = 0; y < grid.Height; ++y) {
            const ItemBase* const item = grid.Item(x, y)->LogicalItem();
            // This relies on the order of the `ItemType` values: those after `PlaneMachineItem`
            // can't be tapped.
            if (!item || item->ItemType > ItemType::PlaneMachineItem) continue;
            const std::array around{colourAt(x - 1, y), colourAt(x + 1, y), colourAt(x, y - 1), colourAt(x, y + 1)};
            // A cube needs a neighbour of its colour, while other items can be tapped alone. Each
            // cube of a group is listed, so random taps favour large groups.
            if (item->ItemType != ItemType::CubeItem || std::ranges::count(around, item->MatchType) > 0)
                moves.push_back({x, y});
        }
    }
    return moves;
}

/// The obvious moves must fail more often than not, and chance almost always.
bool IsHard(const std::string& text) {
    const auto level = PartyLevels::Read(text, LevelType::Puzzle);
    // At most 1 of 50 random games may be won.
    return Trial::Play(*level, level->move(), 5, 1).WinRate() < 0.3 && Puzzles::CountRandomWins(text, 50, 1) <= 1;
}

}  // namespace

std::string Puzzles::Compose(int position) {
    const Layout layout = PartyLevels::LayoutAt("puzzle_layouts", position);
    // Positions 0 to 7 need 4 to 7 moves, those up to 49 need 5 to 8, and later ones 6 to 9.
    const int fewestMoves = position < 8 ? 4 : position < 50 ? 5 : 6, mostMoves = fewestMoves + 3;
    Dice dice{uint32_t(position)};
    for (int candidate = 0; candidate < MaxCandidates; ++candidate) {
        const Draft draft = Colour(layout, dice);
        const PuzzleBoard board(draft.rows, draft.goalColours);
        if (board.Moves().size() < 4) continue;
        // The narrow search is cheap and sorts out most drafts before the wide one runs.
        auto solution = board.Solve(mostMoves, NarrowBeam);
        if (!solution || std::ssize(*solution) < fewestMoves) continue;
        // Looks harder for a shorter way, which would make the puzzle easier than it seems. If 5
        // moves were found and at least 4 are needed, a way in 4 replaces the solution, and a way
        // in 3 rejects the draft.
        if (const auto shorter = board.Solve(int(solution->size()) - 1, WideBeam)) solution = shorter;
        if (std::ssize(*solution) < fewestMoves) continue;
        if (const std::string text = Write(layout, draft, *solution); IsSolved(text, 4) && IsHard(text)) return text;
    }
    throw std::runtime_error("no puzzle found for the layout " + layout.name);
}

bool Puzzles::IsSolved(const std::string& text, int attempts) {
    HeadlessLevel level(PartyLevels::Read(text, LevelType::Puzzle), 1);
    for (int attempt = 0; attempt < attempts; ++attempt) {
        if (attempt > 0) level.Retry();
        // The solution must work at different frame lengths. Four attempts use each of them once,
        // and eight use each twice.
        const float frame = std::array{1 / 60.f, 1 / 30.f, 1 / 20.f, 1 / 45.f}[size_t(attempt % 4)];
        for (const GridPoint tap : ReadSolution(text)) {
            level.RunUntilRest(30, frame);
            level.Tap(tap);
        }
        level.RunUntilRest(30, frame);
        // A shuffle is random, so a win that needed one doesn't count.
        if (level.HowItEnded() != HeadlessLevel::End::Won || level.Shuffles() > 0) return false;
    }
    return true;
}

int Puzzles::CountRandomWins(const std::string& text, int games, uint32_t seed) {
    const auto data = PartyLevels::Read(text, LevelType::Puzzle);
    HeadlessLevel level(data, seed);
    Dice dice(seed);
    int wins = 0;
    for (int game = 0; game < games; ++game) {
        if (game > 0) level.Retry();
        // The level is run until it rests before the moves are counted, so the last tap also takes
        // full effect before the result is read.
        for (int move = 0; level.RunUntilRest(30, QuickFrame) && !level.IsOver() && move < data->move(); ++move) {
            const PuzzleBoard::Taps moves = MovesOn(level.Grid());
            if (moves.empty()) break;
            level.Tap(moves[size_t(dice.Below(int(moves.size())))]);
        }
        wins += level.HowItEnded() == HeadlessLevel::End::Won;
    }
    return wins;
}
