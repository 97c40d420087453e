/*
 * Presents one achievement using the badge of the view that was tapped. `Initialize` fills the
 * texts, remembers where the badge was, raises it above the dialog and flies it to the middle.
 * Closing flies it back and only then runs the default close action. `OnDestroy` gives the badge
 * back in its resting state, however the dialog ends.
 */
#include "event_ui/achievements/AchievementTrophyDetailDialog.h"

#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/ui/widgets/ProgressBar.h"
#include "device/AudioService.h"
#include "event_ui/achievements/AchievementBadge.h"
#include "events/achievements/AchievementService.h"

REGISTER_COMPONENT(AchievementTrophyDetailDialog);

using Detail = AchievementTrophyDetailDialog;

static constexpr float BadgeScale = 2.3f, FlyInDuration = 0.3f, FlyOutDuration = 0.2f, NameScaleDuration = 0.12f;

void Detail::Describe(Description<Detail>& d) {
    d.Base<DialogBase>();
    FIELDS(AchievementName, DetailText, PercentageText, Progress, TargetPosition, ProgressAndTextContainer,
           NameDropWithoutPercentage);
}

void Detail::Initialize(AchievementType type, AchievementBadge& badge) {
    const AchievementProcessorBase& processor = AchievementService::Instance().GetAchievementProcessor(type);
    const bool isClaimed = processor.IsClaimedInCurrentState();
    AchievementName->SetText(processor.Data->CatchPhrase);
    DetailText->SetText(isClaimed ? processor.GetClaimedExplanationText() : processor.GetUnclaimedExplanationText());

    // An unclaimed achievement, or one without a known share, gets no percentage line, and the
    // name is lowered to fill the space.
    const bool hasPercentage = isClaimed && processor.GetClaimPercentage() != 0;
    PercentageText->SetText(hasPercentage ? AchievementBadge::GetPercentageText(processor.GetClaimPercentage()) : "");
    SceneObject& name = *AchievementName->Object();
    if (!hasPercentage) name.SetLocalY(name.LocalPosition().y - NameDropWithoutPercentage);

    // Keeps the upper limit of the clamp from falling below the lower one, which `std::clamp`
    // doesn't allow. A progress of 7 with a target of 5 shows as 5 of 5.
    const int target = std::max(processor.GetCurrentAchievementTarget(), 0);
    Progress->Set(std::clamp(processor.GetCurrentProgress(), 0, target), target);
    Progress->Object()->SetActive(!isClaimed && processor.Data->HasSteps && processor.IsAchievementAvailable());

    _badge = &badge;
    // Must be read before the flight starts, as both the way back and `OnDestroy` rely on it.
    _startPosition = badge.Object()->Position();
    // Lifts the badge, which still belongs to the overview, by the whole range of orders of a
    // dialog. `OnDestroy` subtracts the same amount.
    badge.IncreaseSortingOffset(DialogService::DialogMaxRendererCount);
    badge.PlayParticles(isClaimed);
    name.SetLocalScale(0);
    AudioService::Instance().Play(AudioTag::CLAchievement_Detail_Comes, AudioPlayMode::Frame);
    Fly(TargetPosition->Position(), BadgeScale, 1, FlyInDuration);
}

// Serves both directions: in with scales 2.3 and 1, out with 1 and 0. It replaces `_flight`, so a
// completion callback has to be added after the call.
void Detail::Fly(Vec3 target, float badgeScale, float nameScale, float duration) {
    _flight.Kill();
    _flight = Sequence(this);
    _flight.Append(ScaleTo(AchievementName, nameScale, NameScaleDuration));
    // The name's step is already in the sequence, so it still completes, and the dialog still
    // closes, if the badge is gone.
    if (!_badge) return;
    _flight.Join(ScaleTo(_badge, badgeScale, duration));
    // Different easing for x and y bends the path. Halfway through the time, the badge has covered
    // about 29% of the way sideways and 71% of the way up or down.
    _flight.Join(MoveWorldXTo(_badge->Object(), target.x, duration).SetEase(Ease::InSine));
    _flight.Join(MoveWorldYTo(_badge->Object(), target.y, duration).SetEase(Ease::OutSine));
}

void Detail::OnCloseButtonPressed() {
    // Only the first press counts; another would restart the flight back and delay the closing.
    if (std::exchange(_ending, true)) return;
    ModalBackdropService::Instance().FadeOut();
    PercentageText->Object()->SetActive(false);
    ProgressAndTextContainer->SetActive(false);
    AudioService::Instance().Play(AudioTag::CLAchievement_Detail_Goes, AudioPlayMode::Frame);
    Fly(_startPosition, 1, 0, FlyOutDuration);
    _flight.OnComplete([this] { DefaultCloseButtonAction(); });
}

void Detail::OnDestroy() {
    DialogBase::OnDestroy();
    // Comes before the badge is reset, so that no running step moves it again. The badge may have
    // been destroyed before the dialog, hence the check that follows.
    _flight.Kill();
    if (!_badge) return;
    _badge->IncreaseSortingOffset(-DialogService::DialogMaxRendererCount);
    _badge->PlayParticles(false);
    _badge->Object()->SetPosition(_startPosition);
    _badge->Object()->SetLocalScale(1);
}
