/*
 * Opens the curtain of an unseen party, once, and pays for it. Initialize reads from the party's
 * service whether the curtain is still needed; a tap then gives the reward, swaps the containers
 * and starts the coin animation. That animation borrows the home scene's coin counter through the
 * dialog, which shares it between the rows, so the hold must be given back on both ways out: at
 * the end of the routine or in OnDestroy.
 */
#include "home/parties/list/NewPartyCard.h"

#include "analytics/InventoryChangedData.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "data/rewards/RewardGiver.h"
#include "engine/animation/Animator.h"
#include "engine/text/Text.h"
#include "home/MainSceneSortingService.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/parties/list/PartyDialog.h"
#include "home/rewards/CoinRewardAnimationUtil.h"
#include "parties/BasePlayablePartyService.h"
#include "parties/PartyService.h"

REGISTER_COMPONENT(NewPartyCard);

static constexpr float Frame = 1.0f / 60;
static constexpr float CurtainOpenTime = 0.7f;  // the length of "NewPartyUnlockAnimation"

void NewPartyCard::Describe(Description<NewPartyCard>& d) {
    FIELDS(PartyCardContainer, NewPartyCardContainer, NewPartyButton, CoinAmountText, PartyButtonAnimator);
}

void NewPartyCard::Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) {
    _party = std::move(party);
    _dialog = &dialog;
    _isUnlocked = PartyService::ServiceOf(_party->Type).IsEventSeen(_party->Id);
    PartyCardContainer->SetActive(_isUnlocked);
    NewPartyCardContainer->SetActive(!_isUnlocked);
    NewPartyButton->AssignLockCheck([] { return false; });
    NewPartyButton->AssignAction([this] { NewPartyButtonAction(); });
}

void NewPartyCard::StartIdleAnimation() { PartyButtonAnimator->PlayAt("NewPartyIdleAnimation", 0); }

void NewPartyCard::NewPartyButtonAction() {
    // The first tap finds false and leaves true behind; a second one finds true and returns, so
    // the coins are paid once.
    if (std::exchange(_isUnlocked, true)) return;
    RewardGiver::Give({MakeReward(RewardType::Coin, CoinReward)},
                      {.reason = InventoryChangedData::NewPartyEventReward,
                       .markClaimed = [this] { PartyService::ServiceOf(_party->Type).SetEventAsSeen(_party->Id); }});
    PartyCardContainer->SetActive(true);
    PartyButtonAnimator->PlayAt("NewPartyUnlockAnimation", 0);
    StartRoutine(StartCoinCollectAnimation(), {.whileInactive = true});
    MainSceneUI::Instance().Panels->TogglePartyNotificationIndicator(false);
    PartyService::Instance().UpdatePartyButtonIndicatorTriggers();
}

// In frames: the amount appears from 16 to 26, rises from 27 to 94 and fades from 63 to 95, while
// the curtain goes at 42. The counter is called at 16 and needs 16 more to slide in.
Routine NewPartyCard::StartCoinCollectAnimation() {
    _areCoinsFlying = true;
    Sequence reveal(this);
    reveal.Insert(16 * Frame, FadeTo(CoinAmountText, 1, 10 * Frame));
    reveal.Insert(16 * Frame, ScaleTo(CoinAmountText->Object(), 1, 10 * Frame));
    reveal.InsertCallback(16 * Frame, [this] { _coinPanelHold = _dialog->HoldCoinPanel(); });
    reveal.Insert(27 * Frame, MoveBy(CoinAmountText->Object(), {0, 1.8f}, 67 * Frame));
    reveal.InsertCallback(CurtainOpenTime, [this] { NewPartyCardContainer->SetActive(false); });
    reveal.Insert(63 * Frame, FadeTo(CoinAmountText, 0, 32 * Frame));
    // The coins hang below the dialog and not the row, so that scrolling doesn't carry them off their target.
    CoinRewardAnimationUtil::AppendDefaultCoinAnimation(
        reveal, {.rotateCoinParentTransform = (_coins = CreateObject("Coins", _dialog->Object())).Get(),
                 .rotateCoinPosition = Object()->Position(),
                 .sortingLayerId = SortingLayerUtils::DialogLayerId,
                 .claimCoinAmount = CoinReward,
                 .coinScaleMultiplier = 0.825f,
                 .sortingOffset = MainSceneSortingService::CoinSpriteRotatePartyDialogOffset});
    co_await reveal;
    // From here on the coins count as landed, so closing the dialog during the last 8 frames only
    // gives the counter back.
    _areCoinsFlying = false;
    co_await Seconds(8 * Frame);
    _dialog->ReleaseCoinPanel(_coinPanelHold);
}

void NewPartyCard::OnDestroy() {
    if (_dialog) _dialog->ReleaseCoinPanel(_coinPanelHold);
    // The coins hang below the dialog and would outlive a row that is removed in mid-flight. The
    // counter must also stop waiting for them. The home scene may already be gone, hence the
    // lookup that can return null.
    if (!_areCoinsFlying) return;
    ::Destroy(_coins.Get());
    if (const MainSceneUI* const home = MainSceneUI::Find()) home->Panels->TopPanel->CoinPanel->ClearDelayedCoins();
}
