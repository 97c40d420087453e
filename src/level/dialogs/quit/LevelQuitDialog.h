#pragma once

#include "level/dialogs/quit/AbstractLevelQuitDialog.h"

class LevelQuitWarning;
class Text;

/// The quit dialog of main levels. It says what will be lost: a life or progress in live events.
class LevelQuitDialog : public AbstractLevelQuitDialog {
public:
    static void Describe(Description<LevelQuitDialog>& d);

    Ref<Text> LoseLifeText;
    Ref<SceneObject> UnlimitedLivesGameObject, LimitedLivesGameObject, DefaultInfoContainer;
    Ref<::LevelQuitWarning> LevelQuitWarning;

    void Initialize() override;
    UserFlowState FlowState() const override { return UserFlowState::LevelQuitDialog; }

private:
    void AssignButtonActions();
    void Quit();
    void ShowRetryDialog();
    void TryPlayCharacterQuitAnimation(float waitTime, std::function<void()> onComplete);
};
