/*
 * Taps through level tutorials in a loop of waiting for an invitation and tapping it.
 */
#include "tutorials/FollowLevelTutorial.h"

#include "tutorials/GameTutorialService.h"
#include "tutorials/LevelInvitation.h"

namespace LevelTutorials {

// Find() comes first, so that no instance is asked for where the service does not exist.
bool IsRunning() { return GameTutorialService::Find() && GameTutorialService::Instance().IsTutorialActive(); }

std::optional<Vec2> WaitForInvitation(TestEngine& engine) {
    EXPECT_TRUE(engine.StepUntil([] { return !IsRunning() || FindInvitation(); })) << "the tutorial is stuck";
    return IsRunning() ? FindInvitation() : std::nullopt;
}

int Follow(TestEngine& engine, const std::function<void()>& beforeTap) {
    constexpr int MostTaps = 12;
    int taps = 0;
    for (; const auto place = WaitForInvitation(engine); ++taps) {
        if (taps == MostTaps) {
            ADD_FAILURE() << "the tutorial does not end";
            break;
        }
        // The place is already fixed here, so beforeTap must not move the invited target.
        if (beforeTap) beforeTap();
        engine.Tap(*place);
        engine.StepSeconds(0.4f);
    }
    return taps;
}

}  // namespace LevelTutorials
