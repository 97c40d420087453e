/*
 * Works out which home scene tutorials are due from stored keys, the current level and short-lived
 * condition objects, then queues or starts them. The first episode's task and play button
 * tutorials are checked twice, once before their task is queued and again when it triggers,
 * because progress may have changed while it waited. Starting a tutorial here stores nothing: the
 * event tutorials have setters that must be called to mark them as shown, and a booster's key is
 * stored when the player claims it.
 */
#include "tutorials/MainTutorialService.h"

#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "event_ui/lightning_duel/LightningDuelJoinTutorial.h"
#include "events/achievements/AchievementDataService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "tutorials/booster/BoosterIntroductionTutorial.h"
#include "tutorials/home/AchievementButtonTutorial.h"
#include "tutorials/home/EpisodeCompleteTutorial.h"
#include "tutorials/home/HomeTutorialConditions.h"
#include "tutorials/home/PageButtonTutorials.h"
#include "tutorials/home/PartyTutorials.h"
#include "tutorials/home/StarTaskTutorials.h"
#include "tutorials/home/TeamQuestTutorials.h"
#include "tutorials/home/TutorialTriggerFlowTasks.h"

namespace {

constexpr FlowTaskFlags OncePerVisit{.checkAlreadyCompleted = true};

// Joins each booster to the level that teaches it and the key that marks its introduction as
// shown. A booster without a row counts as done and is never queued.
constexpr struct {
    InventoryType type;
    int level;
    const char* key;
} BoosterTutorials[] = {
    {InventoryType::Hammer, MainTutorialService::HammerBoosterTutorialLevel,
     MainTutorialService::DidShowHammerTutorialKey},
    {InventoryType::AnvilAndGlove, MainTutorialService::WreckingBallBoosterTutorialLevel,
     MainTutorialService::DidShowWreckingBallTutorialKey},
    {InventoryType::Dice, MainTutorialService::DiceBoosterTutorialLevel, MainTutorialService::DidShowDiceTutorialKey},
};

// While tutorials are disabled the condition is not even created. It is a temporary, so it cannot
// carry state from one check to the next.
template <class Condition> bool IsDue() { return TutorialService::IsEnabled && Condition().CheckTriggerCondition(); }
template <class Trigger> void Register(FlowTaskFlags flags = {}) { std::make_shared<Trigger>()->Register(flags); }

}  // namespace

// ---- boosters ----

bool MainTutorialService::IsBoosterTutorialDone(InventoryType boosterType) {
    // Being past the level is enough without a key. If a booster is taught at level 10, a player
    // at 11 counts as done, while at 10 or below the key decides, so a missed introduction is not
    // made up later.
    for (const auto& [type, level, key] : BoosterTutorials)
        if (type == boosterType)
            return InventoryService::Instance().CurrentLevel() > level || UserPropertiesDao::Instance().HasKey(key);
    return true;
}

bool MainTutorialService::DidShowInGameBoosterTutorial(InventoryType boosterType) {
    // Disabled tutorials report as shown, so code that waits for the introduction is not held up
    // by one that will not come.
    return !IsEnabled || IsBoosterTutorialDone(boosterType);
}

void MainTutorialService::TryRegisterInGameBoosterTutorial() {
    // The level must match exactly, so the introduction is queued only while the player stands at
    // the level that teaches the booster. The loop does not stop at a match, so boosters sharing a
    // level would all be queued.
    for (const auto& booster : BoosterTutorials)
        if (booster.level == InventoryService::Instance().CurrentLevel() && !DidShowInGameBoosterTutorial(booster.type))
            std::make_shared<InGameBoosterTutorialFlowTask>(booster.type)->Register(OncePerVisit);
}

void MainTutorialService::TriggerInGameBoosterTutorial(InventoryType boosterType) {
    // Nothing is checked here. The caller must have made sure that the tutorial is due, as
    // TryRegisterInGameBoosterTutorial does before it queues its task.
    StartTutorial<BoosterTutorialDialog, BoosterIntroductionTutorial>(boosterType);
}

// ---- the first episode ----

bool MainTutorialService::ShouldShowTaskMapButtonTutorial() { return IsDue<TaskMapButtonTutorialCondition>(); }
bool MainTutorialService::ShouldShowPlayButtonTutorial() { return IsDue<PlayButtonTutorialCondition>(); }

