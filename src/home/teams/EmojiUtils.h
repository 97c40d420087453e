#pragma once

#include "app/NotBuiltYet.h"

/// Emoji that players type.
class EmojiUtils {
public:
    static void LoadEmojiLib() { NOT_BUILT_YET("emoji"); }
};
