#include "play_levels/RescueTrial.h"

#include <numeric>

#include "app/levels/LevelType.h"
#include "board/loading/LevelDataRules.h"
#include "level/rescue/RescueLevelService.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/SimplePlayer.h"
#include "protocol/level/LevelData.pb.h"

/// The countdown already runs while the board slides in.
static constexpr int FirstTapSecond = 1;
/// A shorter level would be over before a person has taken in the board.
static constexpr int LeastSeconds = 30;
static constexpr int LastBeginnerLevel = 18, FirstLateLevel = 400;

static void PlayGame(HeadlessLevel& level, SimplePlayer& player, RescueTrial& trial) {
    const RescueLevelService& rescue = RescueLevelService::Instance();
    for (int second = FirstTapSecond; second < RescueTrial::MaxSeconds && !level.IsOver(); ++second) {
        while (rescue.RescueTime() < float(second) && !level.IsOver()) level.Frame(1 / 20.f);
        if (level.IsOver()) break;
        if (const auto move = player.ChooseMove(level.Grid())) level.Tap(*move);
    }
    ++trial.games;
    trial.stuck += level.HowItEnded() == HeadlessLevel::End::NoPossibleMoves;
    if (level.HowItEnded() == HeadlessLevel::End::Won) ++trial.wonAfter[size_t(std::ceil(rescue.RescueTime()))];
}

RescueTrial RescueTrial::Play(const Data::Level::LevelData& level, int games, uint32_t seed) {
    const auto data = std::make_shared<Data::Level::LevelData>(level);
    LevelDataRules::Complete(*data);
    data->set_leveltype(LevelType::Rescue);
    data->set_rescuelevelduration(MaxSeconds);

    HeadlessLevel board(data, seed);
    SimplePlayer player(seed);
    RescueTrial trial;
    for (int game = 0; game < games; ++game) {
        if (game > 0) board.Retry();
        PlayGame(board, player, trial);
    }
    return trial;
}

double RescueTrial::WinRate(int seconds) const {
    const auto end = wonAfter.begin() + std::min(seconds, MaxSeconds) + 1;
    return double(std::accumulate(wonAfter.begin(), end, 0)) / std::max(1, games);
}

/// The share of won games falls from nearly all to one half. Beginners get extra time, in steps of five seconds.
int RescueTrial::TunedSeconds(int mainLevel) const {
    const bool isForBeginners = mainLevel <= LastBeginnerLevel;
    const double lateness = std::min(1.0, double(mainLevel) / FirstLateLevel);
    const double share = isForBeginners ? 0.98 : std::lerp(0.95, 0.5, lateness);
    int seconds = LeastSeconds;
    while (seconds < MaxSeconds && WinRate(seconds) < share) ++seconds;
    return isForBeginners ? (seconds + 14) / 5 * 5 : seconds;
}
