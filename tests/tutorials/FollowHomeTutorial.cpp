/*
 * Taps through home tutorials by asking FindInvitation() where to tap, until no tutorial is
 * running.
 */
#include "tutorials/FollowHomeTutorial.h"

#include "tutorials/HomeInvitation.h"
#include "tutorials/MainTutorialService.h"

namespace HomeTutorials {

std::string Current() {
    const MainTutorialService* const service = MainTutorialService::Find();
    return service && service->IsTutorialActive() ? service->CurrentTutorial.lock()->GetTutorialName() : "";
}

std::optional<Vec2> WaitForInvitation(TestEngine& engine) {
    // Ends on either outcome, so the next line checks again which one it was.
    EXPECT_TRUE(engine.StepUntil([] { return Current().empty() || FindInvitation(); })) << Current() << " is stuck";
    return Current().empty() ? std::nullopt : FindInvitation();
}

int Follow(TestEngine& engine, const std::function<void()>& beforeTap) {
    constexpr int MostTaps = 8;
    int taps = 0;
    for (; WaitForInvitation(engine); ++taps) {
        if (beforeTap) beforeTap();
        // Looked up again, because beforeTap may have changed the screen.
        const std::optional<Vec2> place = FindInvitation();
        // Eight taps are allowed; a ninth invitation counts as a tutorial that ignores them.
        if (!place || taps == MostTaps) {
            ADD_FAILURE() << Current() << " does not take its taps";
            break;
        }
        engine.Tap(*place);
        engine.StepSeconds(0.6f);
    }
    return taps;
}

}  // namespace HomeTutorials
