#include "home/parties/list/PartyInfoBubble.h"

#include "app/camera/CameraService.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/text/Text.h"
#include "home/parties/list/PartyEntry.h"

REGISTER_COMPONENT(PartyInfoBubble);

static constexpr float Frame = 1.0f / 60, SmallScale = 0.5f;

void PartyInfoBubble::Describe(Description<PartyInfoBubble>& d) {
    FIELDS(RelativeContainer, InfoText, CloseButton, BubblePoint, BubbleTop);
}

void PartyInfoBubble::Initialize(const std::string& text) {
    InfoText->SetText(text);
    Object()->SetLocalScale(PartyEntry::CalculateScale());
    const CameraService& camera = CameraService::Instance();
    CloseButton->Object()->SetScale({camera.ScreenWidth + 5, camera.ScreenHeight * 2});
    CloseButton->IsBackdrop = true;
    CloseButton->AssignAction([this] { CloseAnimation(); });
}

Vec2 PartyInfoBubble::GetLocalBubbleOffset() const { return (Object()->Position() - BubblePoint->Position()).XY(); }

void PartyInfoBubble::ShowAbove(float x, float y) {
    const float topOffset = BubbleTop->Position().y - Object()->Position().y;
    const float highest = CameraService::Instance().GetTopPosition(true) - topOffset;
    Object()->SetPosition(Vec2(x, std::min(y + GetLocalBubbleOffset().y, highest)));
    ShowAnimation();
}

void PartyInfoBubble::ShowAnimation() {
    _isClosing = false;
    Object()->SetActive(true);
    CloseButton->Object()->SetPosition(Vec3());
    RelativeContainer->SetLocalScale(SmallScale);
    _showSequence.Kill();
    _showSequence = Sequence(this);
    _showSequence.Append(FadeBelowTo(RelativeContainer, 0, 0));
    _showSequence.Append(ScaleTo(RelativeContainer, 1.1f, 0.15f)).Join(FadeBelowTo(RelativeContainer, 1, 0.15f));
    _showSequence.Append(ScaleTo(RelativeContainer, 1, 0.05f));
}

void PartyInfoBubble::CloseAnimation() {
    if (std::exchange(_isClosing, true)) return;  // quick taps would start it again and again
    _showSequence.Kill();
    _showSequence = Sequence(this);
    _showSequence.Append(ScaleTo(RelativeContainer, 1.2f, 5 * Frame))
        .Append(ScaleTo(RelativeContainer, SmallScale, 8 * Frame));
    _showSequence.Insert(7 * Frame, FadeBelowTo(RelativeContainer, 0, 0.1f));
    _showSequence.OnComplete([this] {
        Object()->SetActive(false);
        RelativeContainer->SetLocalScale(1);
    });
}
