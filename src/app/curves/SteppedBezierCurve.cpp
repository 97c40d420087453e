#include "app/curves/SteppedBezierCurve.h"

#include "app/curves/BezierFunctions.h"

SteppedBezierCurve::SteppedBezierCurve(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, int stepCount)
    : PathFollower(BezierFunctions::GetBezierPoints(from, control1, control2, to, stepCount)) {}
SteppedBezierCurve::SteppedBezierCurve(Vec3 from, Vec3 control1, Vec3 to, int stepCount)
    : PathFollower(BezierFunctions::GetBezierPoints(from, control1, to, stepCount)) {}
