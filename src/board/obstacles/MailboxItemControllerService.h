/*
 * Plugs the mailbox flip into the per-move base, which keeps the items and the timing.
 */
#pragma once

#include "board/obstacles/PerMoveController.h"

class MailboxItem;

/// Flips all mailboxes after each move.
class MailboxItemControllerService final : public PerMoveController<MailboxItem>,
                                           public GamePlayScoped<MailboxItemControllerService> {
public:
    MailboxItemControllerService()
        : PerMoveController(ItemControllerServiceManager::MailboxItemControllerServiceOrder) {}

protected:
    void Act() override;
    // Falling items delay the flip, but the next move still forces it.
    bool WaitsForFalls() const override { return true; }
};
