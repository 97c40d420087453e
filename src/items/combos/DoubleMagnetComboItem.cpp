/*
 * Charges for about 2.4 s, then hits the board's cells in order of their distance from the combo
 * while a ring spreads over the screen. Execute takes the locks and starts the clip and a task
 * that ends in TriggerExplosion, which takes the item off its cell and starts the hits and the
 * ring side by side. _sequence holds the current tween, so it is killed before another takes its
 * place. The item removes itself when the ring sequence completes or when the level session is
 * destroyed first.
 */
#include "items/combos/DoubleMagnetComboItem.h"

#include "app/camera/CameraService.h"
#include "app/resources/ItemResourcesObject.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "level/GamePlaySceneUI.h"

REGISTER_COMPONENT(DoubleMagnetComboItem);

static constexpr float ExplodeStartOffset = 1.5f, ExplodeRingSpeed = 13.42f,
                       RadiusOffset = 0.6f;  // cells, and cells a second
static constexpr float RingStartOffset = 0.13f, RingEndRatio = 2, RingThickness = 0.2f, RingDuration = 1.5f,
                       RingColorDuration = 0.75f;
static constexpr float GradientAlpha = 0.6f, GradientFadeIn = 0.35f, GradientDuration = 1.15f, GradientEnd = -10;
static constexpr float AlphaDuration = 0.8f, AlphaDelay = 0.9f;
// Up to this screen width the fade starts after AlphaDelay, 0.9 s; beyond it the delay grows in
// proportion, so a width of 19 gives 1.8 s.
static constexpr float NarrowScreen = 9.5f;
static constexpr float FlashDuration = 0.1333333f;
static constexpr float PlaneProgressParticleStartDelay = 2.2f;
enum Particle { ExplosionParticle };

void DoubleMagnetComboItem::Describe(Description<DoubleMagnetComboItem>& d) {
    d.Base<SpecialItem>();
    FIELDS(_animator, _magnet1, _magnet2, _radialGradientSprite, _ringSprite, _ringGradient);
}

void DoubleMagnetComboItem::SetComboCells(std::vector<Cell*> cells) {
    SpecialItem::SetComboCells(std::move(cells));
    // The cells have to be stored before they can be unlocked. During the effect the FallLock
    // taken in Execute holds the falls instead.
    UnlockComboCells();
}

void DoubleMagnetComboItem::SetMagnetColors(int nearest, int secondNearest) {
    // Colours count from 1 and sprites from 0, so colour 1 takes sprite 0. Both arguments must be
    // at least 1.
    _magnet1->SetSprite(ItemResourcesObject()->GetSprite(nearest - 1));
    _magnet2->SetSprite(ItemResourcesObject()->GetSprite(secondNearest - 1));
}

// ---- the charge ----

void DoubleMagnetComboItem::Execute(const ExecuteBy&) {
    LevelActionService::Instance().OnDoubleMagnetExecuted.Raise(*this);
    StateService& state = StateService::Instance();
    // Held until the fade begins in PlayRingSequence, not until the item is removed, so play goes
    // on while the ring is still fading.
    _effectLocks = LockHolds(state.LogicLock, state.FallLock, state.InputLock);
    // Both materials are aimed now, while the item still has a logical cell; TriggerExplosion
    // clears it.
    SetMaterialProperties(LogicalCell()->Grid.Container->LocalToWorld(LogicalCell()->FixedPosition.XY()));
    _sequence.Kill();
    _sequence = Sequence(this);
    _sequence.Append(
        MaterialTo(_radialGradientSprite.Get(), "_alpha", GradientAlpha, GradientFadeIn).SetEase(Ease::Linear));
    _animator->PlayAt("Explode", 0);
    AudioService::Instance().Play(AudioTag::Item_MagnetMagnet_Activation, AudioPlayMode::Frame);
    // The waits add up: the first haptics come at 0.15 s, the second at about 1.68 and the
    // explosion at about 2.38. The task uses the item throughout, so the item must live until
    // then.
    ScopeManager::LevelSessionScope()->CreateTask([this]() -> Routine {
        HapticFeedbackService& haptics = HapticFeedbackService::Instance();
        co_await Seconds(0.15);
        haptics.PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceDoubleMagnetStart);
        co_await Seconds(1.5333333);
        haptics.PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceDoubleMagnetEnd);
        co_await Seconds(0.7);
        TriggerExplosion();
    });
    AddPlaneMachineScore(ComboPlaneMachineScore, PlaneProgressParticleStartDelay);
    IncreaseScore();
}

