#include "events/team_quest/TeamQuestProcessorService.h"

#include "events/team_quest/TeamQuestEventService.h"

static TeamQuestEventService& Quest() { return TeamQuestEventService::Instance(); }

void TeamQuestProcessorService::Initialize() {
    _stateChanged = Quest().OnEventStateChanged.Subscribe([this] {
        if (!Quest().IsPlaying()) Stop();
    });
}

void TeamQuestProcessorService::Destroy() {
    _stateChanged.End();
    _processor = nullptr;
}

void TeamQuestProcessorService::TryStartCurrentProcessor() {
    const TeamQuestQuestType type = Quest().ActiveQuestType();
    // A completed streak would be lost at the next level start if it were still counted.
    const bool isCounted = Quest().IsPlaying() && !Quest().IsQuestClaimable();
    if (isCounted && _processor && _processor->Type == type) return;
    Stop();
    if (!isCounted) return;
    _processor = TeamQuestProcessor::Create(type);
    if (_processor) _processor->Initialize();
}

void TeamQuestProcessorService::TrySwitchCurrentQuest(TeamQuestQuestType oldType) {
    if (Quest().ActiveQuestType() != oldType) Quest().ResetProgress();
    TryStartCurrentProcessor();
}

void TeamQuestProcessorService::Stop() {
    if (!_processor) return;
    LogManager::LogInfo(LogTag::TeamQuest,
                        Format("Stopping existing processor of type {0}.", EnumName(_processor->Type)));
    _processor = nullptr;
}
