#pragma once

#include "level/ui/top/AbstractTopPanelController.h"

/// The top panel of main levels. When the level is won, its goals make room for the coin reward.
class TopPanelControllerMain : public AbstractTopPanelController {
public:
    static void Describe(Description<TopPanelControllerMain>& d);

    Ref<Text> GoalHeaderText;
    Ref<SceneObject> InfinityImage;  // in place of the number while moves don't count

    void InitializeCoinDisplay() override;
    void OnDestroy() override;

protected:
    void InitializeMoveDisplay() override;

private:
    Sequence _titleFadeSequence;
};
