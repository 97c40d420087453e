/*
 * Shows and removes the texts of an achievement being claimed. `Initialize` fills them from the
 * achievement's processor and starts the sequence that brings them in; `PlayInfoTextSequenceDown`
 * replaces it with one that shrinks them and destroys the object. The start and the end are both
 * reported to the user flow statistics.
 */
#include "event_ui/achievements/AchievementClaimText.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "engine/text/Text.h"
#include "event_ui/achievements/AchievementBadge.h"
#include "events/achievements/AchievementService.h"

REGISTER_COMPONENT(AchievementClaimText);

static constexpr float FirstPause = 0.4f, Pause = 0.2f, ScaleDuration = 0.3f, TitleScaleDuration = 0.15f;

void AchievementClaimText::Describe(Description<AchievementClaimText>& d) {
    FIELDS(Title, ExplanationText, DetailText, TapToClaimText);
}

void AchievementClaimText::Initialize(AchievementType type, float delay) {
    UserFlowStatisticsService::Instance().ExceptionalAchievementClaimButton();
    const AchievementProcessorBase& processor = AchievementService::Instance().GetAchievementProcessor(type);
    Title->Object()->GetComponent<Text>()->SetText(processor.Data->CatchPhrase);
    DetailText->SetText(processor.GetClaimedExplanationText());
    ExplanationText->SetText(AchievementBadge::GetPercentageText(processor.GetClaimPercentage()));
    // Without a percentage the line is hidden and the title moves down by one unit. The hidden
    // text keeps its place in the sequence, so the timing of the others doesn't change.
    if (processor.GetClaimPercentage() == 0) {
        ExplanationText->Object()->SetActive(false);
        Title->Object()->SetLocalY(Title->Object()->LocalPosition().y - 1);
    }

    _infoTextSequence = Sequence(this);
    _infoTextSequence.AppendInterval(delay);
    // The sequence doesn't wait for the typing. The three texts start to grow 0.4, 0.9 and 1.4
    // seconds after this callback.
    _infoTextSequence.AppendCallback([this] { StartRoutine(Title->Animate()); });
    _infoTextSequence.AppendInterval(FirstPause);
    for (const Ref<Text>& text : {ExplanationText, DetailText, TapToClaimText}) {
        // Done at once and not as a step of the sequence, so the texts are already invisible
        // during the delay.
        text->Object()->SetLocalScale(0);
        _infoTextSequence.Append(ScaleTo(text, 1, ScaleDuration).SetEase(Ease::OutSine));
        _infoTextSequence.AppendInterval(Pause);
    }
}

void AchievementClaimText::PlayInfoTextSequenceDown() {
    // A tap may come while texts are still growing; the old sequence would then work against the
    // shrinking.
    _infoTextSequence.Kill();
    _infoTextSequence = Sequence(this);
    _infoTextSequence.Append(ScaleTo(Title, 0, TitleScaleDuration));
    for (const Ref<Text>& text : {ExplanationText, DetailText, TapToClaimText})
        _infoTextSequence.Join(ScaleTo(text, 0, ScaleDuration).SetEase(Ease::InSine));
    // The texts shrink together with the title, so the object goes after 0.3 seconds, the longest
    // of the durations.
    _infoTextSequence.OnComplete([this] { Destroy(Object()); });
}

void AchievementClaimText::OnDestroy() {
    // The object is also destroyed when the application quits, which isn't reported as a close.
    if (!ScopeManager::IsApplicationQuit) UserFlowStatisticsService::Instance().ExceptionalAchievementClaimClose();
}
