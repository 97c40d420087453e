#pragma once

#include "engine/core/SceneObject.h"

/// Receives the messages of the support library, which calls these methods by name.
class HelpshiftCallbacks final : public Component {
public:
    static void Describe(Description<HelpshiftCallbacks>& d);

private:
    void OnSessionBegan();
    void OnSessionEnded();
    void OnUnreadMessagesCount(const std::string& count);
    void OnNewConversationStarted(const std::string& message);
    void OnConversationChecked(const std::string& isActive);
};
