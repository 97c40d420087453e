#pragma once

#include "tutorials/framework/TutorialCondition.h"

// When the listed tutorials of a level may start.

/// Before the first move.
class MatchTutorialCondition final : public TutorialCondition {
public:
    bool CheckTriggerCondition() const override;
};
using MoveTutorialCondition = MatchTutorialCondition;
using PuzzlePartyTutorialCondition = MatchTutorialCondition;
using ReflexPartyTutorialCondition = MatchTutorialCondition;

/// Right after the two moves of the rocket tutorial.
class BombMatchTutorialCondition final : public TutorialCondition {
public:
    bool CheckTriggerCondition() const override;
};

class SpecialComboTutorialCondition final : public TutorialCondition {
public:
    bool CheckTriggerCondition() const override;
};

class SpecialItemTriggerTutorialCondition final : public TutorialCondition {
public:
    bool CheckTriggerCondition() const override;
};

/// As soon as the plane's bar begins to fill.
class PlaneProgressTutorialCondition final : public TutorialCondition {
public:
    bool CheckTriggerCondition() const override;
};

/// From then until the plane has landed.
class PlaneTriggerTutorialCondition final : public TutorialCondition {
public:
    bool CheckTriggerCondition() const override;
};

class RescueLevelTutorialCondition final : public TutorialCondition {
public:
    bool CheckTriggerCondition() const override { return true; }
};
