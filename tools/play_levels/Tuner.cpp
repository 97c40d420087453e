#include "play_levels/Tuner.h"

#include <cmath>
#include <map>
#include <regex>

#include "play_levels/Difficulty.h"
#include "protocol/level/LevelData.pb.h"

namespace {

constexpr int GamesPerRound = 24, MaxRounds = 14;
/// The band must hold the win rate give or take this many standard errors.
constexpr double Certainty = 1.7;
/// How far the win rate may stay from its target within a wide band.
constexpr double Tolerance = 0.08;

/// Estimates win rates from games played with different numbers of moves. A game also tells whether fewer moves would
/// have been enough, but only roughly, since the player spends its power-ups as the moves run out.
class WinRates {
public:
    void Add(int moves, const Trial& trial) { _byMoves[moves].Add(trial); }

    /// The games that tell something about this number of moves.
    Trial At(int moves) const {
        constexpr int Reach = 2;
        Trial pooled;
        for (auto entry = _byMoves.lower_bound(moves); entry != _byMoves.end() && entry->first <= moves + Reach;
             ++entry)
            pooled.Add(entry->second);
        return pooled;
    }

private:
    std::map<int, Trial> _byMoves;
};

/// One more move wins about this many more games; the curve is steepest in its middle.
double GainPerMove(double winRate, int moves) { return std::max(0.02, 5.5 * winRate * (1 - winRate) / moves); }

}  // namespace

Tuner::Result Tuner::Tune(const Data::Level::LevelData& level, uint32_t seed, int care) {
    const Difficulty::Band band = Difficulty::BandOf(level.levelno(), level.leveldifficulty());
    const auto allowed = [](double moves) {
        return std::clamp(int(std::lround(moves)), Difficulty::LeastMoves, Difficulty::MostMoves);
    };
    Result result;
    WinRates rates;
    int next = allowed(level.move());
    for (int round = 0; round < MaxRounds; ++round) {
        const int moves = result.moves = next;
        const Trial trial = Trial::Play(level, moves, GamesPerRound * care, seed * MaxRounds + uint32_t(round));
        rates.Add(moves, trial);
        result.played.Add(trial);

        const Trial known = rates.At(moves);
        const double rate = result.winRate = known.WinRate(moves), miss = band.target - rate;
        const double error = std::sqrt(band.target * (1 - band.target) / known.games);
        const bool isSure =
            rate - Certainty * error >= band.least && (band.most == 1 || rate + Certainty * error <= band.most);
        if (isSure && std::abs(miss) <= Tolerance) break;
        if (std::abs(miss) < error) continue;
        next = allowed(moves + miss / GainPerMove(rate + miss / 2, moves));
        const bool isAtLimit = next == moves && (moves == Difficulty::LeastMoves || moves == Difficulty::MostMoves);
        if (isAtLimit && (isSure || std::abs(miss) > 3 * error)) break;
    }
    result.fits = band.Holds(result.winRate) && result.played.hung == 0 &&
                  result.played.stuck <= Difficulty::MostStuck / 2 * result.played.games;
    return result;
}

std::string Tuner::WithMoves(const std::string& text, int moves) {
    return std::regex_replace(text, std::regex(R"((^|\n)moves +\d+)"), "$1moves " + std::to_string(moves));
}
