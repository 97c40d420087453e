#pragma once

enum class FadeState { FadeIn = 0, FadeOut = 1 };

/// The start and end alpha of each kind of fade.
class FadeStateExtensions {
public:
    static float GetStartValue(FadeState fadeState) { return fadeState == FadeState::FadeIn ? 0 : 1; }
    static float GetEndValue(FadeState fadeState) { return fadeState == FadeState::FadeOut ? 0 : 1; }
};
