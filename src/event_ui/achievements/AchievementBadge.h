#pragma once

#include "engine/render/SpriteRenderer.h"

class ParticleSystem;
enum class AchievementType;

/// The shield of one achievement, in its colours and with its picture.
class AchievementBadge final : public Component {
public:
    static void Describe(Description<AchievementBadge>& d);
    /// Returns the line that tells how rare an achievement is.
    static std::string GetPercentageText(float percentage);

    Ref<SpriteRenderer> BadgeIcon, BadgeBackground, BadgeTint;
    Ref<ParticleSystem> Particles;

    void Initialize(AchievementType type);
    void PlayParticles(bool shouldPlay);
    void IncreaseSortingOffset(int offset);
};
