#include "app/scene/SceneManager.h"
#include "game/WholeGame.h"

/// What comes at an awkward moment.
using Interruptions = WholeGame;

TEST_F(Interruptions, ALevelThatIsLeftFromOutsideTakesItsDimAlong) {
    for (const char* const dimmer : {"Settings/Button", "Hammer"}) {
        SCOPED_TRACE(dimmer);
        OpenLevel(10);
        PlayMove();  // the first move brings in the bottom panel
        Tap(dimmer);
        engine->StepSeconds(0.5f);
        SceneManager::Instance().OpenMainScene();  // as after a failed login
        ASSERT_TRUE(WaitForHome());
        Tap("PlayButton/Button");
        EXPECT_TRUE(WaitForLevel());
        ExpectNoErrors();
    }
}
