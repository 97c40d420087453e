/*
 * Fills the achievements page and fits it to the screen. The layout starts from one border line
 * below the top edge: the artwork covers the space above it, and the header and trophies are
 * placed from it downwards.
 */
#include "event_ui/achievements/AchievementInfoDialog.h"

#include "app/camera/CameraService.h"
#include "app/ui/touch/ActionButton.h"
#include "event_ui/achievements/AchievementTrophyView.h"
#include "event_ui/achievements/AchievementTutorialDialog.h"
#include "events/achievements/AchievementService.h"

REGISTER_COMPONENT(AchievementInfoDialog);

static constexpr float BorderScreenRatio = 0.6f, TrophyContainerOffset = 2.585f, TrophyContainerSize = 12.435f;
static constexpr float CloseButtonOffsetX = 0.95f, CloseButtonOffsetY = 0.7f;

void AchievementInfoDialog::Describe(Description<AchievementInfoDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(TrophyViews, InfoButton, AllTimeText, HeaderPanel, TrophyContainer, Artwork);
}

void AchievementInfoDialog::Initialize() {
    InfoButton->AssignAction([] { AchievementTutorialDialog::Open(UserFlowAction::AchievementTutorialButton); });
    RepositionAndResizeContainers();
    for (const auto& view : TrophyViews) view->Initialize();
    AllTimeText->SetText(Format("All Time: {0}", AchievementService::Instance().GetAllTimeCount()));
}

void AchievementInfoDialog::RepositionAndResizeContainers() {
    const CameraService& camera = CameraService::Instance();
    // With the top at 10, the border lies at 6.
    const float top = camera.GetTopPosition(false), border = top * BorderScreenRatio;
    HeaderPanel->SetPosition(Vec3(0, border, 0));

    const Vec2 size = Artwork->Size();
    // The larger factor wins, so the artwork covers the area in both directions and may overlap
    // its edges. For a width of 9, a height of 4 and a picture of 6 by 4, that is max(1.5, 1) =
    // 1.5.
    const float scale = std::max(camera.ScreenWidth / size.x, (top - border) / size.y);
    Artwork->Object()->SetLocalScale(scale);
    // Raised by half the scaled height, so that a picture with its origin in the centre rests its
    // lower edge on the border.
    Artwork->Object()->SetPosition(Vec3(0, border + size.y * scale / 2, 0));

    const float gridTop = border - TrophyContainerOffset;
    TrophyContainer->SetPosition(Vec3(0, gridTop, 0));
    // Shrinks the trophies on low screens but doesn't enlarge them. With the top at 8 and the
    // bottom at -8, the grid starts at 2.215 and has 10.215 of the 12.435 units it needs, so the
    // scale is about 0.82.
    TrophyContainer->SetLocalScale(std::min(1.0f, (gridTop - camera.GetBottomPosition(false)) / TrophyContainerSize));
    CloseButton->Object()->SetPosition(
        Vec3(camera.ScreenWidth / 2 - CloseButtonOffsetX, camera.GetTopPosition(true) - CloseButtonOffsetY, 0));
}
