#pragma once

#include "app/pool/Remembered.h"
#include "app/util/LockCounter.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"
#include "level/win/AbstractWinLevel.h"

class AudioSource;
class Cell;
class ItemBase;
class ParticleController;
class TapToSkip;

/// Ends a won main level. The rewards are stored before the animations: the emblem, a last plane, each remaining move
/// turning a cube into a rocket, and all special items going off. A tap skips the rest.
class WinLevel : public AbstractWinLevel {
public:
    static void Describe(Description<WinLevel>&) {}
    /// Stores the rewards and the player's progress. Call it in the transaction of the win, right after adding the
    /// component.
    void StoreWin();
    void OnStart() override;

protected:
    virtual std::string LevelWonDialogPrefabPath() const { return "UI/LevelWonDialog"; }
    virtual void ClaimRewards();
    virtual void ClaimStar();
    virtual void UpdateUserProgress();

    Routine PlayWinLevelAnimations() override;
    void ShowWinDialog() override;
    void DestroyAnimations() override;

private:
    Routine Celebrate();
    Routine TryCreatePlaneMachineOnceMore();
    Routine WaitAndStartExplosions();
    Routine ConvertMovesToScores();
    void StartExplosions();

    void ThrowRemainingMoves();
    Tween ThrowMove(Cell& cell);
    void TryReplaceWithRocketItem(Cell& cell, ParticleController* particle);
    void ReplaceWithRocketItem(Cell& cell, ItemBase& item);

    void TryToggleTapToSkip(bool state);
    void SkipByTap();

    bool _tapToSkipStarted = false;
    Sequence _remainingMovesSequence;
    std::vector<Sequence> _createRocketSequenceList;
    std::vector<Tween> _doScaleSequenceList;
    std::shared_ptr<Task> _waitAndStartExplosions, _convertRemainingMovesToScoresTask;
    Template<ParticleController> _scoreTrailParticlePrefab, _replaceWithRocketParticlePrefab;
    Ref<TapToSkip> _tapToSkip;
    Ref<SceneObject> _celebrationAnimation;
    Ref<AudioSource> _celebrationAudioSource;
    LockHold _logicHold;
};
