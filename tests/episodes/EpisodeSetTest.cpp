#include "app/scopes/ServiceScope.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/Episode.h"
#include "episodes/framework/EpisodeSet.h"

class PlainSet final : public EpisodeSet {
public:
    static void Describe(Description<PlainSet>&) {}
    void SetCurrentState(DoneTasks) override {}
    Routine GetSetShowTask(bool) override {
        for (int index = 0; index < std::ssize(SetItems); ++index) co_await Cue(PlayNewAppearance(index));
    }
};
REGISTER_COMPONENT(PlainSet);

using StackedSets = EpisodeGame;

TEST_F(StackedSets, RouteEachTaskToItsSetAndReportEvenIfThatIsHidden) {
    OpenHome(5);
    auto* const episode =
        CreateObject("Episode", ScopeManager::MainSceneScope()->ScopeObject())->AddComponent<Episode>();
    for (const int itemCount : {2, 3}) {
        auto* const set = CreateObject("Set", episode->Object())->AddComponent<PlainSet>();
        for (int i = 0; i < itemCount; ++i)
            set->SetItems.push_back(CreateObject("Item", set->Object())->AddComponent<SetItem>());
        episode->Sets.push_back(set);
    }
    episode->Initialize(4, 9, EpisodeShowReason::DisplayMovie);
    const SceneObject& third = *episode->Sets[1]->SetItems[0]->Object();

    int ends = 0;
    episode->ShowSet(2);
    episode->TriggerMapAction(3, [&] { ++ends; });
    engine->StepSeconds(0.1f);
    EXPECT_TRUE(third.IsActiveInHierarchy());
    episode->ShowSet(1);
    engine->Step(2);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(third.LocalScale(), Vec2(1, 1));

    episode->TriggerFinalMapAction(0, [&] { ++ends; });
    EXPECT_FALSE(third.IsActive());
    ASSERT_TRUE(engine->StepUntil([&] { return ends == 2; }, 4));
    EXPECT_TRUE(third.IsActiveInHierarchy());
    EXPECT_FALSE(episode->Sets[0]->Object()->IsActive());
}
