#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"
#include "events/lightning_duel/LightningDuelDaos.h"

enum class LevelStartReason;

/// Two players, a few hours.
class LightningDuelEventService final : public ApplicationScoped<LightningDuelEventService> {
public:
    Event<> OnCurrentEventChanged, OnEventStateChanged;

    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnUserChanged() {}
    void OnEventListReceived(const EventList<LightningDuelEventEntity>& events) {
        LightningDuelEventDao::Instance().UpdateEntities(events);
    }
    bool IsPlaying() const { return false; }
    /// Pays the entry cost. The shop calls it after a purchase.
    bool TrySpendCoinsForEventJoin() { return false; }
    void OnLevelStart() {}
    Routine TryPlayPretutorialAnimation(LevelStartReason reason) { co_return; }
    /// Whether this level could still lose something.
    bool ShouldShowEventWarning() const { return false; }
    int LevelProgress() const { return 0; }
    void AddEventProgress() {}
    void PlayWonDialogAnimation() {}
    void TryAddSetProgressCommand(CommandList& commands) {}
    std::shared_ptr<LightningDuelEventEntity> GetUpcomingEventEntry() const { return nullptr; }
};
