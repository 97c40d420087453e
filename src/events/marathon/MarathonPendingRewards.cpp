#include "events/marathon/MarathonPendingRewards.h"

#include <sstream>

#include "data/stores/UserPropertiesDao.h"
#include "engine/util/Format.h"

using Step = MarathonPendingRewards::Step;

/// Writes each step's two numbers, all separated by blanks.
static void Store(const std::vector<Step>& steps) {
    std::string text;
    for (const Step& step : steps) text += Format("{0} {1} ", step.eventId, step.position);
    UserPropertiesDao::Instance().SetMarathonPendingRewards(text);
}

std::vector<Step> MarathonPendingRewards::All() {
    std::istringstream text(UserPropertiesDao::Instance().MarathonPendingRewards());
    std::vector<Step> steps;
    for (Step step; text >> step.eventId >> step.position;) steps.push_back(step);
    return steps;
}

bool MarathonPendingRewards::Contains(Step step) { return std::ranges::count(All(), step) > 0; }

void MarathonPendingRewards::Add(Step step) {
    std::vector<Step> steps = All();
    steps.push_back(step);
    Store(steps);
}

void MarathonPendingRewards::Remove(Step step) {
    std::vector<Step> steps = All();
    std::erase(steps, step);
    Store(steps);
}
