/*
 * Registers `BackendService` as a component, so the engine knows it.
 */
#include "backend/BackendService.h"

REGISTER_COMPONENT(BackendService);
