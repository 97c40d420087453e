#pragma once

#include "app/dialog/DialogBase.h"
#include "app/resources/ResourcesService.h"
#include "app/scopes/ServiceScope.h"

class TouchBlockArea;

/// The stack of modal windows. Each level lies 1000 orders above the one below; the backdrop is kept right under the
/// topmost dialog that wants one.
class DialogService final : public ApplicationScoped<DialogService> {
public:
    static constexpr int DialogMaxRendererCount = 1000;

    DialogService();

    /// "UI/GameQuitDialog". On top of the stack at once, but not shown yet. None when there is no such template.
    template <class T> T* CreateDialog(const std::string& dialogPath = T::TemplatePath) {
        T* const dialog = Instantiate(ResourcesService::Instance().GetTemplate<T>(dialogPath), _dialogContainer.Get());
        Push(dialog, dialogPath);
        return dialog;
    }
    /// Created, initialized and shown in place of the one below. None when there is no such template.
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

    void ShowDialog(DialogBase& dialog, ShowOptions options = {});
    void CloseDialog(DialogBase& dialog, CloseOptions options = {});
    void CloseCurrentDialog(CloseOptions options = {});
    /// From the top down; none below is shown again.
    void CloseAllDialogs(CloseOptions options = {});
    /// Called by a dialog when its closing is over.
    void OnDialogClosed(bool changeUserFlowState);
    /// Hides or shows the others during a long animation.
    void SetDialogsActive(bool state, const DialogBase* exceptionDialog);
    void SetTouchBlockAreaActive(bool state, int sortingOrder);
    /// For whoever unlocks the backdrop: a dialog may have opened without it.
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
    DialogBase* _lastTopDialog = nullptr;  // before the last close; only compared
    Subscription _sceneScopeCreated;
};

/// Opens a dialog from its `static constexpr const char* TemplatePath`. The arguments go to its `Initialize`.
template <class T, class... Args> T* OpenDialog(Args&&... args) {
    return DialogService::Instance().OpenDialog<T>(T::TemplatePath, std::forward<Args>(args)...);
}
