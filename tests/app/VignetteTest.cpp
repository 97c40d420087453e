#include "app/OpenScene.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/MaskUtil.h"
#include "app/ui/effects/VignetteEffectBase.h"
#include "engine/render/Material.h"

class Vignettes : public OpenScene {
protected:
    VignetteEffectBase* Make(const char* path) {
        return Instantiate(ResourcesService::Instance().GetTemplate<VignetteEffectBase>(path));
    }
};

TEST_F(Vignettes, CoverTheScreenAndFade) {
    for (const char* path : {"UI/VignetteEffectWithShader", "UI/VignetteEffectWithTexture"}) {
        SCOPED_TRACE(path);
        const Ref<VignetteEffectBase> vignette = Make(path);
        SpriteRenderer& overlay = *vignette->SpriteRenderer;
        const bool hasShader = overlay.SharedMaterial() != nullptr;
        const auto darkness = [&] { return hasShader ? overlay.OwnMaterial().GetColor("_Color").a : overlay.Alpha(); };
        vignette->Object()->SetLocalScale(2);
        vignette->Initialize({SortingLayerUtils::PageLayerId, 7}, 0.8f, false);
        const CameraService& camera = CameraService::Instance();
        EXPECT_NEAR(overlay.Bounds().Width(), camera.ScreenWidth, 0.001f);
        EXPECT_NEAR(vignette->BoxCollider->Bounds().Height(), camera.ScreenHeight, 0.001f);
        EXPECT_EQ(overlay.Order(), 7);

        vignette->PlayFadeIn();
        engine.StepSeconds(0.1f);
        const float dimmed = darkness();
        EXPECT_GT(dimmed, 0.1f);
        EXPECT_LT(dimmed, 0.7f);
        vignette->PlayFadeOut(true);  // from there
        engine.Step();
        EXPECT_LT(darkness(), dimmed);
        engine.StepSeconds(0.25f);
        EXPECT_TRUE(vignette);
        engine.StepSeconds(0.1f);
        EXPECT_FALSE(vignette);
    }
}

TEST_F(Vignettes, LeaveRoundedWindows) {
    SceneObject* const mask = MaskUtil::CreateRoundedMask({4, 3}, 1);
    struct Case {
        int child;
        Vec2 position, scale;
    };
    for (const auto& [child, position, scale] : {Case{0, {0, 0}, {2, 1}},
                                                 {1, {0, 1}, {2, 1}},
                                                 {2, {1.5f, 0}, {1, 1}},
                                                 {5, {1.5f, 1}, {1, 1}},
                                                 {7, {-1.5f, -1}, {-1, -1}}}) {
        EXPECT_EQ(mask->Child(child)->LocalPosition().XY(), position) << child;
        EXPECT_EQ(mask->Child(child)->LocalScale(), scale) << child;
    }
    EXPECT_EQ(MaskUtil::CreateRoundedMask({1, 1}, 1), nullptr);
}
