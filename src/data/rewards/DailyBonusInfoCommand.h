#pragma once

#include "backend/channel/Command.h"

/// Reports a claimed daily bonus, and learns whether the next one is available. After a failure the claim keeps
/// waiting.
class DailyBonusInfoCommand final
    : public CommandOf<Messages::DailyBonusInfoMessage, Messages::DailyBonusInfoResponseMessage> {
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
};
