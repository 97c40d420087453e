#pragma once

#include "data/inventory/InventoryType.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Sprite.h"

class SpriteRenderer;
class Text;

/// Slides in above the board and says what the selected booster does.
class BoosterInfoBarController final : public Component {
public:
    static void Describe(Description<BoosterInfoBarController>& d);

    // The left half of each list first: wide screens move the halves apart.
    std::vector<Ref<SpriteRenderer>> BackgroundSpriteRenderers;
    std::vector<Ref<SceneObject>> CurveTransforms;
    Ref<SceneObject> JapaneseSunTransform;
    Ref<Text> BoosterNameText, BoosterInfoText;
    Ref<SpriteRenderer> BoosterSpriteRenderer;
    std::vector<Asset<Sprite>> BoosterSprites;  // hammer, wrecking ball, dice
    Ref<SceneObject> TextContainer;

    /// Takes an inventory type.
    void PlayInAnimation(InventoryType boosterType);
    void PlayOutAnimation(bool playSound);
    void SetSortingLayerId(int layerId);

    void OnStart() override;
    void OnDestroy() override { _moveTweener.Kill(); }

private:
    void AdjustDialogSize();
    void AdjustBoosterSpritePosition(InventoryType boosterType);

    Tween _moveTweener;
    float _hidePositionY = 0;
    float _initialBoosterXPosition = 0;
};
