#pragma once

/// Shows the message on the home scene's panels. Does nothing in another scene.
void ShowFloatingMessage(const std::string& message, Vec3 position = {});
