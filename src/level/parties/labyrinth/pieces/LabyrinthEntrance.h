#pragma once

#include "app/ui/Sorting.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// The mouth of the mine, above the board of the first step.
class LabyrinthEntrance final : public Component {
public:
    static void Describe(Description<LabyrinthEntrance>& d);

    Ref<SpriteRenderer> Renderer;

    void SetSortingForTutorial(bool enable);

private:
    Sorting _lastCachedSorting;
};
