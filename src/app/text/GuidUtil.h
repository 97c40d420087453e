#pragma once

#include <string>

class GuidUtil {
public:
    /// 22 random letters, digits, "-" and "_".
    static std::string NewShortGuid();
};
