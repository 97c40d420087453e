#pragma once

#include "app/dialog/DialogService.h"
#include "tutorials/dialogs/DefaultTutorialDialog.h"
#include "tutorials/framework/TutorialBase.h"

/// Base of the services that decide when tutorials start.
class TutorialService {
public:
    /// Switches all tutorials.
    static inline bool IsEnabled = true;
    static void EnableTutorials(bool enable);
    /// Makes every tutorial count as not shown.
    static void ResetTutorials();

    /// The running tutorial sets and clears it.
    std::weak_ptr<TutorialBase> CurrentTutorial;
    bool IsTutorialActive() const { return !CurrentTutorial.expired(); }

    /// Creates the dialog, constructs the tutorial from it and the arguments, and starts it.
    template <class Dialog, class Tutorial, class... Args> static void StartTutorial(Args&&... args) {
        Dialog* const dialog = DialogService::Instance().CreateDialog<Dialog>();
        if (!dialog) return;
        dialog->Tutorial = std::make_shared<Tutorial>(*dialog, std::forward<Args>(args)...);
        dialog->Tutorial->Start();
    }
    template <class Tutorial, class... Args> static void StartDefaultTutorial(Args&&... args) {
        StartTutorial<DefaultTutorialDialog, Tutorial>(std::forward<Args>(args)...);
    }
};
