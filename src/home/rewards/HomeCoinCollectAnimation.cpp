/*
 * Handles a coin sprite with its trail and sparks: sorting, spin and removal. On removal the coin
 * goes at once, while a task in the home scope keeps the trail for another half second.
 */
#include "home/rewards/HomeCoinCollectAnimation.h"

#include "app/scopes/ServiceScope.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(HomeCoinCollectAnimation);

static constexpr float TrailFadeTime = 0.5f;

void HomeCoinCollectAnimation::Describe(Description<HomeCoinCollectAnimation>& d) {
    FIELDS(Animator, CoinSprite, TrailParticle, SparkParticle);
}

void HomeCoinCollectAnimation::SetSortingLayer(int layerId) { CoinSprite->SetLayerId(layerId); }

void HomeCoinCollectAnimation::SetSortingOffset(int sortingOffset) {
    // The shift is relative, so a second call adds to the first.
    CoinSprite->ShiftOrder(sortingOffset);
    TrailParticle->ShiftOrder(sortingOffset);
    SparkParticle->ShiftOrder(sortingOffset);
}

void HomeCoinCollectAnimation::UpdateAnimationState(float state) { Animator->Advance(state); }

void HomeCoinCollectAnimation::DestroyAnimation() {
    ServiceScope* const home = ScopeManager::MainSceneScope();
    home->CreateTask([trail = TrailParticle, parent = home->ScopeObject()]() -> Routine {
        // Whatever stays below the coin is destroyed with it, so the trail moves to the home
        // scope's object first.
        trail->Object()->SetParent(parent);
        trail->Stop();
        co_await Seconds(TrailFadeTime);
        // The trail may have been destroyed during the wait, for instance along with its new
        // parent.
        if (trail) ::Destroy(trail->Object());
    });
    ::Destroy(Object());
}
