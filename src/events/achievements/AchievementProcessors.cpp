/*
 * Turns events of the champions league into earned achievements. Each processor subscribes to the
 * league when it is constructed. When an event arrives, it decides whether the result counts,
 * changes its decoded data, and then calls Earn or StoreProgress, which encode that data into the
 * player's record and hand it to AchievementDataService. The group id tells one league from
 * another, and the ids kept in the data stop a second award in the same league. The factory at the
 * end picks the class for a type.
 */
#include "events/achievements/AchievementProcessors.h"

#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "event_ui/achievements/AchievementsOnChampionsLeagueFlowTask.h"
#include "events/achievements/AchievementDao.h"
#include "events/achievements/AchievementData.h"
#include "events/achievements/AchievementDataService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

namespace {

ChampionsLeagueEventService& League() { return ChampionsLeagueEventService::Instance(); }
int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }
void Log(const std::string& line) { LogManager::LogInfo(LogTag::Achievement, line); }
void Warn(const std::string& line) { LogManager::LogWarning(LogTag::Achievement, line); }
bool Holds(const std::vector<int64_t>& ids, int64_t id) { return std::ranges::find(ids, id) != ids.end(); }

/// A processor that keeps a `T` in its row.
template <class T> class AchievementProcessorChampionsLeague : public AchievementProcessorBase {
public:
    using AchievementProcessorBase::AchievementProcessorBase;

    bool IsClaimedInCurrentState() const final { return IsAlreadyClaimedFor(League().CurrentGroupId()); }

protected:
    /// Decodes the row again when the server's copy or another player's has replaced it. Changes to the result are
    /// stored by `StoreProgress` or `Earn`.
    T& GetAchievementData() const {
        // The pointer reveals a different record, and RuntimeVersion a change within the same one.
        // A change to the returned data lives only in this cache until it is stored, and decoding
        // again overwrites it, so a handler must change and store in one go.
        const auto entity = Entity();
        if (entity == _decodedEntity && entity->RuntimeVersion == _version) return _cachedAchievementData;
        Json json;
        // Empty data is no error. A text that can't be parsed is logged, and Read still runs, so
        // the record counts as decoded and the error isn't logged again on each call.
        if (!entity->Data.empty() && !Json::Parse(entity->Data, json))
            LogManager::LogError(LogTag::Achievement,
                                 Format("Could not parse data of achievement {0}: {1}", EnumName(Type), entity->Data));
        _cachedAchievementData.Read(json);
        _decodedEntity = entity;
        _version = entity->RuntimeVersion;
        return _cachedAchievementData;
    }

    bool IsAlreadyClaimedFor(int64_t groupId) const { return Holds(GetAchievementData().EarnedEventIdList, groupId); }

    /// Returns true if the progress has reached the target and has not earned it in this league yet.
    bool IsDue() const {
        // The count picks the target, so it rises with each award. With targets {5, 10}, the first
        // award needs 5 and the one in a later league needs 10. The league is checked second, so
        // the log line appears only when the target is reached.
        if (GetCurrentProgress() < GetCurrentAchievementTarget()) return false;
        if (!IsClaimedInCurrentState()) return true;
        Log(Format("{0} achievement already claimed for event with group id: {1}.", EnumName(Type),
                   League().CurrentGroupId()));
        return false;
    }

    // Stores the data without counting the achievement as earned.
    void StoreProgress() { AchievementDataService::UpdateAchievement(Encode()); }

    // The defaults are evaluated at each call, so they give the league and time of that moment.
    // Both lists grow together: entries at the same index belong to the same award.
    void Earn(int64_t groupId = League().CurrentGroupId(), int64_t time = Now()) {
        GetAchievementData().EarnedEventIdList.push_back(groupId);
        GetAchievementData().EarnedDateList.push_back(time);
        // Encoding comes after both entries are added, so the stored record already names this
        // league and a further win in it is not awarded again.
        AchievementDataService::Instance().ClaimAchievement(Encode());
        std::make_shared<AchievementsOnChampionsLeagueFlowTask>()->Register({.checkAlreadyCompleted = true});
    }

private:
    std::shared_ptr<AchievementEntity> Encode() const {
        const auto entity = Entity();
        entity->Data = GetAchievementData().Write().Dump();
        return entity;
    }

    // Mutable because the const getters decode on demand.
    mutable T _cachedAchievementData;
    // Holding the old record keeps its address from being reused, so comparing pointers can't
    // mistake a new record for it.
    mutable std::shared_ptr<const AchievementEntity> _decodedEntity;
    mutable int _version = 0;
};

