/*
 * Registers the warning character of the quit dialog as a component.
 */
#include "level/dialogs/LevelQuitWarningCharacter.h"

REGISTER_COMPONENT(LevelQuitWarningCharacter);
