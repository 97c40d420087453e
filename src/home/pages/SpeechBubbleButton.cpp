#include "home/pages/SpeechBubbleButton.h"

#include "app/camera/CameraService.h"
#include "app/input/InputService.h"
#include "app/ui/scroll/ScrollContent.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/touch/ActionButton.h"

// The colours of the body's upper and lower edge.
static const Color ArrowColorTop{1, 1, 1, 1}, ArrowColorBottom{0.972549f, 0.878431f, 0.839216f, 1};

void SpeechBubbleButton::Describe(Description<SpeechBubbleButton>& d) { FIELDS(ActionButton, PositionOffset, Arrow); }

void SpeechBubbleButton::Initialize() {
    Object()->SetLocalScale(0);
    SetArrowFlipThreshold();
}

void SpeechBubbleButton::SetArrowFlipThreshold() {
    ArrowFlipThreshold = CameraService::Instance().ScreenHeight / -3.65f;
}

void SpeechBubbleButton::Show(Vec3 position, bool animated) {
    ViewActive = true;
    LastSetPosition = position;
    const bool isAtTop = position.y >= ArrowFlipThreshold;
    UpdateArrowPosition(isAtTop);
    Object()->SetPosition(position + GetViewOffset(isAtTop));
    ScaleBubble(1, 0.24f, Ease::OutBack, animated);
}

void SpeechBubbleButton::Hide(bool animated) {
    ViewActive = false;
    LastSetPosition = {INFINITY, INFINITY, INFINITY};
    ScaleBubble(0, 0.095f, Ease::InSine, animated);
}

void SpeechBubbleButton::Toggle(Vec3 position, bool isSameTarget) {
    InputService::Instance().IgnoreRepetition();
    if (isSameTarget && ViewActive) return Hide(true);
    Hide(false);
    Show(position, true);
}

void SpeechBubbleButton::Enable(bool enable) { ActionButton->SetActive(enable); }

void SpeechBubbleButton::UpdateArrowPosition(bool isAtTop) {
    Arrow->SetFlipY(!isAtTop);
    Arrow->SetColor(isAtTop ? ArrowColorTop : ArrowColorBottom);
    Arrow->Object()->SetLocalY(isAtTop ? 1.106f : -0.992f);
    PositionOffset->SetLocalY(isAtTop ? -1.382f : 1.283f);
}

void SpeechBubbleButton::ScaleBubble(float scale, float duration, Ease ease, bool animated) {
    _showSequence.Kill();
    if (animated)
        _showSequence = ScaleTo(this, scale, duration).SetEase(ease);
    else
        Object()->SetLocalScale(scale);
}

void RowBubbleButton::Follow(VerticalScrollableArea& list) {
    Listen(list.OnScrollStarted, [this] {
        if (ViewActive) Hide(true);
    });
    Listen(list.OnScroll, [this, &list, lastY = list.Content->Object()->LocalPosition().y](float y) mutable {
        const float step = y - std::exchange(lastY, y);
        if (!list.Object()->IsActiveInHierarchy()) return;
        Object()->SetPosition(Object()->Position() + Vec3(0, step, 0));
        LastSetPosition.y += step;
    });
}
