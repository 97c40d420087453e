#include "engine/animation/CurveAsset.h"

REGISTER_DATA_ASSET(CurveAsset);
void CurveAsset::Describe(Description<CurveAsset>& d) { d.Field("Curve", &CurveAsset::curve); }
