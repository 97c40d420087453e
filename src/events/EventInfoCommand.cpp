#include "events/EventInfoCommand.h"

#include "events/EventType.h"
#include "events/LiveEvents.h"
#include "events/schedule/EventVersionDao.h"
#include "protocol/events/eventInfoMessage.pb.h"
#include "protocol/events/eventInfoResponseMessage.pb.h"

void EventInfoCommand::Fill(Request& request) const {
    for (const EventType type : AvailableEventTypes) request.add_events(int(type));
}

void EventInfoCommand::Apply(const Reply& reply) {
    EventVersionDao::Instance();  // creates a table that every save has, though nothing reads or writes it
    LiveEvents::OnEventListReceived(reply);
    _onSuccess();
}

void EventInfoCommand::OnFailure() { _onFail(); }
