#pragma once

/// A team's badge in its frame. The template is "UI/Shared/TeamBadge".
class TeamBadgeView final : public Component {
public:
    static void Describe(Description<TeamBadgeView>& d);

    Ref<SpriteRenderer> Badge, Frame;
    Asset<Material> DefaultMaterial;  // null for plain sprites
    Asset<Material> ShineMaterial;

    /// An id without a sprite, such as -1, leaves the frame empty.
    void SetBadge(int badgeId);
    void ClearBadge() { Badge->SetSprite({}); }
    /// Sweeps a band of light across the badge and the frame.
    void PlayShineSequence(float delay);

    void OnDestroy() override { _shineSequence.Kill(); }

private:
    void EnableShineMaterials(bool enable);
    void EnableShineMaterial(SpriteRenderer& renderer, bool enable);

    Sequence _shineSequence;
};
