// How a `TeamQuestQuestEntry` flies out of the list and back.

#include "app/camera/CameraService.h"
#include "app/curves/TimeBasedBezierCurve.h"
#include "app/ui/text/TextFitHelper.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/ProgressBar.h"
#include "data/user/UserService.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestQuestEntry.h"
#include "event_ui/team_quest/TeamQuestQuestView.h"
#include "event_ui/team_quest/TeamQuestUtils.h"

using namespace TeamQuestUtils;
using Entry = TeamQuestQuestEntry;

static constexpr int SortingOffset = 300;  // lifts the card above the backdrop
// The open card's resting place in the world. `Lift` is the height by which it overshoots on
// arrival and rises before it flies back.
static constexpr Vec3 DetailPosition{0, 0.137f, 0}, Lift{0, 0.4f, 0};
static constexpr float DetailScale = 2.2f, FlightDuration = 0.3f, LiftDuration = 1 / 6.0f;
static constexpr float PopDuration = 1 / 3.0f, QuickDuration = 1 / 12.0f;

// Maps 0, 0.5 and 1 to themselves, with a slow start and a slow end.
static float InOutSine(float t) { return (1 - std::cos(t * std::numbers::pi_v<float>)) / 2; }

/// Cards low on the screen arc upward; higher ones swing through a point below them.
Vec3 Entry::GetCurveControlPoint(Vec3 target) const {
    const CameraService& camera = CameraService::Instance();
    const Vec3 from = Object()->Position();
    const float height = std::clamp((from.y - camera.GetBottomPosition(false)) / camera.ScreenHeight, 0.0f, 1.0f);
    // `height` is the card's share of the screen, from 0 at the bottom to 1 at the top. At 0 the
    // control point lies 0.5 above the card; at 0.5 it lies 3.75 below. The sign changes at about
    // 0.06, and x is a third of the way to the target.
    return {from.x + (target.x - from.x) / 3, from.y + 0.5f - 8.5f * height, 0};
}

void Entry::SetSorting(int sortingOffset) {
    // Inactive parts are shifted too, so that they have the right order when they are switched on
    // later. The shift is relative and has to be undone by its exact opposite.
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->ShiftOrder(sortingOffset);
}

// ---- opening ----

void Entry::OnDetailButton() {
    if (_infoDialog->QuestView->IsAnyDetailOpen()) return;
    // Set before `UpdateViews`, as is the sorting. The shift made here is taken back in
    // `ReturnToList`, so an opened card has to pass through there once before it opens again.
    _isBig = true;
    _infoDialog->QuestView->OnDetailOpened(*this);
    SpawnBackEntries();
    SetSorting(SortingOffset);
    UpdateViews(FlightDuration);
    PlayAnimation(PlayDetailAnimation());
}

/// The card itself stands for one slot: the player's own, the free one on offer, or the first.
void Entry::SpawnBackEntries() {
    const auto& slots = Quest().Quests(QuestType());
    // A user id of 0 marks a free slot. With the ids 7, 0, 0 and no slot of the player's own, the
    // second slot is the card itself, and the first and third become back cards.
    const int64_t frontUser = HasOwnSlot() ? UserService::Instance().UserId() : 0;
    const auto front = _status == Status::NotAvailable
                           ? slots.begin()
                           : std::ranges::find(slots, frontUser, &TeamQuestQuestModel::UserId);
    for (auto slot = slots.begin(); slot != slots.end(); ++slot) {
        if (slot == front) continue;
        TeamQuestQuestBackEntry* const back = Instantiate(
            slot->QuestState == TeamQuestQuestState::Done ? DoneBackEntry : BackEntry, BackEntryContainer.Get());
        _backEntries.push_back(back);
        // The size already includes the new card, so the first lies one step away with order -1,
        // the second two steps away with order -2, and so on, each behind the one before.
        back->Object()->SetLocalY(BackEntryStep * float(_backEntries.size()));
        back->Group->ShiftOrder(-int(_backEntries.size()));
        TextFitHelper::FitTextToWidth(*back->NameText, slot->UserId != 0 ? GetTeamMemberNickname(slot->UserId) : "");
    }
}

