#pragma once

#include "app/scopes/ServiceScope.h"

class BombItem;

/// Bombs that were set off, until their last blast is over.
class BombService final : public GamePlayScoped<BombService> {
public:
    void AddToExplodeList(BombItem& bomb);
    void Update();
    /// Takes them off the board as they are.
    void Reset();
    void Destroy() override { Reset(); }

private:
    std::vector<Ref<BombItem>> _explodeList;
};
