/*
 * Fills the booster dialog, shows it and waits for the claim button, which plays the claim
 * animation, stores the shown key and ends the tutorial. Start and End set and clear the service's
 * reference to the current tutorial.
 */
#include "tutorials/booster/BoosterIntroductionTutorial.h"

#include "data/stores/UserPropertiesDao.h"
#include "home/shop/PurchaseClaim.h"
#include "home/shop/PurchaseClaimAnimation.h"
#include "tutorials/MainTutorialService.h"

static constexpr float ClaimDelay = 0.4f;
static constexpr size_t ClaimCount = 3;

static constexpr struct {
    InventoryType type;
    const char *name, *shownKey;
} Boosters[] = {{InventoryType::Hammer, "Hammer", MainTutorialService::DidShowHammerTutorialKey},
                {InventoryType::AnvilAndGlove, "Wrecking Ball", MainTutorialService::DidShowWreckingBallTutorialKey},
                {InventoryType::Dice, "Dice", MainTutorialService::DidShowDiceTutorialKey}};

BoosterIntroductionTutorial::BoosterIntroductionTutorial(BoosterTutorialDialog& dialog, InventoryType boosterType)
    : TutorialBase(dialog), _boosterType(boosterType) {
    for (const auto& booster : Boosters) {
        // A type without a row leaves the name and key empty, and Claim then stores nothing.
        if (booster.type != boosterType) continue;
        _boosterName = booster.name;
        _shownKey = booster.shownKey;
    }
    dialog.SetBoosterType(boosterType);
    dialog.SetClaimButtonAction(dialog.WhileAlive([this] { Claim(); }));
}

void BoosterIntroductionTutorial::Start() {
    // This reference is weak, so it does not keep the tutorial alive.
    MainTutorialService::Instance().CurrentTutorial = weak_from_this();
    Show();
}

void BoosterIntroductionTutorial::Claim() {
    // Three entries of amount 1 are passed, not one entry of 3.
    PurchaseClaim::GetPurchaseClaimAnimation().PlayPurchaseClaimSequence(ClaimList(ClaimCount, {_boosterType, 1}),
                                                                         ClaimDelay, true);
    // Only claiming stores the key, so a dialog closed in another way leaves the introduction
    // unseen.
    if (!_shownKey.empty()) UserPropertiesDao::Instance().SetKey(_shownKey, "1");
    End();
}

void BoosterIntroductionTutorial::End() {
    TutorialBase::End();
    MainTutorialService::Instance().CurrentTutorial = {};
}
