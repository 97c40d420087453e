#pragma once

#include "protocol/core/getLevelMoveSegmentationLevelModifyResponseMessage.pb.h"
#include "protocol/core/getLevelMoveSegmentationRulesResponseMessage.pb.h"
#include "server/core/Feature.h"

namespace StandIn {

/// The two lists of move segmentation. Each is sent only to a game that has another version; by default there are none.
class SegmentationRules final : public Feature {
public:
    explicit SegmentationRules(Server& owner);

    Messages::GetLevelMoveSegmentationRulesResponseMessage Rules;
    Messages::GetLevelMoveSegmentationLevelModifyResponseMessage LevelModify;

private:
    PlainAnswer GetRules(const PlainRequest& request);
    PlainAnswer GetLevelModify(const PlainRequest& request);
};

}  // namespace StandIn
