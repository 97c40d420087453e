/*
 * Turns changes in the player's rank and step into bubbles for the race's display. Each simulation
 * update looks for a due bubble and registers a flow task for it. `Save` then moves the remembered
 * step, and for some types the rank or a flag, up to the present. This memory lives in three user
 * properties, which are removed once the player has finished.
 */
#include "events/duck_race/DuckRaceBubbleProcessorService.h"

#include "app/flow/FlowTaskService.h"
#include "app/platform/NetworkUtils.h"
#include "data/stores/UserPropertiesDao.h"
#include "event_ui/duck_race/DuckRaceFlowTasks.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/duck_race/DuckRaceProgressService.h"

using enum DuckRaceBubbleType;

static constexpr const char* RankKey = "last_dr_shown_bubble_rank";
static constexpr const char* StepKey = "dr_last_shown_bubble_step";
static constexpr const char* RemainingStepShownKey = "dr_is_remaining_step_bubble_shown";
static constexpr int HurryStepsLeft = 3, LastRank = 1 + DuckRaceProgressService::MaxOpponents;

static UserPropertiesDao& Properties() { return UserPropertiesDao::Instance(); }
static const DuckRaceProgress& Player() { return DuckRaceProgressService::Instance().GetCurrentPlayerProgress(); }

void DuckRaceBubbleProcessorService::Initialize() {
    DuckRaceProgressService& progress = DuckRaceProgressService::Instance();
    _ranked = progress.OnSimulationUpdated.Subscribe([this] { RegisterFlowTaskIfDue(); });
    _finished = progress.OnFinishedForPlayer.Subscribe(Reset);
}

std::optional<DuckRaceBubbleType> DuckRaceBubbleProcessorService::GetDueBubble() const {
    const DuckRaceEventService& race = DuckRaceEventService::Instance();
    if (!race.IsPlaying() || !NetworkUtils::IsThereConnection()) return std::nullopt;
    const int step = Player().currentStep, rank = Player().rank;
    if (step == 0) return std::nullopt;

    // A smaller rank is better, so going from 3 to 2 gives `YouPassed`. With no rank stored the
    // comparison is against 0, and a rank of 1 or more counts as having been passed.
    if (const int shownRank = ShownRank(); rank != shownRank) return rank < shownRank ? YouPassed : YouHaveBeenPassedBy;
    // In a race of 10 steps this holds at step 7 only, and the stored flag keeps it from coming
    // back while the player stays there.
    if (race.GetMaxStep() - step == HurryStepsLeft && Properties().GetKey(RemainingStepShownKey, 0) != 1)
        return RemainingStep;
    // Needs two steps since the last bubble of any type: after one at step 4, the next is due at
    // step 6. A player in last place gets none.
    if (rank != LastRank && step - Properties().GetKey(StepKey, 0) > 1) return RandomMessage;
    return std::nullopt;
}

void DuckRaceBubbleProcessorService::Save(DuckRaceBubbleType type) {
    Properties().SetKey(StepKey, std::to_string(Player().currentStep));
    // The other types leave the rank as it was, so a change that happens just before they are
    // saved is still announced later.
    if (type == YouPassed || type == YouHaveBeenPassedBy) SetShownRank(Player().rank);
    if (type == RemainingStep) Properties().SetKey(RemainingStepShownKey, "1");
}

int DuckRaceBubbleProcessorService::ShownRank() { return Properties().GetKey(RankKey, 0); }
void DuckRaceBubbleProcessorService::SetShownRank(int rank) { Properties().SetKey(RankKey, std::to_string(rank)); }

void DuckRaceBubbleProcessorService::RegisterFlowTaskIfDue() const {
    // Updates keep coming, so a task that is waiting, running or completed in the lane stops
    // another from being registered.
    if (FlowTaskService::Instance().Contains(FlowTaskLaneType::MainScene,
                                             int(MainSceneFlowTaskOrder::DuckRaceShowDisplayBubble),
                                             {.active = true, .upcoming = true, .completed = true}))
        return;
    const auto type = GetDueBubble();
    if (!type) return;
    LogManager::LogInfo(LogTag::DuckRace, Format("Bubble flow task registered for {0}", EnumName(*type)));
    std::make_shared<DuckRaceShowBubbleFlowTask>()->Register({.checkAlreadyCompleted = true});
}

void DuckRaceBubbleProcessorService::Reset() {
    // This runs every second while a finished duck waits for the others, so it writes only what changes.
    for (const char* const key : {StepKey, RankKey, RemainingStepShownKey})
        if (Properties().HasKey(key)) Properties().UnsetKey(key);
}
