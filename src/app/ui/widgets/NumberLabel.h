#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

/// Writes a number into the `Text` of its object, at once or counting up to it.
class NumberLabel final : public Component {
public:
    static void Describe(Description<NumberLabel>& d);

    /// The text around the number, such as "x{0}" or "+{0}".
    std::string Pattern = "{0}";

    /// The number that is shown now.
    int Value() const { return _value; }
    /// Also stops the counting.
    void Set(int value);
    /// Counts on from the number that is shown now. The tween may be put into a sequence.
    Tween CountTo(int value, float seconds);

private:
    void Write(int value);

    int _value = 0;
    Tween _counting;
};
