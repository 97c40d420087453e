/*
 * Shows or hides a badge, picks its coloured container and fills in its texts.
 */
#include "home/panels/InfoIndicator.h"

#include "engine/animation/Animator.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(InfoIndicator);

static constexpr StateId IdleAnimation = "Idle", LoopAnimation = "ScaleLoop";

void InfoIndicator::Describe(Description<InfoIndicator>& d) {
    FIELDS(ContainerRed, ContainerGreen, InfoTexts, Animator);
}

void InfoIndicator::Enable(bool enable, EnableOptions options) {
    Object()->SetActive(enable);
    // Without options animate is false, so a plain Enable(true) shows the badge in its idle state.
    Animator->PlayAt(enable && options.animate ? LoopAnimation : IdleAnimation, 0);
}

void InfoIndicator::SetData(int color, const std::string& text) {
    // A colour other than the two constants hides both containers.
    ContainerRed->SetActive(color == ColorRed);
    ContainerGreen->SetActive(color == ColorGreen);
    for (const auto& infoText : InfoTexts) infoText->SetText(text);
}
