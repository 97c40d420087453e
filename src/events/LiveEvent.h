#pragma once

#include "backend/channel/Command.h"

/// What the game tells a live event. The event's service overrides what concerns it. `LiveEvents` makes each call for
/// all events, in a fixed order; one that throws does not stop the others.
class LiveEvent {
public:
    /// One event of the backend's list.
    struct Entry {
        int id, startTime, endTime;
        std::string data;  // JSON; empty for kinds without any
    };
    using Entries = std::vector<Entry>;

    virtual ~LiveEvent() = default;

    /// At start, when the save is open.
    virtual void Initialize() {}
    virtual void OnMainSceneInitialize() {}
    /// Another save is open, in any scene: drop every record and cached id, then read the tables again.
    virtual void OnUserChanged() {}

    /// The list has entries of this kind. `HandOver` in `schedule/EventEntries.h` turns them into records.
    virtual void OnEntriesReceived(const Entries&) {}
    /// Adds the request for the player's record, which another device may have changed.
    virtual void AddInfoCommand(CommandList&) const {}
    /// Adds what the backend has not confirmed yet. Called whenever the home scene opens or regains focus.
    virtual void AddUnsentCommands(CommandList&) {}
};
