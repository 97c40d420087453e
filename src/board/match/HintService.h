#pragma once

#include "app/scopes/ServiceScope.h"

/// Keeps the hints in sync with the board: from its first frame, a group shows the special item that it would create.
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
