#pragma once

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"
#include "app/ui/effects/ParticleController.h"
#include "app/util/LockCounter.h"
#include "board/GameManager.h"
#include "engine/assets/Template.h"
#include "level/parties/reflex/ReflexCountdownSchedule.h"

class PlaneMachineProgressParticle;
class ReflexPartyTintController;
class TopPanelControllerReflexParty;

/// The rules of one attempt at a reflex level: match a group of the target colour before the countdown runs out, or
/// lose a life. Other colours cost nothing but time.
class LevelReflexPartyService : public LevelSessionScoped<LevelReflexPartyService>, public IUpdatable {
public:
    static constexpr int StartLife = 5, StreakThreshold = 6, StreakScore = 2, DefaultScore = 1;

    /// Creates the tutorial's subclass while `LevelReflexPartyTutorialService::TutorialModeEnabled` is set.
    static LevelReflexPartyService& Instance();

    LevelReflexPartyService();
    ~LevelReflexPartyService() override;

    MatchType TargetMatchType = MatchType::None;
    int TargetScore = 0, Score = 0, Life = StartLife;
    float CurrentCountdown = 0;  // the full length of the running countdown, in seconds
    /// Played on cubes of the target colour.
    Template<ParticleController> SuccessParticle;
    Ref<TopPanelControllerReflexParty> ReflexTopPanel;  // null on a board without an interface

    bool IsLevelTargetReached() const { return Score >= TargetScore; }
    bool IsOutOfLives() const { return Life < 1; }
    bool IsCountdownRunning() const { return _enabled; }
    const std::string& CountdownData() const { return _schedule.CountdownData; }

    virtual void OnLevelStart();
    void StartCountdown();
    void StopCountdown();
    /// Sends a spark from that world position to the disco ball.
    void GenerateCollectParticle(Vec3 position);

    void Update() override;
    void Destroy() override { _cubeMatchExecuted = {}; }

protected:
    void Initialize();
    /// Shows "3, 2, 1" with the input locked, then starts the countdown.
    virtual void PlayLevelStartSequence(float delay, bool playActionText);
    virtual void SetCountdown();
    virtual void UpdateScore();
    virtual void SelectRandomMatchType();

    void SelectMatchType(MatchType matchType, bool shouldApplyGrayTint);
    void SetScore(int score);
    void ShowCountdown(float secondsLeft);
    void EnableFillParticle(bool enable);

private:
    void LoadLevelData();
    void OnCubeMatchExecuted(MatchType color);
    void TargetSuccess();
    void TargetFail();
    void UpdateLifeVisuals(bool playParticle);
    Routine SetBackgroundTint(bool shouldApplyGrayTint);
    void UpdateParticles();
    void ClearParticles();

    bool _enabled = false;
    float _countdown = 0;  // seconds left
    int _streak = 0;
    ReflexCountdownSchedule _schedule;
    std::vector<MatchType> _availableMatchTypesForLevel;
    Ref<ReflexPartyTintController> _backgroundTintController;
    Template<ParticleSystem> _collectParticlePrefab;
    std::vector<std::unique_ptr<PlaneMachineProgressParticle>> _collectParticles;
    Subscription _cubeMatchExecuted;
    LockHold _outOfLivesInput;
};
