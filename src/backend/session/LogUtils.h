#pragma once

class LogUtils {
public:
    /// When the backend asks for the logs.
    static void SendLogs();
};
