#pragma once

#include "app/scopes/ServiceScope.h"
#include "events/team_quest/TeamQuestTypes.h"

/// Counts what one kind of quest asks for, and adds it to the player's progress. The kinds are in
/// `TeamQuestProcessors.cpp`.
///
/// Progress that reaches the target destroys the processor inside the call, so adding it must be a handler's last step.
class TeamQuestProcessor {
public:
    /// Returns null for an unknown kind.
    static std::unique_ptr<TeamQuestProcessor> Create(TeamQuestQuestType type);
    virtual ~TeamQuestProcessor() = default;

    TeamQuestQuestType Type = TeamQuestQuestType::None;

    void Initialize();

protected:
    /// Called for every scope that exists, and for every one that is created later.
    virtual void OnScopeRegister(ServiceScopeEnum scope) = 0;
    /// Subscribes until the scope or the processor ends.
    template <class... Args, class F> void Listen(ServiceScopeEnum scope, Event<Args...>& event, F handler) {
        _signals.emplace(scope, event.Subscribe(std::move(handler)));
    }
    /// Has the home scene show that amount.
    static void CreateTeamQuestProgressFlowTask(int progressShown);
    /// Shows and saves it; 0 does nothing.
    static void SaveProgress(int amount);

private:
    Subscription _scopeCreated, _scopeDestroyed;
    std::multimap<ServiceScopeEnum, Subscription> _signals;
};
