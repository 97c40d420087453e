/*
 * Carries party data between the game and the backend. The reply to the list request is split by
 * kind, turned into table rows and handed to each kind's service, after which the button
 * indicators and notifications are rebuilt from the new lists. In the other direction, one
 * template sends a party's progress for all four kinds and, once the server accepts it, tells the
 * service which value arrived.
 */
#include "parties/PartyCommands.h"

#include "app/log/LogManager.h"
#include "device/notifications/NotificationService.h"
#include "engine/util/Format.h"
#include "parties/BasePlayablePartyService.h"
#include "parties/tables/PartyEntities.h"
#include "protocol/LocalId.h"
#include "protocol/events/partyInfoMessage.pb.h"
#include "protocol/events/partyInfoResponseMessage.pb.h"
#include "protocol/events/setCoinPartyStateMessage.pb.h"
#include "protocol/events/setCoinPartyStateResponseMessage.pb.h"
#include "protocol/events/setLabyrinthPartyStateMessage.pb.h"
#include "protocol/events/setLabyrinthPartyStateResponseMessage.pb.h"
#include "protocol/events/setPuzzleStateMessage.pb.h"
#include "protocol/events/setPuzzleStateResponseMessage.pb.h"
#include "protocol/events/setReflexPartyStateMessage.pb.h"
#include "protocol/events/setReflexPartyStateResponseMessage.pb.h"

// ---- the list ----

void PartyInfoCommand::Fill(Request& request) const {
    // The kinds go out as their enum numbers, 1 to 4.
    for (const PartyType type : AvailablePartyTypes) request.add_events(int(type));
}

// `progressOf` points to the getter for progress, since the message types name it differently: a
// state, a try count or a step. A kind with nothing listed still passes on an empty set of rows,
// so its service hears of that too.
static void UpdateParties(PartyType type, const auto& listed, auto progressOf) {
    PartyRows rows;
    for (const auto& party : listed)
        rows.push_back(MakePartyRow(type, {.id = Protocol::LocalId(party.id()),
                                           .start = party.startdate(),
                                           .finish = party.enddate(),
                                           .level = party.level(),
                                           .progress = (party.*progressOf)(),
                                           .data = type == PartyType::Puzzle ? "" : party.data()}));
    PartyService::ServiceOf(type).UpdatePartyList(rows);
}

// All four categories are cleared before any is scheduled again; otherwise notifications planned
// from the previous list could remain beside the new ones.
static void RenewNotifications() {
    NotificationService& notifications = NotificationService::Instance();
    for (const std::string_view category : {NotificationCategory::Puzzle, NotificationCategory::CoinShower,
                                            NotificationCategory::ColorCatch, NotificationCategory::CoinTunnel})
        notifications.ClearScheduledNotificationsByCategory(category);
    notifications.SetHardPuzzleNotifications();
    notifications.SetCoinShowerNotifications();
    notifications.SetReflexPartyNotifications();
    notifications.SetLabyrinthPartyNotifications();
}

void PartyInfoCommand::Apply(const Reply& reply) {
    UpdateParties(PartyType::Puzzle, reply.weeklylevels(), &Messages::WeeklyLevelMetaData::userstate);
    UpdateParties(PartyType::Coin, reply.coinpartyevents(), &Messages::CoinPartyMetaData::trycount);
    UpdateParties(PartyType::Reflex, reply.reflexpartyevents(), &Messages::ReflexPartyMetaData::userstate);
    UpdateParties(PartyType::Labyrinth, reply.labyrinthpartyevents(), &Messages::LabyrinthPartyMetaData::step);
    // Indicators and notifications span all kinds, so they wait until the four lists above are
    // updated. The callback comes last and thus finds everything renewed.
    PartyService::Instance().UpdatePartyButtonIndicatorTriggers();
    RenewNotifications();
    if (_callbacks.onSuccess) _callbacks.onSuccess();
}

void PartyInfoCommand::OnFailure() {
    if (_callbacks.onFail) _callbacks.onFail();
}

// ---- progress ----

template <PartyType Kind, class RequestMessage, class ReplyMessage>
void SetPartyStateCommand<Kind, RequestMessage, ReplyMessage>::Fill(RequestMessage& request) const {
    request.set_id(_partyId);
    // These tests must be `if constexpr`: each message class has a setter only for its own kind of
    // progress, and an ordinary `if` would have to compile all of them. The labyrinth's message
    // also takes the seen level under another name.
    if constexpr (Kind == PartyType::Puzzle) request.set_userstate(_progress);
    if constexpr (Kind == PartyType::Coin) request.set_trycount(_progress);
    if constexpr (Kind == PartyType::Reflex) request.set_state(_progress);
    if constexpr (Kind == PartyType::Labyrinth) {
        request.set_step(_progress);
        request.set_level(_seenLevel);
    } else {
        request.set_seenlevel(_seenLevel);
    }
}

template <PartyType Kind, class RequestMessage, class ReplyMessage>
void SetPartyStateCommand<Kind, RequestMessage, ReplyMessage>::Apply(const ReplyMessage& reply) {
    // The names stand in the order of the enum, which starts at 1: Labyrinth is 4 and takes index
    // 3. A new kind needs a name here at the matching place.
    constexpr const char* Name =
        std::array{"puzzle", "coin party", "reflex party", "labyrinth party"}[size_t(Kind) - 1];
    // Any other status is only logged. The service isn't told of a success, so the progress
    // doesn't count as sent.
    if (reply.status() != ResponseSuccessStatus)
        return LogManager::LogError(LogTag::Party,
                                    Format("Set {0} state command failed! Status: {1}", Name, reply.status()));
    LogManager::LogInfo(LogTag::Party, Format("Set {0} state command is successful!", Name));
    // Passes on the value that was sent, which may be older than the player's progress by the time
    // the reply arrives.
    PartyService::ServiceOf(Kind).SyncSuccessfully(_partyId, _progress);
}

// Turns a kind known only at run time into the matching template instance, whose kind and message
// types must be fixed at compile time.
std::shared_ptr<Command> MakePartyStateCommand(PartyType type, int partyId, int progress, int seenLevel) {
    switch (type) {
        case PartyType::Puzzle: return std::make_shared<SetPuzzleStateCommand>(partyId, progress, seenLevel);
        case PartyType::Coin: return std::make_shared<SetCoinPartyStateCommand>(partyId, progress, seenLevel);
        case PartyType::Reflex: return std::make_shared<SetReflexPartyStateCommand>(partyId, progress, seenLevel);
        case PartyType::Labyrinth: return std::make_shared<SetLabyrinthPartyStateCommand>(partyId, progress, seenLevel);
    }
    // Reached only by a number cast to the enum without being one of its values, such as 0 or 5.
    throw std::invalid_argument("unknown party type");
}
