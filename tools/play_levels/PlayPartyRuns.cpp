// play_party_runs reflex|labyrinth [-t] [GAMES]
//     Plays every reflex level or every labyrinth with the simple player and prints a table. With -t it plays other
//     games, and writes the tuned target score or moves into the level's text.

#include <regex>

#include "app/levels/LevelType.h"
#include "board/loading/LevelDataRules.h"
#include "engine/util/Format.h"
#include "level/parties/labyrinth/paths/PathExistenceFinder.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level_text/LevelFiles.h"
#include "level_text/LevelText.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "play_levels/AllCores.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/PartyPlayers.h"
#include "protocol/level/LevelData.pb.h"

namespace {

using Data::Level::LevelData;
using Results = std::vector<int>;  // one for each game

constexpr int ReflexLevels = 65, Labyrinths = 24, StepsOfLabyrinth = 3;
// Serves as the score that ends a reflex game, as the moves given to a labyrinth, and as the mark
// of a game that got stuck.
constexpr int Unlimited = 999;
constexpr float FrameSeconds = 1 / 15.f;

// One line of the table. The setting is the target score of a reflex level or the moves of a
// labyrinth; least and most are the extremes over all games.
struct Row {
    int levelNo = 0, setting = 0;
    double winRate = 0;
    int least = 0, most = 0;
};

// Only the folder of the rescue level's path is kept; the file name is replaced.
std::filesystem::path FileOf(const char* kind, int levelNo) {
    return LevelFiles::OfRescueLevel(levelNo).replace_filename(Format("{0}Level{1:D3}.level", kind, levelNo));
}

// Each call makes a new object, so callers can change its target or moves without touching the
// file.
std::shared_ptr<LevelData> Read(const std::filesystem::path& file, int levelType) {
    const auto level = std::make_shared<LevelData>(LevelText::Read(LevelFiles::Read(file)).level);
    LevelDataRules::Complete(*level);
    level->set_leveltype(levelType);
    return level;
}

// The line break in the pattern ties the name to the start of a line. A text without such a line
// is written back unchanged.
void WriteLine(const std::filesystem::path& file, const std::string& name, int value) {
    LevelFiles::Write(file, std::regex_replace(LevelFiles::Read(file), std::regex("\n" + name + " +\\d+"),
                                               Format("\n{0} {1}", name, value)));
}

/// Returns the value between the least and the most whose win rate is nearest to the wanted one.
int Tune(const Results& results, double wanted, const std::function<double(int)>& winRate) {
    // The results must not be empty. On equal distance the smaller value stays: for scores 10, 20,
    // 30 and 40 and a wanted rate of 0.5, every target from 21 to 30 is won by two of four, and 21
    // is returned.
    const auto [least, most] = std::ranges::minmax(results);
    int best = least;
    for (int value = least; value <= most; ++value)
        if (std::abs(winRate(value) - wanted) < std::abs(winRate(best) - wanted)) best = value;
    return best;
}

double Share(const Results& results, const std::function<bool(int)>& isWon) {
    return double(std::ranges::count_if(results, isWon)) / double(results.size());
}

/// Returns the score at which the last life was lost.
int PlayReflexGame(HeadlessLevel& board, std::mt19937& chance) {
    constexpr float Quickest = 0.7f, Slowest = 2.5f, SecondLook = 0.4f, PressSeconds = 2 / 60.f;
    const LevelReflexPartyService& reflex = LevelReflexPartyService::Instance();
    while (!reflex.IsCountdownRunning()) board.Frame(FrameSeconds);
    // Each pass of this loop deals with one target, from its reaction time to the change of score
    // or life that ends it.
    while (!reflex.IsOutOfLives() && !board.IsOver() && reflex.Score < Unlimited) {
        const std::pair before{reflex.Score, reflex.Life};
        const auto isSameTarget = [&] { return before == std::pair{reflex.Score, reflex.Life} && !board.IsOver(); };
        // The reaction time is drawn anew for each target and includes the press, which leaves a
        // wait of about 0.67 to 2.47 seconds.
        float wait = std::uniform_real_distribution(Quickest, Slowest)(chance) - PressSeconds;
        // If a tap doesn't settle the target, the player looks again after the shorter wait.
        for (; isSameTarget(); wait = SecondLook) {
            // The last frame is cut to what is left of the wait: 0.7 seconds run as ten full
            // frames and one of 1/30 second.
            for (; wait > 0 && isSameTarget(); wait -= FrameSeconds) board.Frame(std::min(wait, FrameSeconds));
            // The target can change during the wait. A tap would then answer a target that the
            // player has had no time to react to.
            if (const auto move = ChooseReflexMove(reflex.TargetMatchType); move && isSameTarget()) board.Tap(*move);
        }
    }
    return reflex.Score;
}

// The countdowns don't depend on the target, so one series of games without a target tells the odds of any target.
Row PlayReflexLevel(int levelNo, int games, bool tunes) {
    const auto level = Read(FileOf("Reflex", levelNo), LevelType::Reflex);
    int target = level->reflextargetscore();
    level->set_reflextargetscore(Unlimited);
    // Plain runs get even seeds and tuning runs odd ones, such as 6 and 7 for level 3. No two
    // levels share a seed, and a plain run checks a tuned target on games it wasn't tuned on.
    const uint32_t seed = uint32_t(levelNo * 2 + tunes);
    std::mt19937 chance(seed);
    HeadlessLevel board(level, seed);
    Results scores;
    for (int game = 0; game < games; ++game, board.Retry()) scores.push_back(PlayReflexGame(board, chance));

    const auto winRate = [&](int goal) { return Share(scores, [goal](int score) { return score >= goal; }); };
    if (tunes) {
        target = Tune(scores, levelNo == 1 ? 0.9 : 0.5, winRate);  // the first level is the tutorial
        WriteLine(FileOf("Reflex", levelNo), "target-score", target);
    }
    return {levelNo, target, winRate(target), std::ranges::min(scores), std::ranges::max(scores)};
}

/// Adds the moves that each game took for this step; `Unlimited` if it got stuck.
void DigStep(int levelNo, uint32_t seed, Results& moves) {
    const auto level = Read(FileOf("Labyrinth", levelNo), LevelType::Labyrinth);
    level->set_move(Unlimited);
    HeadlessLevel board(level, seed);
    LabyrinthPlayer player(seed);
    // Entry by entry these are the same games in every step, so the count goes on from the steps
    // before.
    for (int& total : moves) {
        for (auto move = player.ChooseMove(); move; move = player.ChooseMove(), ++total) {
            board.Tap(*move);
            board.RunUntilRest(30, FrameSeconds);
        }
        // The player gives up both when the tunnel is through and when nothing can be tapped, so
        // the path is looked up again to tell the two apart. A later step may count on from 999,
        // but the game then still ends at 999 or more.
        if (!PathExistenceFinder(board.Grid(), *level).IsPathExist()) total = Unlimited;
        board.Retry();
    }
}

Row PlayLabyrinth(int index, int games, bool tunes) {
    // One stock of moves has to last for all steps, so they add to the same totals: steps of 12, 9
    // and 15 moves make 36. The stock is read from and written to the level of the first step.
    Results moves(static_cast<size_t>(games));
    for (int step = 0; step < StepsOfLabyrinth; ++step) {
        const int levelNo = LabyrinthPartyService::GetLevelAtIndex(index, step);
        DigStep(levelNo, uint32_t(levelNo * 2 + tunes), moves);
    }
    const int first = LabyrinthPartyService::GetLevelAtIndex(index, 0);
    int stock = Read(FileOf("Labyrinth", first), LevelType::Labyrinth)->move();
    // Here a low result wins, the other way round than with reflex scores.
    const auto winRate = [&](int limit) { return Share(moves, [limit](int taken) { return taken <= limit; }); };
    if (tunes) {
        stock = Tune(moves, index == 0 ? 0.9 : 1.0 / 3, winRate);  // the first labyrinth is the tutorial
        WriteLine(FileOf("Labyrinth", first), "moves", stock);
    }
    return {first, stock, winRate(stock), std::ranges::min(moves), std::ranges::max(moves)};
}

}  // namespace

