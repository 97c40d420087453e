#pragma once

#include "tutorials/framework/TutorialCondition.h"

struct TaskMapButtonTutorialCondition final : TutorialCondition {
    bool CheckTriggerCondition() const override;
};

struct PlayButtonTutorialCondition final : TutorialCondition {
    bool CheckTriggerCondition() const override;
};

struct SecondTaskMapButtonTutorialCondition final : TutorialCondition {
    bool CheckTriggerCondition() const override;
};

/// Asked right after the last task of an episode was bought, which has already cleared the episode's done tasks.
struct EpisodeCompleteTutorialCondition final : TutorialCondition {
    bool CheckTriggerCondition() const override;
};

/// Asked when a level is won.
struct TeamPageTutorialCondition final : TutorialCondition {
    bool CheckTriggerCondition() const override;
};

/// Asked when a level of the league is won.
struct LeaderboardPageTutorialCondition final : TutorialCondition {
    bool CheckTriggerCondition() const override;
};

/// Asked when a level is won.
struct PartyTutorialCondition final : TutorialCondition {
    bool CheckTriggerCondition() const override;
};
