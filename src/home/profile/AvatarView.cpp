#include "home/profile/AvatarView.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/touch/ActionButton.h"

REGISTER_COMPONENT(AvatarView);
REGISTER_COMPONENT(AvatarSelectRowView);

void AvatarView::Describe(Description<AvatarView>& d) { FIELDS(Avatar, Indicator, Glow, FrameGlow, AvatarButton); }

void AvatarView::Initialize(int avatarId, std::function<void(int)> onClick) {
    SetAvatar(avatarId);
    AvatarButton->AssignAction([this, avatarId, onClick = std::move(onClick)] {
        onClick(avatarId);
        SetIndicatorState(true);
        SetGlowState(true);
    });
}

void AvatarView::SetAvatar(int avatarId) { Avatar->SetSprite(ResourcesService::Instance().GetAvatarSprite(avatarId)); }

void AvatarView::SetGlowState(bool state) {
    Glow->SetActive(state);
    FrameGlow->SetActive(state);
}

void AvatarSelectRowView::Describe(Description<AvatarSelectRowView>& d) { FIELDS(RectTransform, AvatarViews); }

void AvatarSelectRowView::Initialize(const std::vector<int>& avatarIndexes,
                                     const std::function<void(int)>& onAvatarClick) {
    for (size_t i = 0; i < AvatarViews.size(); ++i) {
        if (i < avatarIndexes.size())
            AvatarViews[i]->Initialize(avatarIndexes[i] + 1, onAvatarClick);
        else
            AvatarViews[i]->Object()->Parent()->SetActive(false);
    }
}

void AvatarSelectRowView::ResetAvatarIndicators() {
    for (const Ref<AvatarView>& view : AvatarViews) {
        view->SetIndicatorState(false);
        view->SetGlowState(false);
    }
}
