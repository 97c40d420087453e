/*
 * Declares a shared base that lays out the dialog and highlights a panel button, and one final
 * class per page that adds its own text and record of having been shown.
 */
#pragma once

#include "tutorials/home/HomeTutorial.h"

class BottomPanelButton;
class DefaultTutorialDialog;

/// Points at a button of the bottom bar until the player has opened its page.
class PageButtonTutorial : public HomeTutorial {
protected:
    PageButtonTutorial(DefaultTutorialDialog& dialog, int pageIndex, const std::string& text);
    void OnEnd() override;

private:
    void HighlightArea() override;

    // Fixed at construction, so `OnEnd` takes the highlight off the same button that
    // `HighlightArea` put it on.
    const Ref<BottomPanelButton> _pageButton;
};

class TeamPageTutorial final : public PageButtonTutorial {
public:
    explicit TeamPageTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Team Page Tutorial"; }

private:
    void OnEnd() override;
};

class LeaderboardPageTutorial final : public PageButtonTutorial {
public:
    explicit LeaderboardPageTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Leaderboard Page Tutorial"; }

private:
    void OnEnd() override;
};
