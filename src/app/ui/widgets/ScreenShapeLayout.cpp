#include "app/ui/widgets/ScreenShapeLayout.h"

#include "app/camera/CameraService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(ScreenShapeLayout);

void ScreenShapeLayout::Change::Describe(Description<Change>& d) { FIELDS(Offset, Scale, Size, FontSize); }

void ScreenShapeLayout::Describe(Description<ScreenShapeLayout>& d) {
    FIELDS(RatioLow, Ratio3x4, Ratio9x16, Ratio9x21, RatioHigh);
}

void ScreenShapeLayout::OnCreate() {
    const CameraService* const camera = CameraService::Find();
    if (!camera) return;  // a template drawn on its own, outside the game
    switch (camera->Ratio) {
        case AspectRatio::RatioLow: return Apply(RatioLow);
        case AspectRatio::Ratio3x4: return Apply(Ratio3x4);
        case AspectRatio::Ratio9x16: return Apply(Ratio9x16);
        case AspectRatio::Ratio9x21: return Apply(Ratio9x21);
        case AspectRatio::RatioHigh: return Apply(RatioHigh);
    }
}

void ScreenShapeLayout::Apply(const Change& change) {
    Object()->SetLocalPosition(Object()->LocalPosition().XY() + change.Offset);
    Object()->SetLocalScale(Object()->LocalScale() * change.Scale);
    if (auto* const sprite = GetComponent<SpriteRenderer>(); sprite && change.Size != Vec2())
        sprite->SetSize(change.Size);
    if (auto* const text = GetComponent<Text>(); text && change.FontSize > 0) text->SetFontSize(change.FontSize);
}
