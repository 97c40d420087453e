#pragma once

class TeamQuestInfoDialog;
class VerticalScrollableArea;

/// Base of the info dialog's three views.
class TeamQuestInnerView : public Component {
public:
    static void Describe(Description<TeamQuestInnerView>& d) { d.Base<Component>(); }

    virtual void Initialize(TeamQuestInfoDialog& infoDialog);
    /// Reads the service's state again.
    virtual void UpdateState() = 0;

protected:
    Ref<TeamQuestInfoDialog> InfoDialog;
};

/// Base of the two views that take turns below the team's bar: a list that reaches down to a panel with one button.
/// The list's object lies at its upper edge. It starts hidden, and is brought up to date only while it is shown.
class TeamQuestListView : public TeamQuestInnerView {
public:
    static void Describe(Description<TeamQuestListView>& d);

    Ref<::VerticalScrollableArea> VerticalScrollableArea;
    /// Its origin is put at the bottom of the screen.
    Ref<SceneObject> BottomPanel;
    float BottomPanelHeight = 0;

    void Initialize(TeamQuestInfoDialog& infoDialog) override;
    void Show(bool show);
    bool IsShown() const { return Object()->IsActive(); }
    void UpdateState() final;

protected:
    virtual void UpdateList() = 0;
    /// The list takes the panel's room while that is hidden.
    void SetBottomPanelVisibility(bool isVisible);
    SceneObject* Content() const;
    void SetContentHeight(float height);
};
