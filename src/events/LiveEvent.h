#pragma once

#include "backend/channel/Command.h"

class Json;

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
    virtual void OnEntriesReceived(const Entries& entries) {}
    /// Adds the request for the player's record, which another device may have changed.
    virtual void AddInfoCommand(CommandList& commands) const {}
    /// Adds what the backend has not confirmed yet. Called whenever the home scene opens or regains focus.
    virtual void AddUnsentCommands(CommandList& commands) {}

    // ---- main levels, and rounds of the champions league ----
    /// Fills the pools of what the event shows on the board.
    virtual void PreparePools() {}
    /// An attempt starts, and its boosters are placed next. Only an event that adds some needs this.
    virtual void OnBeforeBoosters() {}
    /// The same attempt, once the panels know their boosters.
    virtual void OnAttemptStart() {}
    /// The board is won. This and the next call are stored in one step with the win.
    virtual void OnWin() {}
    /// The rewards are given, and the player is on the next level or round.
    virtual void OnWinStored() {}
    /// The last special items have gone off, and the won dialog opens next.
    virtual void OnBeforeWonDialog() {}
    /// The won dialog is open: show what the level has changed.
    virtual void OnLevelWinDialogAnimation() {}

    /// Returns true if quitting the level would lose something of the event, which the quit dialogs then show.
    virtual bool ShouldShowEventWarning() const { return false; }
    /// Adds to the report of an ended level. The other modes' levels are reported too.
    virtual void AddLevelEndData(Json& json, bool isMainLevel) const {}
};
