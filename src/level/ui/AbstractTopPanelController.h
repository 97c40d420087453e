#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

class CoinDisplay;
class GoalDisplay;
class ShakeAnimation;
namespace Data::Level { class GoalData; }

/// The strip at the top of a level: moves left, goals, the mascot.
class AbstractTopPanelController : public Component {
public:
    static void Describe(Description<AbstractTopPanelController>& d) { NOT_BUILT_YET("top panels of the levels"); }
    virtual void Initialize() {}
    virtual void SetMoveText(int moves) {}
    virtual GoalDisplay* InitializeGoalDisplay(const Data::Level::GoalData& goalData) { return nullptr; }
    virtual void InitializeCoinDisplay() {}
    virtual void PlayPanelHideAnimation() {}
    void SetSortingLayerId(int layerId) {}
    CoinDisplay* GetCoinDisplay() const { return nullptr; }
    bool ShowingCoinDisplay() const { return false; }
    /// World height of the line where new items enter the board.
    float FillPoint() const { return 0; }
    Ref<::ShakeAnimation> ShakeAnimation;
};
