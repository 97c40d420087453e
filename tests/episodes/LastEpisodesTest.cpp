#include "engine/animation/Animator.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"

class LastEpisodes : public EpisodeGame {
protected:
    void PlayTask(int actionId) {
        bool isOver = false;
        ShownEpisode().TriggerMapAction(actionId, [&] { isOver = true; });
        ASSERT_TRUE(engine->StepUntil([&] { return isOver; }));
    }

    static SceneObject& Part(const std::string& path) { return *Ref<SceneObject>(ShownEpisode().Object()->Find(path)); }
    static bool IsWolfIn(StateId state) { return Part("Set3/Detective").GetComponent<Animator>()->Current().Is(state); }
};

TEST_F(LastEpisodes, TheWolfSearchesOnceHeHasTheGlassAndAlsoAfterAReload) {
    OpenEpisode(9, 16);
    EXPECT_TRUE(IsWolfIn("WolfIdle"));
    PlayTask(18);
    EXPECT_TRUE(IsWolfIn("WolfMagnify"));

    StoreEpisodeProgress(9, 17);
    RestartAtHome();
    engine->StepSeconds(0.5f);
    EXPECT_TRUE(IsWolfIn("WolfMagnify"));
    EXPECT_FALSE(Part("Set3/Trail").IsActive());
    PlayTask(20);
    EXPECT_TRUE(Part("Set3/Trail").IsActive());
}

TEST_F(LastEpisodes, ThePowderComesWithTheTailcoatAndStaysOutOfTheFilm) {
    OpenEpisode(10, 6);
    PlayTask(7);
    EXPECT_FALSE(Part("Set2/Powder").IsActive());
    PlayTask(8);
    EXPECT_TRUE(Part("Set2/Powder").IsActive());

    bool isOver = false;
    ShownEpisode().TriggerFinalMapAction(0, [&] { isOver = true; });
    ASSERT_TRUE(engine->StepUntil([&] { return isOver; }, 20));
    EXPECT_FALSE(Part("Set2/Powder").IsActive());
}
