#include "home/teams/badges/TeamBadgeView.h"

#include "app/resources/ResourcesService.h"
#include "engine/render/Material.h"

REGISTER_COMPONENT(TeamBadgeView);

void TeamBadgeView::Describe(Description<TeamBadgeView>& d) {
    FIELDS(Badge, Frame, ShineMaterial);
    FIELD(DefaultMaterial).Optional();
}

void TeamBadgeView::SetBadge(int badgeId) {
    if (badgeId < 0) return ClearBadge();
    Badge->SetSprite(ResourcesService::Instance().GetTeamBadgeSprite(badgeId));
}

void TeamBadgeView::PlayShineSequence(float delay) {
    const auto moveLight = [this](float distortion) {
        static const PropertyId Distortion("_Distortion");
        for (SpriteRenderer* const renderer : {Badge.Get(), Frame.Get()})
            if (renderer->GetSprite()) renderer->OwnMaterial().SetFloat(Distortion, distortion);
    };
    _shineSequence.Kill();
    _shineSequence = Sequence(this);
    EnableShineMaterials(true);
    _shineSequence.AppendInterval(delay);
    _shineSequence.Append(TweenValue(0.9f, -0.9f, 0.475f, moveLight, this).SetEase(Ease::InOutSine));
    _shineSequence.OnKill(WhileAlive([this] { EnableShineMaterials(false); }));
}

void TeamBadgeView::EnableShineMaterials(bool enable) {
    EnableShineMaterial(*Badge, enable);
    EnableShineMaterial(*Frame, enable);
}

void TeamBadgeView::EnableShineMaterial(SpriteRenderer& renderer, bool enable) {
    static const PropertyId TextureRect("_TextureRect"), LightIntensity("_LightIntensity");
    if (!enable) return renderer.SetSharedMaterial(DefaultMaterial);
    if (!renderer.GetSprite()) return;
    renderer.SetSharedMaterial(ShineMaterial);
    const Rect uv = renderer.GetSprite()->UvRect();
    renderer.OwnMaterial().SetVector(TextureRect, Color{uv.min.x, uv.min.y, uv.max.x, uv.max.y});
    renderer.OwnMaterial().SetFloat(LightIntensity, 0.45f);
}
