/*
 * Replays a recorded opponent against the clock. The stored text is read into a list of time steps
 * and scores, and the score at any moment is calculated from the seconds since the duel's start,
 * so nothing has to be saved while the game is closed. `Initialize` must come before the other
 * calls give useful values; until then, and after `Reset`, they return 0.
 */
#include "events/lightning_duel/LightningDuelOpponentService.h"

#include "app/platform/NetworkUtils.h"
#include "data/database/StoredMessage.h"
#include "engine/util/Numbers.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "protocol/events/lightningDuelOpponentMeta.pb.h"

static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }

std::optional<LightningDuelOpponent> LightningDuelOpponent::Read(const std::string& opponentData) {
    // Empty means not joined yet, which is a normal case and is not logged as an error.
    if (opponentData.empty()) return std::nullopt;
    const auto message = StoredMessage::Read<Messages::LightningDuelOpponentMeta>(opponentData);
    if (!message) {
        LogManager::LogError(LogTag::LightningDuel, "The stored opponent of the duel can not be read.");
        return std::nullopt;
    }
    return LightningDuelOpponent{.Id = message->id(),
                                 .AvatarId = message->avatarid(),
                                 .Nickname = message->nickname(),
                                 .Intervals = {message->interval().begin(), message->interval().end()},
                                 .Progresses = {message->progress().begin(), message->progress().end()}};
}

// Each interval counts from the step before it. With intervals 10, 20, 30 and scores 5, 3, 4,
// after 35 seconds the first two steps are reached, giving 8. Time past 3600 seconds adds nothing,
// so the final score stays fixed.
int LightningDuelOpponent::GetProgressAfter(int64_t seconds) const {
    seconds = std::min<int64_t>(seconds, LightningDuelEventService::VersusDurationInSeconds);
    int64_t progress = 0;
    for (size_t i = 0; i < std::min(Intervals.size(), Progresses.size()); ++i) {
        seconds -= Intervals[i];
        if (seconds < 0) break;
        progress += Progresses[i];
    }
    return ClampToInt(progress);
}

bool LightningDuelOpponentService::Initialize(const LightningDuelMetaEntity& meta) {
    // Resetting first means that a failed read leaves no former opponent behind.
    Reset();
    _opponent = LightningDuelOpponent::Read(meta.OpponentData);
    if (!_opponent) return false;
    _startTime = meta.StartTime;
    _finishTime = meta.FinishTime;
    // Sets the starting point, so the first tick does not announce points scored earlier.
    _progress = CalculateCurrentProgress();
    _tick = TimeService::Instance().OnSecondPass.Subscribe([this] { Simulate(); });
    return true;
}

void LightningDuelOpponentService::Reset() {
    _opponent.reset();
    _startTime = _finishTime = _progress = 0;
    _tick.End();
}

int LightningDuelOpponentService::CalculateCurrentProgress() const {
    return _opponent ? _opponent->GetProgressAfter(Now() - _startTime) : 0;
}

int64_t LightningDuelOpponentService::RemainingTime() const { return _opponent ? _finishTime - Now() : 0; }

void LightningDuelOpponentService::Simulate() {
    if (RemainingTime() < 1) return _tick.End();
    // Points missed offline are not lost: the first tick with a connection calculates the full
    // score and announces it in one step.
    if (!NetworkUtils::IsThereConnection()) return;
    const int progress = CalculateCurrentProgress();
    if (progress <= _progress) return;
    _progress = progress;
    OnProgressUpdated.Raise();
}
