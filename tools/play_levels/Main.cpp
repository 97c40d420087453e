// play_levels [-n GAMES] [-m] [-p] [LEVEL | FIRST-LAST]...
// play_levels -r SEED MOVES
//
// Plays levels with a simple bot and prints the results. -m prints how many moves it needs when they are unlimited; -p
// prints the boards. -r replays one run of the random player, for debugging.

#include <cstdio>
#include <cstring>
#include <map>
#include <set>

#include "board/goals/LevelMoveService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "items/ItemBase.h"
#include "play_levels/AllCores.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/RandomPlayer.h"
#include "play_levels/SimplePlayer.h"
#include "protocol/level/LevelData.pb.h"

namespace {

struct Game {
    int level, seed;
    enum End { Won, OutOfMoves, NoPossibleMoves, Hung } end;
    int moves, movesLeft, shuffles;
    float seconds;  // in game time
};

/// Levels that never run out of moves end here at the latest.
constexpr int MaxMoves = 150;
constexpr float FrameSeconds = 1 / 30.f;

Game Play(int levelNo, int seed, bool hasAllMoves) {
    const auto file = HeadlessLevel::ReadFile(levelNo);
    if (hasAllMoves) file->set_move(MaxMoves);
    HeadlessLevel level(file, uint32_t(seed));
    SimplePlayer player{uint32_t(seed)};
    Game game{levelNo, seed, Game::Hung, 0, 0, 0, 0};
    const float start = Time::Game();
    while (level.RunUntilRest(60, FrameSeconds) && !level.IsOver() && game.moves < MaxMoves) {
        const auto move = player.ChooseMove(level.Grid());
        if (!move) {
            if (!level.RunUntilRest(60, FrameSeconds)) break;
            for (int i = 0; i < 60 && !level.IsOver(); ++i) level.Frame(FrameSeconds);  // a shuffle, or the end
            if (!level.IsOver() && !player.ChooseMove(level.Grid())) break;
            continue;
        }
        level.Tap(*move);
        ++game.moves;
    }
    switch (level.HowItEnded()) {
        case HeadlessLevel::End::Won: game.end = Game::Won; break;
        case HeadlessLevel::End::NoPossibleMoves: game.end = Game::NoPossibleMoves; break;
        case HeadlessLevel::End::OutOfMoves: game.end = Game::OutOfMoves; break;
        case HeadlessLevel::End::None: game.end = game.moves < MaxMoves ? Game::Hung : Game::OutOfMoves;
    }
    game.movesLeft = LevelMoveService::Instance().MovesLeft();
    game.shuffles = level.Shuffles();
    game.seconds = Time::Game() - start;
    return game;
}

void Report(int level, const std::vector<Game>& games) {
    int won = 0, shuffled = 0, stuck = 0, hung = 0, moves = 0, movesLeft = 0;
    float seconds = 0;
    for (const Game& game : games) {
        won += game.end == Game::Won;
        stuck += game.end == Game::NoPossibleMoves;
        hung += game.end == Game::Hung;
        shuffled += game.shuffles > 0;
        moves += game.moves;
        seconds += game.seconds;
        if (game.end == Game::Won) movesLeft += game.movesLeft;
        if (game.end == Game::Hung)
            std::fprintf(stderr, "level %d hangs with seed %d after %d moves\n", level, game.seed, game.moves);
    }
    const float all = float(games.size()) / 100;
    std::printf("%5d %6.0f%% %10.1f %8.1f %9.0f%% %8.0f%% %7.0f s%s\n", level, float(won) / all,
                won ? float(movesLeft) / float(won) : 0, float(moves) / all / 100, float(shuffled) / all,
                float(stuck) / all, seconds / all / 100, hung ? "  HANGS" : "");
}

void ReportMoves(int level, std::vector<Game> games) {
    std::sort(games.begin(), games.end(), [](const Game& a, const Game& b) { return a.moves < b.moves; });
    std::printf("%5d", level);
    for (const int percent : {10, 20, 30, 50, 70, 80, 90, 95})
        std::printf(" %5d", games[games.size() * size_t(percent) / 100].moves);
    std::printf("\n");
}

void PlayAll(const std::vector<int>& levels, int gamesEach, bool hasAllMoves) {
    const int jobs = int(levels.size()) * gamesEach;
    std::map<int, std::vector<Game>> games;
    const auto played = OnAllCores<Game>(
        jobs, [&](int job) { return Play(levels[size_t(job / gamesEach)], job % gamesEach + 1, hasAllMoves); });
    for (const Game& game : played) games[game.level].push_back(game);
    std::printf(
        hasAllMoves
            ? "moves that so many of the games need\nlevel   10%%   20%%   30%%   50%%   70%%   80%%   90%%   95%%\n"
            : "level    won  moves left    moves  shuffled    stuck  duration\n");
    for (const auto& [level, each] : games) hasAllMoves ? ReportMoves(level, each) : Report(level, each);
    if (int(played.size()) < jobs) std::fprintf(stderr, "%d games ended in a crash\n", jobs - int(played.size()));
}

void PrintBoard(int levelNo) {
    static constexpr const char* Cubes = ".yrbgpo";
    static constexpr const char* Items = "??RBMP??????????acudplkt?G?qi?fvNLjSnuwsTWOhmxVTK";
    HeadlessLevel level(levelNo);
    const Grid& grid = level.Grid();
    std::printf("\nlevel %d\n", levelNo);
    for (int y = grid.Height - 1; y >= 0; --y) {
        for (int x = 0; x < grid.Width; ++x) {
            const Cell& cell = *grid.Item(x, y);
            const ItemBase* const item = cell.LogicalItem();
            char letter = !cell.Exist                            ? ' '
                          : !item                                ? '.'
                          : item->ItemType == ItemType::CubeItem ? Cubes[int(item->MatchType)]
                                                                 : '?';
            if (item && item->ItemType > ItemType::CubeItem && item->ItemType < int(std::strlen(Items)))
                letter = Items[item->ItemType];
            std::printf("%c%c", letter,
                        cell.Exist && cell.FloorItem()   ? '_'
                        : item && item->LayerCount() > 1 ? char('0' + item->LayerCount())
                                                         : ' ');
        }
        std::printf("\n");
    }
}

}  // namespace