bool MainTutorialService::ShouldShowSecondTaskButtonTutorial() {
    // The play button tutorial takes precedence when both conditions hold. The shown key is tested
    // here in addition to the condition.
    return IsDue<SecondTaskMapButtonTutorialCondition>() && !ShouldShowPlayButtonTutorial() &&
           !UserPropertiesDao::Instance().HasKey(DidShowSecondTaskButtonTutorialKey);
}

bool MainTutorialService::ShouldShowEpisodeCompleteTutorial() { return IsDue<EpisodeCompleteTutorialCondition>(); }

void MainTutorialService::TryRegisterTaskTutorial() {
    if (ShouldShowTaskMapButtonTutorial()) Register<TaskTutorialTriggerFlowTask>();
}

void MainTutorialService::TryRegisterPlayButtonTutorial() {
    if (ShouldShowPlayButtonTutorial()) Register<PlayButtonTutorialTriggerFlowTask>();
}

void MainTutorialService::TryRegisterSecondTaskButtonTutorial() {
    if (ShouldShowSecondTaskButtonTutorial()) Register<SecondTaskButtonTutorialTriggerFlowTask>();
}

void MainTutorialService::TryTriggerTaskMapButtonTutorial() {
    // Checked again because the task that leads here may have waited behind others, and the player
    // may have moved on since it was queued.
    if (ShouldShowTaskMapButtonTutorial()) StartTutorial<StarTaskButtonTutorialDialog, TaskMapButtonTutorial>();
}

void MainTutorialService::TryTriggerPlayButtonTutorial() {
    if (ShouldShowPlayButtonTutorial()) StartTutorial<StarTaskButtonTutorialDialog, PlayButtonTutorial>();
}

void MainTutorialService::TryTriggerSecondTaskButtonTutorial() {
    if (ShouldShowSecondTaskButtonTutorial())
        StartTutorial<StarTaskButtonTutorialDialog, SecondTaskMapButtonTutorial>();
}

void MainTutorialService::TryTriggerEpisodeCompleteTutorial() {
    // This one has no registering counterpart, so it starts directly when called, provided that it
    // is due.
    if (ShouldShowEpisodeCompleteTutorial()) StartDefaultTutorial<EpisodeCompleteTutorial>();
}

// ---- after a won level ----

void MainTutorialService::TryRegisterPartyTutorial() {
    if (IsDue<PartyTutorialCondition>()) Register<PartyTutorialTriggerFlowTask>();
}

void MainTutorialService::TryRegisterTeamPageTutorial() {
    // Unlike the party tutorial above, the two page tutorials are registered with the flag that
    // checks for an already completed task.
    if (IsDue<TeamPageTutorialCondition>()) Register<TeamPageTutorialTriggerFlowTask>(OncePerVisit);
}

void MainTutorialService::TryRegisterLeaderboardPageTutorial() {
    if (IsDue<LeaderboardPageTutorialCondition>()) Register<LeaderboardPageTutorialTriggerFlowTask>(OncePerVisit);
}

void MainTutorialService::TriggerPartyTutorial(int tutorialStep) {
    // Each step arrives as a separate call, so the switch is read again for both. A step other
    // than 0 or 1 does nothing.
    if (!IsEnabled) return;
    if (tutorialStep == 0) StartDefaultTutorial<PartyButtonTutorial>();
    if (tutorialStep == 1) StartDefaultTutorial<PartyDialogTutorial>();
}

// Neither page trigger checks whether it is enabled or due; both rely on the check made at
// registration.
void MainTutorialService::TriggerTeamPageTutorial() { StartDefaultTutorial<TeamPageTutorial>(); }
void MainTutorialService::TriggerLeaderboardPageTutorial() { StartDefaultTutorial<LeaderboardPageTutorial>(); }

// ---- events ----

static constexpr const char* DidShowChampionsLeagueTutorialKey = "tutorial_champions_league";

bool MainTutorialService::ShouldShowChampionsLeagueTutorial() {
    // A missing key reads as the default 0, so it means the same as a stored "0". Whether
    // tutorials are enabled is not considered here.
    return UserPropertiesDao::Instance().GetKey(DidShowChampionsLeagueTutorialKey, 0) == 0;
}

void MainTutorialService::SetChampionsLeagueTutorial() {
    UserPropertiesDao::Instance().SetKey(DidShowChampionsLeagueTutorialKey, "1");
}

