#include "board/boosters/HammerBooster.h"

#include "app/log/LogManager.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "data/inventory/InventoryType.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "items/ItemBase.h"
#include "level/GamePlaySceneUI.h"

REGISTER_COMPONENT(HammerBooster);

static constexpr float EnterDurationMultiplier = 0.03125f;
static constexpr float LeastEnterDistance = 6;
static constexpr float EnterWaitDuration = 0.7f;
static constexpr float EaseDuration = 1;
static constexpr float AnimationDelay = 0.73f;
static constexpr float FallDelay = 0.58f;
static constexpr float HideOffset = 0.025f;
static constexpr float ExitDuration = 0.4f;
static constexpr float ExitWaitDuration = 0.6f;
static constexpr float ApproachDistance = 0.6f;
static constexpr Vec2 StartPositionOffset{-0.5f, -0.1f}, EndPositionOffset{-1.85f, -0.85f};

void HammerBooster::Describe(Description<HammerBooster>& d) {
    FIELDS(_container, _animator, _hitParticle, _spriteRenderers);
}

void HammerBooster::Initialize() { _container->SetActive(false); }

bool HammerBooster::DoesWorkOnTargetCell(const Cell& cell) const {
    const ItemBase* const item = cell.LogicalItem();
    return item && item->CanBeUsedHammerBooster();
}

void HammerBooster::ResetBooster() {
    if (_container) _container->SetActive(false);
    _hitSequence.Kill();
    InGameBooster::ResetBooster();
}

void HammerBooster::SetSorting(bool overUi) {
    const Sorting sorting = SortingService::Instance().GetSortingForInGameBooster(overUi);
    for (size_t i = 0; i < _spriteRenderers.size(); ++i) {
        _spriteRenderers[i]->SetLayerId(sorting.LayerId);
        _spriteRenderers[i]->SetOrder(sorting.Order + int(i));
    }
}

static Vec2 ButtonPosition() {
    const auto& panel = GamePlaySceneUI::Instance().BottomPanelController;
    return panel ? panel->GetBoosterButtonPosition(InventoryType::Hammer).XY() : Vec2();
}

float HammerBooster::PlayHitSequence(Vec2 start, Vec2 target) {
    const Vec2 approach = target - (target - start).Normalized() * ApproachDistance;
    const float enterDuration = std::max((approach - start).Length(), LeastEnterDistance) * EnterDurationMultiplier;
    SceneObject* const container = _container.Get();
    const auto sound = [](AudioTag tag) { return [tag] { AudioService::Instance().Play(tag); }; };

    _hitSequence.Kill();
    _hitSequence = Sequence(this);
    _hitSequence.Append(MoveWorldTo(container, approach, enterDuration).SetEase(Ease::Linear));
    const float appearLength = AudioService::Instance().GetLength(AudioTag::Gameplay_Booster_HammerAppear);
    _hitSequence.InsertCallback(std::max(0.f, enterDuration - appearLength),
                                sound(AudioTag::Gameplay_Booster_HammerAppear));
    _hitSequence.Append(MoveWorldTo(container, target, EaseDuration).SetEase(Ease::OutElastic));
    _hitSequence.AppendCallback(sound(AudioTag::Gameplay_Booster_HammerHit));
    _hitSequence.AppendInterval(ExitWaitDuration);
    _hitSequence.AppendCallback(sound(AudioTag::Gameplay_Booster_HammerDisappear));
    _hitSequence.Append(
        MoveWorldTo(container, ButtonPosition() + EndPositionOffset, ExitDuration).SetEase(Ease::InBack));
    _hitSequence.OnComplete([this] { _hitSequence = {}; });
    return enterDuration;
}

Routine HammerBooster::BoosterRoutine(Cell* cell) {
    LogManager::LogInfo(LogTag::Booster, "Hammer booster used.");
    SetAllLocks(true);
    SetSorting(false);
    const Vec2 start = ButtonPosition() + StartPositionOffset;
    const Vec2 target = (cell->FixedPosition + cell->Grid.Container->Position()).XY();
    _container->SetPosition(start);
    // The handle points to the middle of the screen: in the outer columns the hammer would swing off it otherwise.
    _container->SetLocalScale({target.x < 0 ? -1.0f : 1.0f, 1});
    _container->SetActive(true);
    const float enterDuration = PlayHitSequence(start, target);
    co_await Seconds(enterDuration + EaseDuration - EnterWaitDuration);

    SetSorting(true);
    _animator->Play("Hit");
    co_await Seconds(AnimationDelay);

    cell->TryExecuteLogicalItem(ExecuteBy(ExecuteType::HammerBooster, ExecuteClass::Booster));
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceHammer);
    GamePlaySceneUI::Instance().ShakeGrid(0.08f, 0.3f, 0.3f);
    _hitParticle->Play();
    co_await Seconds(FallDelay);

    SetFallLock(false);
    SetSorting(false);
    // Hide the hammer just before it gets back to its button.
    co_await Seconds(EaseDuration + ExitWaitDuration + ExitDuration - (EaseDuration - EnterWaitDuration) -
                     AnimationDelay - FallDelay - HideOffset);
    _animator->Play("Idle");
    _container->SetActive(false);
    SetAllLocks(false);
}
