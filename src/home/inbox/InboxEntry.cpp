#include "home/inbox/InboxEntry.h"

#include "app/ui/touch/ActionButton.h"
#include "data/inbox/InboxService.h"

REGISTER_COMPONENT(InboxEntry);

void InboxEntry::Describe(Description<InboxEntry>& d) {
    FIELDS(RectTransform, SenderText, SendMessageText, GetButton, HeartTransform);
}

static std::string SenderOf(const InboxEntity& record) {
    switch (record.SourceType) {
        case InboxSourceType::Chest: return "Star Chest";
        case InboxSourceType::GiftBox: return "Gift Box";
        case InboxSourceType::TeamHelp: return record.From;
        default: return "Star Road";
    }
}

void InboxEntry::Initialize(const InboxEntity& record) {
    _id = record.Id;
    SenderText->SetMarkup(false);  // a teammate's name is typed by that player
    SenderText->SetText(SenderOf(record));
    SendMessageText->SetText(record.SourceType == InboxSourceType::TeamHelp ? "sent you a life!" : "Free Life!");
}
