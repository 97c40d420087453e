#pragma once

#include "app/dialog/DialogBase.h"

class CountdownLabel;
class DefaultScrollContent;
class VerticalScrollableArea;

/// Base of the events' full-height list dialogs. Author the template for a screen 20.55 units high; on other screens
/// its top stays at the top and the list takes up the difference. Leave the list's object at y 0 and place its window
/// by the collider's offset.
class ScrollableDialog : public DialogBase {
public:
    static void Describe(Description<ScrollableDialog>& d);

    Ref<CountdownLabel> RemainingTimeText;
    Ref<DefaultScrollContent> ScrollContent;
    Ref<::VerticalScrollableArea> VerticalScrollableArea;
    /// Optional. Stays at the bottom of the screen.
    Ref<SceneObject> BottomContainer;
    /// The world heights at which the player's row is pinned. `AdjustDialogSize` moves them with the list's ends.
    float CurrentUserBottomEntryPosition = 0, CurrentUserTopEntryPosition = 0;
    /// How much further up the dialog begins on a short screen.
    float Ratio9x16Offset = 0.65f;

    virtual void Initialize();
    void Show(ShowOptions options = {}) override;
    void SetSortingOrder(int dialogOrder) override;

protected:
    static constexpr float EntryStartPosition = -0.95f;

    virtual void AdjustDialogSize();
    virtual void PrepareScrollableList() = 0;
    /// Called at the start and then every second.
    virtual void UpdateRemainingTimeText() = 0;
    virtual float GetOffsetFromCameraScale() const;
};
