#pragma once

#include "protocol/Messages.h"

/// Writes a team's name above its description, and moves their common parent so that the pair is centred. The name
/// stands on the parent's origin and the description hangs from it.
void ShowTeamHeading(const Tessar::Protobuf::Messages::TeamMetaData& team, Text& name, Text& description,
                     SceneObject& parent);
