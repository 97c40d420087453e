#include "level/ui/bottom/ProgressBarPlane.h"

REGISTER_COMPONENT(ProgressBarPlane);

void ProgressBarPlane::Describe(Description<ProgressBarPlane>& d) { FIELD(Animator); }

void ProgressBarPlane::SetActive(bool active) {
    if (!active) PlayIdleAnimation();
    Object()->SetActive(active);
}

void ProgressBarPlane::PlayIdleAnimation() {
    Animator->PlayAt("Idle", 0);
    Animator->Advance(0);
}
void ProgressBarPlane::PlayRotateAnimation() { Animator->CrossFadeSeconds("Rotate", 0.1f); }
void ProgressBarPlane::PlayCreateAnimation() { Animator->Play("Create"); }
void ProgressBarPlane::PlayFullAnimation() {
    Animator->SetBool("BarFull", true);
    Animator->CrossFadeSeconds("Full", 0.1f);
}
void ProgressBarPlane::EndFullAnimation() { Animator->SetBool("BarFull", false); }
void ProgressBarPlane::PlayHitAnimation() {
    if (Animator->Current().Is("Idle")) Animator->Play("Hit");
}
