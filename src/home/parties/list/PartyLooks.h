#pragma once

#include "app/UserFlow.h"
#include "parties/PartyType.h"

/// What the party dialog shows and reports for one kind.
struct PartyLooks {
    static const PartyLooks& Of(PartyType type);

    const char *entryPath, *upcomingEntryPath, *bubblePath;
    const char* bubbleText;
    UserFlowAction infoAction, upcomingInfoAction, playAction;
};
