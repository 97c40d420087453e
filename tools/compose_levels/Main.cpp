// compose_levels [-s SEED] [-d] (LEVEL | FIRST-LAST)...
//
// Composes and tunes main levels, and overwrites their texts in assets/Levels/Game. It never touches the levels that
// are drawn by hand. Another SEED gives other colours and other games. With -d it writes untuned drafts without
// playing.

#include <cstdio>

#include "board/loading/LevelDataService.h"
#include "compose_levels/Dress.h"
#include "compose_levels/Plan.h"
#include "level_text/LevelFiles.h"
#include "level_text/LevelText.h"
#include "play_levels/AllCores.h"
#include "play_levels/Difficulty.h"
#include "play_levels/Tuner.h"

using Data::Level::LevelData;

namespace {

constexpr int ProbeGames = 7, ProbeMoves = 46, DraftMoves = 25, DraftPressure = 3;
/// Narrower than what is allowed, which leaves the tuner room to move.
constexpr int LeastProbedMoves = 18, MostProbedMoves = 35;
/// Casts to try beyond those of the plan.
constexpr int SpareCasts = 8;

class Composer {
public:
    Composer(int levelNo, const Plan& plan, uint32_t seed)
        : _levelNo(levelNo), _plan(plan), _dice(seed * 10'000 + uint32_t(levelNo)) {}

    std::string Draft() { return DressOf(_plan.casts.front()).Write(DraftMoves); }

    /// Nullopt when no cast gives a playable level.
    std::optional<std::string> Compose() {
        for (const Cast& cast : _plan.casts)
            if (const auto text = TryCast(cast)) return text;
        for (int i = 0; i < SpareCasts; ++i) {
            const auto cast = Cast::Choose(*_plan.layout, _levelNo, i < SpareCasts / 2 ? _plan.star : nullptr, _dice);
            if (const auto text = cast ? TryCast(*cast) : std::nullopt) return text;
        }
        return {};
    }

private:
    Dress DressOf(const Cast& cast) {
        const Difficulty::Mark mark = Difficulty::PlannedMark(_levelNo);
        return {_plan.layout, cast, mark, DraftPressure + int(mark), NextSeed()};
    }

    /// Searches for the pressure at which the level needs a reasonable number of moves.
    std::optional<std::string> TryCast(const Cast& cast) {
        Dress dress = DressOf(cast);
        for (int low = 0, high = Dress::MaxPressure; low <= high; dress.pressure = (low + high + 1) / 2) {
            LevelData level = LevelText::Read(dress.Write(DraftMoves)).level;
            level.set_levelno(_levelNo);
            const Trial probe =
                Trial::Play(level, ProbeMoves, ProbeGames, NextSeed(), Difficulty::ExperienceAt(_levelNo));
            int moves = probe.stuck + probe.hung > 0 ? Trial::MaxMoves : GuessMoves(probe, dress.mark);
            if (moves >= LeastProbedMoves && moves <= MostProbedMoves) {
                level.set_move(moves);
                const Tuner::Result tuned = Tuner::Tune(level, NextSeed());
                const bool isSmooth = tuned.played.shuffled * 2 < tuned.played.games;
                if (tuned.fits && isSmooth) return dress.Write(tuned.moves);
                moves = tuned.moves == Difficulty::LeastMoves ? 0 : Trial::MaxMoves;
            }
            if (moves < LeastProbedMoves)
                low = dress.pressure + 1;
            else
                high = dress.pressure - 1;
        }
        return {};
    }

    /// A few games only tell the median; the moves for another win rate follow from the usual spread.
    int GuessMoves(const Trial& probe, int mark) const {
        constexpr double Spread = 0.17;
        const double target = Difficulty::BandOf(_levelNo, mark).target;
        return int(std::lround(probe.MovesToWin(0.5) * std::pow(target / (1 - target), Spread) - 1));
    }

    uint32_t NextSeed() { return uint32_t(_dice.Below(1 << 30)); }

    const int _levelNo;
    const Plan& _plan;
    Dice _dice;
};

}  // namespace

int main(int count, char** arguments) try {
    std::vector<int> levels;
    uint32_t seed = 1;
    bool writesDrafts = false;
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        const std::vector<int> range = LevelFiles::ReadRange(argument);
        if (argument == "-d")
            writesDrafts = true;
        else if (argument == "-s" && i + 1 < count)
            seed = uint32_t(std::atoi(arguments[++i]));
        else if (range.empty())
            throw std::runtime_error("usage: compose_levels [-s SEED] [-d] (LEVEL | FIRST-LAST)...");
        levels.insert(levels.end(), range.begin(), range.end());
    }

    const std::vector<Layout> layouts = Layout::ReadAll(LAYOUT_SOURCES);
    const std::map<int, Plan> plans = Plan::ForAllLevels(layouts, LevelDataService::LastLevel);
    std::erase_if(levels, [&](int levelNo) { return !plans.contains(levelNo); });
    if (levels.empty()) throw std::runtime_error("name at least one level that is not drawn by hand");

    const std::vector<int> written = OnAllCores<int>(int(levels.size()), [&](int job) {
        const int levelNo = levels[size_t(job)];
        const Plan& plan = plans.at(levelNo);
        Composer composer(levelNo, plan, seed);
        const std::optional<std::string> text = writesDrafts ? composer.Draft() : composer.Compose();
        if (text) LevelFiles::Write(LevelFiles::OfMainLevel(levelNo), *text);
        std::printf("%5d  %-16s %-15s%s\n", levelNo, plan.layout->name.c_str(), std::string(plan.star->name).c_str(),
                    text ? "" : " no playable cast");
        return text ? levelNo : 0;
    });
    for (const int levelNo : written) std::erase(levels, levelNo);
    for (const int levelNo : levels) std::fprintf(stderr, "level %d was not written\n", levelNo);
    return levels.empty() ? 0 : 1;
} catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 2;
}
