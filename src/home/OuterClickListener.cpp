#include "home/OuterClickListener.h"

#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/input/Input.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(OuterClickListener);

void OuterClickListener::Describe(Description<OuterClickListener>& d) {
    FIELDS(ClickListener, SortingReference, Collider);
}

void OuterClickListener::Initialize() {
    Collider->SetSize({CameraService::Instance().ScreenWidth, CameraService::Instance().ScreenHeight});
    const auto close = [this] {
        if (const auto onOuterClick = _onOuterClick) onOuterClick();
    };
    ClickListener->AssignAction(close);
    // An open task title has taken away the panels. A tutorial may point at one, and no other page can be left without
    // the page bar.
    Listen(DialogService::Instance().OnDialogShowing, close);
    ClickListener->Object()->SetActive(false);
}

void OuterClickListener::SetSorting(const Sorting& sorting) {
    SortingReference->SetLayerId(sorting.LayerId);
    SortingReference->SetOrder(sorting.Order);
}

void OuterClickListener::ListenOuterClick(std::function<void()> onOuterClick, const Sorting& sorting) {
    ClickListener->Object()->SetActive(true);
    _onOuterClick = std::move(onOuterClick);
    SetSorting(sorting);
}

void OuterClickListener::StopListening() {
    ClickListener->Object()->SetActive(false);
    _onOuterClick = {};
    SetSorting({SortingLayerUtils::DefaultLayerId, 0});
}
