#pragma once

#include "app/util/LockCounter.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class Animator;
class PartyBase;
class PartyDialog;
class Text;

/// The closed curtain over a party that the player hasn't seen. A tap opens it for good and pays a few coins.
class NewPartyCard final : public Component {
public:
    static constexpr int CoinReward = 10;
    static void Describe(Description<NewPartyCard>& d);

    Ref<SceneObject> PartyCardContainer;     // what the curtain hides
    Ref<SceneObject> NewPartyCardContainer;  // the curtain
    Ref<ActionButton> NewPartyButton;
    Ref<Text> CoinAmountText;
    Ref<Animator> PartyButtonAnimator;

    void Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog);
    bool IsClosed() const { return !_isUnlocked; }
    void StartIdleAnimation();
    void OnDestroy() override;

private:
    void NewPartyButtonAction();
    Routine StartCoinCollectAnimation();

    std::shared_ptr<PartyBase> _party;
    Ref<PartyDialog> _dialog;
    Ref<SceneObject> _coins;
    bool _isUnlocked = true, _areCoinsFlying = false;
    LockHold _coinPanelHold;
};
