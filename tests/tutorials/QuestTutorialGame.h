#pragma once

#include "event_ui/team_quest/TeamQuestSmallDialogs.h"
#include "events/QuestScreens.h"
#include "tutorials/HomeTutorialGame.h"

/// Adds to an `EpisodeGame` the ways to the team quest's two tutorials.
template <class Game> class WithQuestTutorials : public WithQuestScreens<WithHomeTutorials<Game>> {
protected:
    void OpenButtonTutorial() {
        this->tutorials = true;
        this->OpenQuest();
        this->WaitForTutorial("Team Quest Button Tutorial");
    }
    /// Follows the tap on the display.
    void ContinueToQuestTutorial() {
        ASSERT_TRUE(this->template WaitForDialog<TeamQuestTutorialDialog>());
        ASSERT_TRUE(this->engine->StepUntil([this] {
            if (this->template Shown<TeamQuestTutorialDialog>()) this->engine->Tap({});
            return HomeTutorials::Current() == "Team Quest Quest Tutorial";
        }));
    }
};
