#pragma once

#include <functional>
#include <string>
#include <vector>

/// Evaluates conditions such as "(1 OR 2) AND 3". AND binds tighter than OR, two terms side by side mean both, and
/// keywords may be written in any case.
class LogicalStringUtil {
public:
    using TestFunction = std::function<bool(const std::string& term)>;

    /// Throws `std::invalid_argument` when the text is malformed.
    static bool Execute(const std::string& text, const TestFunction& testFunction) {
        return Resolve(text, testFunction);
    }
    static bool Resolve(const std::string& text, const TestFunction& testFunction);

private:
    enum class LogicalStringOperand { SCOPE = 0, OR = 1, AND = 2 };  // by priority
    static void ExecuteOperandOverElements(std::vector<bool>& elements, LogicalStringOperand operand);
    static void ExecuteOperandOverElementsByPriority(std::vector<LogicalStringOperand>& operands,
                                                     LogicalStringOperand operand, std::vector<bool>& elements);
};
