/*
 * Stretches a list dialog from its authored height to the height of the screen and keeps its
 * remaining time up to date. `Initialize` resizes first and then starts the updates. The resizing
 * adds to the present collider and pin heights, so a second call would apply the difference twice.
 */
#include "event_ui/ranking/ScrollableDialog.h"

#include "app/camera/CameraService.h"
#include "app/time/TimeService.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/widgets/CountdownLabel.h"

static constexpr float AuthoredHeight = 20.55f, BackdropAlpha = 0.902f;

void ScrollableDialog::Describe(Description<ScrollableDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(RemainingTimeText, ScrollContent, VerticalScrollableArea, CurrentUserBottomEntryPosition,
           CurrentUserTopEntryPosition, Ratio9x16Offset);
    FIELD(BottomContainer).Optional();
}

void ScrollableDialog::Initialize() {
    AdjustDialogSize();
    Listen(TimeService::Instance().OnSecondPass, [this] { UpdateRemainingTimeText(); });
    UpdateRemainingTimeText();
}

void ScrollableDialog::Show(ShowOptions options) {
    options.modalAlpha = BackdropAlpha;
    DialogBase::Show(options);
}

void ScrollableDialog::SetSortingOrder(int dialogOrder) {
    // The difference is taken from the current `DialogSortingOrder`, so it has to be worked out
    // before the base class receives the new order.
    VerticalScrollableArea->SortingOrder += GetSortingOrderDiff(dialogOrder - DialogSortingOrder);
    DialogBase::SetSortingOrder(dialogOrder);
}

void ScrollableDialog::AdjustDialogSize() {
    const float extra = CameraService::Instance().ScreenHeight - AuthoredHeight, offset = GetOffsetFromCameraScale();
    // On a screen 24.55 high with no offset, `extra` is 4: the container rises 2 and the collider
    // grows 4. The collider's centre drops 2, so its top moves with the container while its bottom
    // ends 2 lower on the screen.
    const float rise = extra / 2 + offset, growth = extra + offset;
    RelativeContainer->SetLocalPosition(Vec3(0, rise, 0));
    VerticalScrollableArea->SetColliderSize(VerticalScrollableArea->ColliderSize() + Vec2(0, growth));
    VerticalScrollableArea->SetColliderOffset(VerticalScrollableArea->ColliderOffset() - Vec2(0, growth / 2));
    CurrentUserBottomEntryPosition -= extra / 2;
    CurrentUserTopEntryPosition += rise;
    if (BottomContainer) BottomContainer->SetLocalY(BottomContainer->LocalPosition().y - growth);
}

float ScrollableDialog::GetOffsetFromCameraScale() const {
    return CameraService::Instance().Ratio == AspectRatio::Ratio9x16 ? Ratio9x16Offset : 0;
}
