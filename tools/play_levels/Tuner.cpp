#include "play_levels/Tuner.h"

#include <cmath>
#include <map>
#include <regex>

#include "play_levels/Difficulty.h"
#include "protocol/level/LevelData.pb.h"

namespace {

constexpr int GamesPerRound = 24, MaxRounds = 12;
/// The band must hold the win rate give or take this many standard errors.
constexpr double Certainty = 1.7;
/// How far the win rate may stay from its target within a wide band.
constexpr double Tolerance = 0.08;

/// One more move wins about this many more games; the curve is steepest in its middle.
double GainPerMove(double winRate, int moves) { return std::max(0.01, 6 * winRate * (1 - winRate) / moves); }

/// Estimates the win rate for a number of moves from the games played with that number and with similar ones.
class WinRates {
public:
    struct Estimate {
        double rate = 0;
        int games = 0;
    };

    void Add(int moves, const Trial& trial) { _byMoves[moves].Add(trial); }

    /// At least one game must have been played with a similar number.
    Estimate At(int moves, double gainPerMove) const {
        constexpr int Reach = 3;
        Estimate sum;
        for (const auto& [played, trial] : _byMoves) {
            if (std::abs(played - moves) > Reach) continue;
            sum.rate += trial.games * (trial.WinRate() + gainPerMove * (moves - played));
            sum.games += trial.games;
        }
        return {std::clamp(sum.rate / sum.games, 0.0, 1.0), sum.games};
    }

private:
    std::map<int, Trial> _byMoves;
};

}  // namespace

Tuner::Result Tuner::Tune(const Data::Level::LevelData& level, uint32_t seed, int care) {
    const Difficulty::Band band = Difficulty::BandOf(level.levelno(), level.leveldifficulty());
    const float experience = Difficulty::ExperienceAt(level.levelno());
    const int mostMoves = Difficulty::MostMoves(level.levelno());
    const auto allowed = [mostMoves](double moves) {
        return std::clamp(int(std::lround(moves)), Difficulty::LeastMoves, mostMoves);
    };
    Result result;
    WinRates rates;
    int next = allowed(level.move());
    for (int round = 0; round < MaxRounds; ++round) {
        const int moves = result.moves = next;
        const Trial trial =
            Trial::Play(level, moves, GamesPerRound * care, seed * MaxRounds + uint32_t(round), experience);
        rates.Add(moves, trial);
        result.played.Add(trial);

        const WinRates::Estimate known = rates.At(moves, GainPerMove(band.target, moves));
        const double rate = result.winRate = known.rate, miss = band.target - rate;
        const double error = std::sqrt(band.target * (1 - band.target) / known.games);
        const bool isSure =
            rate - Certainty * error >= band.least && (band.most == 1 || rate + Certainty * error <= band.most);
        if (isSure && std::abs(miss) <= Tolerance) break;
        if (std::abs(miss) < error) continue;
        next = allowed(moves + miss / GainPerMove(rate + miss / 2, moves));
        const bool isAtLimit = next == moves && (moves == Difficulty::LeastMoves || moves == mostMoves);
        if (isAtLimit && (isSure || std::abs(miss) > 3 * error)) break;
    }
    if (std::abs(next - result.moves) == 1) {  // the last round asked for a small correction
        result.winRate = rates.At(next, GainPerMove(band.target, next)).rate;
        result.moves = next;
    }
    result.fits = band.Holds(result.winRate) && result.played.hung == 0 &&
                  result.played.stuck <= Difficulty::MostStuck / 2 * result.played.games;
    return result;
}

std::string Tuner::WithMoves(const std::string& text, int moves) {
    return std::regex_replace(text, std::regex(R"((^|\n)moves +\d+)"), "$1moves " + std::to_string(moves));
}
