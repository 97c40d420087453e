#pragma once

#include "app/scopes/ServiceScope.h"

/// The order offsets that home-scene dialogs apply to things that must be drawn above them.
class MainSceneSortingService final : public MainSceneScoped<MainSceneSortingService> {
public:
    static constexpr int CoinSpriteRotatePartyDialogOffset = 11000;
    static constexpr int PartyDialogHeaderSortingOffset = 10000;
    static constexpr int TeamQuestBackgroundSortingOffset = 600;
};
