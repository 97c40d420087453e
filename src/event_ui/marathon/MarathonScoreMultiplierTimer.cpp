/*
 * Slides the double score tab out, highlights the play button while the countdown runs, and slides
 * the tab back and destroys it at the end.
 */
#include "event_ui/marathon/MarathonScoreMultiplierTimer.h"

#include "app/ui/widgets/CountdownLabel.h"
#include "engine/animation/Tween.h"
#include "engine/render/SpriteRenderer.h"
#include "events/marathon/MarathonEventService.h"
#include "home/panels/MainScenePlayButtonService.h"

REGISTER_COMPONENT(MarathonScoreMultiplierTimer);

static constexpr float DisplayPositionY = -0.991f, SlideDuration = 0.25f;

void MarathonScoreMultiplierTimer::Describe(Description<MarathonScoreMultiplierTimer>& d) {
    FIELDS(Container, RemainingTimeText, MultiplierIcon);
}

void MarathonScoreMultiplierTimer::Initialize(bool appearInstant) {
    RemainingTimeText->Run(
        [] {
            const MarathonEventService& marathon = MarathonEventService::Instance();
            // An ended marathon counts as no time left, so the tab goes away even if the
            // multiplier would last longer.
            return marathon.IsPlaying() ? marathon.ScoreMultiplierRemainingTime() : 0;
        },
        [this] { Hide(); });
    MainScenePlayButtonService::Instance().PlayHighlightParticle();
    // Without the slide the icon keeps its alpha, since the fade is skipped too.
    if (appearInstant) return Container->SetLocalPosition(Vec3(0, DisplayPositionY, 0));
    MultiplierIcon->SetAlpha(0);
    MoveYTo(Container, DisplayPositionY, SlideDuration).SetEase(Ease::OutSine);
    FadeTo(MultiplierIcon, 1, SlideDuration);
}

void MarathonScoreMultiplierTimer::Hide() {
    MainScenePlayButtonService::Instance().StopHighlightParticle();
    FadeTo(MultiplierIcon, 0, 0.15f);
    // Destroyed after the slide, as the tween still moves the container.
    MoveYTo(Container, 0, SlideDuration).SetEase(Ease::InSine).OnComplete([this] { Destroy(Object()); });
}
