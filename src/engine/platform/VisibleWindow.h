#pragma once

/// False in tests and when drawing offscreen. Sound devices and browsers are opened only if it is true.
bool HasVisibleWindow();
