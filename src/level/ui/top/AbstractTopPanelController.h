#pragma once

#include <map>

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class CoinDisplay;
class GoalDisplay;
class ShakeAnimation;
class SpriteRenderer;
class Text;
namespace Data::Level {
class GoalData;
}

/// The strip at the top of a level: moves left, goals, the mascot. Hangs at the screen's upper edge, and new items
/// enter the board from behind it. Each mode of levels has a template with a subclass of its own.
class AbstractTopPanelController : public Component {
public:
    static constexpr float PanelSize = 2.71f;

    static void Describe(Description<AbstractTopPanelController>& d);

    Ref<SceneObject> GoalDisplayContainer;  // parent of the goal displays and the coin display
    Ref<SceneObject> GoalPanelContainer;
    Ref<Text> MoveText;
    Ref<::ShakeAnimation> ShakeAnimation;
    Ref<SceneObject> OrvoBeaver;  // made when the template has none
    std::vector<Ref<SpriteRenderer>> OrvoCircles;

    virtual void Initialize();
    /// Call again when the camera's size changes.
    virtual void InitializePosition() { AnchorToTop(); }
    virtual void SetMoveText(int moves);
    /// Called at the start of every attempt. A goal keeps its display between attempts.
    virtual GoalDisplay* InitializeGoalDisplay(const Data::Level::GoalData& goalData);
    virtual void InitializeCoinDisplay();
    void ClearGoalDisplays();
    /// Slides the panel up and off the screen permanently.
    virtual void PlayPanelHideAnimation();
    virtual void ShowPanel(bool show);

    void SetSortingLayerId(int layerId);
    // For tutorials, which lift one part above the dimmed screen.
    void SetGoalContainerSortingLayerId(int layerId);
    void SetMoveContainerSortingLayerId(int layerId);
    void SetOrvoSorting(int layerId, int orderOffset);

    Vec3 GetOrvoPosition() const { return OrvoBeaver->Position(); }
    Vec3 MoveTextPosition() const;
    CoinDisplay* GetCoinDisplay() const { return _coinDisplay.Get(); }
    bool ShowingCoinDisplay() const { return _showingCoinDisplay; }
    /// World height of the line where new items enter the board.
    float FillPoint() const { return _fillPoint; }

    void OnDestroy() override { MoveTweener.Kill(); }

protected:
    virtual float HideOffset() const { return 5; }
    virtual void InitializeMoveDisplay() {}
    virtual void InitializeCharacterAnimation();
    virtual std::string GetCoinDisplayPath() const { return "UI/GamePlay/CoinDisplay"; }
    virtual std::string GetGoalDisplayPath() const { return "UI/GoalDisplay"; }
    void AnchorToTop();

    Tween MoveTweener;
    std::map<int, Ref<GoalDisplay>> _goalDisplayDictionary;  // by goal type

private:
    GoalDisplay* CreateGoalDisplay();
    void ArrangeGoalDisplays();

    Ref<SceneObject> _goalDisplayGrid;
    Ref<CoinDisplay> _coinDisplay;
    bool _showingCoinDisplay = false;
    float _fillPoint = 0;
};
