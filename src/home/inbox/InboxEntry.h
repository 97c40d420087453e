#pragma once

#include "engine/core/SceneObject.h"

class ActionButton;
class InboxEntity;
class LayoutRect;
class Text;

/// One life in the inbox dialog.
class InboxEntry final : public Component {
public:
    static void Describe(Description<InboxEntry>& d);

    Ref<LayoutRect> RectTransform;
    Ref<Text> SenderText, SendMessageText;
    Ref<ActionButton> GetButton;
    Ref<SceneObject> HeartTransform;

    void Initialize(const InboxEntity& record);
    std::optional<int> Id() const { return _id; }

private:
    std::optional<int> _id;
};
