/*
 * Registers InvisibleItem as a component; its behaviour is in the header.
 */
#include "items/InvisibleItem.h"

REGISTER_COMPONENT(InvisibleItem);
