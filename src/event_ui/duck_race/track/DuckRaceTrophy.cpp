#include "event_ui/duck_race/track/DuckRaceTrophy.h"

#include "app/ui/touch/ActionButton.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "event_ui/duck_race/ShowOnly.h"
#include "event_ui/duck_race/dialogs/DuckRaceInfoDialog.h"

REGISTER_COMPONENT(DuckRaceTrophy);

static constexpr double EnterStagger = 0.05;

void DuckRaceTrophy::Describe(Description<DuckRaceTrophy>& d) {
    FIELDS(Trophy, Medals, MedalExplodeParticle, TrophyButton, Animator);
}

void DuckRaceTrophy::Initialize(DuckRaceInfoDialog& dialog, bool isFinished) {
    _dialog = &dialog;
    TrophyButton->AssignAction([this] {
        if (HasMedal()) _dialog->ShowRewardInfo(_rank, Medals[size_t(_rank - 1)]->Position());
    });
    _trophyExploded = isFinished;
    Trophy->SetActive(false);
}

void DuckRaceTrophy::UpdateTrophy(int rank, Change change) {
    const bool hasChanged = std::exchange(_rank, rank) != rank;
    if (!change.show || _trophyExploded) return;
    Trophy->SetActive(HasMedal());
    ShowOnly(Medals, rank - 1);
    if (!hasChanged) return;
    if (HasMedal() && change.animate) Animator->PlayAt("TrophyChange", 0);
    _dialog->HideRewardInfo();
}

void DuckRaceTrophy::ExplodeTrophy() {
    if (std::exchange(_trophyExploded, true)) return;
    Trophy->SetActive(false);
    _dialog->HideRewardInfo();
    MedalExplodeParticle->Play();
}

void DuckRaceTrophy::PlayEnter() {
    if (!HasMedal()) return;
    _enterTask.Kill();
    _enterTask = StartRoutine(Enter(), {.whileInactive = true});
}

Routine DuckRaceTrophy::Enter() {
    const auto hold = _dialog->AnimationLock.Hold();
    co_await Seconds((DuckRaceProgress::PodiumSize - _rank) * EnterStagger);
    Animator->PlayAt("TrophyEnter", 0);
    co_await NextFrame();
    UpdateTrophy(_rank, {});
    co_await Until([this] { return Animator->Current().normalizedTime >= 1; });
}
