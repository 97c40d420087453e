#pragma once

#include "app/util/ExecutionOrderConstants.h"
#include "engine/core/SceneObject.h"

class FallAndFillManager;
class ItemBase;
class ItemControllerService;
class ItemControllerServiceManager;
class ShuffleManager;

/// Something a level mode has stepped every frame.
class IUpdatable {
public:
    virtual ~IUpdatable() = default;
    virtual void Update() = 0;
};

/// Runs the board every frame: what flies and falls, then the test whether the level is won, and once all rests whether
/// it is lost or needs a shuffle.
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
    /// An item stopped in mid-fall.
    void RecalculateFallAndFill(ItemBase& exceptionalItem);
    void WinLevel();
    void LoseLevel();
    /// The won dialog covers the board: it stands still from now on.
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
