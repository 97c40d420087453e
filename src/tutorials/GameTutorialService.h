#pragma once

#include "app/scopes/ServiceScope.h"
#include "board/boosters/BoosterService.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "tutorials/framework/TutorialCondition.h"
#include "tutorials/framework/TutorialService.h"

class LevelTutorial;

/// Decides which tutorials run inside a level, one at a time. Listed tutorials wait for their condition; the others
/// start with the attempt and hold back its event animations.
class GameTutorialService final : public GamePlayScoped<GameTutorialService>, public TutorialService {
public:
    static constexpr int RocketTutorialLevelNo = 2, PlaneTutorialLevelNo = 5, MoveTutorialLevelNo = 6;
    static constexpr int HammerTutorialLevelNo = BoosterService::HammerLevel,
                         WreckingBallTutorialLevelNo = BoosterService::AnvilAndGloveLevel,
                         DiceTutorialLevelNo = BoosterService::DiceLevel;
    static constexpr int InfinityMovesLevelUpperThreshold = 5;

    static constexpr const char* DidShowSpecialItemTutorialKey = "tutorial_special_item";
    static constexpr const char* DidShowComboTutorialKey = "tutorial_combo";
    static constexpr const char* DidShowPuzzlePartyTutorialKey = "tutorial_puzzle_party";
    static constexpr const char* DidShowLabyrinthPartyTutorialKey = "tutorial_labyrinth_party";
    static constexpr const char* DidShowRescueLevelTutorialKey = "tutorial_rescue_level";
    static constexpr const char* DidShowChampionsLeagueGameplayTutorialKey = "tutorial_champions_league_gameplay";
    static constexpr const char* DidShowItemIntroductionTutorialKey = "tutorial_item__{0}";  // with the level number
    static constexpr const char* DidShowMoveTutorialKey = "tutorial_move";

    /// The first levels are played without counting moves.
    static bool IsInfinityMovesLevel(int levelNo) { return levelNo <= InfinityMovesLevelUpperThreshold; }
    /// Levels that introduce one of the boosters below the board.
    static bool IsInGameBoosterTutorialLevel(int levelNo) {
        return levelNo == HammerTutorialLevelNo || levelNo == WreckingBallTutorialLevelNo ||
               levelNo == DiceTutorialLevelNo;
    }
    static bool IsPrelevelBoosterTutorialLevel(int levelNo) {
        return levelNo == PrelevelBoosterService::PrelevelUnlockLevel;
    }
    /// True while a tutorial is due or running that places the level-start boosters itself, when it ends.
    bool IsThereAnyPrelevelBoosterBlockingTutorial() const;
    static bool IsThereAnAvailableItemIntroductionTutorial();
    static bool IsThereAnAvailableChampionsLeagueGameplayTutorial();

    /// Call these two when the opening animations of an attempt have ended.
    void ListUpcomingGameTutorials();
    /// Returns true if a tutorial starts. `onComplete` then runs when it has ended, unless the attempt ends first.
    bool TryTriggerLevelSessionStartTutorials(const std::function<void()>& onComplete);
    void Update();

    void SetCurrentTutorial(std::shared_ptr<LevelTutorial> tutorial);
    void EndCurrentTutorial();
    /// Ends the current tutorial and drops the listed ones. Call it when an attempt is over, before it is torn down.
    void AbandonTutorials();

private:
    template <class Condition, class Tutorial, class Dialog = DefaultTutorialDialog, class... Args>
    void List(Args... args);
    void TryStartTutorials();

    std::vector<TutorialConditionPair> _upcomingTutorials;
    std::shared_ptr<LevelTutorial> _running;  // keeps it alive if somebody else closes its dialog
};
