#pragma once

#include "tutorials/dialogs/DefaultTutorialDialog.h"
#include "tutorials/level/LevelTutorial.h"

/// Says what to collect on the first rescue level, while its countdown stands still.
class RescueLevelTutorial final : public LevelTutorial {
public:
    explicit RescueLevelTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Rescue Level Tutorial"; }

private:
    void HighlightArea() override;
    void CleanUp() override;
    void OnClosed() override;
    void OnEnded() override;
};
