#include "home/pages/PageLayout.h"

#include "app/camera/CameraService.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/Panels.h"

float PageLayout::BottomSafePoint() { return MainSceneUI::Instance().Panels->BottomPanel->GetSafePoint(); }

void PageLayout::FitWindow(VerticalScrollableArea& area, float top, float bottom) {
    area.SetColliderSize({CameraService::Instance().ScreenWidth, top - bottom});
    area.SetColliderOffset({0, (top + bottom) / 2});
}

void PageLayout::StretchBar(SpriteRenderer& bar, int pageIndex) {
    bar.SetSize({Pages::Pitch(), bar.Size().y});
    bar.Object()->SetLocalX(Pages::PageSeparatorWidth / (pageIndex < 0 ? 2.0f : -2.0f));
}
