#pragma once

#include "board/Level.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/test/TestEngine.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "level/rescue/RescueApplicationService.h"
#include "level/rescue/RescueLevelService.h"
#include "play_levels/SimplePlayer.h"

/// Steps of a rescue level, for tests on the whole game.
namespace Rescues {

// Main levels that are preceded by a rescue level of that theme.
constexpr int WaterAt = 13, LavaAt = 18;

/// Makes the rescue level of the player's current level due again. Call it at home.
inline void Offer() {
    UserPropertiesDao::Instance().SetLastPlayedExclusiveLevel(0);
    MainScenePlayButtonService::Instance().UpdateButtonState();
}

/// Taps once a second until that many goal slots are taken, and returns in the frame of the last one.
inline void PlayUntilGoal(TestEngine& engine, int count) {
    SimplePlayer player(1);
    const auto isReached = [count] { return RescueLevelService::Instance().CurrentGoalIndex() >= count; };
    for (int taps = 0; taps < 60 && !isReached(); ++taps) {
        const Grid& grid = *Level::Instance().Grid;
        if (const auto move = player.ChooseMove(grid))
            engine.Tap(grid.Container->LocalToWorld(grid.Item(*move)->FixedPosition.XY()));
        engine.StepUntil(isReached, 1);
    }
    ASSERT_TRUE(isReached());
}

/// Uses long frames, which keep a whole countdown quick.
inline void WaitUntilSecondsLeft(TestEngine& engine, float seconds) {
    const RescueLevelService& rescue = RescueLevelService::Instance();
    for (int i = 0; i < 2000 && rescue.RescueTimeLimit() - rescue.RescueTime() > seconds; ++i) engine.StepUneven(0.1f);
}

}  // namespace Rescues
