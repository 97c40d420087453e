/*
 * Runs the tutorials of a level attempt by two routes. ListUpcomingGameTutorials chooses by level
 * type and number which pairs of condition and start function to wait for, and TryStartTutorials,
 * called from there and from Update, starts the first pair whose condition holds.
 * TryTriggerLevelSessionStartTutorials instead starts at most one tutorial at once and passes it
 * the callback that resumes the attempt. SetCurrentTutorial records the tutorial in `_running`,
 * which Update watches for a lost dialog and AbandonTutorials uses to end it.
 */
#include "tutorials/GameTutorialService.h"

#include "app/levels/LevelType.h"
#include "board/Level.h"
#include "board/boosters/BoosterService.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/core/Application.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "level/LevelExceptionService.h"
#include "protocol/level/LevelData.pb.h"
#include "tutorials/ItemIntroductionLevels.h"
#include "tutorials/dialogs/ItemIntroductionTutorialDialog.h"
#include "tutorials/level/BoosterSelectionTutorial.h"
#include "tutorials/level/BoosterUseTutorials.h"
#include "tutorials/level/ChampionsLeagueGameplayTutorial.h"
#include "tutorials/level/InGamePrelevelBoosterTutorial.h"
#include "tutorials/level/ItemIntroductionTutorial.h"
#include "tutorials/level/LabyrinthPartyTutorial.h"
#include "tutorials/level/LevelTutorialConditions.h"
#include "tutorials/level/MatchTutorial.h"
#include "tutorials/level/MoveTutorial.h"
#include "tutorials/level/PlaneTutorials.h"
#include "tutorials/level/PuzzlePartyTutorial.h"
#include "tutorials/level/ReflexPartyTutorial.h"
#include "tutorials/level/RescueLevelTutorial.h"
#include "tutorials/level/SpecialItemMatchTutorial.h"

static constexpr int FirstPuzzleLevelNo = 138;

static int LevelNo() { return Level::Instance().Data->levelno(); }
static bool IsOfType(int levelType) { return Level::Instance().Data->leveltype() == levelType; }
// The type has to match too, because a number alone is ambiguous: number 1 is tested below for
// main, reflex and labyrinth levels, with a different tutorial for each.
static bool IsLevel(int levelType, int levelNo) { return IsOfType(levelType) && LevelNo() == levelNo; }
static bool WasShown(const std::string& key) { return UserPropertiesDao::Instance().HasKey(key); }
// The key contains the level number, so each introduction is remembered separately: level 7 gives
// "tutorial_item__7".
static std::string ItemIntroductionKey() {
    return Format(GameTutorialService::DidShowItemIntroductionTutorialKey, LevelNo());
}

// ---- what is due ----

bool GameTutorialService::IsThereAnyPrelevelBoosterBlockingTutorial() const {
    // A running item introduction has to be tested on its own. Its key is stored as soon as it
    // starts, so the availability check below already answers false while it is still on screen.
    if (dynamic_cast<const ItemIntroductionTutorial*>(_running.get())) return true;
    return IsEnabled &&
           (IsThereAnAvailableItemIntroductionTutorial() || IsThereAnAvailableChampionsLeagueGameplayTutorial());
}

bool GameTutorialService::IsThereAnAvailableItemIntroductionTutorial() {
    return IsOfType(LevelType::Main) &&
           ItemIntroductionLevels::GetAvailableTutorialItemType(LevelNo()) !=
               ItemIntroductionLevels::TutorialIsNotAvailable &&
           !WasShown(ItemIntroductionKey());
}

bool GameTutorialService::IsThereAnAvailableChampionsLeagueGameplayTutorial() {
    return IsOfType(LevelType::Main) && ChampionsLeagueEventService::Instance().IsPlayingChampionsLeague() &&
           !WasShown(DidShowChampionsLeagueGameplayTutorialKey);
}

// ---- listed tutorials ----

template <class Condition, class Tutorial, class Dialog, class... Args> void GameTutorialService::List(Args... args) {
    // The lambda copies the arguments because it runs long after this call has returned. The
    // condition object is created now, but the tutorial and its dialog only when the condition is
    // met.
    _upcomingTutorials.push_back({std::make_shared<Condition>(), [=] { StartTutorial<Dialog, Tutorial>(args...); }});
}

void GameTutorialService::ListUpcomingGameTutorials() {
    using Special = SpecialItemMatchTutorial;
    // Clearing comes before the enabled check, so entries of an earlier attempt never survive,
    // even if tutorials have been disabled since. The branches below that test no key list their
    // tutorials again on each call.
    _upcomingTutorials.clear();
    if (!IsEnabled) return;
    if (IsLevel(LevelType::Main, 1)) {
        List<MatchTutorialCondition, MatchTutorial>();
    } else if (IsLevel(LevelType::Main, RocketTutorialLevelNo)) {
        // Both entries wait at the same time. If both conditions hold, the rocket match goes first
        // because it is listed first, and the bomb match stays listed for a later pass.
        List<MatchTutorialCondition, Special>(Special::RocketBlueMatchTutorial);
        List<BombMatchTutorialCondition, Special>(Special::BlueMatchBombMatchTutorial);
    } else if (IsLevel(LevelType::Main, 3)) {
        List<MatchTutorialCondition, Special>(Special::MagnetSquareMatchTutorial);
    } else if (IsLevel(LevelType::Main, PlaneTutorialLevelNo)) {
        List<PlaneProgressTutorialCondition, PlaneProgressTutorial>();
        List<PlaneTriggerTutorialCondition, PlaneTriggerTutorial>();
    } else if (IsLevel(LevelType::Main, MoveTutorialLevelNo)) {
        List<MoveTutorialCondition, MoveTutorial>();
    } else if (IsLevel(LevelType::Puzzle, FirstPuzzleLevelNo) && !WasShown(DidShowPuzzlePartyTutorialKey)) {
        List<PuzzlePartyTutorialCondition, PuzzlePartyTutorial>();
    } else if (IsLevel(LevelType::Reflex, 1)) {
        List<ReflexPartyTutorialCondition, ReflexPartyTutorial, ReflexPartyTutorialDialog>();
    } else if (IsOfType(LevelType::Rescue) && !WasShown(DidShowRescueLevelTutorialKey)) {
        List<RescueLevelTutorialCondition, RescueLevelTutorial>();
    }
    // A condition that already holds starts its tutorial here, without waiting for the next
    // Update.
    TryStartTutorials();
}