void DoubleMagnetComboItem::SetMaterialProperties(Vec2 target) {
    const Vec2 size(CameraService::Instance().ScreenWidth + 0.5f, CameraService::Instance().ScreenHeight + 0.5f);
    for (const Ref<SpriteRenderer>& sprite : {_radialGradientSprite, _ringSprite}) {
        sprite->Object()->SetPosition(Vec2());
        sprite->Object()->SetLocalScale(size);
        Material& material = sprite->OwnMaterial();
        material.SetFloat("_scaleX", size.x);
        material.SetFloat("_scaleY", size.y);
        // Turns the target into a fraction of a sprite centred on the origin: with a width of 10,
        // x = 0 becomes 0.5 and x = -5 becomes 0.
        material.SetFloat("_x", (target.x + size.x / 2) / size.x);
        material.SetFloat("_y", (target.y + size.y / 2) / size.y);
    }
    // The gradient is active but invisible until Execute fades it in; the ring stays off until
    // PlayRingSequence.
    _radialGradientSprite->Object()->SetActive(true);
    _radialGradientSprite->OwnMaterial().SetFloat("_slide", 1);
    _radialGradientSprite->OwnMaterial().SetFloat("_alpha", 0);
    _ringSprite->Object()->SetActive(false);
    _ringSprite->OwnMaterial().SetFloat("_ratio", 0);
    _ringSprite->OwnMaterial().SetFloat("_thickness", RingThickness);
    _ringSprite->OwnMaterial().SetFloat("_alpha", 1);
}

// Drops the gradient to zero and fades it back to the alpha it had. The running fade is killed
// first because it writes the same property; caught at 0.3, the gradient returns to 0.3 and not to
// GradientAlpha.
void DoubleMagnetComboItem::PlayBackdropFlash() {
    _sequence.Kill();
    GamePlaySceneUI::Instance().ShakeAll(0.2f, 0.2f, 0.2f);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceDoubleMagnetFlash);
    Material& gradient = _radialGradientSprite->OwnMaterial();
    const float alpha = gradient.GetFloat("_alpha");
    gradient.SetFloat("_alpha", 0);
    _sequence = Sequence(this);
    _sequence.Append(MaterialTo(_radialGradientSprite.Get(), "_alpha", alpha, FlashDuration).SetEase(Ease::Linear));
}

// ---- the ring ----

static Routine ExecuteCubesRadially(GridPoint center) {
    struct CellDistance {
        Cell* cell;
        int squared;
    };
    // Filled once, before the first wait, so the set of cells and their order stay fixed for the
    // whole run.
    std::vector<CellDistance> cells;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        const GridPoint offset = cell->Coordinate - center;
        cells.push_back({cell, offset.x * offset.x + offset.y * offset.y});
        // No new combo may form while the ring runs.
        if (ItemBase* const item = cell->LogicalItem(); item && ItemTypeExtensions::IsSpecialItem(item->ItemType)) {
            item->MatchType = MatchType::None;
            item->UpdateHint(0);
        }
    }
    // Cells at the same distance keep their order from ExistingCells, so the order of the hits can
    // be repeated.
    std::stable_sort(cells.begin(), cells.end(),
                     [](const CellDistance& a, const CellDistance& b) { return a.squared < b.squared; });

    const ExecuteBy hit(ExecuteType::DoubleMagnet, ExecuteClass::Booster);
    float radius = ExplodeStartOffset;
    // Waits a frame after each pass and not before the first. As the cells are sorted, next only
    // moves forward and each cell is tried once, however many a slow frame has to catch up on.
    for (auto next = cells.begin(); next != cells.end(); co_await NextFrame()) {
        radius += Time::Delta() * ExplodeRingSpeed;
        // Compares squares, so no root is needed. With frames of 1/60 s the first pass has a reach
        // of (1.5 + 0.22 + 0.6) squared, about 5.4: a cell two across and one up (5) is hit at
        // once, one two across and two up (8) on the fourth pass.
        const float reach = (radius + RadiusOffset) * (radius + RadiusOffset);
        for (; next != cells.end() && float(next->squared) <= reach; ++next) next->cell->TryExecuteLogicalItem(hit);
    }
}

