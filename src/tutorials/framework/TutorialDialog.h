#pragma once

#include "app/dialog/DialogBase.h"

class TutorialBase;

/// Base of the dialogs that tutorials run on. Its backdrop lies on the "Tutorial" layer, above all other dialogs.
class TutorialDialog : public DialogBase {
public:
    static constexpr float ModalFadeDuration = 0.3f;
    static void Describe(Description<TutorialDialog>& d) { d.Base<DialogBase>(); }

    /// The dialog keeps its tutorial alive, so a scene that closes its dialogs also drops the tutorial.
    std::shared_ptr<TutorialBase> Tutorial;

    UserFlowState FlowState() const override { return UserFlowState::TutorialDialog; }
    void Show(ShowOptions options = {}) override;
    void Close(CloseOptions options = {}) override;

    /// Applies to the next `Show`.
    void SetModalBackdropAlpha(float alpha) { _modalBackdropAlpha = alpha; }
    /// Shows or hides the body alone.
    void ShowDialog(bool show) { RelativeContainer->SetActive(show); }
    /// Places the body relative to Orvo in the top panel of a level.
    void SetSpeechDialogPosition(float xOffset, float yOffset);
    /// Places the body in the world.
    void SetDialogPosition(Vec3 position) { RelativeContainer->SetPosition(position); }

private:
    float _modalBackdropAlpha = ModalDefaults::Alpha;
};
