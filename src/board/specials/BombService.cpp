#include "board/specials/BombService.h"

#include "items/specials/BombItem.h"

void BombService::AddToExplodeList(BombItem& bomb) { _explodeList.emplace_back(&bomb); }

void BombService::Update() {
    for (size_t i = _explodeList.size(); i-- > 0;) {
        const Ref<BombItem> bomb = _explodeList[i];
        if (bomb && !bomb->UpdateExplode()) continue;
        _explodeList.erase(_explodeList.begin() + ptrdiff_t(i));
        if (bomb) bomb->Remove();
    }
}

void BombService::Reset() {
    const auto bombs = std::exchange(_explodeList, {});
    for (auto bomb = bombs.rbegin(); bomb != bombs.rend(); ++bomb)
        if (*bomb && !(*bomb)->IsInPool) (*bomb)->Remove();  // the board may have been destroyed already
}
