#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/goals/LevelMoveService.h"
#include "engine/assets/Template.h"
#include "engine/util/Random.h"
#include "home/CharacterAnimationControllerMainScene.h"
#include "items/character/CharacterAnimationControllerGamePlayScene.h"
#include "items/character/CharacterAnimationService.h"

namespace {

class Orvo : public testing::Test {
protected:
    using Controller = CharacterAnimationControllerBase;

    Orvo() { level.Step(); }
    static CharacterAnimationService& Moods() { return CharacterAnimationService::Instance(); }
    /// Returns true if one of these clips plays within `steps` steps.
    bool Reaches(std::initializer_list<StateId> clips, int steps = 12) {
        for (; steps > 0; --steps)
            if (const StateId next = controller.GetNextAnimationHash();
                std::find(clips.begin(), clips.end(), next) != clips.end())
                return true;
        return false;
    }

    TestLevel level{"rg/gr"};
    CharacterAnimationControllerGamePlayScene& controller =
        *Instantiate(LoadTemplate<CharacterAnimationControllerGamePlayScene>("Characters/OrvoBeaverPrefab"),
                     ScopeManager::GamePlayScope()->ScopeObject());
};

}  // namespace

TEST_F(Orvo, HasAClipForEveryMood) {
    const Animator& animator = *controller.GetComponent<Animator>();
    std::set<uint64_t> seen;
    for (int i = 0; i < 3000; ++i) {
        if (Random::Integer(0, 4) == 0) controller.SetTargetMood(Random::Integer(0, 6));
        const StateId next = controller.GetNextAnimationHash();
        ASSERT_TRUE(animator.HasState(next));
        seen.insert(next.Hash());
    }
    EXPECT_EQ(seen.size(), 18u);
}

TEST_F(Orvo, PlaysOneClipAfterTheOther) {
    const Animator& animator = *controller.GetComponent<Animator>();
    std::set<uint64_t> played;
    for (int i = 0; i < 600; ++i) {
        level.Step();
        played.insert(animator.Current().state.Hash());
    }
    EXPECT_TRUE(played.contains(StateId("DefaultIdle1").Hash()) || played.contains(StateId("DefaultIdle2").Hash()));
    EXPECT_GT(played.size(), 1u);
}

TEST_F(Orvo, WorriesUntilThereIsHope) {
    level.Step();
    Moods().OnCriticalMoveCountLeft();
    EXPECT_TRUE(Reaches({"WorriedStart"}));
    EXPECT_FALSE(Reaches({"WorriedEnd", "Cheer", "DefaultIdle1"}, 50));
    Moods().OnComboLaunched();  // not with many moves: happiness does not end worry
    EXPECT_FALSE(Reaches({"Happy1Start", "Happy2Start"}, 20));
    Moods().OnLevelWon();
    EXPECT_TRUE(Reaches({"Cheer"}, 3));
}

TEST_F(Orvo, LikesCombosOnlyWithMovesToSpare) {
    level.Step();
    LevelMoveService& moves = LevelMoveService::Instance();
    for (const auto& [left, isHappy] : {std::pair(3, false), std::pair(4, true)}) {
        moves.MovesDone += moves.MovesLeft() - left;
        controller.Reset();
        Moods().OnComboLaunched();
        EXPECT_EQ(controller.TargetMood == Controller::MoodHappy, isHappy) << left;
    }
    controller.Reset();
    StateService::Instance().LevelWinFlowStarted = true;
    Moods().OnCriticalMoveCountLeft();
    EXPECT_EQ(controller.TargetMood, Controller::MoodDefault);
}

TEST_F(Orvo, IsInAGoodMoodForTheWholeTutorial) {
    level.Step();
    Moods().OnTutorialStarted();
    Moods().OnLevelLost();
    EXPECT_TRUE(Reaches({"Happy1ShortLoop"}));
    EXPECT_FALSE(Reaches({"WorriedStart", "Happy1CheerfulEnd"}, 50));
    Moods().OnTutorialEnded();
    EXPECT_TRUE(Reaches({"Happy1CheerfulEnd"}, 2));
}

TEST_F(Orvo, SettlesAtHome) {
    auto* const home = CreateObject("Home")->AddComponent<CharacterAnimationControllerMainScene>();
    EXPECT_EQ(home->GetNextAnimationHash(), StateId("IdleStart"));
    for (int i = 0; i < 5; ++i) EXPECT_EQ(home->GetNextAnimationHash(), StateId("IdleLoop"));
}
