#pragma once

#include "engine/core/SceneObject.h"

/// Shows one of several objects of a template.
class OptionSelectorUtil final : public Component {
public:
    static void Describe(Description<OptionSelectorUtil>& d);
    std::vector<Ref<SceneObject>> Options;
    static inline int Selection = 0;
    void OnCreate() override;
};
