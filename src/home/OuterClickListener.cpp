#include "home/OuterClickListener.h"

#include "app/camera/CameraService.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/input/Input.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(OuterClickListener);

void OuterClickListener::Describe(Description<OuterClickListener>& d) {
    FIELDS(ClickListener, SortingReference, Collider);
}

void OuterClickListener::Initialize() {
    Collider->SetSize({CameraService::Instance().ScreenWidth, CameraService::Instance().ScreenHeight});
    ClickListener->AssignAction([this] {
        if (const auto onOuterClick = _onOuterClick) onOuterClick();
    });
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
