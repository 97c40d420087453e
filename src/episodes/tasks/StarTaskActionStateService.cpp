/*
 * Works out a task's state from the stored bits and its prerequisite text; a done task is done
 * whatever its prerequisites say. Only the current episode has stored bits, and the answer for the
 * others follows from their place before or after it.
 */
#include "episodes/tasks/StarTaskActionStateService.h"

#include <charconv>

#include "app/text/LogicalStringUtil.h"
#include "data/inventory/InventoryService.h"
#include "episodes/tasks/StarTaskService.h"

StarActionState StarActionData::State() const { return StarTaskActionStateService::Instance().GetState(*this); }

StarActionState StarTaskActionStateService::GetState(const StarActionData& task) const {
    if (GetActionsArray(task.EpisodeId).Has(task.ActionId)) return StarActionState::Done;
    return CheckPrerequisites(task.PrerequisiteText) ? StarActionState::Available : StarActionState::Upcoming;
}

DoneTasks StarTaskActionStateService::GetActionsArray(int episodeId) const {
    const int current = StarTaskService::Instance().CurrentEpisodeId;
    if (episodeId > current) return {};
    // The largest value sets bits 0 to 62, which stand for tasks 1 to 63.
    if (episodeId < current) return {std::numeric_limits<int64_t>::max()};
    return {InventoryService::Instance().CurrentEpisodeActions()};
}

void StarTaskActionStateService::SetAction(int index) {
    DoneTasks done{InventoryService::Instance().CurrentEpisodeActions()};
    // With tasks 1 and 2 done the bits are 3; index 2 adds task 3 and makes them 7.
    done.Add(index + 1);
    InventoryService::Instance().SetItemAmount(InventoryType::Action, done.Bits, {.sync = false});
}

void StarTaskActionStateService::ClearStates() {
    InventoryService::Instance().SetItemAmount(InventoryType::Action, 0, {.sync = false});
}

bool StarTaskActionStateService::CheckPrerequisites(const std::string& text) {
    return CheckPrerequisites(text, Instance().GetActionsArray(StarTaskService::Instance().ShownEpisodeId));
}

bool StarTaskActionStateService::CheckPrerequisites(const std::string& text, DoneTasks done) {
    return LogicalStringUtil::Execute(text, [done](const std::string& term) {
        // A blank term sets no condition. Without this test it would count as unmet, since no task
        // has id 0.
        if (term.find_first_not_of(' ') == std::string::npos) return true;
        int actionId = 0;
        const char* const end = term.data() + term.size();
        // The number must fill the whole term, so "12x" is not met even if task 12 is done.
        return std::from_chars(term.data(), end, actionId).ptr == end && done.Has(actionId);
    });
}
