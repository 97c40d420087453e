/*
 * Works out from the dialog service and the buttons on screen where a home tutorial wants a tap,
 * without changing anything itself.
 */
#include "tutorials/HomeInvitation.h"

#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/touch/TouchPassArea.h"
#include "game/Buttons.h"
#include "tutorials/framework/TutorialDialog.h"

namespace HomeTutorials {

std::optional<Vec2> FindInvitation() {
    const auto* const dialog = dynamic_cast<const TutorialDialog*>(DialogService::Instance().CurrentDialog());
    // Nothing is invited while the dialog is hidden or still animating in.
    if (!dialog || !dialog->Object()->IsActiveInHierarchy() || dialog->ShowAnimation.IsActive()) return {};
    if (!DialogService::Instance().AreTapsTaken()) return {};
    if (const auto* const area = dialog->Object()->GetComponentBelow<TouchPassArea>()) {
        // The button may be locked for everyone but the tutorial.
        const auto& target = dynamic_cast<const ButtonBase&>(*area->TargetInteractable());
        const Vec2 place = MiddleOf(target);
        // Offered only if a touch at the button's middle really reaches it.
        return IsTouchedAt(place, target) ? std::optional(place) : std::nullopt;
    }
    // Buttons at a horizontal scale of 0.3 or less are passed over; the first larger one wins.
    for (const ButtonBase* const button : PressableButtons())
        if (button->Object()->Scale().x > 0.3f) return MiddleOf(*button);
    return {};
}

}  // namespace HomeTutorials
