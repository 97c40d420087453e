/*
 * Switches one button of the page bar between a narrow passive look and a wide active one, and
 * turns a tap into a page change. The enable animation borrows the passive container, moves and
 * grows it into the active look, then puts it back at the place and scale that Initialize
 * recorded, so Initialize has to run first. HighlightForTutorial stores a callback that both lifts
 * the page lock for this button and runs after the tap.
 */
#include "home/panels/BottomPanelButton.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/input/Input.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/panels/InfoIndicator.h"

REGISTER_COMPONENT(BottomPanelButton);
REGISTER_COMPONENT(EpisodePageBottomPanelButton);

static constexpr float EnableAnimationDuration = 0.26666668f, SpriteOvershoot = 5, IndicatorDuration = 0.12f;
static constexpr float ColliderGap = 0.05f;
static constexpr int PassiveOrder = 211, TutorialOrder = 100;

void BottomPanelButton::Describe(Description<BottomPanelButton>& d) {
    FIELDS(ActiveButtonContainer, ActiveButtonSpriteTransform, PassiveButtonContainer, PassiveButtonSpriteTransform,
           ActiveText, ActionButton, ButtonCollider, InfoIndicator);
}

void BottomPanelButton::Initialize(int pageIndex, float inactiveButtonWidth) {
    _pageIndex = pageIndex;
    // The rest position and scale are read from the scene as it is now, so this must not run while
    // the enable animation has moved the container.
    _passiveButtonInitialPosition = PassiveButtonContainer->LocalPosition();
    _passiveSpriteInitialScale = PassiveButtonSpriteTransform->LocalScale();
    // EnableButton leaves this size alone, so the touch area keeps the narrow width even while the
    // button is wide.
    ButtonCollider->SetSize({inactiveButtonWidth - ColliderGap, ButtonCollider->Size().y});
    if (pageIndex == Pages::SocialPageIndex) {
        // The scale is multiplied, not set: a second Initialize would leave the badge at 1.21
        // times its first size.
        InfoIndicator->Object()->SetLocalScale(InfoIndicator->Object()->LocalScale() * 1.1f);
        _infoIndicatorActivePosition = {0.742f, 1.393f};
        _infoIndicatorPassivePosition = {0.492f, 0.774f};
    }
    ActionButton->AssignAction([this] { Touched(); });
    ActionButton->AssignLockCheck([this] { return GetLockCheck(); });
}

/// A tutorial waits for this tap, so a task that locks the pages until the tutorial has ended must not block it.
bool BottomPanelButton::GetLockCheck() const { return !_onTouch && MainSceneStateService::Instance().ArePagesLocked(); }

bool EpisodePageBottomPanelButton::GetLockCheck() const {
    // The inherited check counts only on the movies page. From another page this returns false, so
    // locked pages do not stop this button.
    return MainSceneUI::Instance().Pages->CurrentPageIndex == Pages::MoviesPageIndex &&
           BottomPanelButton::GetLockCheck();
}

void BottomPanelButton::Touched() {
    UserFlowStatisticsService::Instance().CurrentAction =
        UserFlowStatisticsService::GetMainSceneBottomPanelButtonFlowAction(_pageIndex);
    MainSceneUI::Instance().ChangePage(_pageIndex, true);
    // Calls a copy, because the callback may itself end the highlight and so replace _onTouch
    // while it runs. The copy is taken after the page change, so a callback cleared during that
    // change is not run.
    if (const auto onTouch = _onTouch) onTouch();
}

void BottomPanelButton::EnableButton(bool state, bool animated) {
    // Only switching on is animated. Switching off takes the immediate path below even when
    // animated is true.
    if (state && animated) return PlayEnableAnimation();
    // A running animation has to go first, or its completion would later hide the passive
    // container that is shown here.
    _playSequence.Kill();
    ActiveButtonContainer->SetActive(state);
    PassiveButtonContainer->SetActive(!state);
    InfoIndicator->Object()->SetLocalPosition(state ? _infoIndicatorActivePosition : _infoIndicatorPassivePosition);
}

void BottomPanelButton::PlayEnableAnimation() {
    // The bar calls EnableButton again when a drag snaps back to the current page; this check
    // keeps the wide button from replaying its growth.
    if (_playSequence.IsActive() || !PassiveButtonContainer->IsActive()) return;  // wide already
    ActiveButtonContainer->SetActive(true);
    // The rest of the active container appears at once, while its sprite stays hidden and the
    // passive sprite grows in its place.
    ActiveButtonSpriteTransform->SetActive(false);
    _playSequence = Sequence(this);
    _playSequence.Insert(0,
                         MoveTo(PassiveButtonContainer, ActiveButtonContainer->LocalPosition(), EnableAnimationDuration)
                             .SetEase(Ease::OutBack));
    _playSequence.Insert(
        0, ScaleTo(PassiveButtonSpriteTransform, ActiveButtonSpriteTransform->LocalScale(), EnableAnimationDuration)
               .SetEase(Ease::OutBack, SpriteOvershoot));
    _playSequence.Insert(
        0, MoveTo(InfoIndicator->Object(), _infoIndicatorActivePosition, IndicatorDuration).SetEase(Ease::OutQuad));
    _playSequence.OnComplete([this] {
        PassiveButtonContainer->SetActive(false);
        InfoIndicator->Object()->SetLocalPosition(_infoIndicatorActivePosition);
    });
    _playSequence.OnKill([this] {
        // OnDestroy kills the sequence too, and by then the container may be gone.
        if (!PassiveButtonContainer) return;
        ActiveButtonSpriteTransform->SetActive(true);
        PassiveButtonContainer->SetLocalPosition(_passiveButtonInitialPosition);
        PassiveButtonSpriteTransform->SetLocalScale(_passiveSpriteInitialScale);
    });
}

void BottomPanelButton::HighlightForTutorial(bool highlight, std::function<void()> onTouch) {
    auto& sprite = *PassiveButtonSpriteTransform->GetComponent<SpriteRenderer>();
    sprite.SetLayerId(highlight ? SortingLayerUtils::TutorialLayerId : SortingLayerUtils::PageLayerId);
    sprite.SetOrder(highlight ? TutorialOrder : PassiveOrder);
    // Ending the highlight drops any callback passed in. A highlight with an empty callback leaves
    // the page lock in force, since GetLockCheck tests _onTouch.
    _onTouch = highlight ? std::move(onTouch) : nullptr;
}

void BottomPanelButton::UpdateInfoIndicator(bool show, int color, const std::string& text) {
    InfoIndicator->Enable(show);
    // A hidden badge keeps its old colour and text.
    if (show) InfoIndicator->SetData(color, text);
}
