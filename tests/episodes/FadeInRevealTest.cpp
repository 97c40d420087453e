#include "app/resources/ResourcesService.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/EpisodeOld.h"
#include "episodes/framework/RevealAccent.h"

/// One item, which fades in and reports its hooks.
class OneItemEpisode final : public EpisodeOld {
public:
    static void Describe(Description<OneItemEpisode>&) {}
    std::string hooks;

private:
    void ClearSets() override { HideItems(0, 0); }
    void SetCurrentState(DoneTasks) override {}
    Routine PlayFinalShow(float) override { return PlayMapAction(1); }
    Routine PlayMapAction(int) override {
        return PlayDefaultAppearance(0, {.enablesAnimator = true,
                                         .onBeforeFade = [this] { hooks += "before "; },
                                         .onStartFade = [this] { hooks += "start "; },
                                         .onCompleteFade = [this] { hooks += "complete "; }});
    }
};
REGISTER_COMPONENT(OneItemEpisode);

using FadeInReveal = EpisodeGame;

TEST_F(FadeInReveal, KeepsTheItemUnseenUntilTheBurstAndRestoresItsAlpha) {
    OpenHome(5);
    for (const bool isFinalShow : {false, true}) {
        SCOPED_TRACE(isFinalShow);
        auto* const episode =
            CreateObject("Episode", ScopeManager::MainSceneScope()->ScopeObject())->AddComponent<OneItemEpisode>();
        auto* const item = CreateObject("Item", episode->Object())->AddComponent<SetItem>();
        SceneObject* const body = CreateObject("Body", item->Object());
        auto* const sprite = body->AddComponent<SpriteRenderer>();
        auto* const smoke = body->AddComponent<ParticleSystem>();
        sprite->SetSprite(ResourcesService::Instance().GetSquareSprite());
        sprite->SetAlpha(0.6f);
        body->AddComponent<RevealAccent>();
        item->Animator = item->Object()->AddComponent<Animator>();
        item->Animator->SetEnabled(false);
        item->SetActive(false);
        episode->SetItems = {item};

        const auto onEnd = [episode] { episode->hooks += "end"; };
        isFinalShow ? episode->TriggerFinalMapAction(0, onEnd) : episode->TriggerMapAction(1, onEnd);
        engine->StepSeconds(isFinalShow ? 0.15f : 0.7f);
        EXPECT_EQ(episode->hooks, "before ");
        EXPECT_FALSE(sprite->IsEnabled());
        EXPECT_EQ(smoke->ParticleCount(), 0);
        EXPECT_FALSE(item->Animator->IsEnabled());

        engine->StepSeconds(0.5f);
        EXPECT_EQ(episode->hooks, "before start complete ");
        EXPECT_TRUE(sprite->IsEnabled());
        EXPECT_FLOAT_EQ(sprite->Alpha(), 0.6f);
        EXPECT_GT(smoke->ParticleCount(), 0);
        EXPECT_TRUE(item->Animator->IsEnabled());

        engine->StepSeconds(0.15f);
        EXPECT_EQ(episode->hooks, "before start complete end");
        EXPECT_EQ(body->LocalScale(), Vec2(1, 1)) << "the accent has come to rest";
        EXPECT_EQ(body->LocalPosition().y, 0);
    }
}
