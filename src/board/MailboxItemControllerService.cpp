#include "board/MailboxItemControllerService.h"

#include "items/obstacles/MailboxItem.h"

void MailboxItemControllerService::Act() {
    for (const Ref<MailboxItem>& mailbox : Items())
        if (mailbox) mailbox->FlipOpenState();
}
