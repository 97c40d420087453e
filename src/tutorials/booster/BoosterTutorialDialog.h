#pragma once

#include "data/inventory/InventoryType.h"
#include "tutorials/framework/TutorialDialog.h"

/// Presents the hammer, the wrecking ball or the dice, with a button to claim it.
class BoosterTutorialDialog final : public TutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/Tutorial/BoosterTutorialDialog";
    static void Describe(Description<BoosterTutorialDialog>& d);

    Ref<Text> BoosterNameText, BoosterInfoText;
    Ref<SpriteRenderer> BoosterSpriteRenderer;
    Ref<ActionButton> ClaimButton;
    std::vector<Asset<Sprite>> BoosterSprites;  // hammer, wrecking ball, dice

    /// Any other type leaves the dialog as it is.
    void SetBoosterType(InventoryType boosterType);
    void SetClaimButtonAction(std::function<void()> action);
    void PlayShowAnimation() override;
};
