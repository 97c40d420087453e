// play_levels [-n GAMES] [-e PERCENT] [-s SEED] [LEVEL | FIRST-LAST]...
//     Plays main levels with the simple player, all of them unless some are named. Prints a table, and the levels that
//     are won too often or too seldom. With -e 1 the player is a beginner on every level, with -e 100 experienced.
// play_levels -t [-c CARE] [-s SEED] (LEVEL | FIRST-LAST)...
//     Tunes the moves of the levels and writes them into their texts. CARE multiplies the number of games.
// play_levels -r SEED MOVES
//     Repeats one run of the random player, to look for a fault.

#include <cstdio>
#include <map>
#include <set>

#include "board/loading/LevelDataService.h"
#include "level_text/LevelFiles.h"
#include "level_text/LevelText.h"
#include "play_levels/AllCores.h"
#include "play_levels/Difficulty.h"
#include "play_levels/RandomPlayer.h"
#include "play_levels/Tuner.h"
#include "tutorials/GameTutorialService.h"

using Data::Level::LevelData;

namespace {

struct Options {
    std::vector<int> levels;
    int games = 200, seed = 1, care = 1;
    int experience = 0;  // in percent; 0 means what people have at the level
    bool tunes = false;
};

struct Row {
    int levelNo = 0, mark = 0, moves = 0;
    Trial trial;
};

constexpr const char* MarkNames[] = {"normal", "hard", "super hard"};

LevelData ReadLevel(int levelNo) {
    LevelData level = LevelText::Read(LevelFiles::Read(LevelFiles::OfMainLevel(levelNo))).level;
    level.set_levelno(levelNo);
    return level;
}

/// Tuning and checking never share their games.
uint32_t SeedOf(const Options& options, int levelNo) {
    return uint32_t(options.seed * 2 + options.tunes) * 10'000 + uint32_t(levelNo);
}

void PrintList(const char* title, const std::vector<int>& levels) {
    std::printf("%s: %zu", title, levels.size());
    for (size_t i = 0; i < levels.size(); ++i) std::printf("%s%d", i == 0 ? " (" : " ", levels[i]);
    std::printf("%s\n", levels.empty() ? "" : ")");
}

template <class Result> std::vector<int> Missing(std::vector<int> levels, const std::vector<Result>& results) {
    for (const Result& result : results) std::erase(levels, result.levelNo);
    return levels;
}

void PrintTable(const std::vector<Row>& rows) {
    std::printf("level  difficulty  moves    won      band  moves used  shuffled  stuck\n");
    for (const auto& [levelNo, mark, moves, trial] : rows) {
        const Difficulty::Band band = Difficulty::BandOf(levelNo, mark);
        std::printf("%5d  %-10s %6d %5.1f%% %3.0f-%3.0f%%%c %11.1f %8.0f%% %5.1f%%\n", levelNo, MarkNames[mark], moves,
                    100 * trial.WinRate(), 100 * band.least, 100 * band.most, band.Holds(trial.WinRate()) ? ' ' : '!',
                    trial.MovesUsed(), 100.0 * trial.shuffled / trial.games, 100.0 * trial.stuck / trial.games);
    }
}

/// Returns false when a level is broken, as opposed to merely outside its band.
bool PrintSummary(const std::vector<Row>& rows, const std::vector<int>& crashed) {
    std::vector<int> outside, neverWon, stuck, hung;
    std::map<int, std::pair<int, Trial>> byMark;
    for (const auto& [levelNo, mark, moves, trial] : rows) {
        ++byMark[mark].first;
        byMark[mark].second.Add(trial);
        if (!Difficulty::BandOf(levelNo, mark).Holds(trial.WinRate())) outside.push_back(levelNo);
        if (trial.WinRate() == 0) neverWon.push_back(levelNo);
        if (trial.stuck > Difficulty::MostStuck * trial.games) stuck.push_back(levelNo);
        if (trial.hung > 0) hung.push_back(levelNo);
    }
    std::printf("\n");
    for (const auto& [mark, all] : byMark)
        std::printf("%d %s levels, won in %.0f%% of the games\n", all.first, MarkNames[mark],
                    100 * all.second.WinRate());
    PrintList("outside their band", outside);
    PrintList("never won", neverWon);
    PrintList("without a possible move in more than 1 game of 100", stuck);
    PrintList("with a board that never came to rest or was in disorder", hung);
    PrintList("crashed", crashed);
    return neverWon.empty() && stuck.empty() && hung.empty() && crashed.empty();
}

bool Report(const Options& options) {
    const auto rows = OnAllCores<Row>(int(options.levels.size()), [&](int job) {
        const int levelNo = options.levels[size_t(job)];
        const LevelData level = ReadLevel(levelNo);
        const float experience =
            options.experience > 0 ? float(std::min(options.experience, 100)) / 100 : Difficulty::ExperienceAt(levelNo);
        return Row{levelNo, level.leveldifficulty(), level.move(),
                   Trial::Play(level, level.move(), options.games, SeedOf(options, levelNo), experience)};
    });
    PrintTable(rows);
    return PrintSummary(rows, Missing(options.levels, rows));
}

bool Tune(Options options) {
    struct Tuned {
        int levelNo = 0;
        bool fits = false;
    };
    std::erase_if(options.levels, GameTutorialService::IsInfinityMovesLevel);
    auto tuned = OnAllCores<Tuned>(int(options.levels.size()), [&](int job) {
        const int levelNo = options.levels[size_t(job)];
        const Tuner::Result result = Tuner::Tune(ReadLevel(levelNo), SeedOf(options, levelNo), options.care);
        const std::filesystem::path file = LevelFiles::OfMainLevel(levelNo);
        LevelFiles::Write(file, Tuner::WithMoves(LevelFiles::Read(file), result.moves));
        std::printf("%5d: %d moves win %.0f%%; %d games, %d stuck\n", levelNo, result.moves, 100 * result.winRate,
                    result.played.games, result.played.stuck);
        return Tuned{levelNo, result.fits};
    });
    std::erase_if(tuned, [](const Tuned& level) { return !level.fits; });
    const std::vector<int> misfits = Missing(options.levels, tuned);
    PrintList("levels that need another board", misfits);
    return misfits.empty();
}

std::optional<Options> ReadOptions(const std::vector<std::string>& arguments) {
    Options options;
    const std::map<std::string, int*> numbers = {
        {"-n", &options.games}, {"-e", &options.experience}, {"-s", &options.seed}, {"-c", &options.care}};
    std::set<int> levels;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::vector<int> range = LevelFiles::ReadRange(arguments[i]);
        levels.insert(range.begin(), range.end());
        if (arguments[i] == "-t") {
            options.tunes = true;
        } else if (const auto number = numbers.find(arguments[i]); number != numbers.end() && ++i < arguments.size()) {
            *number->second = std::max(1, std::atoi(arguments[i].c_str()));
        } else if (range.empty()) {
            return {};
        }
    }
    if (levels.empty() && options.tunes) return {};
    options.levels = {levels.begin(), levels.end()};
    for (int level = 1; levels.empty() && level <= LevelDataService::LastLevel; ++level)
        options.levels.push_back(level);
    return options;
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 4 && std::string_view(arguments[1]) == "-r") {
        const std::string faults =
            RandomPlayer::PlayAnything(uint32_t(std::atoi(arguments[2])), std::atoi(arguments[3]));
        std::printf("%s\n", faults.empty() ? "no faults" : faults.c_str());
        return !faults.empty();
    }
    const std::optional<Options> options = ReadOptions({arguments + 1, arguments + count});
    if (!options) {
        std::fputs("usage: play_levels [-n GAMES] [-e PERCENT] [-s SEED] [LEVEL | FIRST-LAST]...\n"
                   "       play_levels -t [-c CARE] [-s SEED] (LEVEL | FIRST-LAST)...\n"
                   "       play_levels -r SEED MOVES\n",
                   stderr);
        return 2;
    }
    return (options->tunes ? Tune(*options) : Report(*options)) ? 0 : 1;
}
