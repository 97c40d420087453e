/*
 * Positions the two large buttons of the episode page and runs the play button's changing look and
 * hit effect. PlaceOnSide mirrors one offset to either side, with larger values for a 3x4 screen.
 * The frame, text and material of the play button can be exchanged at run time, and a reward that
 * reaches it sets off a vibration, particles and a scale pulse that ends at ButtonScale.
 */
#include "home/panels/MainSceneLevelButton.h"

#include "app/camera/CameraService.h"
#include "app/platform/Constants.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "app/ui/touch/ActionButton.h"
#include "device/HapticFeedbackService.h"
#include "engine/render/Material.h"
#include "engine/text/Text.h"
#include "level/ui/PanelSorting.h"

REGISTER_COMPONENT(MainScenePlayButton);
REGISTER_COMPONENT(MainScenePartyButton);

static constexpr float OffsetX = 2.25f, Ratio3x4OffsetX = 2.85f;
static constexpr float OffsetY = 3.836f, Ratio3x4OffsetY = 4.286f, AndroidExtraOffsetY = 0.42f;

static bool IsRatio3x4() { return CameraService::Instance().Ratio == AspectRatio::Ratio3x4; }

float MainSceneLevelButton::ButtonScale() { return IsRatio3x4() ? 1.15f : 1; }

Vec3 MainSceneLevelButton::PlaceOnSide(float side) {
    const float x = IsRatio3x4() ? Ratio3x4OffsetX : OffsetX;
    // On Android with a ratio other than 3x4 the button lies 3.836 + 0.42 = 4.256 above the
    // bottom.
    const float y = (IsRatio3x4() ? Ratio3x4OffsetY : OffsetY) + (Constants::IsAndroid ? AndroidExtraOffsetY : 0);
    return {side * x, CameraService::Instance().GetBottomPosition(false) + y, 0};
}

void MainScenePartyButton::Describe(Description<MainScenePartyButton>& d) { FIELD(PartyButton); }

void MainScenePlayButton::Describe(Description<MainScenePlayButton>& d) {
    FIELDS(PlayButtonText, PlayButtonTransform, PlayButtonTextTransform, ViewContainer, Button, PlayButtonHitParticle,
           HighlightParticle);
}

void MainScenePlayButton::AssignPlayButtonAction(std::function<void()> action) {
    Button->AssignAction(std::move(action));
}
void MainScenePlayButton::AssignLockCheck(std::function<bool()> buttonDefaultLockCheck) {
    Button->AssignLockCheck(std::move(buttonDefaultLockCheck));
}

void MainScenePlayButton::UpdateOuterFrame(const std::string& viewPath) {
    // The first call finds no frame to remove. Later calls must destroy the old one, or frames
    // would pile up in the container.
    if (_view) ::Destroy(_view.Get());
    _view = Instantiate(ResourcesService::Instance().GetTemplate<SceneObject>(viewPath), ViewContainer.Get());
}

void MainScenePlayButton::UpdateText(const std::string& text, const std::string& material) {
    PlayButtonText->SetSharedMaterial(ResourcesService::Instance().GetMaterial(material));
    PlayButtonText->SetText(text);
}

void MainScenePlayButton::PlayHighlightParticle() { HighlightParticle->Play(); }
void MainScenePlayButton::StopHighlightParticle() { HighlightParticle->Stop(); }
void MainScenePlayButton::SetPlayButtonSortingLayer(int layerId) {
    // Inactive parts are included so that they are on the right layer when shown later.
    PanelSorting::SetLayer(*PlayButtonTransform, layerId, Inactive::Include);
}

void MainScenePlayButton::PlayHitAnimations() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    PlayButtonHitParticle->Play();
    // If no effect could be created, only this burst is left out and the pulse below still plays.
    if (auto* const hit =
            Instantiate(ResourcesService::Instance().GetTemplate<ParticleSystem>("UI/Reward/ChestRewardHitParticle"),
                        PlayButtonTransform.Get())) {
        hit->Object()->SetLocalPosition(Vec3());
        hit->Play();
    }

    struct Step {
        Vec2 button;
        float label, duration;
    };
    // The button is squashed, overshoots, dips slightly and comes to rest in 0.416 s altogether.
    // The last step must be exactly 1 for both parts, or they would stay at a wrong size after the
    // pulse.
    constexpr Step steps[] = {{{0.952f, 0.864f}, 0.87f, 0.096f},
                              {{1.015f, 1.015f}, 1.07f, 0.112f},
                              {{0.99f, 0.99f}, 0.975f, 0.112f},
                              {{1, 1}, 1, 0.096f}};
    const float scale = ButtonScale();  // not the current scale, which a pulse that is cut short leaves smaller
    // Rewards can arrive in quick succession, and two sequences would fight over the same scale.
    _playButtonHitSequence.Kill();
    _playButtonHitSequence = Sequence(this);
    for (const Step& step : steps) {
        // On a 3x4 screen the first step is 0.952 * 1.15 = 1.095 wide and 0.864 * 1.15 = 0.994
        // high.
        _playButtonHitSequence.Append(
            ScaleTo(PlayButtonTransform, step.button * scale, step.duration).SetEase(Ease::InOutSine));
        // Join starts the label together with the button's scaling just appended, and the equal
        // durations keep both in step. The label's scale is used without ButtonScale.
        _playButtonHitSequence.Join(
            ScaleTo(PlayButtonTextTransform, step.label, step.duration).SetEase(Ease::InOutSine));
    }
}
