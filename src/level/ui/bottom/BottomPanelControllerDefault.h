#pragma once

#include "level/ui/bottom/AbstractBottomPanelController.h"

/// The bottom panel that all modes currently use.
class BottomPanelControllerDefault final : public AbstractBottomPanelController {
public:
    static void Describe(Description<BottomPanelControllerDefault>& d) { d.Base<AbstractBottomPanelController>(); }
};
