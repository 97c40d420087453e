#pragma once

#include "app/util/ExecutionOrderConstants.h"
#include "engine/core/SceneObject.h"

class FallAndFillManager;
class ItemBase;
class ItemControllerService;
class ItemControllerServiceManager;
class ShuffleManager;

/// An object of a level mode that is updated every frame.
class IUpdatable {
public:
    virtual ~IUpdatable() = default;
    virtual void Update() = 0;
};

/// Runs the board every frame: moves flying and falling items, checks for a win and, once everything is at rest, checks
/// whether the level is lost or needs a shuffle.
class GameManager final : public Component {
public:
    static void Describe(Description<GameManager>& d) { d.UpdateOrder(ExecutionOrderConstants::GameManager); }
    ~GameManager() override;

    void Initialize();
    void Update() override;

    void RegisterUpdatable(IUpdatable& updatable) { _updatableList.push_back(&updatable); }
    void RegisterItemControllerService(ItemControllerService& service);
    /// True when the board was shuffled.
    bool TryShuffle(bool animated);
    /// Call when an item has stopped in mid-fall.
    void RecalculateFallAndFill(ItemBase& exceptionalItem);
    void WinLevel();
    void LoseLevel();
    /// Stops the board and its looping sounds for good, once the attempt is over.
    void StopGamePlay();
    void ResetLevelSession();
    void Destroy();

private:
    void StepServices();
    void ShuffleAndNoPossibleMovesCheck();
    Routine TryGeneratePlaneMachineAndShowEgoDialog();
    Routine EndWithoutPossibleMoves();

    std::unique_ptr<FallAndFillManager> _fallAndFillManager;
    std::unique_ptr<ShuffleManager> _shuffleManager;
    std::unique_ptr<ItemControllerServiceManager> _itemControllerServiceManager;
    std::vector<IUpdatable*> _updatableList;
};
