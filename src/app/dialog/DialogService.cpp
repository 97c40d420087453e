#include "app/dialog/DialogService.h"

#include "app/camera/CameraService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/TouchBlockArea.h"
#include "engine/input/Input.h"
#include "engine/render/PagePreload.h"

DialogService::DialogService() {
    _dialogContainer = Scope()->CreateSceneObject("DialogContainer");
    SceneObject* const blocker = CreateObject("DialogBackdropTouchBlocker", _dialogContainer.Get());
    _touchBlockCollider = blocker->AddComponent<BoxCollider>();
    _touchBlockArea = blocker->AddComponent<TouchBlockArea>();
    SetTouchBlockAreaActive(false, 0);

    if (SceneManager* const scenes = SceneManager::Find()) {
        const auto fitToScene = [this] {
            _dialogContainer->SetLocalScale(CameraService::Instance().GetCameraScale(true));
        };
        fitToScene();  // the first scene exists already
        _sceneScopeCreated = scenes->OnSceneScopeCreated.Subscribe(fitToScene);
    }
    Scope()->RegisterOnDestroy([this] {
        _sceneScopeCreated.End();
        CloseAllDialogs({.animate = false});
    });
}

void DialogService::Push(DialogBase* dialog, const std::string& path) {
    if (!dialog) return LogManager::LogError(LogTag::Dialog, "There is no dialog template " + path + ".");
    _dialogs.push_back(dialog);
    dialog->Object()->AddComponent<PagePreloader>();
    dialog->ConnectCloseActions();
}

DialogBase* DialogService::FromTop(int depth) const {
    for (auto dialog = _dialogs.rbegin(); dialog != _dialogs.rend(); ++dialog)
        if (*dialog && depth-- == 0) return dialog->Get();
    return nullptr;
}

bool DialogService::AreTapsTaken() const {
    for (int depth = 0; const DialogBase* const dialog = FromTop(depth); ++depth)
        if (dialog->HasBackground()) return dialog->TakesTaps();
    return true;
}

void DialogService::ShowDialog(DialogBase& dialog, ShowOptions options) {
    LogManager::LogInfo(LogTag::Dialog, "Showing dialog: " + dialog.Name());
    OnDialogShowing.Raise();
    if (DialogBase* const below = PreviousDialog(); below && !options.overlay) below->SetActiveState(false);
    dialog.ShowInternal(int(_dialogs.size()) - 1, options.animate);
    UpdateModalBackground(options.modalDuration, options.modalAlpha, options.modalDelay);
}

void DialogService::CloseDialog(DialogBase& dialog, CloseOptions options) {
    const auto place = std::find(_dialogs.begin(), _dialogs.end(), &dialog);
    if (place == _dialogs.end())
        return LogManager::LogWarning(LogTag::Dialog, "There is no such dialog named " + dialog.Name() + ".");
    LogManager::LogInfo(LogTag::Dialog, "Closing dialog: " + dialog.Name());
    _lastTopDialog = CurrentDialog();
    _dialogs.erase(place);
    dialog.CloseInternal(options);  // most dialogs are gone when this returns

    std::erase_if(_dialogs, [](const Ref<DialogBase>& left) { return !left; });
    for (size_t level = 0; level < _dialogs.size(); ++level) _dialogs[level]->SetSortingOrder(int(level));
    if (dialog.HasBackground()) UpdateModalBackground(options.modalDuration, ModalDefaults::Alpha, options.modalDelay);
}

void DialogService::CloseCurrentDialog(CloseOptions options) {
    if (DialogBase* const top = CurrentDialog()) CloseDialog(*top, options);
}

void DialogService::CloseAllDialogs(CloseOptions options) {
    options.changeUserFlowState = false;
    const LockHold closing = _closingAll.Hold();
    while (IsAnyActiveDialog()) CloseCurrentDialog(options);
}

void DialogService::OnDialogClosed(bool changeUserFlowState) {
    DialogBase* const top = CurrentDialog();
    if (!changeUserFlowState || top == _lastTopDialog) return;
    if (top) {
        top->DelayTaps();
        top->SetActiveState(true);
    } else if (const SceneManager* const scenes = SceneManager::Find(); scenes && scenes->ActiveScene) {
        scenes->ActiveScene->SetUserFlowState();
    }
}

void DialogService::SetDialogsActive(bool state, const DialogBase* exceptionDialog) {
    for (const Ref<DialogBase>& dialog : _dialogs)
        if (dialog && dialog != exceptionDialog) dialog->Object()->SetActive(state);
}

void DialogService::SetTouchBlockAreaActive(bool state, int sortingOrder) {
    _touchBlockArea->SetSorting(SortingLayerUtils::DialogLayerId, sortingOrder);
    _touchBlockArea->Object()->SetActive(state);
}

void DialogService::RestoreBackdrop() {
    using M = ModalBackdropService;
    if (IsAnyActiveDialog()) UpdateModalBackground(M::DefaultDuration, M::DefaultAlpha, M::DefaultDelay);
}

Routine DialogService::WaitUntilAllDialogsClosed() {
    while (IsAnyActiveDialog()) co_await NextFrame();
}

void DialogService::UpdateModalBackground(float targetDuration, float modalAlpha, float delay) {
    ModalBackdropService& backdrop = ModalBackdropService::Instance();
    for (int level = int(_dialogs.size()) - 1; level >= 0; --level) {
        DialogBase* const dialog = _dialogs[size_t(level)].Get();
        if (!dialog || !dialog->HasBackground()) continue;
        const int order = DialogBase::GetSortingOrderDiff(level);
        backdrop.SetSorting(SortingLayerUtils::DialogLayerId, order);
        backdrop.AssignOnClickAction(dialog->OnModalBackdropClickAction);
        backdrop.FadeIn(targetDuration, modalAlpha, delay);
        SetTouchBlockAreaActive(false, order + 1);  // a dialog with a frame positions it again
        dialog->UpdateDialogTouchBlockArea(*_touchBlockCollider);
        return;
    }
    backdrop.FadeOut(targetDuration, delay);
    backdrop.AssignOnClickAction({});
    SetTouchBlockAreaActive(false, 1);
}
