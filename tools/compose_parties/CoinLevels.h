#pragma once

#include <array>
#include <cstdint>
#include <string>

/// The levels of the coin party.
namespace CoinLevels {

constexpr int RiskRounds = 3;

/// How the simple player fares when it takes every risk.
struct Odds {
    double coinsBeforeRisk = 0;
    std::array<double, RiskRounds> targetReached{};  // the share of games, for each round by itself
    int stuck = 0;                                   // games that ran out of possible moves
};

/// Returns the untuned text of the level at this position in the party's list.
std::string Compose(int position);
/// Returns the text with new moves and risk targets.
std::string Tune(std::string text, int games);
Odds Measure(const std::string& text, int games, uint32_t seed);

}  // namespace CoinLevels
