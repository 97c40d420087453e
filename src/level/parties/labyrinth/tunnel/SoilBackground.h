#pragma once

#include "app/ui/Sorting.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// The back wall of an open tile, with a few random stones and cracks. Everything starts hidden.
class SoilBackground final : public Component {
public:
    static void Describe(Description<SoilBackground>& d);

    std::vector<Ref<SpriteRenderer>> Soils;  // the plain one, then the patterned one
    std::vector<Ref<SpriteRenderer>> Stones, Cracks;

    void Initialize(Sorting sorting);
};
