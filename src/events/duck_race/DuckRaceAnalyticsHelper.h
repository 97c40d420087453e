#pragma once

#include "data/rewards/RewardData.h"

namespace Tessar::Protobuf::Messages {
class DuckRaceInfoMeta;
}

/// The race's three analytics events. All need a current try.
class DuckRaceAnalyticsHelper {
public:
    static void SendEventEnterAnalyticsData(const Tessar::Protobuf::Messages::DuckRaceInfoMeta& info);
    /// True for a finished try whose result has not been reported.
    static bool ShouldSendResultData();
    static void SendEventResultAnalyticsData();
    static void SendEventRewardClaimAnalyticsData(const RewardList& rewards);
};
