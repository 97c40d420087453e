/*
 * Plays a chest's opening as one coroutine: it copies the chest from the bar onto a stage, flies
 * it to the middle, and waits until its rewards have been collected. The chest receives this
 * object as its claim animation and reports back through `OnAnimationFinished`, which sets the
 * signal that `Play` awaits. The dialog's body is hidden from the landing until the stage has
 * ended.
 */
#include "event_ui/team_quest/TeamQuestChestClaim.h"

#include "app/camera/CameraService.h"
#include "app/curves/TimeBasedBezierCurve.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/rewards/RewardGiver.h"
#include "event_ui/team_quest/TeamQuestChest.h"
#include "event_ui/team_quest/TeamQuestUtils.h"
#include "events/EventNames.h"
#include "home/rewards/RewardFlight.h"
#include "home/rewards/chests/RankedRewardChest.h"
#include "home/rewards/claim/ClaimStage.h"

REGISTER_COMPONENT(TeamQuestChestClaim);

static constexpr int AboveDialog = 700;
static constexpr float RestScale = 2.65f, RestHeight = -0.028f;  // a share of the screen's height
static constexpr float CrouchDuration = 1 / 6.0f, FlightDuration = 0.5f, PauseAtEnd = 0.65f;

void TeamQuestChestClaim::Describe(Description<TeamQuestChestClaim>& d) { FIELD(Stage); }

Sorting TeamQuestChestClaim::GetSortingOffset() const { return {SortingLayerUtils::DialogLayerId, AboveDialog}; }
void TeamQuestChestClaim::PlayFadeOutText() { Stage->PlayFadeOutText(); }
void TeamQuestChestClaim::PlayFadeOutAnimation() { Stage->PlayBackgroundFadeOut(); }

Routine TeamQuestChestClaim::Play(int rank, Ref<SceneObject> place, Ref<SceneObject> dialogBody) {
    ApplySortingOffset(*Object(), GetSortingOffset());
    // Taking over the world position and scale makes the new chest start exactly where the one on
    // the bar stands.
    Stage->RewardContainer->SetPosition(place->Position());
    Stage->RewardScaleContainer->SetLocalScale(place->Scale());
    RankedRewardChest& chest = TeamQuestChest::CreateRewardChest(rank, Stage->RewardScaleContainer.Get());
    chest.SetShadowActive(false);
    RewardList shown = RewardDataUtils::GetTeamQuestChestRewardData(rank);
    // Cuts the list to the containers there are: six rewards in a chest with four containers leave
    // two out of the show.
    if (shown.size() > chest.RewardContainers.size()) shown.resize(chest.RewardContainers.size());
    chest.Initialize(MakeRewardContainer(RewardType::Chest, std::move(shown)), *this);

    Stage->SetText(Format("{0}\nReward!", EventNames::TeamQuest), "Tap to Claim", "");
    Stage->Begin([this, &chest] { chest.StartCollectToSourceAnimation(*this); });
    Stage->PlayBackgroundFadeIn();
    chest.PlayState("teamChestComeToMiddle");
    co_await Seconds(CrouchDuration);

    const CameraService& camera = CameraService::Instance();
    TeamQuestUtils::PlaySound(AudioTag::Trophy_Reward_Approach);
    // Not awaited: it runs beside the curve below and takes the same time, so the chest reaches
    // its full size as it lands.
    ScaleTo(Stage->RewardScaleContainer, RestScale, FlightDuration).SetEase(Ease::InSine);
    Stage->AnimateText();
    // The curve bends towards a point 2 units above the top of the screen and ends slightly below
    // the middle, at y -0.56 on a screen 20 high.
    co_await TimeBasedBezierCurveExtensions::MoveToCurve(Stage->RewardContainer,
                                                         {0, camera.GetTopPosition(true) + 2, 0},
                                                         {0, RestHeight * camera.ScreenHeight, 0}, FlightDuration);
    // Undone at the end of the routine, so the body stays hidden for as long as the signal has not
    // been set.
    dialogBody->SetActive(false);
    Stage->PlayRewardHitToTarget();
    chest.PlayHitActions();
    Stage->SetTapEnabled(true);

    co_await _finished;
    RewardGiver::ReleaseHeldBack();  // what the chest had no room to show
    co_await Seconds(PauseAtEnd);
    Stage->End();
    dialogBody->SetActive(true);
}
