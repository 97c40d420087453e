#pragma once

#include "engine/animation/Animator.h"

/// One of the two little planes of the progress bar. They take turns: one flies off, the other takes its place.
class ProgressBarPlane final : public Component {
public:
    static void Describe(Description<ProgressBarPlane>& d);

    Ref<::Animator> Animator;

    void SetActive(bool active);
    void PlayIdleAnimation();
    void PlayRotateAnimation();
    void PlayCreateAnimation();
    void PlayFullAnimation();
    void EndFullAnimation();
    void PlayHitAnimation();
};
