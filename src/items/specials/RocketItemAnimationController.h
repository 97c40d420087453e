/*
 * Builds animator state names by putting the orientation name in front, so "Vertical" gives
 * "VerticalCreationStart". The names must match the animator's states exactly, and ordinary
 * creation alone goes through PlayUntilFall.
 */
#pragma once

#include "items/specials/SettlingAnimationController.h"

class RocketItem;

class RocketItemAnimationController final : public SettlingAnimationController {
public:
    static void Describe(Description<RocketItemAnimationController>& d);

    void PlayCreationAnimation(const std::string& orientation) { PlayUntilFall(orientation + "CreationStart"); }
    void PlayCreationAnimationFromPrelevel(bool isVertical);
    void PlayCreatedFromMagnetAnimation(const std::string& orientation) { Play(orientation + "CreatedFromMagnet"); }
    void ResetAnimator() { ResetSettling(); }

private:
    const ItemBase& Item() const override;

    Ref<RocketItem> _rocketItem;
};
