/*
 * Follows the tutorials that appear inside levels, as well as the introductions of items and
 * boosters. A test opens a level whose tutorial is due, and LookAtEveryStep then goes through the
 * steps with a look at each. Item introductions take a shorter path: one look, then a tap on the
 * backdrop.
 */
#include "app/dialog/DialogService.h"
#include "events/LeagueGame.h"
#include "tour/Tour.h"
#include "tutorials/ItemIntroductionLevels.h"
#include "tutorials/LevelTutorialGame.h"
#include "tutorials/booster/BoosterIntroductionTutorial.h"

namespace {

class LevelTutorialsTour : public WithLevelTutorials<Tour> {
protected:
    // Follow drives the tutorial and calls back at its steps, where the delay of 1.1 seconds lets
    // the step settle before the look. The three seconds afterwards let the last step play out.
    void LookAtEveryStep() {
        LevelTutorials::Follow(*engine, [this] {
            engine->StepSeconds(1.1f);
            Look("Step");
        });
        engine->StepSeconds(3);
    }
    void LookAtMainLevels(std::initializer_list<int> levels) {
        for (const int levelNo : levels) {
            OpenMainTutorial(levelNo);
            LookAtEveryStep();
        }
    }
    // The range must lie inside the list, as subspan does not check it: first 20 with count 10
    // needs 30 entries. A failed assertion leaves this helper, so the remaining items of the range
    // are skipped.
    void LookAtItems(size_t first, size_t count) {
        for (const auto& introduction : std::span(ItemIntroductionLevels::All).subspan(first, count)) {
            OpenMainTutorial(introduction.levelNo);
            ASSERT_TRUE(LevelTutorials::WaitForInvitation(*engine));
            Look("Item");
            TapBackdrop();
            // Checking after each item ties an error to the level that caused it.
            ExpectNoErrors();
        }
    }
};

}  // namespace

TEST_F(LevelTutorialsTour, LevelTutorial_Matches) { LookAtMainLevels({1, 2, 3}); }
TEST_F(LevelTutorialsTour, LevelTutorial_MovesAndPrelevelBoosters) { LookAtMainLevels({6, 8}); }
TEST_F(LevelTutorialsTour, LevelTutorial_Boosters) { LookAtMainLevels({9, 11, 14}); }

TEST_F(LevelTutorialsTour, LevelTutorial_Plane) {
    OpenMainTutorial(5);
    // The first two invitations are answered by hand, because they need labels of their own and
    // the look at the targets has to come before the remaining steps.
    for (const char* const moment : {"Bar", "Plane"}) {
        const auto place = LevelTutorials::WaitForInvitation(*engine);
        ASSERT_TRUE(place);
        engine->StepSeconds(1);
        Look(moment);
        engine->Tap(*place);
    }
    engine->StepSeconds(1.8f);
    Look("Targets");
    LookAtEveryStep();
}

TEST_F(LevelTutorialsTour, LevelTutorial_RescueAndPuzzle) {
    OpenRescueTutorial(Rescues::WaterAt);
    LookAtEveryStep();
    OpenPartyTutorial(PartyType::Puzzle);
    LookAtEveryStep();
}

TEST_F(LevelTutorialsTour, LevelTutorial_ReflexAndLabyrinth) {
    OpenPartyTutorial(PartyType::Reflex);
    LookAtEveryStep();
    OpenPartyTutorial(PartyType::Labyrinth);
    LookAtEveryStep();
    // Stages count from zero, so this waits for the second one.
    PartyRuns::WaitForStage(*engine, 1);
}

using LeagueTutorialTour = WithLeague<LevelTutorialsTour>;

// The fixture combines the league helpers, such as Join, with LookAtEveryStep from the class
// above.
TEST_F(LeagueTutorialTour, LevelTutorial_League) {
    Join();
    Tap("PlayButton/Button");
    WaitForTutorial();
    LookAtEveryStep();
}

// The three tests split the list into entries 0 to 9, 10 to 19 and 20 to 29, without overlap.
TEST_F(LevelTutorialsTour, ItemIntroduction_Early) { LookAtItems(0, 10); }
TEST_F(LevelTutorialsTour, ItemIntroduction_Middle) { LookAtItems(10, 10); }
TEST_F(LevelTutorialsTour, ItemIntroduction_Late) { LookAtItems(20, 10); }

TEST_F(LevelTutorialsTour, BoosterIntroduction_All) {
    OpenHome(20);
    for (const InventoryType booster : {InventoryType::Hammer, InventoryType::AnvilAndGlove, InventoryType::Dice}) {
        TutorialService::StartTutorial<BoosterTutorialDialog, BoosterIntroductionTutorial>(booster);
        engine->StepSeconds(1);
        Look("Offer");
        Tap("ClaimButton");
        engine->StepSeconds(5);
    }
}
