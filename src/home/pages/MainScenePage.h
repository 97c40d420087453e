#pragma once

#include "app/UserFlow.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// Base of the home scene's pages: takes its place in the strip and fills it.
class MainScenePage : public Component {
public:
    static constexpr int BackgroundDefault = 0, BackgroundDark = 1;
    static void Describe(Description<MainScenePage>& d);

    Ref<SceneObject> Container;  // of the page's content
    Ref<SceneObject> PageTitle;  // may be null
    /// Widened to the page: a simple sprite must be one unit wide and is stretched, a tiled one is drawn wider.
    /// Index 0 gives the page its colour; index 2 is the title's plate.
    std::vector<Ref<SpriteRenderer>> Backgrounds;
    float Position = 0;  // x in the strip

    virtual void Initialize(int index);
    virtual UserFlowState GetUserFlowState() const;
    /// World y below the title.
    float GetSafePoint() const;
    void RecolorBackground(int targetColor);

protected:
    int _index = 0;
};
