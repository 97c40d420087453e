#pragma once

#include "app/scopes/ServiceScope.h"

/// By how much dialogs of the home scene raise the orders of what must lie above themselves.
class MainSceneSortingService final : public MainSceneScoped<MainSceneSortingService> {
public:
    static constexpr int CoinSpriteRotatePartyDialogOffset = 11000;
    static constexpr int PartyDialogHeaderSortingOffset = 10000;
    static constexpr int TeamQuestBackgroundSortingOffset = 600;
};
