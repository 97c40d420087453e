#pragma once

#include "tutorials/framework/TutorialDialog.h"

class ParticleSystem;
class TeleTypeTextAnimation;
namespace Data::Level {
class ItemData;
}

/// A new kind of item in its glow, with a title above and its rule below.
class ItemIntroductionTutorialDialog final : public TutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/Tutorial/ItemIntroductionTutorialDialog";
    static void Describe(Description<ItemIntroductionTutorialDialog>& d);

    struct Visual {
        float itemScale = 2.15f;
        float particleScale = 3.5f;
        Vec3 itemOffset{};
        float particleAlpha = 24 / 255.0f;
    };

    Ref<Text> TutorialText, UnlockedText;
    Ref<SceneObject> ItemContainer, DialogContainer, ParticleContainer;
    Ref<ParticleSystem> GlowParticle;
    std::vector<Ref<TeleTypeTextAnimation>> TeleTypeTextAnimations;

    void SetTutorialText(const std::string& text) { TutorialText->SetText(text); }
    void SetItemVisual(const Data::Level::ItemData& itemData, const Visual& visual);
    /// A tap on the backdrop runs it, once the show animation is over.
    void AssignBackgroundTouchAction(std::function<void()> action) { _modalBackdropAssignAction = std::move(action); }

    void PlayShowAnimation() override;

private:
    std::function<void()> _modalBackdropAssignAction;
};
