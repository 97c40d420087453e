/*
 * Shows in a level how many trophies a win on this try is worth. Play creates the indicator below
 * the level session's scope object, places and fills it, and only then starts the clip, so that it
 * does not appear unfinished. The clip in turn triggers the two sounds.
 */
#include "event_ui/trophy_tournament/TrophyTournamentIngameAwardIndicator.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "device/AudioService.h"
#include "engine/render/Material.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "level/GamePlaySceneUI.h"

REGISTER_COMPONENT(TrophyTournamentIngameAwardIndicator);

using Indicator = TrophyTournamentIngameAwardIndicator;

static constexpr float FromRightEdge = 1.95f, BelowTopPanel = 2.1f;

void Indicator::Describe(Description<Indicator>& d) {
    FIELDS(DisplayContainer, AwardAmountText, AwardExplanationText, Animator, AwardAmountBackground,
           AwardAmountBackgroundSprites, TextMaterials);
    // Described so that the clip can call them, as no code here does.
    METHOD(PlayAppearAudio);
    METHOD(PlayDisappearAudio);
}

void Indicator::Play(int tryCount) {
    auto& indicator = CreateFromTemplate<Indicator>("UI/TrophyTournament/TrophyTournamentIngameAwardIndicator",
                                                    ScopeManager::LevelSessionScope()->ScopeObject());
    indicator.Place();
    indicator.SetText(tryCount);
    indicator.Animator->Play("PrelevelInfoAnimation");
}

void Indicator::Place() {
    const CameraService& camera = CameraService::Instance();
    const float panelY = GamePlaySceneUI::Instance().TopPanelController->Object()->Position().y;
    // Multiplies the scale that the template brings, so this must run just once for each
    // indicator.
    DisplayContainer->SetLocalScale(DisplayContainer->LocalScale() * camera.GetCameraScale());
    // Half the width is the right edge as seen from the middle: a width of 10 gives x = 5 - 1.95 =
    // 3.05. The height follows the top panel wherever that has been placed.
    DisplayContainer->SetPosition(Vec3(camera.ScreenWidth / 2 - FromRightEdge, panelY - BelowTopPanel, 0));
}

void Indicator::SetText(int tryCount) {
    // Index into both the materials and the background sprites, so each list needs two entries.
    // Any count other than 1 gets the look and the text of a second try.
    const size_t look = tryCount == 1 ? 0 : 1;
    AwardAmountText->SetText(Format("x{0}", TrophyTournamentEventService::GetProgressAmount(tryCount)));
    AwardAmountText->SetSharedMaterial(TextMaterials[look]);
    AwardAmountBackground->SetSprite(AwardAmountBackgroundSprites[look]);
    AwardExplanationText->SetText(tryCount == 1 ? "1st Try!" : "2nd Try!");
}

void Indicator::PlayAppearAudio() { AudioService::Instance().Play(AudioTag::Trophy_Ingame_Appear); }
void Indicator::PlayDisappearAudio() { AudioService::Instance().Play(AudioTag::Trophy_Ingame_Disappear); }
