/*
 * Evaluates a condition in one pass with two stacks, one for the values of terms and one for
 * operators that still wait. An operator first runs the waiting ones that bind at least as
 * tightly, a closing bracket runs those back to its opening one, and the end of the text runs the
 * rest. One value must then remain as the result.
 */
#include "app/text/LogicalStringUtil.h"

#include <limits>
#include <stdexcept>

#include "engine/util/Unicode.h"

// Keeps empty pieces: two spaces in a row give one between them, and an empty text gives a single
// one.
static std::vector<std::string> SplitAtSpaces(const std::string& text) {
    std::vector<std::string> pieces(1);
    for (const char c : text) {
        if (c == ' ')
            pieces.emplace_back();
        else
            pieces.back() += c;
    }
    return pieces;
}

template <class T> static T Pop(std::vector<T>& stack) {
    if (stack.empty()) throw std::invalid_argument("A condition misses a value or a bracket");
    const T top = stack.back();
    stack.pop_back();
    return top;
}

bool LogicalStringUtil::Resolve(const std::string& text, const TestFunction& testFunction) {
    std::string spaced;
    // Brackets get spaces around them so that they become pieces of their own.
    for (const char c : text) spaced += c == '(' || c == ')' ? std::string{' ', c, ' '} : std::string{c};
    const std::vector<std::string> pieces = SplitAtSpaces(spaced);

    std::vector<bool> elements;
    std::vector<LogicalStringOperand> operands;
    // Index of the last term, moved along over empty pieces. The low start keeps the first term
    // from looking like the neighbour of another.
    int lastTerm = std::numeric_limits<int>::min();
    for (int i = 0; i < int(pieces.size()); ++i) {
        const std::string& piece = pieces[size_t(i)];
        const std::string keyword = ToLower(piece);
        if (piece.empty()) {
            // Only a wholly empty text gets here with one piece, and the test function decides it.
            if (pieces.size() == 1) elements.push_back(testFunction(piece));
            ++lastTerm;  // spaces never separate terms
        } else if (piece == "(") {
            operands.push_back(LogicalStringOperand::SCOPE);
        } else if (piece == ")") {
            // Without an opening bracket, `Pop` runs out of operators and throws.
            for (LogicalStringOperand operand = Pop(operands); operand != LogicalStringOperand::SCOPE;
                 operand = Pop(operands))
                ExecuteOperandOverElements(elements, operand);
        } else if (keyword == "and") {
            ExecuteOperandOverElementsByPriority(operands, LogicalStringOperand::AND, elements);
        } else if (keyword == "or") {
            ExecuteOperandOverElementsByPriority(operands, LogicalStringOperand::OR, elements);
        } else {
            elements.push_back(testFunction(piece));
            // Two terms with only spaces between them get an AND. The new value is already on the
            // stack, so in "1 2 3" the waiting AND joins 2 and 3 first, which gives the same
            // result.
            if (i == lastTerm + 1) ExecuteOperandOverElementsByPriority(operands, LogicalStringOperand::AND, elements);
            lastTerm = i;
        }
    }
    while (!operands.empty()) ExecuteOperandOverElements(elements, Pop(operands));
    if (elements.size() != 1)
        throw std::invalid_argument("Text parse errors: " + spaced +
                                    " element left: " + std::to_string(elements.size()));
    return elements.front();
}

void LogicalStringUtil::ExecuteOperandOverElements(std::vector<bool>& elements, LogicalStringOperand operand) {
    if (operand == LogicalStringOperand::SCOPE) throw std::invalid_argument("A condition misses a closing bracket");
    const bool b = Pop(elements), a = Pop(elements);
    elements.push_back(operand == LogicalStringOperand::OR ? a || b : a && b);
}

// `SCOPE` is the lowest, so this stops at an open bracket. In "1 OR 2 AND 3" the OR waits and AND
// runs first; in "1 AND 2 OR 3" the AND runs when OR arrives.
void LogicalStringUtil::ExecuteOperandOverElementsByPriority(std::vector<LogicalStringOperand>& operands,
                                                             LogicalStringOperand operand,
                                                             std::vector<bool>& elements) {
    while (!operands.empty() && operands.back() >= operand) ExecuteOperandOverElements(elements, Pop(operands));
    operands.push_back(operand);
}