void MainTutorialService::TryTriggerAchievementButtonTutorial() {
    if (IsEnabled && AchievementDataService::ShouldShowTutorial())
        StartTutorial<HandTutorialDialog, AchievementButtonTutorial>();
}

static constexpr const char* DidShowLightningDuelTutorialKey = "tutorial_lightning_duel";

bool MainTutorialService::ShouldShowLightningDuelTutorial() {
    // A player who already has a try in the current event is not shown the tutorial, even if the
    // key was never stored.
    return UserPropertiesDao::Instance().GetKey(DidShowLightningDuelTutorialKey, 0) == 0 &&
           LightningDuelEventService::Instance().CurrentTryCount() == 0;
}

void MainTutorialService::SetLightningDuelTutorialShown() {
    UserPropertiesDao::Instance().SetKey(DidShowLightningDuelTutorialKey, "1");
}

void MainTutorialService::TryTriggerLightningDuelJoinTutorial() {
    // Starting does not mark it as shown. It stays due until SetLightningDuelTutorialShown is
    // called or the try count leaves zero.
    if (IsEnabled && ShouldShowLightningDuelTutorial()) StartDefaultTutorial<LightningDuelJoinTutorial>();
}

static constexpr const char* DidShowTeamQuestButtonTutorialKey = "tutorial_team_quest_button";
static constexpr const char* DidShowTeamQuestQuestTutorialKey = "tutorial_team_quest_quest";
static constexpr const char* LastShownDialogTutorialTeamQuestEventIdKey = "tutorial_team_quest_last_shown_event_id";

void MainTutorialService::TryRegisterTeamQuestButtonTutorial() {
    // The same test is repeated in TryTriggerTeamQuestButtonTutorial, since the event may stop
    // offering the tutorial while the task waits.
    if (IsEnabled && ShouldShowTeamQuestButtonTutorial())
        Register<TeamQuestTryTriggerButtonTutorialFlowTask>(OncePerVisit);
}

void MainTutorialService::TryTriggerTeamQuestButtonTutorial() {
    if (IsEnabled && ShouldShowTeamQuestButtonTutorial()) StartTutorial<HandTutorialDialog, TeamQuestButtonTutorial>();
}

void MainTutorialService::TryRegisterTeamQuestQuestTutorial() {
    if (ShouldShowTeamQuestQuestTutorial()) StartTutorial<HandTutorialDialog, TeamQuestQuestTutorial>();
}

void MainTutorialService::InterruptTeamQuestQuestTutorial() {
    // The result is null if no tutorial is alive or if another kind is current, and then nothing
    // happens. The local pointer keeps the tutorial alive until End has returned.
    if (const auto tutorial = std::dynamic_pointer_cast<TeamQuestQuestTutorial>(CurrentTutorial.lock()))
        tutorial->End();
}

bool MainTutorialService::ShouldShowTeamQuestButtonTutorial() {
    return UserPropertiesDao::Instance().GetKey(DidShowTeamQuestButtonTutorialKey, 0) == 0 &&
           TeamQuestEventService::Instance().IsTeamQuestButtonTutorialAvailable();
}

void MainTutorialService::SetTeamQuestButtonTutorialShown() {
    UserPropertiesDao::Instance().SetKey(DidShowTeamQuestButtonTutorialKey, "1");
}

bool MainTutorialService::ShouldShowTeamQuestQuestTutorial() {
    return UserPropertiesDao::Instance().GetKey(DidShowTeamQuestQuestTutorialKey, 0) == 0;
}

void MainTutorialService::SetTeamQuestQuestTutorialShown() {
    UserPropertiesDao::Instance().SetKey(DidShowTeamQuestQuestTutorialKey, "1");
}

int MainTutorialService::GetTeamQuestLastShownTutorialEventId() {
    // Returns 0 if no event id has been stored yet.
    return UserPropertiesDao::Instance().GetKey(LastShownDialogTutorialTeamQuestEventIdKey, 0);
}

void MainTutorialService::SetTeamQuestLastShownTutorialEventId(const std::string& eventId) {
    // One key serves all events, so only the latest id is remembered.
    UserPropertiesDao::Instance().SetKey(LastShownDialogTutorialTeamQuestEventIdKey, eventId);
}
