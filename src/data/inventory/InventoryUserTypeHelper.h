#pragma once

#include "app/scopes/ServiceScope.h"

/// What kind of player this is, as bits of the inventory's `Data`.
class InventoryUserTypeHelper final : public UserDataScoped<InventoryUserTypeHelper> {
public:
    static constexpr int UserTypePaidPosition = 1, UserTypePaidRange = 1;
    static constexpr int LevelMoveSegmentPosition = 2, LevelMoveSegmentRange = 3;

    bool UserTypePaid() const { return GetUserType(UserTypePaidPosition, UserTypePaidRange) == 1; }
    void SetUserTypePaid(bool paid) { ChangeUserType(UserTypePaidPosition, UserTypePaidRange, paid); }
    int LevelMoveSegment() const { return GetUserType(LevelMoveSegmentPosition, LevelMoveSegmentRange); }
    /// Takes 0 to 7; throws for larger values.
    void SetLevelMoveSegment(int segment) { ChangeUserType(LevelMoveSegmentPosition, LevelMoveSegmentRange, segment); }

private:
    int GetUserType(int position, int range) const;
    void ChangeUserType(int position, int range, int value);
};
