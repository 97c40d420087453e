#pragma once

#include "backend/channel/Command.h"

/// Replaces the local progress with the backend's after an out-of-sync answer, and reopens the home scene.
class SyncFullCommand final : public CommandOf<Messages::SyncFullMessage, Messages::SyncFullResponseMessage> {
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;
};
