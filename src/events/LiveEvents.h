#pragma once

#include "engine/core/Routine.h"
#include "events/LiveEvent.h"

enum class EventType;

/// Passes each call to the services of all live events, in a fixed order. One that throws does not stop the others.
/// `LiveEvent` says what each call means.
class LiveEvents final : public ApplicationScoped<LiveEvents> {
public:
    /// Once, at start. From then on each service's `OnUserChanged` is called when another player's save is opened.
    void Initialize();
    static void OnMainSceneInitialize();

    // ---- the backend ----
    /// Gives each service the list's entries of its kind.
    static void OnEventListReceived(const Messages::EventInfoResponseMessage& list);
    static void AddUnsentCommands(CommandList& commands);
    /// The number of open commands.
    using RecordRequest = std::shared_ptr<const size_t>;
    /// After a full sync: asks for what another device has won or claimed, so that it isn't paid again. Call it while
    /// the reply is applied, since commands that wait in the queue may replace it by what this device knows.
    static RecordRequest RequestRecords();
    /// Waits at most five seconds for the answers.
    static Routine WaitForRecords(RecordRequest request);

    // ---- main levels, and rounds of the champions league ----
    static void PreparePools();
    static void OnBeforeBoosters();
    static void OnAttemptStart();
    static void OnWin();
    static void OnWinStored();
    static void OnBeforeWonDialog();
    static void OnLevelWinDialogAnimation();
    /// The events that would lose something if the player quit the level now.
    static std::vector<EventType> AtStake();

    // ---- the report of an ended level, in any mode ----
    /// Adds the keys that every report has, with the values of events that don't run.
    static void AddLevelEndDefaults(Json& json);
    static void AddLevelEndData(Json& json, bool isMainLevel);

private:
    Subscription _userChanged;
};
