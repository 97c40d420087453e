#pragma once

class ActionButton;

/// One cell of the avatar dialog.
class AvatarView final : public Component {
public:
    static void Describe(Description<AvatarView>& d);

    Ref<SpriteRenderer> Avatar;
    Ref<SceneObject> Indicator, Glow, FrameGlow;
    Ref<ActionButton> AvatarButton;

    /// A tap calls `onClick` and then marks this cell.
    void Initialize(int avatarId, std::function<void(int avatarId)> onClick);
    void SetAvatar(int avatarId);
    void SetIndicatorState(bool state) { Indicator->SetActive(state); }
    void SetGlowState(bool state);
};

class AvatarSelectRowView final : public Component {
public:
    static void Describe(Description<AvatarSelectRowView>& d);

    Ref<LayoutRect> RectTransform;
    std::vector<Ref<AvatarView>> AvatarViews;

    /// An avatar's id is its index plus one. Cells without an index are hidden.
    void Initialize(const std::vector<int>& avatarIndexes, const std::function<void(int avatarId)>& onAvatarClick);
    void ResetAvatarIndicators();
};
