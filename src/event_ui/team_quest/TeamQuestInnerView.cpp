/*
 * Links each view to the dialog and gives the list views their refresh and fitting steps. Show
 * switches the object first and then calls UpdateState, whose test of IsShown makes opening
 * refresh the list and hiding leave it alone. Initialize places the bottom panel and
 * SetBottomPanelVisibility measures from that place, so Initialize has to run first.
 */
#include "event_ui/team_quest/TeamQuestInnerView.h"

#include "app/camera/CameraService.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"

void TeamQuestInnerView::Initialize(TeamQuestInfoDialog& infoDialog) { InfoDialog = &infoDialog; }

void TeamQuestListView::Describe(Description<TeamQuestListView>& d) {
    d.Base<TeamQuestInnerView>();
    FIELDS(VerticalScrollableArea, BottomPanel, BottomPanelHeight);
}

void TeamQuestListView::Initialize(TeamQuestInfoDialog& infoDialog) {
    TeamQuestInnerView::Initialize(infoDialog);
    BottomPanel->SetY(CameraService::Instance().GetBottomPosition(false));
}

void TeamQuestListView::Show(bool show) {
    if (show == IsShown()) return;
    Object()->SetActive(show);
    UpdateState();
}

void TeamQuestListView::UpdateState() {
    if (IsShown()) UpdateList();
}

void TeamQuestListView::SetBottomPanelVisibility(bool isVisible) {
    BottomPanel->SetActive(isVisible);
    const float bottom = BottomPanel->LocalPosition().y + (isVisible ? BottomPanelHeight : 0);
    // With the list at 3, the panel at -5 and BottomPanelHeight 2, the list gets a height of 6, or
    // 8 while the panel is hidden. Shifting the collider down by half of that keeps its upper edge
    // at the list's origin.
    const float height = VerticalScrollableArea->Object()->LocalPosition().y - bottom;
    VerticalScrollableArea->SetColliderSize({VerticalScrollableArea->ColliderSize().x, height});
    VerticalScrollableArea->SetColliderOffset({0, -height / 2});
}

SceneObject* TeamQuestListView::Content() const { return VerticalScrollableArea->Content->Object(); }

void TeamQuestListView::SetContentHeight(float height) {
    DefaultScrollContent& content = *Content()->GetComponent<DefaultScrollContent>();
    // Only the difference is added, so the argument is the total height and repeating a call with
    // the same value adds nothing.
    content.AddSpace(height - content.GetSize());
}
