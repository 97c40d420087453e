#pragma once

#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"
#include "parties/PartyType.h"

class BasePlayablePartyService;

/// All optional.
struct PartyInfoCallbacks {
    std::function<void()> onSuccess, onFail;
    /// If it returns false when the reply arrives, nothing is applied and neither callback runs.
    std::function<bool()> validityCheck;
};

/// The registry of the four party kinds. Passes each call on to their services, in the order of `AvailablePartyTypes`.
class PartyService final : public ApplicationScoped<PartyService> {
public:
    static constexpr int RequiredLevelCountToEnter = 15, RequiredLevelCountToRequest = 14;

    PartyService();

    /// Raised once a second.
    Event<> OnRemainingTimeChanged;

    static BasePlayablePartyService& ServiceOf(PartyType type);
    static std::array<BasePlayablePartyService*, 4> PlayablePartyServiceList();

    /// Whether the home scene's party button is unlocked.
    static bool IsPartyModeAvailable();
    static bool CanRequestPartyInfo();
    static bool IsFirstPartyTimeLimitPassed(const std::string& key);
    /// Rescue levels count too.
    static bool IsLevelTypeParty(int levelType);

    /// Returns the unsent progress of all kinds, followed by the request for the list.
    CommandList GetPartyInfoCommands(PartyInfoCallbacks callbacks = {});
    void DownloadPartyData(PartyInfoCallbacks callbacks = {});

    void OnMainSceneInitialize();
    void ClearSelection();
    void PreparePartyLists();
    void PrepareDialogLists();
    void UpdatePartyButtonIndicatorTriggers();
    bool IsAnyActivePartyExist() const;
    /// Counts upcoming parties too.
    bool IsAnyShowablePartyExist() const;

private:
    void TryShowPartyDialogAutomatically();

    Subscription _onSecondPass;
};
