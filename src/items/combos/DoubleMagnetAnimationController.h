#pragma once

#include "engine/core/SceneObject.h"

class DoubleMagnetComboItem;

/// Passes the events of the charge on to the combo.
class DoubleMagnetAnimationController final : public Component {
public:
    static void Describe(Description<DoubleMagnetAnimationController>& d);
    void PlayBackdropFlash();

private:
    Ref<DoubleMagnetComboItem> _doubleMagnetComboItem;
};
