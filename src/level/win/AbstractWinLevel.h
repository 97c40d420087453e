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
    /// Runs at the start, so that the win's own music is heard alone.
    virtual void StopSong();
    virtual Routine PlayWinLevelAnimations() = 0;
    virtual void ShowWinDialog() = 0;
    virtual void DestroyAnimations();
    /// Shows the dialog only once, however often it is called.
    void TryShowWinDialog();
    /// Slides the panels away, lets the background cover the board, and opens the dialog over it.
    static void RevealWonDialog(const std::string& templatePath);
    static bool IsBoardAtRest();

    std::shared_ptr<Task> WinLevelAnimations;  // started by the modes themselves
    bool WinDialogOpened = false;
};
