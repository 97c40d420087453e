/*
 * Plays the face-off when a level starts. Create builds the object under the level session and
 * fills both cards, and PlayLevelStartAnimation then dims the screen, waits, clears the dimming
 * and destroys the object. _isDimming tells that the backdrop still has to be given back.
 * StopDimming does that, called from the end of the routine or from OnDestroy, whichever comes
 * first.
 */
#include "event_ui/lightning_duel/level/LightningDuelLevelStartAnimation.h"

#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/Sorting.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "device/AudioService.h"
#include "event_ui/lightning_duel/LightningDuelAvatar.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"
#include "tutorials/GameTutorialService.h"

REGISTER_COMPONENT(LightningDuelLevelStartCardView);
REGISTER_COMPONENT(LightningDuelLevelStartAnimation);

// The routine waits for this time and not for the clip itself, so a change to the clip's length
// has to be matched here.
static constexpr double FaceOffDuration = 4 / 3.0;
static constexpr int BackdropOrder = 10;

void LightningDuelLevelStartCardView::Describe(Description<LightningDuelLevelStartCardView>& d) {
    FIELDS(Avatar, ProgressText);
}

void LightningDuelLevelStartCardView::InitializeUser() {
    Avatar->InitializeForPlayer();
    ProgressText->SetText(std::to_string(LightningDuelEventService::Instance().CurrentProgress()));
}

void LightningDuelLevelStartCardView::InitializeOpponent() {
    Avatar->InitializeForOpponent();
    ProgressText->SetText(std::to_string(LightningDuelOpponentService::Instance().Progress()));
}

void LightningDuelLevelStartAnimation::Describe(Description<LightningDuelLevelStartAnimation>& d) {
    FIELDS(Animator, UserCard, OpponentCard);
}

LightningDuelLevelStartAnimation& LightningDuelLevelStartAnimation::Create() {
    auto& animation = CreateFromTemplate<LightningDuelLevelStartAnimation>(
        "UI/LightningDuel/LightningDuelLevelStart", ScopeManager::LevelSessionScope()->ScopeObject());
    animation.Object()->SetLocalScale(CameraService::Instance().GetCameraScale(true));
    animation.UserCard->InitializeUser();
    animation.OpponentCard->InitializeOpponent();
    return animation;
}

Routine LightningDuelLevelStartAnimation::PlayLevelStartAnimation() {
    ModalBackdropService& backdrop = ModalBackdropService::Instance();
    backdrop.FadeIn();
    backdrop.SetSorting(SortingLayerUtils::DialogLayerId, BackdropOrder);
    Animator->Play("FaceOff");
    AudioService::Instance().Play(AudioTag::Lightning_Duel_Level_Start);
    // Set before the wait, so that OnDestroy knows there is a backdrop to clear if the object goes
    // away in the middle of it.
    _isDimming = true;
    co_await Seconds(FaceOffDuration);
    StopDimming();
    // While a tutorial about the pre-level boosters is blocking, the boosters are not placed from
    // here.
    if (!GameTutorialService::Instance().IsThereAnyPrelevelBoosterBlockingTutorial())
        SpecialItemBoosterService::Instance().PopulateLevelStartBoosters();
    Destroy(Object());
}

/// The backdrop outlives a level that is left during the face-off.
void LightningDuelLevelStartAnimation::OnDestroy() {
    // During an application quit the services that StopDimming would call are left alone.
    if (!ScopeManager::IsApplicationQuit) StopDimming();
}

void LightningDuelLevelStartAnimation::StopDimming() {
    // The flag is cleared as it is read, which makes a second call do nothing. After a full run,
    // the OnDestroy that follows therefore leaves the backdrop alone, even if a dialog has started
    // to use it since.
    if (!std::exchange(_isDimming, false)) return;
    // The player may have opened a dialog meanwhile, which goes on dimming the screen.
    if (DialogService::Instance().IsAnyActiveDialog())
        DialogService::Instance().RestoreBackdrop();
    else
        ModalBackdropService::Instance().Hide();
}