int main(int count, char** arguments) {
    const std::string_view kind = count > 1 ? arguments[1] : "";
    const bool isReflex = kind == "reflex", tunes = count > 2 && std::string_view(arguments[2]) == "-t";
    // With -t the number of games stands one argument further on. Text that isn't a number becomes
    // 0 and ends in the usage message.
    const int games = count > 2 + tunes ? std::atoi(arguments[2 + tunes]) : 100;
    if (games < 1 || (!isReflex && kind != "labyrinth")) {
        std::fputs("usage: play_party_runs reflex|labyrinth [-t] [GAMES]\n", stderr);
        return 2;
    }
    const int jobs = isReflex ? ReflexLevels : Labyrinths;
    const auto rows = OnAllCores<Row>(jobs, [&](int job) {
        // Reflex levels are numbered from 1, labyrinths are indexed from 0.
        return isReflex ? PlayReflexLevel(job + 1, games, tunes) : PlayLabyrinth(job, games, tunes);
    });
    std::printf("level %7s    won  least  most\n", isReflex ? "target" : "moves");
    for (const Row& row : rows)
        std::printf("%5d %7d %5.1f%% %6d %5d\n", row.levelNo, row.setting, 100 * row.winRate, row.least, row.most);
    return std::ssize(rows) == jobs ? 0 : 1;
}
