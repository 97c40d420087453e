#pragma once

#include "app/dialog/DialogBase.h"

class CountdownLabel;

/// Base of the dialogs that explain an event and lead to the next level. They close when the event ends.
class EventInfoDialog : public DialogBase {
public:
    static void Describe(Description<EventInfoDialog>& d);

    Ref<ActionButton> PlayButton;
    Ref<CountdownLabel> RemainingTimeText;

protected:
    void InitializeEventInfo(UserFlowAction playAction, std::function<int64_t()> remainingTime);
};
