#pragma once

#include "engine/render/pipeline/CreationList.h"

class RendererBase;
class SortingGroup;
class SpriteMask;

/// What is enabled in the scene and takes part in drawing.
struct SceneLists {
    CreationList<RendererBase> renderers;
    CreationList<SpriteMask> masks;
    CreationList<SortingGroup> groups;

    static SceneLists& Get();
};
