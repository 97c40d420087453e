#pragma once

#include "engine/animation/Curve.h"
#include "engine/assets/Asset.h"

/// A curve in a file of its own: { "type": "CurveAsset", "Curve": [[0, 0], [1, 1]] }.
class CurveAsset : public DataAsset {
public:
    static void Describe(Description<CurveAsset>& d);
    Curve curve;
};
