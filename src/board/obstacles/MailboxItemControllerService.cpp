/*
 * Flips each mailbox whose reference is still set when the base acts.
 */
#include "board/obstacles/MailboxItemControllerService.h"

#include "items/obstacles/generators/MailboxItem.h"

void MailboxItemControllerService::Act() {
    for (const Ref<MailboxItem>& mailbox : Items())
        if (mailbox) mailbox->FlipOpenState();
}
