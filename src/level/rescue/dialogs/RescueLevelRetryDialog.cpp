/*
 * Registers the retry dialog of rescue levels, which `ModeRetryDialog` implements.
 */
#include "level/rescue/dialogs/RescueLevelRetryDialog.h"

REGISTER_COMPONENT(RescueLevelRetryDialog);