/// A processor that counts won rounds.
template <class T> class AchievementProcessorOnRoundWon : public AchievementProcessorChampionsLeague<T> {
public:
    using AchievementProcessorChampionsLeague<T>::AchievementProcessorChampionsLeague;

private:
    virtual void OnRoundWon() = 0;

    // The virtual call is resolved when the event is raised, so this one subscription serves the
    // derived classes. No round may be won while this class is still being constructed, since the
    // handler is pure virtual until then.
    const Subscription _roundWon = League().OnRoundWon.Subscribe([this] { OnRoundWon(); });
};

/// Finishing a league at some rank or better.
class AchievementProcessorChampionsLeagueRankingBased final
    : public AchievementProcessorChampionsLeague<AchievementDataChampionsLeagueRanking> {
public:
    AchievementProcessorChampionsLeagueRankingBased(AchievementType type, int requiredRank)
        : AchievementProcessorChampionsLeague(type), _requiredRank(requiredRank) {}

    // A lower rank is better, so this value doesn't suit IsDue, which asks for at least the
    // target. The award is decided from the final result instead.
    int GetCurrentProgress() const override { return League().CurrentRank; }
    int GetCurrentStage() const override { return 1; }
    std::string ToString() const override {
        const std::vector<int64_t>& ranks = GetAchievementData().Rankings;
        // For a required rank of 1 the rank would add nothing. The check for an empty list guards
        // back().
        const bool namesRank = _requiredRank > 1 && !ranks.empty();
        return AchievementProcessorBase::ToString() + (namesRank ? Format("Ranking: {0}", ranks.back()) : "");
    }

private:
    void OnBeforeChampionsLeagueClaim(const Messages::ChampionsLeagueInfoMeta& result,
                                      const ChampionsLeagueEventEntity* event) {
        // With a required rank of 3, a result of 2 goes on and a result of 4 ends here.
        if (result.rank() > _requiredRank) return;
        // The group id comes from the result, not from League(), because the result names the
        // league it belongs to. Earn gets the same id below.
        if (IsAlreadyClaimedFor(result.groupid()))
            return Warn(Format("{0} achievement already claimed for event with group id: {1}!", EnumName(Type),
                               result.groupid()));
        GetAchievementData().Rankings.push_back(result.rank());
        // Without an event record the finish time is unknown, so the current time stands in for
        // it.
        Earn(result.groupid(), event ? event->FinishTime : Now());
    }

    const int _requiredRank;
    const Subscription _resultArrived = League().OnBeforeEventClaim.Subscribe(
        [this](const auto& result, const auto* event) { OnBeforeChampionsLeagueClaim(result, event); });
};

/// Winning some number of rounds in one league.
class AchievementProcessorChampionsLeagueRoundWinBased final
    : public AchievementProcessorOnRoundWon<AchievementDataChampionsLeagueRoundWin> {
public:
    using AchievementProcessorOnRoundWon::AchievementProcessorOnRoundWon;

    // The stage being played is not won yet: stage 1 gives 0, and stage 6 gives 5.
    int GetCurrentProgress() const override { return League().CurrentStage() - 1; }
    std::string ToString() const override {
        return AchievementProcessorBase::ToString() + Format("Earned target: {0}", GetPreviousAchievementTarget());
    }

private:
    void OnRoundWon() override {
        if (!IsDue()) return;
        // Set before Earn, which encodes the data.
        GetAchievementData().RoundWins = League().CurrentStage();
        Earn();
    }
};

