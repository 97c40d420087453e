#pragma once

#include "app/ui/Sorting.h"
#include "app/util/LockCounter.h"
#include "engine/animation/Tween.h"
#include "episodes/tasks/StarActionData.h"

class ActionButton;
class BoxCollider;
class Text;

/// The button of one task on its set. A first tap opens a bar with the task's title, and a second one buys the task;
/// `MapClaim` takes over from there.
class StarTaskActionButton final : public Component {
public:
    static void Describe(Description<StarTaskActionButton>& d);

    Ref<::ActionButton> ActionButton;

    void Initialize(const StarActionData& task, int setIndex, bool updateState);
    int SetIndex() const { return _setIndex; }
    /// Shrinks and comes back if the task's state or its affordability has changed.
    void UpdateState(float stateChangeDelay);
    /// A hidden button lies on the background layer, behind whatever replaces the set.
    void SetVisibility(bool visible);
    /// Lifts the button above a tutorial's backdrop, and returns what the player must tap.
    ::ActionButton* EnableTutorialMode(bool enable);
    bool IsInTutorialMode() const { return _tutorialMode; }
    void SetNotAvailable();
    /// Returns 1 if the info bar opens to the right, and -1 if to the left.
    float ChooseInfoDirection() const;

    /// Throws the task's price into the button, which then vanishes.
    void PlayStarAnimation(std::function<void()> onComplete);

private:
    enum class State { None, Available, RequireMoreStars, NotAvailable, PlayingClaimSequence };

    void ApplyLook();
    bool IsInputLocked() const;
    void OnButtonClick();
    void Claim();
    void OnOuterClick();
    void OpenInfoText();
    void CloseInfoText();
    Tween ResizeInfoText(float width, float longestDuration);
    Sorting DefaultSorting() const;
    void SetSorting(Sorting sorting);

    Ref<BoxCollider> _buttonCollider;
    Ref<SceneObject> _enabledContainer, _disabledContainer, _taskInfoContainer, _taskInfoMask,
        _taskInfoRelativeContainer;
    Ref<Text> _activeStarCountText, _disabledStarCountText, _taskInfoText;
    Ref<SpriteRenderer> _taskInfoBackground;
    Ref<Animator> _buttonAnimator;

    const StarActionData* _starActionData = nullptr;
    int _setIndex = 0;
    State _state = State::None;
    LockHold _openInfo;            // held while the info bar is open
    float _taskInfoDirection = 1;  // as `ChooseInfoDirection` returns it
    bool _tutorialMode = false;
    Sorting _sorting;
    Sequence _buttonSequence;
    Tween _taskInfoSequence;
};