int main(int count, char** arguments) {
    std::set<int> levels;
    int games = 200;
    bool printsBoards = false, hasAllMoves = false;
    if (count == 4 && !std::strcmp(arguments[1], "-r")) {
        const std::string faults =
            RandomPlayer::PlayAnything(uint32_t(std::atoi(arguments[2])), std::atoi(arguments[3]));
        std::printf("%s\n", faults.empty() ? "no faults" : faults.c_str());
        return !faults.empty();
    }
    for (int i = 1; i < count; ++i) {
        int first = 0, last = 0;
        if (!std::strcmp(arguments[i], "-p")) {
            printsBoards = true;
        } else if (!std::strcmp(arguments[i], "-m")) {
            hasAllMoves = true;
        } else if (!std::strcmp(arguments[i], "-n") && i + 1 < count) {
            games = std::atoi(arguments[++i]);
        } else if (const int read = std::sscanf(arguments[i], "%d-%d", &first, &last); read > 0) {
            for (int level = first; level <= (read == 2 ? last : first); ++level) levels.insert(level);
        } else {
            std::fprintf(stderr, "play_levels [-n GAMES] [-m] [-p] [LEVEL | FIRST-LAST]...\n");
            return 2;
        }
    }
    if (levels.empty())
        for (int level = 1; level <= 40; ++level) levels.insert(level);
    if (printsBoards)
        for (const int level : levels) PrintBoard(level);
    else
        PlayAll({levels.begin(), levels.end()}, games, hasAllMoves);
}