// Winning rounds in a row. The league keeps the streak, so this class stores no progress, only the
// leagues in which it was earned.
class AchievementProcessorConsecutiveXRounds final
    : public AchievementProcessorOnRoundWon<AchievementDataChampionsLeague> {
public:
    using AchievementProcessorOnRoundWon::AchievementProcessorOnRoundWon;

    int GetCurrentProgress() const override { return League().CurrentWinStreak(); }

private:
    void OnRoundWon() override {
        if (IsDue()) Earn();
    }
};

/// Reaching the most trophies that the player ever had in one league. `Collect` holds that number.
class AchievementProcessorPersonalRecord final
    : public AchievementProcessorOnRoundWon<AchievementDataChampionsLeagueCollect> {
public:
    using AchievementProcessorOnRoundWon::AchievementProcessorOnRoundWon;

    int GetCurrentProgress() const override { return League().CurrentProgress(); }
    // The record can rise without end, so the stage is not capped at the number of targets as it
    // is in the base class.
    int GetCurrentStage() const override { return GetCount(); }
    int GetTarget(int count) const override {
        // The configured target serves only the first award. After that the player's own record is
        // the target.
        return count == 0 ? AchievementProcessorBase::GetTarget(0) : GetAchievementData().Collect;
    }
    std::string ToString() const override {
        return AchievementProcessorBase::ToString() + Format("Last personal target: {0}", GetAchievementData().Collect);
    }

private:
    void OnRoundWon() override {
        // IsDue would not do here, since the record must go on rising after the award. With a
        // first target of 100, reaching 120 sets Collect to 120 and earns it. Reaching 130 in the
        // same league only stores 130, which is then the target for the next league. Equalling the
        // record is enough.
        if (GetCurrentProgress() < GetCurrentAchievementTarget()) return;
        GetAchievementData().Collect = GetCurrentProgress();
        IsClaimedInCurrentState() ? StoreProgress() : Earn();
    }
};

/// Collecting trophies within an hour of joining.
class AchievementProcessorTrophyFirstHour final
    : public AchievementProcessorOnRoundWon<AchievementDataChampionsLeagueTimeBased> {
public:
    // In seconds, like Now().
    static constexpr int AvailableDuration = 3600;
    using AchievementProcessorOnRoundWon::AchievementProcessorOnRoundWon;

    int GetCurrentProgress() const override { return League().CurrentProgress(); }
    bool IsAchievementAvailable() const override { return IsAlreadyJoined() && Elapsed() < AvailableDuration; }

private:
    bool IsAlreadyJoined() const { return Holds(GetAchievementData().JoinedEvents, League().CurrentGroupId()); }
    // StartTime belongs to the league joined last, so this means something only after
    // IsAlreadyJoined() returned true.
    int64_t Elapsed() const { return Now() - GetAchievementData().StartTime; }

    void OnJoinNewEvent() {
        // A repeated event for the same league must not start the hour again.
        if (IsAlreadyJoined()) return;
        GetAchievementData().JoinedEvents.push_back(League().CurrentGroupId());
        GetAchievementData().StartTime = Now();
        // Stored at once, so the start time doesn't depend on this object staying alive.
        StoreProgress();
        Log(Format("First hour achievement started at :{0}", Now()));
    }

    void OnRoundWon() override {
        if (!IsAlreadyJoined())
            return Warn(
                Format("User not initialized for first hour achievement for event: {0}", League().CurrentGroupId()));
        if (Elapsed() > AvailableDuration)
            return Log(Format("Duration is over for first hour achievement. now:{0}", Now()));
        Log(Format("Duration {0} is suitable for first hour achievement.", Elapsed()));
        if (IsDue()) Earn();
    }

    const Subscription _joined = League().OnJoinNewEvent.Subscribe([this] { OnJoinNewEvent(); });
};

