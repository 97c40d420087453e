#pragma once

#include "app/dialog/DialogBase.h"
#include "app/resources/ResourcesService.h"
#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"

class TouchBlockArea;

/// The stack of modal windows. Each level lies 1000 orders above the one below; the backdrop is kept right under the
/// topmost dialog that wants one.
class DialogService final : public ApplicationScoped<DialogService> {
public:
    static constexpr int DialogMaxRendererCount = 1000;

    DialogService();

    /// Raised before a dialog takes over the backdrop. Whatever else uses it must let go at once.
    Event<> OnDialogShowing;

    /// Pushes a dialog such as "UI/GameQuitDialog" on the stack without showing it. Returns null if the template is
    /// missing.
    template <class T> T* CreateDialog(const std::string& dialogPath = T::TemplatePath) {
        T* const dialog = Instantiate(ResourcesService::Instance().GetTemplate<T>(dialogPath), _dialogContainer.Get());
        Push(dialog, dialogPath);
        return dialog;
    }
    /// Creates, initializes and shows a dialog, hiding the one below. Returns null if the template is missing.
    template <class T, class... Args> T* OpenDialog(const std::string& dialogPath, Args&&... args) {
        T* const dialog = CreateDialog<T>(dialogPath);
        if (!dialog) return nullptr;
        dialog->Initialize(std::forward<Args>(args)...);
        dialog->Show({});
        return dialog;
    }

    template <class T> T* GetOpenedTopDialog() const {
        for (auto dialog = _dialogs.rbegin(); dialog != _dialogs.rend(); ++dialog)
            if (T* const found = dynamic_cast<T*>(dialog->Get())) return found;
        return nullptr;
    }
    bool IsAnyActiveDialog() const { return CurrentDialog() != nullptr; }
    DialogBase* CurrentDialog() const { return FromTop(0); }
    DialogBase* PreviousDialog() const { return FromTop(1); }

    /// False for a moment after a dialog has appeared over everything else: see `DialogBase::TakesTaps`.
    bool AreTapsTaken() const;

    void ShowDialog(DialogBase& dialog, ShowOptions options = {});
    void CloseDialog(DialogBase& dialog, CloseOptions options = {});
    void CloseCurrentDialog(CloseOptions options = {});
    /// Closes from the top down, without showing the lower dialogs again.
    void CloseAllDialogs(CloseOptions options = {});
    /// True while `CloseAllDialogs` runs: a dialog that closes now has not been closed by the player.
    bool IsClosingAllDialogs() const { return _closingAll.IsLocked(); }
    /// Called by a dialog when its closing is over.
    void OnDialogClosed(bool changeUserFlowState);
    /// Hides or shows the others during a long animation.
    void SetDialogsActive(bool state, const DialogBase* exceptionDialog);
    void SetTouchBlockAreaActive(bool state, int sortingOrder);
    /// Call after unlocking the backdrop, since a dialog may have opened without it meanwhile.
    void RestoreBackdrop();
    Routine WaitUntilAllDialogsClosed();

private:
    void Push(DialogBase* dialog, const std::string& path);
    DialogBase* FromTop(int depth) const;
    void UpdateModalBackground(float targetDuration, float modalAlpha, float delay);

    Ref<SceneObject> _dialogContainer;
    std::vector<Ref<DialogBase>> _dialogs;  // the last one on top
    Ref<BoxCollider> _touchBlockCollider;
    Ref<TouchBlockArea> _touchBlockArea;
    DialogBase* _lastTopDialog = nullptr;  // the top dialog before the last close; only compared, never dereferenced
    Subscription _sceneScopeCreated;
    LockCounter _closingAll{"ClosingAllDialogs"};
};

/// Opens a dialog from its `static constexpr const char* TemplatePath`. The arguments go to its `Initialize`.
template <class T, class... Args> T* OpenDialog(Args&&... args) {
    return DialogService::Instance().OpenDialog<T>(T::TemplatePath, std::forward<Args>(args)...);
}
