/*
 * Spreads calls that concern all parties over the four kinds' services and combines their answers.
 * It holds no party data itself: lists, selections and unsent progress stay with the services, and
 * the level checks read the inventory. A download gathers each kind's waiting progress, adds the
 * list request and sends them as one batch.
 */
#include "parties/PartyService.h"

#include "app/levels/LevelType.h"
#include "app/time/TimeService.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/parties/PartyFlowTasks.h"
#include "parties/PartyCommands.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/puzzle/PuzzleService.h"
#include "parties/reflex/ReflexPartyService.h"

PartyService::PartyService()
    : _onSecondPass(TimeService::Instance().OnSecondPass.Subscribe([this] { OnRemainingTimeChanged.Raise(); })) {}

// The order must follow the numbers of `PartyType`, because `ServiceOf` uses the number less 1 as
// the index: Reflex is 3 and sits at index 2.
std::array<BasePlayablePartyService*, 4> PartyService::PlayablePartyServiceList() {
    return {&PuzzleService::Instance(), &CoinPartyService::Instance(), &ReflexPartyService::Instance(),
            &LabyrinthPartyService::Instance()};
}
BasePlayablePartyService& PartyService::ServiceOf(PartyType type) {
    // `at` throws for a number outside the enum; 0 wraps round to a huge index and is caught as
    // well.
    return *PlayablePartyServiceList().at(size_t(type) - 1);
}

bool PartyService::IsPartyModeAvailable() {
    return InventoryService::Instance().CurrentLevel() >= RequiredLevelCountToEnter;
}
bool PartyService::CanRequestPartyInfo() {
    return InventoryService::Instance().CurrentLevel() >= RequiredLevelCountToRequest;
}
// Measured on the local clock, unlike the start and finish of a party.
bool PartyService::IsFirstPartyTimeLimitPassed(const std::string& key) {
    return TimeService::Instance().CurrentLocalTimeInSeconds() >=
           UserPropertiesDao::Instance().GetFirstPartyBlockTime(key);
}
bool PartyService::IsLevelTypeParty(int levelType) {
    // Relies on the level types from Puzzle to Rescue having consecutive numbers, with no other
    // type between them.
    return levelType >= LevelType::Puzzle && levelType <= LevelType::Rescue;
}

CommandList PartyService::GetPartyInfoCommands(PartyInfoCallbacks callbacks) {
    CommandList commands;
    // Progress goes ahead of the list request, so that the server can take it into account before
    // it answers with the progress it knows.
    for (const auto* const kind : PlayablePartyServiceList())
        std::ranges::move(kind->GetSyncCommands(), std::back_inserter(commands));
    commands.push_back(std::make_shared<PartyInfoCommand>(std::move(callbacks)));
    return commands;
}
void PartyService::DownloadPartyData(PartyInfoCallbacks callbacks) {
    TessarBackendService::Instance().Send(GetPartyInfoCommands(std::move(callbacks)));
}

void PartyService::OnMainSceneInitialize() {
    // The argument is the locked state, hence the negation: it is true below level 15.
    MainSceneUI::Instance().Panels->SetPartyButton(!IsPartyModeAvailable());
    TryShowPartyDialogAutomatically();
    UpdatePartyButtonIndicatorTriggers();
}

void PartyService::TryShowPartyDialogAutomatically() {
    bool hasNewParty = false;
    // `|=` calls every service even after one has returned true; `||` would skip the remaining
    // kinds. However many kinds have something new, one dialog task is registered.
    for (auto* const kind : PlayablePartyServiceList()) hasNewParty |= kind->TryTriggerPartyDialog();
    if (hasNewParty) std::make_shared<ShowPartyDialogFlowTask>()->Register({.checkAlreadyCompleted = true});
}

void PartyService::ClearSelection() {
    for (auto* const kind : PlayablePartyServiceList()) kind->ClearSelection();
}
void PartyService::PreparePartyLists() {
    for (auto* const kind : PlayablePartyServiceList()) kind->PreparePartyList();
}
void PartyService::PrepareDialogLists() {
    for (auto* const kind : PlayablePartyServiceList()) kind->PrepareDialogLists();
}
void PartyService::UpdatePartyButtonIndicatorTriggers() {
    for (auto* const kind : PlayablePartyServiceList()) kind->SetupPartyButtonIndicatorTriggers();
}

bool PartyService::IsAnyActivePartyExist() const {
    return std::ranges::any_of(PlayablePartyServiceList(), &BasePlayablePartyService::IsAnyActivePartyExist);
}
// Upcoming parties are looked at only if no kind has an active one.
bool PartyService::IsAnyShowablePartyExist() const {
    return IsAnyActivePartyExist() ||
           std::ranges::any_of(PlayablePartyServiceList(), &BasePlayablePartyService::IsAnyUpcomingPartyExist);
}
