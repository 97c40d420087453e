#include "event_ui/champions_league/ChampionsLeagueBackgroundController.h"

#include "app/camera/CameraService.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "event_ui/achievements/AchievementBadge.h"
#include "event_ui/achievements/AchievementClaimText.h"
#include "event_ui/achievements/AchievementDisplay.h"

REGISTER_COMPONENT(ChampionsLeagueBackgroundController);

using Background = ChampionsLeagueBackgroundController;

static constexpr Vec2 SceneSize{13.65f, 20.49f};
// These match the clips of the claim.
static constexpr float TeleTypeStartDelay = 2.2f;
static constexpr double ClaimStartDuration = 3.1, ClaimEndHitDuration = 43 / 60.0, ClaimEndAfterHitDuration = 1.8033333;

static void Play(AudioTag tag) { AudioService::Instance().Play(tag, AudioPlayMode::Frame); }

void Background::Describe(Description<Background>& d) {
    FIELDS(RelativeContainer, Animator, GlowParticle, BackgroundButton, ClaimTextTemplate, AchievementBadge,
           AchievementDisplay);
}

void Background::Initialize() {
    const CameraService& camera = CameraService::Instance();
    RelativeContainer->Object()->SetLocalScale(
        std::max(camera.ScreenWidth / SceneSize.x, camera.ScreenHeight / SceneSize.y));
    AchievementDisplay->Initialize();
    BackgroundButton->AssignAction([this] { OnClaimTapped(); });
}

// ---- joining ----

void Background::SetSorting(int layerId, int sortingOffset) {
    RelativeContainer->SetLayerId(layerId);
    RelativeContainer->ShiftOrder(sortingOffset);
}

void Background::SetMaskInteraction(MaskInteraction interaction) {
    for (RendererBase* const renderer :
         RelativeContainer->Object()->GetComponentsBelow<RendererBase>(Inactive::Include))
        renderer->SetMaskInteraction(interaction);
}

void Background::SetToJoinStartState() {
    Animator->PlayAt("JoinStart", 0);
    GlowParticle->Play();
}

void Background::PlayJoinAnimation() {
    Play(AudioTag::CLEnterAnimation);
    Animator->CrossFade("Join", 0.1f);
    GlowParticle->Stop(StopMode::StopEmitting);
}

// ---- presenting an achievement ----

Routine Background::PlayClaimAnimation(Ref<Background> self, AchievementType type) {
    self->AchievementDisplay->FadeOut();
    self->PlayClaimStartAnimation(type);
    co_await Seconds(ClaimStartDuration);
    if (self) self->_isAchievementWaitingForClaim = true;
    while (self && self->_isAchievementWaitingForClaim) co_await NextFrame();
    if (!self) co_return;

    Play(AudioTag::CLAchievement_Claim_Badge_Throw);
    self->Animator->Play("ChampionsLeagueDynamicBackgroundClaimEnd");
    co_await Seconds(ClaimEndHitDuration);
    Play(AudioTag::CLAchievement_Claim_Badge_Land);
    co_await Seconds(ClaimEndAfterHitDuration);
    if (self) self->AchievementDisplay->FadeIn();
}

void Background::PlayClaimStartAnimation(AchievementType type) {
    BackgroundButton->Object()->SetActive(true);
    AchievementBadge->Initialize(type);
    Animator->PlayAt("ChampionsLeagueDynamicBackgroundClaimStart", 0);
    Play(AudioTag::CLAchievement_Claim_Stereo);
    _claimText = Instantiate(ClaimTextTemplate, Object());
    _claimText->Initialize(type, TeleTypeStartDelay);
}

void Background::OnClaimTapped() {
    if (!std::exchange(_isAchievementWaitingForClaim, false)) return;
    BackgroundButton->Object()->SetActive(false);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    if (_claimText) _claimText->PlayInfoTextSequenceDown();
}
