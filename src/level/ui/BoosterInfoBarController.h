#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

/// Slides in above the board and says what the selected booster does.
class BoosterInfoBarController : public Component {
public:
    static void Describe(Description<BoosterInfoBarController>& d) { NOT_BUILT_YET("booster info bar"); }
    void PlayInAnimation(int boosterType) {}
    void PlayOutAnimation(bool playSound) {}
};
