#include "level/ui/top/AbstractTopPanelController.h"

/// The puzzle party's top panel: moves and goals, with no reward counter after the win.
class TopPanelControllerParty final : public AbstractTopPanelController {
public:
    static void Describe(Description<TopPanelControllerParty>& d) { d.Base<AbstractTopPanelController>(); }
};
REGISTER_COMPONENT(TopPanelControllerParty);
