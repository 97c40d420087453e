#pragma once

#include "engine/network/WebSocket.h"

/// Opens a real connection on a thread of its own, which also calls the listener. The query may be part of `url.path`.
std::unique_ptr<WebSocket> OpenBeastWebSocket(const Url& url, WebSocket::Listener listener);

/// Gives the threads of closed connections a moment to finish, at most 0.2 s.
void WaitForBeastWebSockets();
