#include "tutorials/dialogs/DefaultTutorialDialogView.h"

#include "app/ui/touch/ActionButton.h"

REGISTER_COMPONENT(DefaultTutorialDialogView);

void DefaultTutorialDialogView::Describe(Description<DefaultTutorialDialogView>& d) {
    FIELDS(Bubble, TriangleTransform, TutorialText, ContinueButtonContainer, ContinueButton, ContinueText,
           TwoLineHeight, ThreeLineHeight, ContinueRoom);
}

static void MoveY(SceneObject& object, float difference) { object.SetLocalY(object.LocalPosition().y + difference); }

void DefaultTutorialDialogView::ShowContinueButton(bool show) {
    ContinueButton->Enabled = show;
    if (show == ContinueButtonContainer->IsActive()) return;
    ContinueButtonContainer->SetActive(show);
    const float room = show ? ContinueRoom : -ContinueRoom;
    Bubble->SetSize(Bubble->Size() + Vec2(0, room));
    MoveY(*Bubble->Object(), -room / 2);
}

void DefaultTutorialDialogView::SetDialogSize(int lineCount) {
    if (lineCount != 2 && lineCount != 3) return;
    const float height = Bubble->Size().y - (ContinueButtonContainer->IsActive() ? ContinueRoom : 0);
    const Vec2 growth{0, (lineCount == 2 ? TwoLineHeight : ThreeLineHeight) - height};
    Bubble->SetSize(Bubble->Size() + growth);
    TutorialText->SetSize(TutorialText->Size() + growth);
    MoveY(*TriangleTransform, growth.y / 2);
    MoveY(*ContinueButtonContainer, -growth.y / 2);
}
