#include "app/ui/widgets/ScreenShapeLayout.h"

#include "app/camera/CameraService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(ScreenShapeLayout);

void ScreenShapeLayout::Change::Describe(Description<Change>& d) { FIELDS(Offset, Scale, Size, FontSize); }

void ScreenShapeLayout::Describe(Description<ScreenShapeLayout>& d) {
    FIELDS(RatioLow, Ratio3x4, Ratio9x16, Ratio9x21, RatioHigh, ScalesWithCamera, ReachesEdge);
}

void ScreenShapeLayout::OnCreate() {
    const CameraService* const camera = CameraService::Find();
    if (!camera) return;  // a template drawn on its own, outside the game
    ChangeFor(camera->Ratio).ApplyTo(*Object());
    if (ReachesEdge) GrowToEdge(camera->ScreenHeight);
    if (!ScalesWithCamera || camera->Ratio < AspectRatio::Ratio9x16) return;
    const float scale = camera->GetCameraScale();
    Object()->SetLocalPosition(Object()->LocalPosition().XY() * scale);
    Object()->SetLocalScale(Object()->LocalScale() * scale);
}

const ScreenShapeLayout::Change& ScreenShapeLayout::ChangeFor(AspectRatio ratio) const {
    switch (ratio) {
        case AspectRatio::RatioLow: return RatioLow;
        case AspectRatio::Ratio3x4: return Ratio3x4;
        case AspectRatio::Ratio9x16: return Ratio9x16;
        case AspectRatio::Ratio9x21: return Ratio9x21;
        case AspectRatio::RatioHigh: break;
    }
    return RatioHigh;
}

void ScreenShapeLayout::GrowToEdge(float screenHeight) {
    const Rect sprite = Object()->GetComponent<SpriteRenderer>()->Bounds();
    const float pivot = Object()->Position().y, edge = std::copysign(screenHeight / 2, sprite.Center().y);
    const float reach = (edge > 0 ? sprite.max.y : sprite.min.y) - pivot;
    Object()->SetLocalScale(Object()->LocalScale() * std::max(1.0f, (edge - pivot) / reach));
}

void ScreenShapeLayout::Change::ApplyTo(SceneObject& object) const {
    object.SetLocalPosition(object.LocalPosition().XY() + Offset);
    object.SetLocalScale(object.LocalScale() * Scale);
    if (auto* const sprite = object.GetComponent<SpriteRenderer>(); sprite && Size != Vec2()) sprite->SetSize(Size);
    if (auto* const text = object.GetComponent<Text>(); text && FontSize > 0) text->SetFontSize(FontSize);
}
