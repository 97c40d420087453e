#pragma once

#include "app/scopes/ServiceScope.h"

/// Keeps the hints as the board is: a group shows what it would make from the first frame it exists.
class HintService final : public GamePlayScoped<HintService> {
public:
    void Update();
    void EnableHints() { _enabled = true; }
    /// Clears the hints and leaves the match state as it is.
    void DisableHints(bool includeSpecialItems);
    void Reset() { _enabled = true; }

private:
    bool _enabled = true;
};
