/*
 * Registers the panel as a component; its behaviour is inline in the header.
 */
#include "episodes/EpisodeProgressPanel.h"

REGISTER_COMPONENT(EpisodeProgressPanel);
