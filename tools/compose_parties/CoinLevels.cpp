#include "compose_parties/CoinLevels.h"

#include <cmath>
#include <numeric>

#include "app/levels/LevelType.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelMoveService.h"
#include "compose_levels/Dice.h"
#include "compose_parties/PartyLevels.h"
#include "engine/util/Format.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/SimplePlayer.h"
#include "play_levels/Tuner.h"
#include "protocol/level/LevelData.pb.h"

using CoinLevels::RiskRounds;

namespace {

constexpr float QuickFrame = 1 / 15.f;
/// What the simple player should collect before the first risk. The second try costs 250 coins.
constexpr int CoinsPerTry = 300;
constexpr int LeastMoves = 20, MostMoves = 34;
constexpr uint32_t TuningSteps = 3;
/// The share of games in which each round's target should be missed.
constexpr std::array<double, RiskRounds> MissRates{0.2, 0.48, 0.65};

struct Games {
    int ownMoves = 0;
    std::array<std::vector<int>, 1 + RiskRounds> coins;  // by round; the level's own moves come first
    std::array<int, RiskRounds> targets{};
    int stuck = 0;
};

/// Returns false if no move is possible, even after waiting for a shuffle.
bool PlayMove(HeadlessLevel& level, SimplePlayer& player) {
    for (int frame = 0; frame < 60 && level.RunUntilRest(60, QuickFrame) && !level.IsOver(); ++frame) {
        if (const auto move = player.ChooseMove(level.Grid())) {
            level.Tap(*move);
            return level.RunUntilRest(60, QuickFrame);
        }
        level.Frame(QuickFrame);
    }
    return false;
}

Games Play(const std::string& text, int count, uint32_t seed) {
    const auto data = PartyLevels::Read(text, LevelType::Coin);
    const int ownMoves = data->move();
    // The player fires its special items when the moves run out. One to spare keeps the level open.
    data->set_move(ownMoves + 1);
    // A goal that can't be reached makes the player want coins and keeps the level from being won.
    auto& goal = *data->add_goaldata();
    goal.set_goaltype(GoalType::CoinGoal);
    goal.set_amount(9999);

    HeadlessLevel level(data, seed);
    SimplePlayer player(seed);
    Games games{.ownMoves = ownMoves};
    for (int game = 0; game < count; ++game) {
        if (game > 0) level.Retry();
        LevelCoinPartyService& party = LevelCoinPartyService::Instance();
        bool isStuck = false;
        for (size_t round = 0; round <= RiskRounds; ++round) {
            const int moves = round == 0 ? ownMoves : party.RiskMoves();
            if (round > 0) {
                LevelMoveService::Instance().AddEgoMoves(moves);
                party.IncreaseRiskCounters();
                games.targets[round - 1] = party.CurrentRiskCoins();
            }
            for (int move = 0; move < moves && !isStuck; ++move) isStuck = !PlayMove(level, player);
            games.coins[round].push_back(party.DiffCoins());
        }
        games.stuck += isStuck;
    }
    return games;
}

std::string CellOf(char role) {
    static const std::map<char, std::string> cells = {{'o', "$"}, {'X', "c"}, {'Y', "c2"}, {'u', "a"}, {'~', "*U"},
                                                      {'!', "B"}, {'>', "H"}, {'<', "H"},  {'^', "R"}};
    return cells.contains(role) ? cells.at(role) : std::string(1, role);
}

}  // namespace

/// Each third of the board gets new cubes of mostly one colour, so that large groups form on a board of three colours.
/// Special items fall in between the coins and set each other off.
std::string CoinLevels::Compose(int position) {
    const Layout layout = PartyLevels::LayoutAt("coin_layouts", position);
    Dice dice{uint32_t(position)};
    std::string palette = "rbgp";  // yellow cubes would hide the coins
    dice.Shuffle(palette);
    const char* const coinWeight = std::array{"1", "1.1", "1.2"}[size_t(dice.Below(3))];
    return Format("# {0}\n"
                  "moves 28\n"
                  "risk-moves {1}\n"
                  "risk-coins 1 1-1\n"
                  "colours {2} {3} {4}\n"
                  "group 2 = {2}, {3} 0.15, $ {5}, *5 0.2\n"
                  "group 3 = {3}, {4} 0.15, $ {5}, *5 0.2\n"
                  "group 4 = {4}, {2} 0.15, $ {5}, *5 0.2\n"
                  "group 5 = R, H, B\n"
                  "refill *2 *2 *2 *3 *3 *3 *4 *4 *4\n"
                  "\n{6}",
                  layout.idea, 7 + dice.Below(2), palette.substr(0, 1), palette.substr(1, 1), palette.substr(2, 1),
                  coinWeight, PartyLevels::Picture(layout.rows, CellOf));
}

std::string CoinLevels::Tune(std::string text, int count) {
    int coins = 0, moves = 0;
    std::vector<int> gains;  // in all risk rounds, which are alike
    for (uint32_t seed = 1; seed <= TuningSteps; ++seed) {
        const Games games = Play(text, count, seed);
        coins += std::accumulate(games.coins[0].begin(), games.coins[0].end(), 0);
        moves += games.ownMoves * count;
        for (size_t round = 1; round <= RiskRounds; ++round)
            gains.insert(gains.end(), games.coins[round].begin(), games.coins[round].end());
        const int enough = int(std::lround(double(CoinsPerTry) * moves / std::max(1, coins)));
        text = Tuner::WithMoves(text, std::clamp(enough, LeastMoves, MostMoves));
    }

    std::ranges::sort(gains);
    std::string line = "risk-coins";
    int target = 0;
    for (const double missRate : MissRates) {
        const int rise = std::max(1, gains[size_t(missRate * double(gains.size()))] - target);
        line += target == 0 ? Format(" {0}", rise) : Format(" {0}-1", rise);
        target += rise;
    }
    const size_t start = text.find("risk-coins");
    return text.replace(start, text.find('\n', start) - start, line);
}

CoinLevels::Odds CoinLevels::Measure(const std::string& text, int count, uint32_t seed) {
    const Games games = Play(text, count, seed);
    Odds odds{.stuck = games.stuck};
    for (const int coins : games.coins[0]) odds.coinsBeforeRisk += double(coins) / count;
    for (size_t round = 0; round < RiskRounds; ++round)
        for (const int coins : games.coins[round + 1])
            odds.targetReached[round] += double(coins >= games.targets[round]) / count;
    return odds;
}
