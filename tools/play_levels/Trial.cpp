#include "play_levels/Trial.h"

#include <numeric>

#include "board/loading/LevelDataRules.h"
#include "play_levels/BoardAudit.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/SimplePlayer.h"
#include "protocol/level/LevelData.pb.h"

namespace {

/// Long frames save time and change nothing but the animations.
constexpr float FrameSeconds = 1 / 15.f;
constexpr float LongestMoveSeconds = 60, ShuffleDelaySeconds = 2;

/// Waits for the shuffle, or for the end of the level, when nothing can be tapped.
bool WaitForMoves(HeadlessLevel& level) {
    for (float time = 0; time < ShuffleDelaySeconds && !level.IsOver(); time += FrameSeconds) level.Frame(FrameSeconds);
    return level.RunUntilRest(LongestMoveSeconds, FrameSeconds);
}

bool IsSound(const HeadlessLevel& level) {
    const std::string faults = BoardAudit::FindFaults(level.Grid());
    std::fputs(faults.c_str(), stderr);
    return faults.empty();
}

void PlayGame(HeadlessLevel& level, SimplePlayer& player, Trial& trial) {
    int moves = 0;
    while (level.RunUntilRest(LongestMoveSeconds, FrameSeconds) && !level.IsOver() && moves < Trial::MaxMoves) {
        if (!IsSound(level)) break;
        std::optional<GridPoint> move = player.ChooseMove(level.Grid());
        if (!move && WaitForMoves(level) && !level.IsOver()) move = player.ChooseMove(level.Grid());
        if (!move) break;
        level.Tap(*move);
        ++moves;
    }
    ++trial.games;
    trial.shuffled += level.Shuffles() > 0;
    switch (level.HowItEnded()) {
        case HeadlessLevel::End::Won: ++trial.wonAfter[size_t(moves)]; break;
        case HeadlessLevel::End::NoPossibleMoves: ++trial.stuck; break;
        case HeadlessLevel::End::OutOfMoves: break;
        case HeadlessLevel::End::None: trial.hung += moves < Trial::MaxMoves; break;
    }
}

}  // namespace

Trial Trial::Play(const Data::Level::LevelData& level, int moves, int games, uint32_t seed, float experience) {
    const auto data = std::make_shared<Data::Level::LevelData>(level);
    if (const std::string fault = LevelDataRules::FindFault(*data); !fault.empty()) throw std::runtime_error(fault);
    LevelDataRules::Complete(*data);
    data->set_move(moves);

    // Retrying is much cheaper than opening the level again.
    HeadlessLevel board(data, seed);
    SimplePlayer player(seed, experience);
    Trial trial;
    for (int game = 0; game < games; ++game) {
        if (game > 0) board.Retry();
        PlayGame(board, player, trial);
    }
    return trial;
}

void Trial::Add(const Trial& other) {
    games += other.games;
    stuck += other.stuck;
    hung += other.hung;
    shuffled += other.shuffled;
    for (size_t moves = 0; moves < wonAfter.size(); ++moves) wonAfter[moves] += other.wonAfter[moves];
}

double Trial::WinRate(int moves) const {
    return double(std::accumulate(wonAfter.begin(), wonAfter.begin() + moves + 1, 0)) / std::max(1, games);
}

int Trial::MovesToWin(double share) const {
    int moves = 1;
    while (moves < MaxMoves && WinRate(moves) < share) ++moves;
    return moves;
}

double Trial::MovesUsed() const {
    int won = 0, sum = 0;
    for (int moves = 0; moves <= MaxMoves; ++moves) {
        won += wonAfter[size_t(moves)];
        sum += wonAfter[size_t(moves)] * moves;
    }
    return double(sum) / std::max(1, won);
}
