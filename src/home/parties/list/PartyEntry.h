#pragma once

#include "engine/core/SceneObject.h"
#include "parties/PartyBase.h"

class ActionButton;
class PartyDialog;
class Text;
struct UserFlowAction;

enum class PartyEntryState { Active, Upcoming, UpcomingHeader };

/// A row of the party dialog. Its origin is its upper edge.
class PartyEntry : public Component {
public:
    static void Describe(Description<PartyEntry>& d);

    Ref<SceneObject> Container;
    // Both are null on the header row.
    Ref<ActionButton> InfoButton;
    Ref<Text> RemainingTimeText;

    int SortIndex = 0;
    std::shared_ptr<PartyBase> Party;  // null for the header and the placeholder

    virtual void Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog);
    virtual PartyEntryState State() const = 0;
    float Height() const { return _scale * UnscaledHeight(); }
    /// Orders the rows of one kind.
    virtual int TargetTime() const { return 0; }
    /// Called once a second. The row may take itself out of the list.
    virtual void UpdateRemainingTimeText() {}

    /// Rows and bubbles are smaller on wide screens.
    static float CalculateScale();

protected:
    virtual float UnscaledHeight() const = 0;
    void AssignInfoButton(PartyType type, UserFlowAction action);

    Ref<PartyDialog> _dialog;

private:
    float _scale = 1;
};

/// Separates the running parties from the upcoming ones.
class PartyUpcomingHeaderEntry final : public PartyEntry {
public:
    static void Describe(Description<PartyUpcomingHeaderEntry>& d) { d.Base<PartyEntry>(); }
    PartyEntryState State() const override { return PartyEntryState::UpcomingHeader; }

private:
    float UnscaledHeight() const override { return 0.9f; }
};

/// Counts down to a party's start, then has the dialog replace it by the playable row. Without a party it is the
/// placeholder, which announces a puzzle party with no date.
class UpcomingPartyEntry final : public PartyEntry {
public:
    static void Describe(Description<UpcomingPartyEntry>& d);

    Ref<Text> TitleText;

    void Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) override;
    PartyEntryState State() const override { return PartyEntryState::Upcoming; }
    int TargetTime() const override { return Party ? Party->StartTime : 0; }
    void UpdateRemainingTimeText() override;

private:
    float UnscaledHeight() const override { return 4.15f; }
    void ShowTimeToStart();
};