/// Gathering something over the won rounds of one league.
class AchievementProcessorChampionsLeagueCollectBasedOnWin
    : public AchievementProcessorOnRoundWon<AchievementDataChampionsLeagueCollect> {
public:
    using AchievementProcessorOnRoundWon::AchievementProcessorOnRoundWon;

    int GetCurrentProgress() const override {
        const auto& data = GetAchievementData();
        // Collect belongs to the league in ActiveGroupId. In a new league the progress therefore
        // starts at 0 without a reset.
        return data.ActiveGroupId == League().CurrentGroupId() ? data.Collect : 0;
    }
    std::string ToString() const override {
        return AchievementProcessorBase::ToString() +
               Format("Current collect count: {0}", GetAchievementData().Collect);
    }

private:
    /// Returns what the level that was just won adds.
    virtual int GetCurrentCollectProgress() const = 0;

    void OnRoundWon() override {
        const int amount = League().IsPlayingChampionsLeague() ? GetCurrentCollectProgress() : 0;
        // Levels outside the league and wins that add nothing leave the data untouched.
        if (amount == 0) return;
        auto& data = GetAchievementData();
        // The sum must be made before ActiveGroupId changes. If Collect is 40 from group 7 and 5
        // are gathered in group 8, the progress reads 0 and the sum is 5. In the other order it
        // would be 45.
        data.Collect = GetCurrentProgress() + amount;
        data.ActiveGroupId = League().CurrentGroupId();
        Log(Format("{0} Achievement current collect count: {1}", EnumName(Type), data.Collect));
        // The condition is the whole "or" expression. Below the target, or once earned in this
        // league, the sum is only stored. With a target of 50, going from 45 to 51 earns it, and
        // later wins still add to the sum.
        data.Collect < GetCurrentAchievementTarget() || IsClaimedInCurrentState() ? StoreProgress() : Earn();
    }
};

class AchievementProcessorPopXBalloons final : public AchievementProcessorChampionsLeagueCollectBasedOnWin {
public:
    using AchievementProcessorChampionsLeagueCollectBasedOnWin::AchievementProcessorChampionsLeagueCollectBasedOnWin;

private:
    // Adds what the level asked for at its start, not a count of pops. Goals of 20 and 5 add 25,
    // and a level with neither goal adds 0.
    int GetCurrentCollectProgress() const override {
        LevelGoalService& goals = LevelGoalService::Instance();
        return goals.GetInitialGoalCount(GoalType::BalloonGoal) + goals.GetInitialGoalCount(GoalType::ColorBalloonGoal);
    }
};

class AchievementProcessorLeaveXMoves final : public AchievementProcessorChampionsLeagueCollectBasedOnWin {
public:
    using AchievementProcessorChampionsLeagueCollectBasedOnWin::AchievementProcessorChampionsLeagueCollectBasedOnWin;

private:
    // A win on the last move adds 0, so nothing is stored for it.
    int GetCurrentCollectProgress() const override { return LevelMoveService::Instance().MovesLeft(); }
};

}  // namespace

std::unique_ptr<AchievementProcessorBase> CreateAchievementProcessor(AchievementType type) {
    using enum AchievementType;
    // A new type needs a case here as well as an entry in AllAchievementTypes, because
    // AchievementService stores the result without checking it.
    switch (type) {
        case UltimateChampion: return std::make_unique<AchievementProcessorChampionsLeagueRankingBased>(type, 1);
        // Finishing first satisfies this one too, so a single result can earn both ranking
        // achievements.
        case TopThreeRanking: return std::make_unique<AchievementProcessorChampionsLeagueRankingBased>(type, 3);
        case CompleteXRounds:
        case FirstXRounds: return std::make_unique<AchievementProcessorChampionsLeagueRoundWinBased>(type);
        case PersonalRecord: return std::make_unique<AchievementProcessorPersonalRecord>(type);
        case TrophyFirstHour: return std::make_unique<AchievementProcessorTrophyFirstHour>(type);
        case ConsecutiveXRounds: return std::make_unique<AchievementProcessorConsecutiveXRounds>(type);
        case PopXBalloons: return std::make_unique<AchievementProcessorPopXBalloons>(type);
        case LeaveXMoves: return std::make_unique<AchievementProcessorLeaveXMoves>(type);
    }
    // Reached only by a number that names no achievement.
    return nullptr;
}
