#pragma once

#include "level/dialogs/quit/AbstractLevelQuitDialog.h"

/// Base of the parties' quit dialogs. The quit button ends the level and reports that; `AfterQuit` decides what
/// follows.
class PartyLevelQuitDialog : public AbstractLevelQuitDialog {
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
