#pragma once

#include "app/ui/touch/ActionButton.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/team_quest/TeamQuestChest.h"
#include "event_ui/team_quest/TeamQuestEventDisplay.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestQuestEntry.h"
#include "event_ui/team_quest/TeamQuestQuestView.h"
#include "events/QuestGame.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

/// Adds the taps on the team quest's screens.
template <class Game> class WithQuestScreens : public WithQuest<Game> {
protected:
    using Type = TeamQuestQuestType;

    static TeamQuestInfoDialog& Dialog() {
        if (auto* const dialog = Game::template Shown<TeamQuestInfoDialog>()) return *dialog;
        throw std::logic_error("the quest's dialog is not on top");
    }
    static TeamQuestQuestEntry& Card(Type type) { return *Dialog().QuestView->GetEntryOfType(type); }
    static TeamQuestChest& Chest(int rank) {
        return *Dialog().Object()->template GetComponentsBelow<TeamQuestChest>().at(size_t(rank));
    }
    static TeamQuestEventDisplay* FindDisplay() {
        return MainSceneUI::Instance().Panels->EventDisplayPanelRight->FindDisplay<TeamQuestEventDisplay>();
    }
    static bool IsProgressFlying() { return FindDisplay()->ScaleAndPositionContainer->ChildCount() > 0; }

    /// In a team that is one quest short of its first chest. The blue cubes are done and the rockets are taken.
    void OpenBusyQuest() {
        this->OpenQuest();
        this->MatesTake(Type::BlueCube, 3);
        this->MatesTake(Type::RedCube, 1);
        this->MatesTake(Type::Help, 1);
        this->MatesTake(Type::Rocket, 3, false);
        this->Refresh();
    }
    void OpenDialog() {
        this->Tap(this->Display);
        this->WaitForBackend();
        this->engine->StepSeconds(0.6f);
    }
    void OpenCard(Type type) {
        Dialog().QuestView->InitializePositionToEntry(&Card(type));
        this->Tap(Card(type));
        this->engine->StepSeconds(0.7f);
    }
    void TapChest(int rank) { this->Tap(*Chest(rank).InfoButton); }
    void TapOpenButton(int rank) { this->Tap(*Chest(rank).OpenButton); }
    void WaitForAnimations() {
        ASSERT_TRUE(this->engine->StepUntil([] { return !Dialog().AnimationLock.IsLocked(); }));
        this->engine->Step(2);
    }
    /// Taps every chest that comes to the middle of the screen.
    void OpenChests() {
        const auto tapUntilDone = [this] {
            if (!Dialog().RelativeContainer->IsActive()) this->engine->Tap({});
            return !Dialog().AnimationLock.IsLocked();
        };
        ASSERT_TRUE(this->engine->StepUntil(tapUntilDone, 40));
        this->engine->Step(2);
    }
    void WinWithMovesLeft(int moves) {
        this->Tap(Game::TopDialog() ? "PlayButton" : "PlayButton/Button");
        ASSERT_TRUE(this->WaitForLevel());
        this->LeaveMoves(moves);
        this->WinAndLeave();
    }
};
