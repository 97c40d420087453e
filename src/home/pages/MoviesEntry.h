#pragma once

#include "engine/core/SceneObject.h"

class ActionButton;
class LayoutRect;
class Text;

/// One film on the movies page: locked, in the making, or ready to be watched.
class MoviesEntry final : public Component {
public:
    static void Describe(Description<MoviesEntry>& d);

    Ref<LayoutRect> RectTransform;

    void Initialize(int episodeId, const std::string& episodeTitle, std::function<void(int)> onButtonClick);
    void UpdateProgress();

private:
    std::vector<Ref<Text>> _header, _title;
    Ref<SpriteRenderer> _thumbnail, _progressFill;
    Ref<SceneObject> _unlockedView, _lockedView, _progressBar, _viewPanel, _seperator;
    Ref<Text> _progressText;
    Ref<ActionButton> _actionButton;
    int _episodeId = 0;
};
