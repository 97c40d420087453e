#pragma once

#include "items/specials/SettlingAnimationController.h"

class BombItem;

/// Lets a bomb swell between its blasts, too.
class BombItemAnimationController final : public SettlingAnimationController {
public:
    static void Describe(Description<BombItemAnimationController>& d);

    void PlayCreationAnimation() { PlayUntilFall("CreationStart"); }
    void PlayCreationAnimationFromPrelevel() { Play("CreationFromPrelevel"); }
    void PlayCreatedFromMagnetAnimation() { Play("CreatedFromMagnet"); }
    void PlaySecondExplosion() { Play("Bomb2ndExplosion"); }
    void ResetAnimator() { ResetSettling(); }
    /// Called by the clips when the fuse is lit.
    void PlayFuseParticle();

private:
    const ItemBase& Item() const override;

    Ref<BombItem> _bombItem;
};
