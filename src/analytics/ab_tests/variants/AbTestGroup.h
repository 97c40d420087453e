#pragma once

#include <string_view>

/// The groups of the tests whose variant starts with a group's name.
namespace AbTestGroup {

enum : int { Control, TestOne, TestTwo };

/// An unknown name is the control group.
constexpr int FromName(std::string_view name) {
    return name == "test1" ? TestOne : name == "test2" ? TestTwo : Control;
}

}  // namespace AbTestGroup
