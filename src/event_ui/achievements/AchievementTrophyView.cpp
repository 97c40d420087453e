/*
 * Shows one achievement in the overview and opens its detail dialog on a tap. The badge starts in
 * full colour, and the view is then greyed unless the achievement is claimed in the current state.
 */
#include "event_ui/achievements/AchievementTrophyView.h"

#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "event_ui/achievements/AchievementBadge.h"
#include "event_ui/achievements/AchievementTrophyDetailDialog.h"
#include "events/achievements/AchievementService.h"

REGISTER_COMPONENT(AchievementTrophyView);

static constexpr Color UnearnedColor = Color::Hex(0x8391B8, 1);

void AchievementTrophyView::Describe(Description<AchievementTrophyView>& d) {
    FIELDS(Type, Badge, CountFlag, CountText, TrophyText, Button, GrayscaleMaterial, GreyCountMaterial);
}

void AchievementTrophyView::Initialize() {
    Button->AssignAction(UserFlowAction::AchievementDetailButton, [this] {
        auto* const dialog = DialogService::Instance().CreateDialog<AchievementTrophyDetailDialog>();
        if (!dialog) return;
        // Lends this view's own badge, not a copy, so its place in the grid is empty until the
        // badge flies back. The contents are set before `Show`.
        dialog->Initialize(Type, *Badge);
        dialog->Show({.animate = false, .overlay = true, .modalAlpha = AchievementTrophyDetailDialog::BackdropAlpha});
    });
    const AchievementProcessorBase& processor = AchievementService::Instance().GetAchievementProcessor(Type);
    TrophyText->SetText(processor.Data->CatchPhrase);
    // Has to come before the greying, since it sets the background and tint colours that are
    // overridden below.
    Badge->Initialize(Type);
    CountFlag->SetActive(processor.GetCount() > 0);
    CountText->SetText(Format("x{0}", processor.GetCount()));
    if (processor.IsClaimedInCurrentState()) return;
    // Inactive renderers are included, so a flag hidden at a count of zero is greyed too.
    for (SceneObject* const part : {Badge->Object(), CountFlag.Get()})
        for (SpriteRenderer* const renderer : part->GetComponentsBelow<SpriteRenderer>(Inactive::Include))
            renderer->SetSharedMaterial(GrayscaleMaterial);
    CountText->SetSharedMaterial(GreyCountMaterial);
    // The material greys the picture, but not the colour that it is drawn in.
    Badge->BadgeBackground->SetColor(UnearnedColor);
    // Makes the tint invisible, so that no achievement colour remains over the grey picture.
    Badge->BadgeTint->SetAlpha(0);
}
