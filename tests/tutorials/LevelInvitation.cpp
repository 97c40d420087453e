#include "tutorials/LevelInvitation.h"

#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/touch/TouchPassArea.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "game/Buttons.h"
#include "items/ItemBase.h"
#include "level/GamePlayArea.h"
#include "tutorials/dialogs/ItemIntroductionTutorialDialog.h"

namespace LevelTutorials {

static std::optional<Vec2> FindLitCell(const TutorialDialog& dialog) {
    const SceneObject* const hand = dialog.Object()->Find("Hand");
    for (const TouchPassArea* const area : dialog.Object()->GetComponentsBelow<TouchPassArea>()) {
        const Cell* const cell = Level::Instance().Grid->GamePlayArea->GetTouchedCell(area->Object()->Position().XY());
        if (!cell || !cell->CurrentItem()) continue;
        const Vec2 place = cell->CurrentItem()->Object()->Position().XY();
        const bool isInvited = !hand->IsActive() || (hand->Position().XY() - place).Length() < 0.6f;
        if (isInvited && IsTouchedAt(place, *Level::Instance().Grid->GamePlayArea)) return place;
    }
    return {};
}

std::optional<Vec2> FindInvitation() {
    const auto* const dialog = dynamic_cast<const TutorialDialog*>(DialogService::Instance().CurrentDialog());
    if (!dialog || !dialog->Object()->IsActive() || dialog->ShowAnimation.IsActive()) return {};
    if (!DialogService::Instance().AreTapsTaken()) return {};
    if (dynamic_cast<const ItemIntroductionTutorialDialog*>(dialog)) return Vec2();
    std::optional<Vec2> litButton;
    for (const ButtonBase* const button : PressableButtons()) {
        if (button->Object()->IsBelow(dialog->Object())) return MiddleOf(*button);
        if (button->BackgroundSprite->LayerId() == SortingLayerUtils::TutorialLayerId) litButton = MiddleOf(*button);
    }
    const std::optional<Vec2> litCell = FindLitCell(*dialog);
    return litCell ? litCell : litButton;
}

}  // namespace LevelTutorials
