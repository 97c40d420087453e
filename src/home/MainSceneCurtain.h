#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class Text;

/// The theatre curtain that hides the change to the next episode, with a board that names it, and the start and end of
/// a replayed film, without the board.
class MainSceneCurtain final : public Component {
public:
    static void Describe(Description<MainSceneCurtain>& d);

    void Initialize();
    void SetMovieData(int episodeId);
    /// Returns true until it has opened again. A replayed film doesn't count: the player may leave it at any time.
    bool HidesEpisodeChange() const { return _hasBoard && _relativeContainer->IsActive(); }

    // The caller runs these to their end.
    Routine PlayCloseRoutine(bool withBoard);
    /// Asks for a tap, which counts even while the input is locked.
    Routine WaitForUserInput();
    Routine PlayOpenRoutine(bool withBoard);

private:
    Wait UntilPlayed(int layer, float share) const;
    void PlayTextFadeIn();
    void PlayTextFadeOut();

    Ref<SceneObject> _relativeContainer, _boardContainer;
    Ref<Animator> _animator;
    std::vector<Ref<Text>> _movieNameTexts;
    Ref<Text> _movieNoText, _touchText;
    Ref<ActionButton> _touchListener;
    bool _hasBoard = false;
    Tween _textFadeTween, _textScaleTween;
};
