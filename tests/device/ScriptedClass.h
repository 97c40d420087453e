#pragma once

#include "engine/platform/Bridge.h"

/// A class on the other side of the bridge that records its calls and answers as a test tells it to.
class ScriptedClass final : public BridgeObject {
public:
    using Answer = std::function<BridgeValue(const BridgeArguments&)>;

    void Returns(const std::string& method, BridgeValue value) {
        Answers[method] = [value](const BridgeArguments&) { return value; };
    }
    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override {
        Calls[method].push_back(arguments);
        return Answers.contains(method) ? Answers[method](arguments) : BridgeValue();
    }

    std::map<std::string, Answer> Answers;
    std::map<std::string, std::vector<BridgeArguments>> Calls;
};
