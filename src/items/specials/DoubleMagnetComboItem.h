/*
 * A special item that registers nothing beyond what its base describes.
 */
#pragma once

#include "items/specials/SpecialItem.h"

/// Clears the board.
class DoubleMagnetComboItem : public SpecialItem {
public:
    static void Describe(Description<DoubleMagnetComboItem>& d) { d.Base<SpecialItem>(); }
    void SetMagnetColors(int nearest, int secondNearest) { NOT_BUILT_YET("double magnets"); }
};
