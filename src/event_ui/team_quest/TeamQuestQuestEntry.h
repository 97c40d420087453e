#pragma once

#include "event_ui/team_quest/TeamQuestQuestInternalView.h"

class ActionButton;
class ParticleSystem;
class ProgressBar;
class Sprite;
class SpriteRenderer;
class TeamQuestInfoDialog;

/// One of the slots that are stacked behind an open card.
class TeamQuestQuestBackEntry final : public Component {
public:
    static void Describe(Description<TeamQuestQuestBackEntry>& d);

    Ref<SortingGroup> Group;
    Ref<Text> NameText;
};

/// The card of one kind of quest. A tap enlarges it; there the player takes, leaves or switches to the quest. A held
/// quest that has reached its target claims itself.
///
/// `TeamQuestEntryAnimation.cpp` has the flights out of the list and back, and `TeamQuestIndividualClaimAnimation.cpp`
/// the claim.
class TeamQuestQuestEntry final : public Component {
public:
    enum class Status {
        NotAvailable,  // others have taken every slot
        Join,
        Switch,  // a slot is free, but the player holds another quest
        Active,
        Claimable,
        Done,
    };
    using Layout = TeamQuestQuestInternalView::Layout;
    static void Describe(Description<TeamQuestQuestEntry>& d);

    Ref<Animator> QuestEntryAnimator;
    Ref<ActionButton> QuestDetailButton, JoinButton, LeaveButton, SwitchButton, CloseButton;
    Ref<SpriteRenderer> Face;
    Asset<Sprite> FreeFace, HeldFace, DoneFace, TakenFace;
    /// The edges of further cards, which show in the list only.
    Ref<SceneObject> Stack;
    Ref<SceneObject> QuestViewContainer, ButtonContainer, NameContainer, BackEntryContainer;
    Ref<SceneObject> RewardContainer, CoinSprite, KeyContainer, CheckmarkContainer, CompletedLabel;
    Ref<Text> CoinText, NameText, QuestAvailabilityText;
    Ref<::ProgressBar> ProgressBar;
    Ref<ParticleSystem> JoinedParticle, KeyShineParticle;
    Template<TeamQuestQuestBackEntry> BackEntry, DoneBackEntry;
    Layout SmallLayout, SmallBarLayout, BigLayout, BigButtonLayout, BigBarLayout, BigDoneLayout;
    // The bar and the buttons take their second value while the held quest's card is open.
    float BarY = 0, HeldBarY = 0, HeldBarScale = 1, ButtonY = 0, HeldButtonY = 0;
    float BackEntryStep = 0;

    void Initialize(const TeamQuestQuestData& quest, TeamQuestInfoDialog& infoDialog);
    /// Shows the service's state, and starts the claim if one is due.
    void UpdateQuestEntry();
    /// Puts the card back at once, unless it waits for the server.
    void CloseDetail();

    TeamQuestQuestType QuestType() const { return TeamQuestQuestType(_quest.QuestType); }
    Status GetStatus() const { return _status; }
    bool IsBigModeEnabled() const { return _isBig; }
    SceneObject* GetButtonContainer() const { return ButtonContainer.Get(); }

private:
    Status FindStatus() const;
    /// Whether the player holds a slot of this quest, or has completed one.
    bool HasOwnSlot() const {
        return _status == Status::Active || _status == Status::Claimable || _status == Status::Done;
    }
    /// The picture moves to its new place over that time.
    void UpdateViews(float seconds = 0);
    void UpdateProgressBar();
    void UpdateButtons();
    void UpdateNameView();
    const Layout& CurrentLayout() const;

    void ConfirmAndSend(TeamQuestQuestState state);
    void Send(TeamQuestQuestState state);
    void OnReplyCallback(TeamQuestCommandStatus status, TeamQuestOperationType operation);

    void OnDetailButton();
    void SpawnBackEntries();
    void SetSorting(int sortingOffset);
    void PlayAnimation(Routine routine);
    Vec3 GetCurveControlPoint(Vec3 target) const;
    Routine PlayDetailAnimation();
    Routine PlayJoinAnimation(TeamQuestOperationType operation);
    void ReturnToList();

    Routine PlayClaimAnimation(int coins);
    Sequence FlyCoins(int amount);
    Routine FlyKey();

    TeamQuestQuestData _quest;
    Ref<TeamQuestInfoDialog> _infoDialog;
    Ref<TeamQuestQuestInternalView> _questInternalView;
    std::vector<Ref<TeamQuestQuestBackEntry>> _backEntries;
    Status _status = Status::NotAvailable;
    bool _isBig = false, _isWaitingForReply = false;
    bool _isPaidOut = false;  // the coins and the key have flown away
    Vec3 _listPosition;       // local
    RoutineHandle _animation;
    Sequence _sequence;
};