void GameTutorialService::Update() {
    // A tutorial without its dialog can no longer be finished by the player. Abandoning it also
    // empties the list, so no listed tutorial takes its place.
    if (_running && !_running->HasDialog()) AbandonTutorials();
    TryStartTutorials();
}

void GameTutorialService::TryStartTutorials() {
    // An early return leaves the list untouched, so waiting entries are tried again at the next
    // Update.
    if (_upcomingTutorials.empty() || !IsEnabled || IsTutorialActive()) return;
    if (DialogService::Instance().IsAnyActiveDialog()) return;  // such as the one that offers to quit
    const auto due = std::ranges::find_if(
        _upcomingTutorials, [](const TutorialConditionPair& pair) { return pair.Condition->CheckTriggerCondition(); });
    if (due == _upcomingTutorials.end()) return;
    // The function is copied out because erasing the pair destroys it. It is called last, since
    // starting a tutorial may come back into this service and change the list, which would
    // invalidate `due`.
    const std::function<void()> start = due->StartTutorial;
    _upcomingTutorials.erase(due);
    start();
}

// ---- tutorials that start with the attempt ----

/// The booster is selected, then used. The board may shuffle only after both, also if they were skipped.
template <class UseTutorial> static void StartBoosterTutorial(InventoryType booster, std::function<void()> onComplete) {
    // This captures by value, as it runs after the function has returned. The flags are set before
    // `onComplete`, so whatever that resumes already sees them. The dice has no flag.
    const auto finish = [booster, onComplete] {
        LevelExceptionService& exceptions = LevelExceptionService::Instance();
        if (booster == InventoryType::Hammer) exceptions.IsHammerTutorialCompleted = true;
        if (booster == InventoryType::AnvilAndGlove) exceptions.IsWreckingBallTutorialCompleted = true;
        onComplete();
    };
    TutorialService::StartDefaultTutorial<BoosterSelectionTutorial>(booster, [finish] {
        // With nothing selected there is nothing to use, so the second tutorial is left out and
        // the attempt continues at once.
        if (!BoosterService::Instance().IsBoosterSelected()) return finish();
        TutorialService::StartDefaultTutorial<UseTutorial>(finish);
    });
}

bool GameTutorialService::TryTriggerLevelSessionStartTutorials(const std::function<void()>& onComplete) {
    if (!IsEnabled) return false;
    // The order of the branches sets the priority. On a level that has both an item introduction
    // and the champions league tutorial due, the item introduction starts, and the other keeps its
    // unset key for a later attempt.
    if (IsLevel(LevelType::Labyrinth, 1) && !WasShown(DidShowLabyrinthPartyTutorialKey)) {
        StartDefaultTutorial<LabyrinthPartyTutorial>(onComplete);
    } else if (IsLevel(LevelType::Main, HammerTutorialLevelNo)) {
        StartBoosterTutorial<HammerUseTutorial>(InventoryType::Hammer, onComplete);
    } else if (IsLevel(LevelType::Main, WreckingBallTutorialLevelNo)) {
        StartBoosterTutorial<WreckingBallUseTutorial>(InventoryType::AnvilAndGlove, onComplete);
    } else if (IsLevel(LevelType::Main, DiceTutorialLevelNo)) {
        StartBoosterTutorial<DiceUseTutorial>(InventoryType::Dice, onComplete);
    } else if (IsThereAnAvailableItemIntroductionTutorial()) {
        StartTutorial<ItemIntroductionTutorialDialog, ItemIntroductionTutorial>(
            ItemIntroductionLevels::GetAvailableTutorialItemType(LevelNo()), onComplete);
        // Stored at the start and not at the end, so an introduction cut short by the end of the
        // attempt is not repeated.
        UserPropertiesDao::Instance().SetKey(ItemIntroductionKey(), "1");
    } else if (IsOfType(LevelType::Main) && IsPrelevelBoosterTutorialLevel(LevelNo())) {
        StartDefaultTutorial<InGamePrelevelBoosterTutorial>(onComplete);
    } else if (IsThereAnAvailableChampionsLeagueGameplayTutorial()) {
        StartDefaultTutorial<ChampionsLeagueGameplayTutorial>(onComplete);
    } else {
        return false;
    }
    return true;
}

// ---- the current tutorial ----

void GameTutorialService::SetCurrentTutorial(std::shared_ptr<LevelTutorial> tutorial) {
    if (_running) Application::Retire(_running);  // it may be the caller
    // `CurrentTutorial` is only a weak reference, so `_running` is the owner here. Passing null
    // clears both.
    CurrentTutorial = _running = std::move(tutorial);
}

void GameTutorialService::EndCurrentTutorial() {
    // Listed tutorials stay listed and may start at a later Update, unlike after AbandonTutorials.
    if (_running) _running->End();
}

void GameTutorialService::AbandonTutorials() {
    // The list is emptied first, so nothing that the ending tutorial sets off can start a listed
    // one.
    _upcomingTutorials.clear();
    if (_running) _running->Abandon();
}
