#include "events/team_quest/TeamQuestProcessor.h"

#include "event_ui/team_quest/TeamQuestFlowTasks.h"
#include "events/team_quest/TeamQuestEventService.h"

void TeamQuestProcessor::Initialize() {
    _scopeCreated =
        ScopeManager::OnScopeCreated().Subscribe([this](ServiceScopeEnum scope) { OnScopeRegister(scope); });
    _scopeDestroyed =
        ScopeManager::OnScopeDestroyed().Subscribe([this](ServiceScopeEnum scope) { _signals.erase(scope); });
    for (const ServiceScopeEnum scope : ScopeManager::GetActiveScopeEnums()) OnScopeRegister(scope);
}

void TeamQuestProcessor::CreateTeamQuestProgressFlowTask(int progressShown) {
    std::make_shared<TeamQuestProgressFlowTask>(progressShown, TeamQuestEventService::Instance().ActiveQuestType())
        ->RegisterOrMerge();
}

void TeamQuestProcessor::SaveProgress(int amount) {
    if (amount <= 0) return;
    CreateTeamQuestProgressFlowTask(amount);
    TeamQuestEventService::Instance().IncreaseProgress(amount);
}
