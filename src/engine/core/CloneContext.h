#pragma once

#include "engine/core/SceneObject.h"

struct CloneContext {
    uint32_t serial;
};

/// Copies subtrees. Each source is stamped with its copy, so that references inside the subtree find their new target
/// without a map; references to outside stay.
struct CloneMap {
    using Filter = bool (*)(const Component&);

    /// Copies structure and described fields under `parent` without running hooks.
    static SceneObject* Copy(const SceneObject& source, SceneObject* parent, bool asTemplate, Filter filter = nullptr);
    static RawRef Redirect(RawRef ref, uint32_t serial);

private:
    struct Plan {
        bool asTemplate;
        Filter filter;
        uint32_t serial;
        const SceneObject* root = nullptr;  // root of the copy, which may be a descendant of its source
    };
    static SceneObject* CopyShape(const SceneObject& source, SceneObject* parent, Plan& plan);
    static void CopyFields(const SceneObject& source, CloneContext& context);
};
