#pragma once

#include "engine/core/SceneObject.h"

class CountdownLabel;
class SpriteRenderer;

/// The tab below the play button that counts double score down. It destroys itself when that or the marathon ends.
class MarathonScoreMultiplierTimer final : public Component {
public:
    static void Describe(Description<MarathonScoreMultiplierTimer>& d);

    Ref<SceneObject> Container;
    Ref<CountdownLabel> RemainingTimeText;
    Ref<SpriteRenderer> MultiplierIcon;

    void Initialize(bool appearInstant);

private:
    void Hide();
};
