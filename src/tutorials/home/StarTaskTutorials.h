#pragma once

#include "tutorials/dialogs/StarTaskButtonTutorialDialog.h"
#include "tutorials/home/HomeTutorial.h"

class Episode01;
class StarTaskActionButton;

/// Base of the three tutorials in which Orvo explains the tasks from his dressing room. They don't dim the screen.
class StarTaskTutorial : public HomeTutorial {
public:
    struct Speech {
        const char* text;
        float fontSize;
        Vec2 position, size;               // of the text within the bubble
        const char* buttonText = nullptr;  // null hides the continue button
    };

protected:
    StarTaskTutorial(StarTaskButtonTutorialDialog& dialog, int taskId);

    void Say(const Speech& speech);
    Routine WaitForContinue();
    /// Brings the task's button in. From then on a tap on it or its info bar runs `onTap` and then reaches the button.
    Routine ShowTaskButton(float areaOffsetX, std::function<void()> onTap);
    Routine WaitUntilTaskIsBought();

    const Ref<StarTaskButtonTutorialDialog> _tutorialDialog;
    const Ref<StarTaskActionButton> _targetButton;
    const Ref<Episode01> _episode;

private:
    const int _taskId;
    Ref<TouchPassArea> _touchPassArea;
};

/// Orvo introduces himself, and the player buys the first task.
class TaskMapButtonTutorial final : public StarTaskTutorial {
public:
    explicit TaskMapButtonTutorial(StarTaskButtonTutorialDialog& dialog) : StarTaskTutorial(dialog, 1) {}
    std::string GetTutorialName() const override { return "Task Map Button Tutorial"; }

private:
    void HighlightArea() override { Run(Play()); }
    Routine Play();
    void OnEnd() override;
};

/// The second task needs another star, so Orvo sends the player to the next level.
class PlayButtonTutorial final : public StarTaskTutorial {
public:
    explicit PlayButtonTutorial(StarTaskButtonTutorialDialog& dialog) : StarTaskTutorial(dialog, 2) {}
    std::string GetTutorialName() const override { return "Play Button Tutorial"; }

private:
    void HighlightArea() override { Run(Play()); }
    Routine Play();
    void OnEnd() override;
};

/// The player buys the second task, and Orvo leads on to the film's set.
class SecondTaskMapButtonTutorial final : public StarTaskTutorial {
public:
    explicit SecondTaskMapButtonTutorial(StarTaskButtonTutorialDialog& dialog) : StarTaskTutorial(dialog, 2) {}
    std::string GetTutorialName() const override { return "Second Task Map Button Tutorial"; }

private:
    void HighlightArea() override { Run(Play()); }
    Routine Play();
    void OnEnd() override;
};
