#include "app/resources/AnimationCurvesObject.h"

REGISTER_DATA_ASSET(AnimationCurvesObject);

void AnimationCurvesObject::Describe(Description<AnimationCurvesObject>& d) { FIELD(CubeCollectAnimationCurve); }
