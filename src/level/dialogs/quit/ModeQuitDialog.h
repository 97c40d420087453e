#pragma once

#include "level/dialogs/quit/AbstractLevelQuitDialog.h"

/// Base of the quit dialogs of party and rescue levels. The quit button ends the level and reports that; `AfterQuit`
/// decides what follows.
class ModeQuitDialog : public AbstractLevelQuitDialog {
public:
    void Initialize() override;

protected:
    /// Runs before the end of the level is reported.
    virtual void BeforeQuit() {}
    /// By default, replaces this dialog with the mode's retry dialog.
    virtual void AfterQuit();
    void LeaveForHome();

private:
    void Quit();
};
