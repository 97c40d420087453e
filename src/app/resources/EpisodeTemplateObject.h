#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/Template.h"

/// Names the map object of one episode, so that episodes load one at a time.
class EpisodeTemplateObject final : public DataAsset {
public:
    static void Describe(Description<EpisodeTemplateObject>& d);
    Template<SceneObject> baseEpisodeTemplate;
};
