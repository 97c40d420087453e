#include "tutorials/dialogs/DefaultTutorialDialogView.h"

#include "app/ui/touch/ActionButton.h"

REGISTER_COMPONENT(DefaultTutorialDialogView);

void DefaultTutorialDialogView::Describe(Description<DefaultTutorialDialogView>& d) {
    FIELDS(Bubble, TriangleTransform, TutorialText, ContinueButtonContainer, ContinueButton, ContinueText,
           TwoLineHeight, ThreeLineHeight);
}

void DefaultTutorialDialogView::SetDialogSize(int lineCount) {
    if (lineCount != 2 && lineCount != 3) return;
    const Vec2 growth{0, (lineCount == 2 ? TwoLineHeight : ThreeLineHeight) - Bubble->Size().y};
    Bubble->SetSize(Bubble->Size() + growth);
    TutorialText->SetSize(TutorialText->Size() + growth);
    TriangleTransform->SetLocalY(TriangleTransform->LocalPosition().y + growth.y / 2);
    ContinueButtonContainer->SetLocalY(ContinueButtonContainer->LocalPosition().y - growth.y / 2);
}
