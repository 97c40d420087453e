/*
 * Averages the rates of single frames over a window and folds each window's mean into the totals
 * that the getters read.
 */
#include "analytics/FPSMeter.h"

REGISTER_COMPONENT(FPSMeter);

void FPSMeter::Update() {
    if (Time::Delta() <= 0) return;  // a paused game has no rate
    _timeLeft -= Time::Delta();
    // Dividing the scale by the scaled frame time gives the real rate: at half speed, 0.5 / 0.01 s
    // is 50 frames per second.
    _accumulated += Time::Scale() / Time::Delta();
    ++_frames;
    // `_timeLeft` starts at 0, so the first counted frame closes a window by itself.
    if (_timeLeft > 0) return;

    const float rate = _accumulated / float(_frames);
    _totals.minimum = std::min(_totals.minimum, rate);
    _totals.maximum = std::max(_totals.maximum, rate);
    _totals.sum += rate;
    ++_totals.windows;
    if (rate < SpikeThreshold) ++_totals.spikes;
    _frames = 0;
    _accumulated = 0;
    _timeLeft = UpdateInterval;
    if (_totals.windows > TotalFPSCountResetThreshold || _totals.sum > TotalFPSResetThreshold) SetInitialValues();
}
