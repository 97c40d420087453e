#pragma once

#include "app/NotBuiltYet.h"
#include "app/dialog/DialogBase.h"

/// Asks whether to stake the collected coins for more moves.
class CoinPartyRiskDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/Party/Coin/CoinPartyRiskDialog";
    void Initialize() { NOT_BUILT_YET("coin party"); }
};
