#pragma once

#include "items/giants/GiantItem.h"

class LogBody;
class LogMachine;

/// A machine on the anchor cell and a log over the next cells. Each hit makes the machine eat one cell of log; when all
/// is eaten, the machine explodes and counts for the goal. `LayerCount` is the number of cells not yet hit.
class LogItem final : public DirectionalGiantItem {
public:
    static void Describe(Description<LogItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void ChangeSorting(::Sorting sorting) override;
    bool CanFall() const override { return false; }
    void PlayWrongMoveAnimation() override {}
    int GetCurrentLength() const override { return _currentLength; }

protected:
    int Score() const override { return (Length() + 1) * ItemScoreConstants::LogItem; }
    void Execute(const ExecuteBy& executeBy) override;

private:
    static constexpr float PlaceholderRemoveDelay = 0.3f, PlaceholderRemoveDelayVertical = 0.2f;
    static constexpr float SelfRemoveDelay = 0.417f;
    static constexpr int TutorialLength = 1;

    void CreateParts(::Direction direction);
    void StartShrink();
    void OnShrink();
    void FreeFarthestCell();
    void OnEndShrink();
    Routine Explode();
    void PlayExplodeParticle() const;

    Ref<SceneObject> _machineHolder, _logHolder;
    Ref<LogMachine> _logMachine;
    Ref<LogBody> _logBody;
    int _currentLength = 0;  // of the drawn log, which follows the hits step by step
    bool _shrinking = false;
};
