#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Sprite.h"

class BackgroundController;

/// Chooses the picture behind the board for one mode of levels.
class StrategyBackgroundController : public Component {
public:
    static void Describe(Description<StrategyBackgroundController>& d);

    Ref<::BackgroundController> BackgroundController;

    virtual void Initialize();
    Asset<Sprite> GetBackground() const { return GetBackgroundByType(); }

protected:
    virtual Asset<Sprite> GetBackgroundByType() const = 0;
};