void DoubleMagnetComboItem::TriggerExplosion() {
    AudioService::Instance().Play(AudioTag::Item_MagnetMagnet_Explode, AudioPlayMode::Frame);
    RelativeContainer()->SetActive(false);
    PlayParticle(ExplosionParticle);
    // Read before the cell is cleared, as the hits are measured from it. Once cleared, the cell at
    // distance 0 no longer leads the sweep back to the combo.
    const GridPoint center = LogicalCell()->Coordinate;
    SetLogicalCell(nullptr);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(
        HapticFeedbackSequenceUtil::SequenceDoubleMagnetExplode);
    // A task of its own that takes only the coordinate, so it does not depend on the item, which
    // may be removed before the last hit.
    ScopeManager::LevelSessionScope()->CreateTask(ExecuteCubesRadially(center));
    PlayRingSequence();
    GamePlaySceneUI::Instance().StopAllShakes();
    GamePlaySceneUI::Instance().ShakeAll(0.5f, 0.1f, 0.15f);
}

void DoubleMagnetComboItem::PlayRingSequence() {
    SpriteRenderer* const gradient = _radialGradientSprite.Get();
    SpriteRenderer* const ring = _ringSprite.Get();
    ring->Object()->SetActive(true);
    ring->OwnMaterial().SetFloat("_ratio", RingStartOffset);
    // The farther the ring has to go, the later it fades.
    const float fadeStart = std::max(CameraService::Instance().ScreenWidth / NarrowScreen, 1.f) * AlphaDelay;
    _sequence.Kill();
    _sequence = Sequence(this);
    const auto insert = [this](float time, Tween tween) { _sequence.Insert(time, tween.SetEase(Ease::Linear)); };
    insert(0, MaterialTo(gradient, "_slide", GradientEnd, GradientDuration));
    insert(0, MaterialTo(ring, "_ratio", RingEndRatio, RingDuration));
    insert(0, ColorAlong(ring, _ringGradient, RingColorDuration));
    // On a narrow screen the fades run from 0.9 to 1.7 s, past the ring's own 1.5, so they decide
    // when the sequence completes.
    insert(fadeStart, MaterialTo(ring, "_alpha", 0, AlphaDuration));
    insert(fadeStart, MaterialTo(gradient, "_alpha", 0, AlphaDuration));
    _sequence.InsertCallback(fadeStart, [this] { _effectLocks.Release(); });

    // Covers a session that is destroyed before the sequence completes. On normal completion the
    // registration is withdrawn first, so the item is not removed a second time later.
    _destroyRegistration = ScopeManager::LevelSessionScope()->RegisterOnDestroy([this] { DestroyRingSequence(); });
    _sequence.OnComplete([this] {
        ScopeManager::LevelSessionScope()->DeregisterOnDestroy(_destroyRegistration);
        // Dropped before Remove, so that the Kill in OnBeforeRemove does not reach the sequence
        // whose callback is still running.
        _sequence = {};
        Remove();
    });
}

/// For an attempt that ends while the ring runs. The combo has no cell by then, so it must clean up itself.
void DoubleMagnetComboItem::DestroyRingSequence() {
    _sequence.Kill();
    Remove();
}

void DoubleMagnetComboItem::OnBeforeRemove() {
    // The tweens and callbacks use this item and its sprites, so they must stop before it goes.
    _sequence.Kill();
    SpecialItem::OnBeforeRemove();
}

void DoubleMagnetComboItem::OnRecycle() {
    SpecialItem::OnRecycle();
    if (!RelativeContainer()) return;  // the whole item is being destroyed
    RelativeContainer()->SetActive(true);
    // Both sprites are as large as the screen, so a reused item must come back with them off.
    _radialGradientSprite->Object()->SetActive(false);
    _ringSprite->Object()->SetActive(false);
}
