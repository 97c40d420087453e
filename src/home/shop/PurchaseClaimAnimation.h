#pragma once

#include "app/util/LockHolds.h"
#include "device/SalesData.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class BaseChestReward;
class SpriteRenderer;

/// Dims the home scene, pops up one icon per item, and sends each to its place. Destroys itself when the last one has
/// landed, so hold it by `Ref`.
class PurchaseClaimAnimation final : public Component {
public:
    static constexpr float InitialDelay = 0.6f;  // what callers usually pass

    static void Describe(Description<PurchaseClaimAnimation>& d);

    Ref<SpriteRenderer> Background;
    /// Locked while any part of the animation runs.
    LockCounter AnimationLockCounter{"Purchase Claim Animation Lock Counter"};

    /// Returns `GetAnimationWaitTime`.
    float PlayPurchaseClaimSequence(const ClaimList& rewards, float initialDelay, bool shouldUseLarge);
    /// Returns the seconds until the icons begin to leave.
    static float GetAnimationWaitTime(const ClaimList& rewards, float initialDelay);
    static Vec2 GetIconPosition(int index, int count);

    void OnCreate() override;

private:
    BaseChestReward& CreateIcon(const InventoryTypeAmountPair& reward, Vec2 position);
    Sequence PopUp(BaseChestReward& icon, float scale);
    void SendOff(Ref<BaseChestReward> icon);
    void EndOnePart();

    Sequence _claimAnimationSequence;
    LockHolds _holds;  // while items fly, no prompt opens and no dimmed button answers
};
