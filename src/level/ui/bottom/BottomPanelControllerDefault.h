#pragma once

#include "level/ui/bottom/AbstractBottomPanelController.h"

/// Of all modes so far.
class BottomPanelControllerDefault final : public AbstractBottomPanelController {
public:
    static void Describe(Description<BottomPanelControllerDefault>& d) { d.Base<AbstractBottomPanelController>(); }
};
