/*
 * Grows a ray from a magnet to its target, holds it there briefly, then dissolves it. The
 * constructor fixes the target and a score for the starting order; after that Update runs once a
 * frame and does nothing until StartTime. On the first frame at the target, OnArrive settles the
 * final cell, takes a fall lock on it and plays the effects. The lock outlasts the dissolve, so
 * the owner has to call UnlockCell. When Update returns true the ray object is already destroyed.
 */
#include "items/specials/MagnetTrail.h"

#include "app/random/RandomService.h"
#include "app/resources/ItemResourcesObject.h"
#include "app/ui/effects/ParticleController.h"
#include "board/LevelActionService.h"
#include "board/grid/Grid.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "items/CubeItem.h"

static constexpr float LineSpeed = 14;  // units a second
static constexpr float WaitLifeTime = 0.1f, DissolveTime = 0.1f;
static constexpr int TargetRandomRange = 3;
static constexpr float TargetFallScore = 0, TargetStandScore = 1000;
static constexpr int RayOrder = 100;
static constexpr float TipSize = 0.45f;
enum Particle { RayReachedParticle = 2 };

MagnetItem::Trail::Trail(MagnetItem& magnet, MeshRenderer& ray, Cell& target, int selectionOrder)
    : TargetCell(&target),
      TargetItem(target.LogicalItem()),
      TargetItemInstanceId(TargetItem ? TargetItem->InstanceId : 0),
      IsCellTarget(!TargetItem),
      _magnet(magnet),
      _ray(&ray),
      _glow(ray.Object()->Child(0)->GetComponent<SpriteRenderer>()),
      _tip(ray.Object()->Child(1)->GetComponent<SpriteRenderer>()),
      _targetCellPosition(target.Grid.Container->LocalToWorld(target.FixedPosition.XY())),
      _rayWidth(ray.Object()->LocalScale().x) {
    const bool isFalling =
        TargetItem && TargetItem->CanFall() && TargetItem->ItemFall && TargetItem->ItemFall->IsFalling();
    // A resting item 5 units away with selection order 2 and a draw of -1 scores 5 + 2 + 1000 - 1
    // = 1006, and the same item falling scores 6. An empty cell counts as resting.
    OrderScore = Distance(magnet.Object()->Position().XY(), EndPosition()) + float(selectionOrder) +
                 (isFalling ? TargetFallScore : TargetStandScore) +
                 float(RandomService::Instance().Random(-TargetRandomRange, TargetRandomRange + 1));
    _glow->SetEnabled(false);
    _tip->SetEnabled(false);
    _ray->Object()->SetLocalScale({_rayWidth, 0});
    _ray->SetLayerId(SortingLayerUtils::ParticleLayerId);
    _ray->SetOrder(RayOrder);
}

Vec2 MagnetItem::Trail::EndPosition() const {
    // An item is followed at its current position, so the ray bends after a target that falls; a
    // cell keeps the position stored at construction.
    return IsCellTarget || !TargetItem ? _targetCellPosition : TargetItem->Object()->Position().XY();
}
bool MagnetItem::Trail::IsTargetThere() const {
    return TargetItem && !TargetItem->Removed && TargetItem->InstanceId == TargetItemInstanceId;
}

bool MagnetItem::Trail::CheckCeilItemState() const {
    // Update calls this only once IsTargetThere has held, which is why TargetItem is used without
    // a check. An item with no physical cell counts as uncovered.
    const Cell* const cell = TargetItem->PhysicalCell();
    return cell && cell->CeilItem();
}

