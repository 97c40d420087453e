#include "board/specials/MagnetService.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "engine/core/Time.h"
#include "engine/util/Random.h"
#include "items/specials/MagnetItem.h"
#include "items/specials/MagnetItemIdleEffect.h"

MagnetService::MagnetService()
    : _magnetItemIdleEffect(Instantiate(
          ResourcesService::Instance().GetTemplate<MagnetItemIdleEffect>("ItemEffects/MagnetItemIdleEffect"),
          Scope()->ScopeObject())) {
    if (_magnetItemIdleEffect) _magnetItemIdleEffect->Initialize();
    SetNextIdleParticleTime();
}

void MagnetService::AddToExplodeList(MagnetItem& magnet) { _magnets.emplace_back(&magnet); }

void MagnetService::Update() {
    for (size_t i = _magnets.size(); i-- > 0;) {
        const Ref<MagnetItem> magnet = _magnets[i];
        if (magnet && !magnet->UpdateExplosion()) continue;
        _magnets.erase(_magnets.begin() + ptrdiff_t(i));
        if (magnet) magnet->Remove();
    }
    TryPlayIdleParticle();
}

void MagnetService::SetNextIdleParticleTime() { _nextIdleParticleTime = Time::Game() + IdleParticleWaitTime; }

void MagnetService::TryPlayIdleParticle() {
    if (Time::Game() < _nextIdleParticleTime) return;
    SetNextIdleParticleTime();
    if (!_magnetItemIdleEffect) return;
    std::vector<MagnetItem*> waiting;
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (auto* const item = cell->LogicalItem();
            item && item->ItemType == ItemType::MagnetItem && !item->WillBeRemoved())
            waiting.push_back(static_cast<MagnetItem*>(item));
    if (!waiting.empty())
        waiting[size_t(Random::Integer(0, int(waiting.size())))]->PlayIdleSequence(*_magnetItemIdleEffect);
}

void MagnetService::StopAllLoopAudios() {
    for (const Ref<MagnetItem>& magnet : _magnets)
        if (magnet) magnet->StopLoopAudio();
}

void MagnetService::Reset() {
    const auto magnets = std::exchange(_magnets, {});
    for (auto magnet = magnets.rbegin(); magnet != magnets.rend(); ++magnet)
        if (*magnet && !(*magnet)->IsInPool) (*magnet)->Remove();  // the board may have been destroyed already
    SetNextIdleParticleTime();
}
