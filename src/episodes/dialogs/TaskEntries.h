#pragma once

#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"
#include "engine/render/Sprite.h"
#include "episodes/tasks/StarTaskService.h"

class ActionButton;
class ParticleSystem;
class Text;

/// A row of the task dialog's list. Its origin is its upper edge, and its `Container` is centred below that.
class AbstractTaskEntry : public Component {
public:
    static void Describe(Description<AbstractTaskEntry>& d);

    Ref<SceneObject> Container;

    virtual float Height() const = 0;
    void OnCreate() override { Container->SetLocalPosition(Vec3(0, -Height() / 2, 0)); }
};

class TaskSeparatorEntry final : public AbstractTaskEntry {
public:
    static void Describe(Description<TaskSeparatorEntry>& d) { d.Base<AbstractTaskEntry>(); }
    float Height() const override { return 0.38f; }
};

/// A gift that is still ahead on the task dialog's bar.
class TaskEpisodeGift final : public Component {
public:
    static void Describe(Description<TaskEpisodeGift>& d);

    void Initialize(const StarGiftData& gift);
    int GetPosition() const { return _position; }

private:
    Ref<SpriteRenderer> _rewardSpriteRenderer;
    Asset<Sprite> _giftBoxRewardSprite, _chestRewardSprite;
    int _position = 0;
};

/// The film's title and progress.
class TaskEpisodeEntry final : public AbstractTaskEntry {
public:
    static void Describe(Description<TaskEpisodeEntry>& d);
    float Height() const override { return 3.18f; }

    /// Without `shouldShowNextGift` the first gift ahead is left out, because it has just been collected.
    void Initialize(const StarTaskDialogData& data, bool shouldShowNextGift);
    Tween UpdateProgressBar(int doneCount, float duration);
    /// The gift that this many done tasks reach, or null.
    TaskEpisodeGift* FindGift(int doneCount) const;

private:
    float GetBarWidth(int doneCount) const;
    void SetProgressText(int doneCount);

    Ref<Text> _movieNameText, _movieProgressText;
    Ref<SpriteRenderer> _progressBar;
    Ref<SceneObject> _giftContainer;
    Template<TaskEpisodeGift> _taskEpisodeGiftPrefab;
    int _taskCount = 1;
};

/// One task, with the button that buys it.
class TaskEntry final : public AbstractTaskEntry {
public:
    static void Describe(Description<TaskEntry>& d);
    float Height() const override { return 1.85f; }

    Ref<ActionButton> Button;

    void Initialize(const StarActionData& task, std::function<void()> onButtonClicked);
    const StarActionData& GetTask() const { return *_starActionData; }

    /// Throws the task's price into the button, which then vanishes.
    void PlayStarAnimation(std::function<void()> onComplete);
    /// Ticks the task off.
    Tween PlayCompleteAnimation();
    Tween FadeOut(float duration);
    /// The row is invisible and ignores taps from `Hide` to the end of `FadeIn`.
    void Hide();
    Tween FadeIn(float duration);

private:
    std::vector<RendererBase*> GetRenderers() const;

    Ref<Text> _titleText, _costText;
    Ref<SceneObject> _buttonContainer;
    Ref<SpriteRenderer> _starSpriteRenderer, _checkSpriteRenderer;
    Ref<ParticleSystem> _checkParticle;
    const StarActionData* _starActionData = nullptr;
};
