#pragma once

#include "app/util/Direction.h"
#include "app/util/LockCounter.h"
#include "tutorials/framework/TutorialBase.h"

class AbstractTopPanelController;
class ItemBase;
class MatchGroup;

/// Base of every tutorial inside a level. It keeps track of the locks, masks, routines and lifted things that it hands
/// out, and gives them back however the tutorial ends.
class LevelTutorial : public TutorialBase {
public:
    using Action = std::function<void()>;
    using Cells = std::vector<GridPoint>;

    /// `onComplete` runs after `End`, but not after `Abandon`.
    explicit LevelTutorial(::TutorialDialog& dialog, Action onComplete = {});

    /// Becomes the current tutorial and calls `Begin`.
    void Start() final;
    /// Ends the tutorial; the level goes on.
    void End() final;
    /// Ends the tutorial because the attempt is over. Call it while the level session still exists.
    void Abandon() { Close(); }
    bool HasDialog() const { return bool(TutorialDialog); }

protected:
    static constexpr float HandOffsetY = -0.15f;
    static constexpr Vec3 MaskOffset{0, 0.095f, 0};
    static constexpr float MaskCutoff = 0.7f;

    // ---- for subclasses to override ----
    virtual void Begin() { ShowIfItFits(); }
    /// Whether the board has what the tutorial points at. A level of an A/B test may not.
    virtual bool FitsLevel() const { return true; }
    /// Undoes the subclass's own changes. Runs once, also if the tutorial was never shown.
    virtual void CleanUp() {}
    /// Runs after `CleanUp`, however the tutorial closes: finished, skipped or left with the level. A tutorial that
    /// must not come again in any of these cases stores here that it was shown.
    virtual void OnClosed() {}
    /// Runs last, and only if the level goes on.
    virtual void OnEnded() {}

    // ---- time and input ----
    void ShowIfItFits();
    /// Logs that the level doesn't fit, and ends.
    void Skip();
    /// Hides the dialog and locks the input for that long, and until the board is at rest. Then shows the tutorial.
    Routine WaitAndStartTutorial(float waitTime);
    /// The routine is killed when the tutorial ends. If it throws, the tutorial ends.
    void Run(Routine routine) { _routines.StartRoutine(EndIfItFails(std::move(routine))); }
    /// Wraps a handler so that it may capture `this`.
    Action WhileRunning(Action handler) const { return TutorialDialog->WhileAlive(std::move(handler)); }
    /// Locks or frees the board and the settings menu. Calls don't add up.
    void SetInputLock(bool locked);
    static bool IsBoardBusy();
    /// Stores the shown-state key, unless another player has signed in meanwhile.
    void MarkShown(const std::string& key) const;

    // ---- the board ----
    static Vec3 PositionOf(GridPoint cell);
    static Vec3 HandPositionOn(GridPoint cell) { return PositionOf(cell) + Vec3(0, HandOffsetY, 0); }
    /// Null if there is no such cell, or if it is empty.
    static ItemBase* ItemAt(GridPoint cell);
    /// Whether one tap matches all these cells.
    static bool IsOneGroup(const Cells& cells);
    /// Column by column, both corners included.
    static Cells Block(GridPoint from, GridPoint to);

    // What these four make lasts until `DestroyTemporaryObjects`.
    SceneObject& CreateHole(const std::string& maskName, Vec3 position, float cutoff = MaskCutoff);
    SceneObject& CreateCubeHole(GridPoint cell);
    /// A tap there runs `onTap` and then reaches the board.
    void PassTouches(Vec3 position, Vec2 size, Action onTap);
    void PassTouches(GridPoint cell, Action onTap) { PassTouches(PositionOf(cell), {1, 1}, std::move(onTap)); }
    /// Cuts a hole over each cell and passes its touches.
    void HighlightCells(const Cells& cells, const Action& onTap);
    void KeepTemporary(SceneObject* object) { _temporaryObjects.emplace_back(object); }
    void DestroyTemporaryObjects();

    // ---- drawing above the backdrop ----
    void LiftItem(ItemBase& item);
    void LowerItems();
    void LiftOrvo();
    static AbstractTopPanelController& TopPanel();

private:
    /// Returns false if it was closed before.
    bool Close();

    Action _onComplete;
    RoutineRunner _routines;
    LockHold _inputHold;
    Subscription _userChanged;
    std::vector<Ref<SceneObject>> _temporaryObjects;
    std::vector<const ItemBase*> _liftedItems;  // only compared: an item may be back in its pool by now
    bool _isOrvoLifted = false, _isOtherUser = false, _isClosed = false;
};
