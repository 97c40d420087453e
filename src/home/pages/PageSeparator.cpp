#include "home/pages/PageSeparator.h"

#include "engine/render/SpriteRenderer.h"
#include "home/pages/Pages.h"

REGISTER_COMPONENT(PageSeparator);

void PageSeparator::Describe(Description<PageSeparator>& d) { FIELD(BarSprite); }

void PageSeparator::Initialize(int leftIndex, int rightIndex) {
    const float middle = float(leftIndex + rightIndex) / 2;
    Object()->SetLocalPosition(Vec3(middle * Pages::Pitch(), 1, 0));
    BarSprite->SetFlipX(middle > 0);
}
