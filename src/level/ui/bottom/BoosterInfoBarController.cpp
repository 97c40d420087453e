#include "level/ui/bottom/BoosterInfoBarController.h"

#include "app/camera/CameraService.h"
#include "data/inventory/InventoryType.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/PanelSorting.h"

REGISTER_COMPONENT(BoosterInfoBarController);

static constexpr float HideOffsetY = 1.85f;
static constexpr float PlayInDuration = 0.4f, PlayOutDuration = 0.35f;
// Extra widths for wide screens.
static constexpr float Ratio3x4BackgroundWidthOffset = 3, Ratio3x4SunWidthOffset = 3.55f;
static constexpr float Ratio3x4BoosterSpriteOffset = 1, Ratio3x4WreckingBallSpriteOffset = 1.1f;

void BoosterInfoBarController::Describe(Description<BoosterInfoBarController>& d) {
    FIELD(BackgroundSpriteRenderers);
    FIELD(CurveTransforms).Optional();
    FIELDS(JapaneseSunTransform, BoosterNameText, BoosterInfoText, BoosterSpriteRenderer, BoosterSprites,
           TextContainer);
}

void BoosterInfoBarController::OnStart() {
    const CameraService& camera = CameraService::Instance();
    _hidePositionY = camera.GetTopPosition(false) + HideOffsetY;
    Object()->SetPosition(Vec3(0, _hidePositionY, 0));
    Object()->SetLocalScale(Object()->LocalScale() * camera.GetCameraScale(true));
    if (camera.Ratio == AspectRatio::Ratio3x4) AdjustDialogSize();
    _initialBoosterXPosition = BoosterSpriteRenderer->Object()->LocalPosition().x;
}

void BoosterInfoBarController::AdjustDialogSize() {
    const auto moveApart = [](SceneObject& part, size_t index, size_t count, float distance) {
        part.SetLocalX(part.LocalPosition().x + (index < count / 2 ? -distance : distance));
    };
    for (size_t i = 0; i < BackgroundSpriteRenderers.size(); ++i) {
        SpriteRenderer& background = *BackgroundSpriteRenderers[i];
        background.SetSize(background.Size() + Vec2(Ratio3x4BackgroundWidthOffset, 0));
        moveApart(*background.Object(), i, BackgroundSpriteRenderers.size(), Ratio3x4BackgroundWidthOffset / 2);
    }
    for (size_t i = 0; i < CurveTransforms.size(); ++i)
        moveApart(*CurveTransforms[i], i, CurveTransforms.size(), Ratio3x4BackgroundWidthOffset);
    JapaneseSunTransform->SetLocalScale(JapaneseSunTransform->LocalScale() + Vec2(Ratio3x4SunWidthOffset, 0));
    JapaneseSunTransform->SetLocalX(JapaneseSunTransform->LocalPosition().x - Ratio3x4SunWidthOffset / 2);
}

void BoosterInfoBarController::AdjustBoosterSpritePosition(InventoryType boosterType) {
    const float offset =
        boosterType == InventoryType::AnvilAndGlove ? Ratio3x4WreckingBallSpriteOffset : Ratio3x4BoosterSpriteOffset;
    BoosterSpriteRenderer->Object()->SetLocalPosition(Vec3(_initialBoosterXPosition - offset, 0, 0));
}

void BoosterInfoBarController::PlayInAnimation(InventoryType boosterType) {
    struct Look {
        const char *name, *info;
        size_t sprite;
        float scale, textY;
    };
    const Look look = boosterType == InventoryType::Dice
                          ? Look{"Dice", "Tap any cube to shuffle\nall of the cubes!", 2, 1, 0.03f}
                      : boosterType == InventoryType::AnvilAndGlove
                          ? Look{"Wrecking Ball", "Tap any item to remove\nits column and row!", 1, 0.875f, 0.03f}
                          : Look{"Hammer", "Tap any item to remove it!", 0, 1.08f, -0.01f};
    BoosterNameText->SetText(look.name);
    BoosterInfoText->SetText(look.info);
    BoosterSpriteRenderer->SetSprite(BoosterSprites[look.sprite]);
    BoosterSpriteRenderer->Object()->SetLocalScale(look.scale);
    TextContainer->SetLocalY(look.textY);
    if (CameraService::Instance().Ratio == AspectRatio::Ratio3x4) AdjustBoosterSpritePosition(boosterType);

    _moveTweener.Kill();
    const float y = GamePlaySceneUI::Instance().TopPanelController->Object()->Position().y;
    _moveTweener = MoveWorldYTo(Object(), y, PlayInDuration).SetEase(Ease::OutBack);
    AudioService::Instance().Play(AudioTag::Gameplay_Booster_PanelIn);
}

void BoosterInfoBarController::PlayOutAnimation(bool playSound) {
    _moveTweener.Kill();
    _moveTweener = MoveWorldYTo(Object(), _hidePositionY, PlayOutDuration).SetEase(Ease::InBack);
    if (playSound) AudioService::Instance().Play(AudioTag::Gameplay_Booster_PanelOut);
}

void BoosterInfoBarController::SetSortingLayerId(int layerId) {
    PanelSorting::SetLayer(*Object(), layerId, Inactive::Include);
}
