/*
 * Registers the base character, whose reaction to quitting is to finish at once.
 */
#include "level/dialogs/quit/LevelQuitWarningCharacter.h"

REGISTER_COMPONENT(LevelQuitWarningCharacter);
