#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class TeleTypeTextAnimation;
class Text;

/// Orvo announces that a set is complete, and a tap leads on to the next one. Destroys itself.
class NextSetCharacterController final : public Component {
public:
    static void Describe(Description<NextSetCharacterController>& d);

    /// The callback runs when the next set is shown, before the interface returns.
    void Initialize(int setIndex, const std::string& infoText, std::function<void()> onMovedToNextSet);
    void PlayInSequence(float delay);

private:
    void UpdateTexts(int setIndex, const std::string& infoText);
    void RepositionContainers();
    void OnContinue();
    void MoveToNextSet();

    Ref<ActionButton> _continueButton;
    Ref<SceneObject> _speechBubbleContainer, _characterContainer;
    Ref<Text> _speechBubbleText;
    std::vector<Ref<Text>> _titleText;
    std::vector<Ref<TeleTypeTextAnimation>> _teleTypeTextAnimations;

    Sequence _playSequence;
    std::function<void()> _onMovedToNextSet;
};
