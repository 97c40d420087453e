#pragma once

#include "app/scopes/ServiceScope.h"

class BombItem;

/// Updates triggered bombs until their last blast is over.
class BombService final : public GamePlayScoped<BombService> {
public:
    void AddToExplodeList(BombItem& bomb);
    void Update();
    /// Removes the triggered bombs without exploding them.
    void Reset();
    void Destroy() override { Reset(); }

private:
    std::vector<Ref<BombItem>> _explodeList;
};
