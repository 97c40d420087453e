#pragma once

#include "engine/core/SceneObject.h"

struct CloneContext {
    uint32_t serial;
};

/// Copies subtrees. Each source is stamped with its copy, so that references inside the subtree find their new target
/// without a map; references to outside stay.
struct CloneMap {
    using Filter = bool (*)(const Component&);

    /// Structure and described fields; no hooks. The copy hangs below `parent`.
    static SceneObject* Copy(const SceneObject& source, SceneObject* parent, bool asTemplate, Filter filter = nullptr);
    static RawRef Redirect(RawRef ref, uint32_t serial);

private:
    struct Plan {
        bool asTemplate;
        Filter filter;
        uint32_t serial;
        const SceneObject* root = nullptr;  // of the copy, which may hang below its source
    };
    static SceneObject* CopyShape(const SceneObject& source, SceneObject* parent, Plan& plan);
    static void CopyFields(const SceneObject& source, CloneContext& context);
};
