#pragma once

class NetworkUtils {
public:
    /// False without a backend address and true with one on loopback. Otherwise the device decides.
    static bool IsThereConnection();
};
