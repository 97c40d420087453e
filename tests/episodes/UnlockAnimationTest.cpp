#include <set>

#include "engine/animation/Animator.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"

TEST(UnlockAnimation, LeavesTheHubForEachOfItsIdleStates) {
    TestEngine engine;
    const std::string folder = Files::PersistentFolder() + "/packaged";
    Files::SetFolders(folder, Files::PersistentFolder());
    Files::Write(folder + "/Animations/Lock.json", R"({"clips": {"Hub": {"length": 1},
        "EpisodeUnlockAnimation_idle_1": {"length": 1}, "EpisodeUnlockAnimation_idle_2": {"length": 1},
        "EpisodeUnlockAnimation_idle_3": {"length": 1}}})");
    Files::Write(folder + "/Prefabs/Lock.json", R"({"name": "Lock", "components": [
        {"type": "Animator", "File": "Animations/Lock"}, {"type": "UnlockAnimationStateMachineBehaviour"}]})");
    Animator* const animator = Instantiate(LoadTemplate<Animator>("Lock"));

    std::set<uint64_t> played;
    for (int round = 0; round < 100; ++round) {
        animator->Play("Hub");
        engine.Step(2);
        ASSERT_FALSE(animator->Current().Is("Hub"));
        played.insert(animator->Current().state.Hash());
    }
    EXPECT_EQ(played.size(), 3u);
}
