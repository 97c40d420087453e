/*
 * Builds reward flights to the life counter and the play button, and plays what happens on
 * landing. The flight methods differ only in path, timing and scales, which they pass to one
 * shared builder. They return the sequence without the landing, so the caller must trigger the
 * matching landing method when the reward arrives.
 */
#include "home/rewards/RewardFlight.h"

#include "data/inbox/InboxService.h"
#include "device/AudioService.h"
#include "home/MainSceneUI.h"
#include "home/panels/LifePanel.h"
#include "home/panels/MainSceneLevelButton.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"

namespace {
constexpr float Frame = 1.0f / 60, RecoilDuration = 8 * Frame;

// `recoil` is an offset from where the object stands, `target` a world position. Both times count
// from the start of the flight, so `duration` includes the recoil.
struct Path {
    Vec3 recoil, target;
    Ease ease;
    float shrinkStart, duration;
};

Panels& HomePanels() { return *MainSceneUI::Instance().Panels; }

// Recoil and dash follow each other without a gap: of 29 frames, 8 go to the recoil and 21 to the
// dash. `shrinkStart` must not come before the recoil ends, or two scale tweens would overlap.
Sequence Fly(Component& owner, SceneObject& object, const Path& path, float recoilScale, float endScale) {
    Sequence flight(&owner);
    flight.Insert(0, MoveWorldTo(&object, object.Position() + path.recoil, RecoilDuration).SetEase(Ease::OutSine));
    flight.Insert(0, ScaleTo(&object, recoilScale, RecoilDuration).SetEase(Ease::OutSine));
    flight.Insert(RecoilDuration, MoveWorldTo(&object, path.target, path.duration - RecoilDuration).SetEase(path.ease));
    flight.Insert(path.shrinkStart, ScaleTo(&object, endScale, path.duration - path.shrinkStart).SetEase(Ease::InSine));
    return flight;
}
}  // namespace

Sequence RewardFlight::ToLifePanel(Component& owner, float recoilScale, float endScale) {
    const Vec3 target = HomePanels().TopPanel->LifePanel->GetRestPosition(LifePanel::IconPlace);
    Sequence flight =
        Fly(owner, *owner.Object(), {{0.5f, -1, 0}, target, Ease::InQuad, 13 * Frame, Duration}, recoilScale, endScale);
    flight.InsertCallback(0.25f, [] { AudioService::Instance().Play(AudioTag::Main_Reward_Lives); });
    return flight;
}

Sequence RewardFlight::ToPlayButton(Component& owner, SceneObject& object, float recoilScale, float endScale) {
    return Fly(owner, object, {{0.5f, 1, 0}, HomePanels().PlayButtonPosition(), Ease::InQuad, 18 * Frame, Duration},
               recoilScale, endScale);
}

Sequence RewardFlight::SlowlyToPlayButton(Component& owner) {
    // Aims half a unit above the button and takes 34 frames instead of 29.
    const Vec3 target = HomePanels().PlayButtonPosition() + Vec3(0, 0.5f, 0);
    return Fly(owner, *owner.Object(), {{0.5f, 1, 0}, target, Ease::InSine, 21 * Frame, 34 * Frame}, 1.2f, 0.5f);
}

void RewardFlight::LandOnLifePanel(int amount, bool isUnlimited) {
    if (!isUnlimited) {
        // The held-back lives are released before the count is refreshed, so that the refresh sees
        // them.
        InboxService::Instance().UpdateDelayedInboxLifeCount(-amount);
        InboxService::Instance().UpdateInboxCount();
    }
    // The panel gets unlimited time in seconds: 30 minutes become 1800. Counted lives pass 0.
    HomePanels().TopPanel->LifePanel->PlayHitAnimation(isUnlimited ? amount * 60 : 0);
}

void RewardFlight::LandOnPlayButton() { HomePanels().PlayButton->PlayHitAnimations(); }

void ApplySortingOffset(SceneObject& root, Sorting sorting) {
    for (Sortable* const sortable : root.GetComponentsBelow<Sortable>(Inactive::Include)) {
        sortable->SetLayerId(sorting.LayerId);
        // Orders are added to, not replaced, which keeps the renderers' order among themselves;
        // applying a sorting twice shifts them twice.
        sortable->ShiftOrder(sorting.Order);
    }
}
