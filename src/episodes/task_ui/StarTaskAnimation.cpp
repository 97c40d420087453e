/*
 * Sends stars from the star counter to a task's button. Throw works on two timelines: the caller's
 * sequence carries the counter's swelling and the sounds, while each star plays a sequence of its
 * own that waits out the same delay. Both count from the moment of the call, so a caller's
 * sequence that started later would part the sounds from the flight.
 */
#include "episodes/task_ui/StarTaskAnimation.h"

#include "app/resources/CreateFromTemplate.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/HomeAccess.h"
#include "home/panels/StarPanel.h"

REGISTER_COMPONENT(StarTaskAnimation);

void StarTaskAnimation::Describe(Description<StarTaskAnimation>& d) {
    FIELDS(_starSprite, _starTrailParticle, _starHitParticle);
}

// With `time` 0.2 and `windUp` 0.1, the counter swells from 0.2 to 0.3, the star leaves at 0.3 and
// the hit sounds at 0.8.
void StarTaskAnimation::Throw(Sequence& sequence, float time, float windUp, SceneObject* target,
                              std::function<void()> onLastComplete) {
    StarPanel& panel = Home::GetStarPanel();
    auto& star = CreateFromTemplate<StarTaskAnimation>("UI/TaskDialog/StarTaskAnimation",
                                                       ScopeManager::MainSceneScope()->ScopeObject());
    star.Object()->SetPosition(panel.GetStarIconPosition());
    // Read before the callback is moved from below.
    const bool isLast = bool(onLastComplete);
    star.PlayStarTaskAnimation(target, time + windUp, isLast, std::move(onLastComplete));

    sequence.Insert(time, ScaleTo(&panel, 1.1f, windUp).SetEase(Ease::OutSine));
    sequence.Insert(time + windUp, ScaleTo(&panel, 1.0f, windUp).SetEase(Ease::OutSine));
    sequence.InsertCallback(time + windUp, [&panel] {
        AudioService::Instance().Play(AudioTag::UI_Action_Star_Throw);
        panel.SetDelayedStarAmount(panel.DelayedStarAmount() + 1);
    });
    sequence.InsertCallback(time + windUp + CollectDuration,
                            [] { AudioService::Instance().Play(AudioTag::UI_Action_Star_Hit); });
}

void StarTaskAnimation::PlayStarTaskAnimation(Ref<SceneObject> target, float delay, bool isLast,
                                              std::function<void()> onComplete) {
    Object()->SetActive(false);
    // The start point is taken here, so the star must already stand at the counter. If the target
    // goes away in flight, the star stays where it is, but its sequence still runs to the end.
    const auto fly = [this, target, start = Object()->Position().XY()](float share) {
        if (target) Object()->SetPosition(start + (target->Position().XY() - start) * share);
    };
    Sequence flight(this);
    flight.AppendInterval(delay);
    flight.AppendCallback([this] {
        Object()->SetActive(true);
        _starTrailParticle->Play();
    });
    flight.Append(TweenValue(0.0f, 1.0f, CollectDuration, fly, this).SetEase(Ease::InSine));
    flight.Join(RotateTo(_starSprite, -218, CollectDuration));
    flight.Join(ScaleTo(_starSprite, 0.615f, CollectDuration));
    flight.AppendCallback([this] { OnHit(); });
    flight.AppendInterval(isLast ? 0.6f : 0.75f);
    if (onComplete) flight.OnComplete(std::move(onComplete));
    flight.OnComplete([this] { Destroy(Object()); });
}

void StarTaskAnimation::OnHit() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    // Only the sprite is hidden: the object must stay active for the hit particle.
    _starSprite->SetEnabled(false);
    _starHitParticle->Play();
    _starTrailParticle->Stop();
}
