#include "board/boosters/WreckingBallBooster.h"

#include "app/camera/CameraService.h"
#include "app/log/LogManager.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "items/ItemBase.h"
#include "level/GamePlaySceneUI.h"

REGISTER_COMPONENT(WreckingBallBooster);

static constexpr float ContainerOffsetX = 2.73f, ContainerOffsetY = 19.36f;
static constexpr float ExecuteSpeed = 15;  // cells a second
static constexpr float AnimationDelay = 0.716f;
static constexpr float TrailExtraMoveDuration = 0.3f;
static constexpr float AnimationEndDuration = 1.56f;
static constexpr float GridTopOffset = 0.7f, GridDefaultOffset = 0.5f;
static constexpr float ExtraOffsetMoveDuration = 0.38333333f;
static constexpr Vec2 ScaleFromRight{0.8f, 0.8f}, ScaleFromLeft{-0.8f, 0.8f};

void WreckingBallBooster::Describe(Description<WreckingBallBooster>& d) {
    FIELDS(_container, _wreckingBallParent, _animator, _hitParticle, _trails, _shadowSpriteRenderer,
           _ballSpriteRenderers, _chainSpriteRenderers);
}

void WreckingBallBooster::Initialize() {
    SetSorting();
    _executeParticle =
        ResourcesService::Instance().GetInGameBoosterTemplate<ParticleController>("WreckingBallExecuteParticle");
    Hide();
    if (CameraService::Instance().Ratio == AspectRatio::Ratio3x4) _extraOffset = {12, 0};
}

void WreckingBallBooster::SetSorting() {
    const Sorting sorting = SortingService::Instance().GetSortingForInGameBooster(true);
    const auto set = [&](SpriteRenderer& renderer, int offset) {
        renderer.SetLayerId(sorting.LayerId);
        renderer.SetOrder(sorting.Order + offset);
    };
    set(*_shadowSpriteRenderer, 0);
    for (size_t i = 0; i < _ballSpriteRenderers.size(); ++i) set(*_ballSpriteRenderers[i], 10 + int(i));
    for (size_t i = 0; i < _chainSpriteRenderers.size(); ++i) set(*_chainSpriteRenderers[i], 20 + int(i % 2));
}

bool WreckingBallBooster::DoesWorkOnTargetCell(const Cell& cell) const {
    const ItemBase* const item = cell.LogicalItem();
    return !item || item->CanBeUsedWreckingBallBooster();
}

void WreckingBallBooster::ShowTrails(bool show) {
    for (const auto& trail : _trails)
        if (trail) trail->SetActive(show);
}

void WreckingBallBooster::Hide() {
    if (_container) _container->SetActive(false);
    ShowTrails(false);
}

void WreckingBallBooster::ResetBooster() {
    Hide();
    _sequence.Kill();
    InGameBooster::ResetBooster();
}

void WreckingBallBooster::PlaceFor(const Cell& cell) {
    const Grid& grid = cell.Grid;
    const Vec2 origin = grid.Container->Position().XY(), place = origin + cell.FixedPosition.XY();
    _gridLimits = {origin.y + float(grid.Height - 1) + GridTopOffset,
                   origin.x + float(grid.Width - 1) + GridDefaultOffset, origin.y - GridDefaultOffset,
                   origin.x - GridDefaultOffset};
    for (const auto& trail : _trails) trail->SetPosition(place);

    const bool fromLeft = cell.Coordinate.x > grid.Width / 2;
    _container->SetLocalScale(fromLeft ? ScaleFromLeft : ScaleFromRight);
    _container->SetPosition(place + Vec2(fromLeft ? -ContainerOffsetX : ContainerOffsetX, ContainerOffsetY));
    _hitParticle->Object()->SetPosition(place);
    if (_extraOffset == Vec2()) return;
    const Vec2 home = _wreckingBallParent->LocalPosition().XY();
    _wreckingBallParent->SetLocalPosition(home + _extraOffset);
    _sequence.Kill();
    _sequence = Sequence(this);
    _sequence.Append(MoveTo(_wreckingBallParent, home, ExtraOffsetMoveDuration));
    _sequence.OnKill([parent = _wreckingBallParent, home] {
        if (parent) parent->SetLocalPosition(home);
    });
}

std::vector<WreckingBallBooster::CellDistancePair> WreckingBallBooster::GenerateExecuteList(Cell& cell) {
    std::vector<CellDistancePair> list{{&cell, 0}};
    for (Cell* const other : cell.Grid.GetRow(cell.Coordinate.y))
        if (other != &cell && other->Exist) list.push_back({other, std::abs(other->Coordinate.x - cell.Coordinate.x)});
    for (Cell* const other : cell.Grid.GetColumn(cell.Coordinate.x))
        if (other != &cell && other->Exist) list.push_back({other, std::abs(other->Coordinate.y - cell.Coordinate.y)});
    return list;
}

void WreckingBallBooster::Execute(Cell& cell, const ExecuteBy& executeBy) {
    cell.TryExecuteLogicalItem(executeBy);
    ParticleController* const particle = PoolingExtensions::Spawn(_executeParticle, cell.Grid.ParticleContainer.Get());
    if (!particle) return;
    particle->Object()->SetLocalPosition(cell.FixedPosition);
    particle->Play();
}

void WreckingBallBooster::MoveTrails() {
    const float step = ExecuteSpeed * Time::Delta();
    for (size_t i = 0; i < _trails.size() && i < 4; ++i) {
        Vec2 place = _trails[i]->Position().XY();
        float& along = i % 2 == 0 ? place.y : place.x;
        along = i < 2 ? std::min(along + step, _gridLimits[i]) : std::max(along - step, _gridLimits[i]);
        _trails[i]->SetPosition(place);
    }
}

Routine WreckingBallBooster::BoosterRoutine(Cell* cell) {
    LogManager::LogInfo(LogTag::Booster, "Wrecking Ball booster used.");
    SetAllLocks(true);
    const int swing = ++_swing;
    PlaceFor(*cell);
    _container->SetActive(true);
    _animator->PlayAt("Hit", 0);
    AudioService::Instance().Play(AudioTag::Gameplay_Booster_WreckingBall);
    co_await Seconds(AnimationDelay);

    ShowTrails(true);  // not earlier, since the trails emit dust even when standing still
    _hitParticle->Play();
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceWreckingBall);
    GamePlaySceneUI::Instance().ShakeAll(0.3f, 0.15f, 0.15f);
    const double end = Time::Game() + AnimationEndDuration;
    const ExecuteBy executeBy(ExecuteType::AnvilAndGloveBooster,
                              ExecuteClass::Booster);  // one wave for the whole swing
    auto waiting = GenerateExecuteList(*cell);
    for (float reach = 0; !waiting.empty();) {
        reach += ExecuteSpeed * Time::Delta();
        for (size_t i = 0; i < waiting.size();) {
            if (float(waiting[i].Distance) > reach) {
                ++i;
                continue;
            }
            Execute(*waiting[i].Cell, executeBy);
            waiting.erase(waiting.begin() + long(i));
        }
        MoveTrails();
        if (!waiting.empty()) co_await NextFrame();
    }
    for (const double trailsEnd = Time::Game() + TrailExtraMoveDuration; Time::Game() < trailsEnd;) {
        co_await NextFrame();
        MoveTrails();
    }
    ShowTrails(false);

    SetFallLock(false);
    co_await NextFrame();
    co_await While([] { return StateService::Instance().FallExist; });
    SetAllLocks(false);
    co_await While([end] { return Time::Game() < end; });
    if (swing == _swing) Hide();  // not the next one, which may have begun
}
