#pragma once

/// Whether something new still has to be shown to the player. Stored as a number.
enum class IndicatorState { Indicate, Seen };

/// Whether a local change still waits for the backend's confirmation. Stored as a number.
enum class SyncState { Synced, NeedSync };