Routine Entry::PlayDetailAnimation() {
    const LockHold lock = _infoDialog->AnimationLock.Hold();
    const auto growAndSquash = [this](float scale) {
        // `part` runs from 0 to 1 during the growth. Halfway, at scale 1.6, it is 0.5 and the
        // height is only 80 percent of that, 1.28; at both ends the card has its true proportions.
        const float part = (scale - 1) / (DetailScale - 1);
        Object()->SetLocalScale(Vec2(scale, scale * (0.8f + 0.2f * std::abs(2 * part - 1))));
    };
    _sequence = Sequence(this);
    _sequence.Insert(0, TweenValue(1.0f, DetailScale, FlightDuration, growAndSquash, this));
    // Two loops of half the flight take the content down to 95 percent of its height and back,
    // ending with the flight.
    _sequence.Insert(0, ScaleTo(QuestViewContainer, Vec2(1, 0.95f), FlightDuration / 2).SetLoops(2, Loop::Yoyo));
    _sequence.InsertCallback(0.05f, [] { PlaySound(AudioTag::Team_Quest_Cards_Approach); });
    const auto popIn = [this](SceneObject* object, float time, float duration) {
        // The present scale is read as the goal before the next line sets it to 0. In the other
        // order the part would grow to nothing.
        _sequence.Insert(time, ScaleTo(object, object->LocalScale(), duration).SetEase(Ease::OutBack));
        object->SetLocalScale(0);
    };
    for (SceneObject* const part :
         {_questInternalView->DescriptionText->Object(), ProgressBar->Object(), ButtonContainer.Get()})
        popIn(part, 0.2f, PopDuration);
    for (SceneObject* const part : {NameContainer.Get(), CloseButton->Object()})
        popIn(part, FlightDuration, QuickDuration);

    // Flies past the resting place by `Lift` and then settles down on it.
    co_await TimeBasedBezierCurveExtensions::MoveToCurve(Object(), GetCurveControlPoint(DetailPosition),
                                                         DetailPosition + Lift, FlightDuration, InOutSine);
    co_await TimeBasedBezierCurveExtensions::MoveToCurve(Object(), DetailPosition + Lift / 2, DetailPosition,
                                                         QuickDuration);
    // The movement ends after about 0.38 seconds, but the last parts pop in until about 0.53.
    // Waiting for them keeps the animation lock held until the card is complete.
    co_await _sequence;
}

// ---- closing ----

void Entry::CloseDetail() {
    // A card that waits for a reply stays open, as does the lock-free path for one that is not
    // big: both calls change nothing.
    if (!_isBig || _isWaitingForReply) return;
    _animation.Kill();
    // Completing puts the tweened parts at their final scales. `ReturnToList` does not reset all
    // of them; the name and the progress bar, for instance, would otherwise stay half grown.
    _sequence.Kill(KillMode::Complete);
    _isBig = false;
    _infoDialog->QuestView->OnDetailClosed();
    ReturnToList();
}

Routine Entry::PlayJoinAnimation(TeamQuestOperationType operation) {
    const LockHold lock = _infoDialog->AnimationLock.Hold();
    _infoDialog->QuestView->OnDetailClosed();
    _isBig = false;
    // Read anew before the views are updated, so that the card already shows the outcome of the
    // operation while it flies.
    _status = FindStatus();
    UpdateViews(LiftDuration + FlightDuration);
    // What only the open card has stays until it has shrunk away.
    (operation == TeamQuestOperationType::Switch ? SwitchButton : JoinButton)->Object()->SetActive(true);
    CloseButton->Object()->SetActive(true);
    _questInternalView->ShowDescription(true);
    // Hidden at first, then grown again by the sequence, which starts it after 1/12 of a second.
    ProgressBar->Object()->SetLocalScale(0);

    PlaySound(AudioTag::Team_Quest_Cards_Join);
    _sequence = Sequence(this);
    _sequence.Insert(0, ScaleTo(Object(), 1, LiftDuration + FlightDuration).SetEase(Ease::InBack));
    _sequence.Insert(0, ScaleTo(ButtonContainer, 0, QuickDuration).SetEase(Ease::InBack));
    _sequence.Insert(0, ScaleTo(_questInternalView->DescriptionText, 0, LiftDuration));
    _sequence.Insert(QuickDuration, ScaleTo(ProgressBar, 1, LiftDuration).SetEase(Ease::OutBack));
    _sequence.Insert(0.2f, ScaleTo(CloseButton, 0, QuickDuration).SetEase(Ease::InBack));
    for (const auto& back : _backEntries)
        _sequence.Insert(LiftDuration, MoveTo(back, Vec2(), FlightDuration).SetEase(Ease::InBack));

    // The slot's world position comes from the stored local one and the parent, because the card
    // itself is elsewhere by now.
    const Vec3 target(Object()->Parent()->LocalToWorld(_listPosition.XY()));
    // Worked out before the lift, so the curve depends on where the open card rested.
    const Vec3 control = GetCurveControlPoint(target);
    co_await MoveWorldTo(Object(), Object()->Position() + Lift, LiftDuration);
    co_await TimeBasedBezierCurveExtensions::MoveToCurve(Object(), control, target, FlightDuration, InOutSine);
    co_await _sequence;
    ReturnToList();
}

// The common end of closing and joining. It removes the back cards, undoes the sorting shift and
// puts the card exactly on its place in the list, wherever the animation left it.
void Entry::ReturnToList() {
    for (const auto& back : std::exchange(_backEntries, {})) Destroy(back->Object());
    SetSorting(-SortingOffset);
    Object()->SetLocalPosition(_listPosition);
    // Joining shrinks these parts to 0. They need their scale back, because the next opening takes
    // the present scale as the goal of its pop-in.
    for (SceneObject* const part :
         {Object(), ButtonContainer.Get(), CloseButton->Object(), _questInternalView->DescriptionText->Object()})
        part->SetLocalScale(1);
    _status = FindStatus();
    UpdateViews();
    _infoDialog->QuestView->SetScrollActive(true);
}
