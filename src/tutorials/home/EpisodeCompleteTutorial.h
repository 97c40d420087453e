#pragma once

#include "app/util/LockCounter.h"
#include "tutorials/home/HomeTutorial.h"

class DefaultTutorialDialog;

/// Points at the full progress bar of the first episode. The chest waits until the player continues.
class EpisodeCompleteTutorial final : public HomeTutorial {
public:
    explicit EpisodeCompleteTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Episode Complete Tutorial"; }

private:
    void HighlightArea() override;
    void OnEnd() override;

    const Ref<DefaultTutorialDialog> _tutorialDialog;
    LockHold _chestHold;
};
