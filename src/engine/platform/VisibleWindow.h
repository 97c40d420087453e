#pragma once

/// True when a person sees the game: not in tests, and not while pictures are drawn offscreen. Sound devices and
/// browsers are for people alone.
bool HasVisibleWindow();
