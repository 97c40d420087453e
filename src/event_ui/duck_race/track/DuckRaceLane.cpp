#include "event_ui/duck_race/track/DuckRaceLane.h"
#include "home/teams/PlayerText.h"

#include "app/camera/CameraService.h"
#include "engine/animation/Animator.h"
#include "engine/text/Text.h"
#include "engine/util/Unicode.h"

REGISTER_COMPONENT(DuckRaceLane);
REGISTER_COMPONENT(DuckRaceLaneBody);

static constexpr float WideNameInset = 1.2015f, WideTrophyInset = 0.859151f;
static constexpr float NameOffScreen = 0.85f, NameEntryDuration = 0.7f, LaneIdleAnimStep = 0.2f;

void DuckRaceLane::Describe(Description<DuckRaceLane>& d) {
    FIELDS(PlayerName, OpponentName, Duck, Trophy, NameContainer, TrophyContainer);
}

void DuckRaceLane::Initialize(DuckRaceInfoDialog& dialog, const DuckRaceProgress& progress, int maxStep,
                              int animationOrder, DuckRaceLaneOptions options) {
    if (const CameraService& camera = CameraService::Instance(); camera.Ratio == AspectRatio::Ratio3x4) {
        if (_startAnimationNeed) NameContainer->SetLocalX(WideNameInset - camera.ScreenWidth / 2);
        TrophyContainer->SetLocalX(camera.ScreenWidth / 2 - WideTrophyInset);
    }
    _maxStep = maxStep;
    _active = progress.initialized;
    Duck->Object()->SetActive(_active && !options.hideDuck);
    NameContainer->SetActive(_active);
    TrophyContainer->SetActive(_active);
    if (!_active) return;

    Duck->Initialize(dialog, progress, maxStep, animationOrder);
    Trophy->Initialize(dialog, progress.currentStep == maxStep);
    PlayerName->Object()->Parent()->SetActive(progress.isPlayer);
    OpponentName->Object()->Parent()->SetActive(!progress.isPlayer);
    SetName(PlayerText::Name(progress.name));
    Trophy->UpdateTrophy(progress.rank, {.show = !options.playRaceStartSequence, .animate = options.animateTrophies});
    _startAnimationNeed &= progress.currentStep == 0;
}

void DuckRaceLane::SetName(const std::string& name) {
    PlayerName->SetMarkup(false);
    OpponentName->SetMarkup(false);
    std::string shown = name;
    PlayerName->SetText(shown);
    for (size_t length = Utf16Length(name); length > 0 && PlayerName->PreferredWidth() > PlayerName->Size().x;) {
        shown = std::string(Trim(CutToUtf16Length(name, --length))) + ".";
        PlayerName->SetText(shown);
    }
    OpponentName->SetText(shown);
}

void DuckRaceLane::PlayRaceStartSequence(float delay) {
    if (!_active || !std::exchange(_startAnimationNeed, false)) return;
    const float restX = NameContainer->LocalPosition().x;
    NameContainer->SetX(-CameraService::Instance().ScreenWidth / 2 - NameOffScreen);
    Duck->PlayRaceStartSequence(MoveXTo(NameContainer, restX, NameEntryDuration).SetEase(Ease::OutBack), delay);
}

void DuckRaceLane::ProgressTo(const DuckRaceProgress& newProgress) {
    if (!_active || !Duck->Object()->IsActive()) return;
    const bool bursts = !newProgress.isPlayer && newProgress.currentStep >= _maxStep;
    Duck->ProgressTo(newProgress, [this, bursts] {
        if (bursts) ExplodeTrophy();
    });
}

void DuckRaceLane::UpdateTrophy(int rank) {
    if (_active) Trophy->UpdateTrophy(rank, {.animate = true});
}

void DuckRaceLane::PlayTrophyEnter() {
    if (_active) Trophy->PlayEnter();
}

void DuckRaceLaneBody::Describe(Description<DuckRaceLaneBody>& d) {
    FIELD(FinishPart).Optional();
    FIELD(BodyParts);
}

void DuckRaceLaneBody::PlayIdleAnimation(int animationOrder) {
    if (FinishPart) FinishPart->Play("LaneIdleFinish");
    for (size_t i = 0; i < BodyParts.size(); ++i)
        BodyParts[i]->PlayAt(i % 2 == 0 ? "LaneIdleShort" : "LaneIdleShort2", float(animationOrder) * LaneIdleAnimStep,
                             0);
}
