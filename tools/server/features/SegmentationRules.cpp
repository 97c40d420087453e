#include "server/features/SegmentationRules.h"

namespace StandIn {

template <class List> static PlainAnswer SendIfNewer(const List& list, const PlainRequest& request) {
    if (list.version() == 0 || request.Parameter("version") == std::to_string(list.version())) return {.status = 204};
    return {.body = list.SerializeAsString()};
}

SegmentationRules::SegmentationRules(Server& owner) : Feature(owner) {
    OnPath("/app/api/levelmovesegmentationrules", &SegmentationRules::GetRules);
    OnPath("/app/api/levelmovesegmentationlevelmodify", &SegmentationRules::GetLevelModify);
}

PlainAnswer SegmentationRules::GetRules(const PlainRequest& request) { return SendIfNewer(Rules, request); }
PlainAnswer SegmentationRules::GetLevelModify(const PlainRequest& request) { return SendIfNewer(LevelModify, request); }

REGISTER_FEATURE(SegmentationRules);

}  // namespace StandIn
