#pragma once

#include "engine/core/NamedEnum.h"

/// Why a command failed.
NAMED_ENUM(ReplyReason,
    NoConnection = 0,
    InternalTimeout = 1,         // the send queue's own deadline passed
    UnsuccessfulReplyError = 2,  // an HTTP status or result code of failure, or a reply that is missing or unusable
    HttpError = 3,
    HttpAborted = 4,  // also when the request could not be built
    HttpConnectionTimeout = 5,
    HttpTimeout = 6,
    HttpDefaultError = 7,
    Cancelled = 8,  // dropped from the send queue
    BoundError = 9,
    FullSyncRequired = 10,
);
