/*
 * Hands out the start gift first and plays the claim afterwards, so the lives do not depend on the
 * animation reaching its end. GiveAndPlay creates the template for the kind and starts the claim,
 * Reveal drops the heart and then accepts the tap, and the tap starts the heart's flight, which
 * ends in OnAnimationFinished. A static reference to the running animation is what callers wait
 * on. The dialog variant also borrows the home scene's life panel and has to return it.
 */
#include "event_ui/frame/GiveLifeAnimation.h"

#include "analytics/InventoryChangedData.h"
#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/rewards/RewardGiver.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "events/EventNames.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/panels/LifePanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/RewardFlight.h"
#include "home/rewards/claim/ClaimStage.h"

REGISTER_COMPONENT(GiveLifeAnimation);
REGISTER_COMPONENT(GiveLifeDialogAnimation);

static constexpr float HeartScale = 2, GlowScale = 1.6f, RestHeight = 0.028f;  // the height is a share of the screen's
// The heart appears 46/60 s after the start and falls for 14/60 s, so it hits at 1 s. On the way
// it shrinks from 2 * 3 = 6 to 2.
static constexpr float DropDelay = 46 / 60.0f, DropDuration = 14 / 60.0f, DropScale = 3;
static constexpr float PanelLift = 2, PanelMoveDuration = 16 / 60.0f;

static const char* TemplatePathOf(GiveLifeAnimation::Kind kind) {
    switch (kind) {
        case GiveLifeAnimation::Kind::DuckRace: return "UI/DuckRace/DuckRaceGiveLifeAnimation";
        case GiveLifeAnimation::Kind::DuckRaceOverDialog: return "UI/DuckRace/DuckRaceGiveLifeDialogAnimation";
        default: return "UI/TrophyTournament/TrophyTournamentGiveLifeAnimation";
    }
}

// Nothing here clears this by hand: IsPlaying relies on the reference turning false once the
// object is destroyed.
static Ref<GiveLifeAnimation> playing;

void GiveLifeAnimation::Describe(Description<GiveLifeAnimation>& d) { FIELD(Stage); }

void GiveLifeAnimation::GiveAndPlay(Kind kind, std::function<void()> markClaimed) {
    const bool isTournament = kind == Kind::TrophyTournament;
    const auto gift = isTournament ? RewardDataUtils::GetTrophyTournamentStartedReward()
                                   : RewardDataUtils::GetDuckRaceStartedReward();
    RewardGiver::Give({gift}, {.reason = isTournament ? InventoryChangedData::TrophyTournamentGiveLife
                                                      : InventoryChangedData::DuckRaceGiveLife,
                               .markClaimed = std::move(markClaimed)});
    playing =
        &CreateFromTemplate<GiveLifeAnimation>(TemplatePathOf(kind), ScopeManager::MainSceneScope()->ScopeObject());
    const std::string name = isTournament ? EventNames::TrophyTournament : EventNames::DuckRace;
    playing->StartClaimAnimation(gift, name + "\nStarted!");
}

bool GiveLifeAnimation::IsPlaying() { return bool(playing); }
Routine GiveLifeAnimation::WaitUntilEnded() { co_await While(IsPlaying); }

void GiveLifeAnimation::StartClaimAnimation(std::shared_ptr<RewardData> reward, const std::string& title) {
    // Nothing releases this hold earlier, so it lasts as long as the component does.
    _logicLock = MainSceneStateService::Instance().LogicLock.Hold();
    Stage->Begin([this] { ClaimRewardBase->StartCollectToSourceAnimation(*this); });
    Stage->SetText(title, "Tap to Collect", "");
    ClaimRewardBase = Instantiate(RewardBase::GetRewardTemplate(RewardType::Life), Stage->RewardScaleContainer.Get());
    ClaimRewardBase->Initialize(std::move(reward), *this);
    ClaimRewardBase->GlowParticle->Object()->SetLocalScale(GlowScale);
    ClaimRewardBase->HitParticle->Object()->SetLocalPosition(Vec3(0, 0.062f, 0));
    StartRoutine(Reveal());
}

Routine GiveLifeAnimation::Reveal() {
    Stage->RewardContainer->SetLocalPosition(Vec3(0, RestHeight * CameraService::Instance().ScreenHeight, 0));
    Stage->RewardContainer->SetActive(false);
    Stage->PlayBackgroundFadeIn();
    Stage->AnimateText();
    co_await Seconds(DropDelay);

    Stage->RewardContainer->SetActive(true);
    Stage->RewardScaleContainer->SetLocalScale(HeartScale * DropScale);
    co_await ScaleTo(Stage->RewardScaleContainer, HeartScale, DropDuration).SetEase(Ease::InQuad);

    Stage->PlayRewardHitToTarget();
    ClaimRewardBase->PlayHitActions();
    Stage->HoldMusic();
    AudioService::Instance().Play(AudioTag::Main_Reward_Hit);
    co_await Seconds(0.05);
    // Taps count only from here, 0.05 s after the hit, so the collect flight cannot start while
    // the drop is still scaling the heart.
    Stage->SetTapEnabled(true);
}

void GiveLifeAnimation::PlayFadeOutText() { Stage->PlayFadeOutText(); }
void GiveLifeAnimation::PlayFadeOutAnimation() { Stage->PlayBackgroundFadeOut(); }

void GiveLifeAnimation::OnAnimationFinished(bool) {
    Stage->End();
    Destroy(Object());
}

// ---- above a dialog ----

void GiveLifeDialogAnimation::StartClaimAnimation(std::shared_ptr<RewardData> reward, const std::string& title) {
    // The heart does not exist yet, so this shift cannot reach it. SortLikeHost deals with it once
    // the base has created it.
    ApplySortingOffset(*Object(), GetSortingOffset());
    GiveLifeAnimation::StartClaimAnimation(std::move(reward), title);
    ClaimRewardBase->SortLikeHost();

    _lifePanel = MainSceneUI::Instance().Panels->TopPanel->LifePanel;
    // The panel jumps 2 units above its InitialPosition, is raised over the dialog and then slides
    // back down to that position.
    _lifePanel->Object()->SetPosition(_lifePanel->InitialPosition + Vec3(0, PanelLift, 0));
    _lifePanel->ChangeSortingLayer(true, SortingOffset);
    _panelMove = MoveWorldYTo(_lifePanel, _lifePanel->InitialPosition.y, PanelMoveDuration).SetEase(Ease::OutSine);
}

// Does not call the base version, because the object must outlive the heart: it stays until the
// panel has slid up again, and IsPlaying remains true for those 16/60 s.
void GiveLifeDialogAnimation::OnAnimationFinished(bool) {
    Stage->End();
    Destroy(ClaimRewardBase->Object());
    _panelMove.Kill();
    _panelMove = MoveWorldYTo(_lifePanel, _lifePanel->InitialPosition.y + PanelLift, PanelMoveDuration)
                     .SetEase(Ease::OutSine)
                     .OnComplete([this] { Destroy(Object()); });
}

// Puts the panel back even if the object goes before the slide completes. The negative offset
// takes back what StartClaimAnimation added.
void GiveLifeDialogAnimation::OnDestroy() {
    _panelMove.Kill();
    if (!_lifePanel) return;
    _lifePanel->ChangeSortingLayer(false, -SortingOffset);
    _lifePanel->Object()->SetPosition(_lifePanel->InitialPosition);
}
