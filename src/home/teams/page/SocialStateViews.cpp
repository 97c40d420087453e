#include "home/teams/page/SocialStateViews.h"

#include "app/ui/effects/VignetteEffectBase.h"
#include "home/pages/PageLayout.h"
#include "home/pages/SocialPage.h"
#include "home/teams/SocialService.h"

REGISTER_COMPONENT(LockedView);
REGISTER_COMPONENT(NoConnectionView);

static constexpr float TitleContainerSize = 1.6f, ArtworkContainerSize = 8.15f, InfoContainerSize = 4.05f;
static constexpr float Margin = 0.25f;

void LockedView::Describe(Description<LockedView>& d) {
    FIELDS(VignetteEffect, TitleContainer, ArtworkContainer, InfoContainer);
}

void LockedView::Initialize() {
    VignetteEffect->Initialize({SortingLayerUtils::PageLayerId, 11}, 110 / 255.0f, false);
    VignetteEffect->EnableTouchBlock(false);
    VignetteEffect->FadeInInstant();
    RepositionAndResizeContainers();
}

void LockedView::RepositionAndResizeContainers() {
    const float titleTop = SocialPage::Find()->GetSafePoint() - Margin;
    const float infoBottom = PageLayout::BottomSafePoint() + Margin;
    TitleContainer->SetY(titleTop - TitleContainerSize / 2);
    InfoContainer->SetY(infoBottom + InfoContainerSize / 2);

    const float top = titleTop - TitleContainerSize - Margin, bottom = infoBottom + InfoContainerSize + Margin;
    ArtworkContainer->SetY((top + bottom) / 2);
    ArtworkContainer->SetLocalScale(std::min((top - bottom) / ArtworkContainerSize, 1.0f));
}

void NoConnectionView::Reload() {
    SocialPage::Find()->SetPageView(SocialPageViewType::Loading);
    SocialService::Instance().TryConnectToSocial();
}
