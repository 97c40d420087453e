#include "compose_parties/CoinLevels.h"

#include "app/levels/LevelType.h"
#include "board/goals/GoalType.h"
#include "compose_levels/Dice.h"
#include "compose_parties/PartyLevels.h"
#include "engine/util/Format.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/SimplePlayer.h"
#include "protocol/level/LevelData.pb.h"

using CoinLevels::RiskRounds;

namespace {

constexpr float QuickFrame = 1 / 15.f;
/// The share of games in which each round's target should be missed.
constexpr std::array<double, RiskRounds> MissRates{0.2, 0.48, 0.65};

struct Games {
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
    data->set_move(99);
    // A goal that can't be reached makes the player want coins and keeps the level from being won.
    auto& goal = *data->add_goaldata();
    goal.set_goaltype(GoalType::CoinGoal);
    goal.set_amount(9999);

    HeadlessLevel level(data, seed);
    SimplePlayer player(seed);
    Games games;
    for (int game = 0; game < count; ++game) {
        if (game > 0) level.Retry();
        LevelCoinPartyService& party = LevelCoinPartyService::Instance();
        bool isStuck = false;
        for (size_t round = 0; round <= RiskRounds; ++round) {
            const int moves = round == 0 ? ownMoves : party.RiskMoves();
            if (round > 0) {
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

std::string CoinLevels::Compose(int position) {
    const Layout layout = PartyLevels::LayoutAt("coin_layouts", position);
    Dice dice{uint32_t(position)};
    std::string palette = "rbgp";  // yellow cubes would hide the coins
    dice.Shuffle(palette);
    const char* const coinWeight = std::array{"0.7", "0.8", "0.9"}[size_t(dice.Below(3))];
    return Format(
        "# {0}\nmoves {1}\nrisk-moves {2}\nrisk-coins 1 1-1\ncolours {3} {4} {5}\ngroup 2 = *, $ {6}\nrefill *2\n\n{7}",
        layout.idea, 26 + dice.Below(5), 7 + dice.Below(2), palette.substr(0, 1), palette.substr(1, 1),
        palette.substr(2, 1), coinWeight, PartyLevels::Picture(layout.rows, CellOf));
}

std::string CoinLevels::Tune(const std::string& text, int count) {
    Games games = Play(text, count, 1);
    // The later rounds are alike, so together they make one larger sample.
    std::vector<int> gains;
    for (size_t round = 1; round <= RiskRounds; ++round)
        gains.insert(gains.end(), games.coins[round].begin(), games.coins[round].end());
    std::ranges::sort(gains);
    std::string line = "risk-coins";
    int target = 0;
    for (const double missRate : MissRates) {
        const int rise = std::max(1, gains[size_t(missRate * double(gains.size()))] - target);
        line += target == 0 ? Format(" {0}", rise) : Format(" {0}-1", rise);
        target += rise;
    }
    const size_t start = text.find("risk-coins");
    return std::string(text).replace(start, text.find('\n', start) - start, line);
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
