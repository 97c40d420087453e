/*
 * Registers CurveAsset as a data asset with its curve as the one described field.
 */
#include "engine/animation/CurveAsset.h"

REGISTER_DATA_ASSET(CurveAsset);
void CurveAsset::Describe(Description<CurveAsset>& d) { FIELD(curve); }