bool MagnetItem::Trail::Update(bool& isAnyFlying) {
    if (Time::Game() < StartTime) return false;
    _glow->SetEnabled(bool(TargetItem));
    _tip->SetEnabled(bool(TargetItem));
    if (!IsCellTarget) {
        const bool isThere = IsTargetThere();
        if (!isThere || CheckCeilItemState()) {
            // Only a target that is present but covered has its animations killed. One that has
            // been reused now belongs to something else and must be left alone.
            if (auto* const cube = isThere ? dynamic_cast<CubeItem*>(TargetItem.Get()) : nullptr)
                cube->KillAnimationSequences();
            Remove();
            return true;
        }
    }
    if (_length == 0) LevelActionService::Instance().OnMagnetTrailStarted.Raise(_magnet);

    _length += Time::Delta() * LineSpeed;
    const Vec2 delta = EndPosition() - _magnet.Object()->Position().XY();
    const float distance = delta.Length();
    if (_length <= distance) {
        isAnyFlying = true;
        // Only the drawn length is eased, so travel time stays distance over speed. For a target 7
        // units away, halfway at 0.25 seconds, the ray is drawn about 0.29 * 7 = 2 units long.
        Reposition(delta, distance * Evaluate(Ease::InSine, _length / distance));
        return false;
    }
    if (!_rayReached) OnArrive();
    _secondsReached += Time::Delta();
    // At 0.15 seconds after arrival the share is (0.15 - 0.1) / 0.1 = 0.5. Once the width is 0
    // there is nothing left to dissolve.
    if (_secondsReached > WaitLifeTime && _width > 0) Dissolve((_secondsReached - WaitLifeTime) / DissolveTime);
    Reposition(delta, distance);
    return false;
}

void MagnetItem::Trail::OnArrive() {
    if (TargetItem && !IsCellTarget) {
        // The item may have fallen since it was chosen, so it is stopped in the cell it is passing
        // and that cell becomes the target. This has to come before the hold below, which would
        // otherwise lock the wrong cell.
        if (Cell* const passed = TargetItem->PhysicalCell(); passed && passed->Exist) {
            TargetItem->ItemFall->StopFallAndStickToCell();
            TargetCell = passed;
        } else if (Cell* const bound = TargetItem->LogicalCell()) {
            TargetCell = bound;  // it comes from above the board
        }
    }
    _cellHold = TargetCell->FallLockCounter.Hold();
    PlaySpecializedEffects();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::Item_Magnet_Spark, AudioPlayMode::Frame);
    _rayReached = true;
}

void MagnetItem::Trail::UnlockCell() { _cellHold.Release(); }

void MagnetItem::Trail::PlaySpecializedEffects() {
    auto* const cube = dynamic_cast<CubeItem*>(TargetItem.Get());
    // The particle is remembered on the cube, so a second ray reaching the same cube adds no
    // second effect.
    if (!cube || cube->Removed || cube->WillBeRemoved() || cube->MagnetTrailReachedParticle) return;
    ParticleController* const particle = PoolingExtensions::Spawn(
        _magnet.ItemResourcesObject()->GetParticle(RayReachedParticle), cube->RelativeContainer());
    if (!particle) return;
    particle->SetColor(_magnet.TargetMatchType());
    particle->Play();
    cube->PlayMagnetWiggleAnimation();
    cube->PlayGlowAnimation();
    cube->MagnetTrailReachedParticle = particle;
}

// ---- looks ----

void MagnetItem::Trail::Reposition(Vec2 delta, float length) {
    if (!TargetItem) return;  // a ray to an empty cell takes its time but is not drawn
    SceneObject* const ray = _ray->Object();
    // The ray mesh points up, hence the quarter turn. For a target straight to the right the angle
    // is -90 degrees and the offset direction (1, 0); a ray of length 4 is then centered 2 units
    // to the right.
    const float angle = std::atan2(delta.y, delta.x) - Pi / 2;
    ray->SetLocalRotation(angle * 180 / Pi);
    ray->SetLocalScale({_rayWidth, length});
    ray->SetLocalPosition(Vec2(-std::sin(angle), std::cos(angle)) * (length / 2));
    // The scales below divide by the length.
    if (length <= 0) return;
    // These keep their shape however long the ray is.
    _glow->Object()->SetLocalScale({_width, 1 / length});
    // The parent's scale cancels the 1 / length above, so a ray of length 4 gets a glow 5 units
    // long.
    _glow->SetSize({_glow->Size().x, length + 1});
    _tip->Object()->SetLocalScale(Vec2(_width / _rayWidth, _width / length) * TipSize);
}

void MagnetItem::Trail::Dissolve(float share) {
    static const PropertyId WidthMultiplier = "_WidthMultiplier";
    _width = share < 1 ? 1 - Evaluate(Ease::InSine, share) : 0;
    _ray->OwnMaterial().SetFloat(WidthMultiplier, _width);
    _ray->SetEnabled(_width > 0);
}

void MagnetItem::Trail::Remove() {
    if (_ray) ::Destroy(_ray->Object());
}
