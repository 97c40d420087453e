#pragma once

#include "engine/core/SceneObject.h"

class Task;

/// Runs the end of a won level, from the last move to the won dialog. The level's strategy adds one to a scope's root
/// object.
class AbstractWinLevel : public Component {
public:
    static void Describe(Description<AbstractWinLevel>&) {}

    void OnStart() override;
    void OnDisable() override { DestroyAnimations(); }

protected:
    virtual Routine PlayWinLevelAnimations() = 0;
    virtual void ShowWinDialog() = 0;
    virtual void DestroyAnimations();
    /// Shows the dialog only once, however often it is called.
    void TryShowWinDialog();

    std::shared_ptr<Task> WinLevelAnimations;  // started by the modes themselves
    bool WinDialogOpened = false;
};
