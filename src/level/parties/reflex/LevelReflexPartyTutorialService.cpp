/*
 * Gives a first-time player two fixed colours with flat points, then hands over to the inherited
 * game. The hand-over hangs on _tutorialStep, which SelectRandomMatchType raises and UpdateScore
 * reads. The third selection plays the start sequence, and the override of that sequence also
 * schedules the score reset.
 */
#include "level/parties/reflex/LevelReflexPartyTutorialService.h"

#include "engine/core/Time.h"

static constexpr MatchType TutorialMatchTypes[] = {MatchType::Purple, MatchType::Yellow};
static constexpr int TutorialSteps = std::size(TutorialMatchTypes), TutorialScore = 6;

void LevelReflexPartyTutorialService::SelectRandomMatchType() {
    const int step = _tutorialStep++;
    if (step < TutorialSteps) return SelectMatchType(TutorialMatchTypes[step], false);
    // Steps 0 and 1 returned above, so this runs once, at step 2, and the first random target is
    // chosen right after it.
    if (step == TutorialSteps) PlayLevelStartSequence(0.7f, true);
    LevelReflexPartyService::SelectRandomMatchType();
}

void LevelReflexPartyTutorialService::UpdateScore() {
    // The counter is already raised here: 1 or 2 means a tutorial target is showing, 3 or more a
    // random one.
    if (_tutorialStep > TutorialSteps) return LevelReflexPartyService::UpdateScore();
    SetScore(Score + TutorialScore);
}

void LevelReflexPartyTutorialService::PlayLevelStartSequence(float delay, bool playActionText) {
    Scope()->CreateTask(ClearScoreWithDelay(delay));
    LevelReflexPartyService::PlayLevelStartSequence(delay, playActionText);
}

Routine LevelReflexPartyTutorialService::ClearScoreWithDelay(float delay) {
    // With the delay of 0.7 above, the score is cleared after 1.9 seconds.
    co_await Seconds(delay + 1.2f);
    SetScore(0);
}

void LevelReflexPartyTutorialService::SetCountdown() {
    // The exchange empties the field, so the same drain is not destroyed twice. A destroyed
    // routine doesn't reach its last line, so the particle is stopped here.
    if (const auto task = std::exchange(_fakeTutorialTask, nullptr)) {
        EnableFillParticle(false);
        task->Destroy();
    }
    LevelReflexPartyService::SetCountdown();
}

void LevelReflexPartyTutorialService::PlayFakeCountdown(float seconds) {
    EnableFillParticle(true);
    _fakeTutorialTask = Scope()->CreateTask(FakeCountdown(seconds));
}

Routine LevelReflexPartyTutorialService::FakeCountdown(float seconds) {
    // The panel divides the seconds left by CurrentCountdown, so it has to hold the full length
    // before the first ShowCountdown.
    CurrentCountdown = seconds;
    while (seconds > 0) {
        co_await NextFrame();
        seconds -= Time::Delta();
        ShowCountdown(seconds);
    }
    EnableFillParticle(false);
}
