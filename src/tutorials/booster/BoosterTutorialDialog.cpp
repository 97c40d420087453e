/*
 * Puts the name, description and picture of one booster into the dialog, and plays a sound along
 * with the inherited show animation.
 */
#include "tutorials/booster/BoosterTutorialDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"

REGISTER_COMPONENT(BoosterTutorialDialog);

void BoosterTutorialDialog::Describe(Description<BoosterTutorialDialog>& d) {
    d.Base<TutorialDialog>();
    FIELDS(BoosterNameText, BoosterInfoText, BoosterSpriteRenderer, ClaimButton, BoosterSprites);
}

void BoosterTutorialDialog::SetBoosterType(InventoryType boosterType) {
    // The index must follow the order of `BoosterSprites` and is not range checked, so the
    // template has to supply at least three sprites. The scale is set separately for each picture.
    const auto present = [this](size_t sprite, const char* name, const char* info, float scale) {
        BoosterNameText->SetText(name);
        BoosterInfoText->SetText(info);
        BoosterSpriteRenderer->SetSprite(BoosterSprites[sprite]);
        BoosterSpriteRenderer->Object()->SetLocalScale(scale);
    };
    if (boosterType == InventoryType::Hammer) {
        present(0, "Hammer", "Removes any cube\nor obstacle!", 1.75f);
        // Only the hammer is moved sideways; the other two keep the x position that the object
        // already has.
        BoosterSpriteRenderer->Object()->SetLocalX(0.17f);
    } else if (boosterType == InventoryType::AnvilAndGlove) {
        present(1, "Wrecking Ball", "Smashes everything\nin a row and column!", 1.45f);
    } else if (boosterType == InventoryType::Dice) {
        present(2, "Dice", "Shuffles all the cubes!", 1.65f);
    }
}

void BoosterTutorialDialog::SetClaimButtonAction(std::function<void()> action) {
    ClaimButton->AssignAction(std::move(action));
}

void BoosterTutorialDialog::PlayShowAnimation() {
    // The inherited animation is started first, so overriding adds the sound without replacing it.
    TutorialDialog::PlayShowAnimation();
    AudioService::Instance().Play(AudioTag::Gameplay_Tutorial_Tada2, AudioPlayMode::Frame);
}
