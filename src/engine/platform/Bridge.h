#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

class BridgeObject;

/// An argument or result of a call into a phone's library. `std::monostate` stands for null and for no result.
using BridgeValue =
    std::variant<std::monostate, bool, int64_t, std::string, std::vector<std::string>, std::shared_ptr<BridgeObject>>;
using BridgeArguments = std::vector<BridgeValue>;

/// An object or a class on the other side of the bridge. It answers at once through the result, or later with
/// `PostMessage` to a named scene object.
class BridgeObject {
public:
    virtual ~BridgeObject() = default;
    /// May be called from any thread. Throws if the method is unknown or fails.
    virtual BridgeValue Call(const std::string& method, const BridgeArguments& arguments = {}) = 0;
};

/// Reaches the libraries that run beside the game on a phone, by class and method name. On a computer and in tests,
/// local implementations are installed under the same names.
class Bridge {
public:
    /// Serves the static methods of a class until the engine ends, replacing what was installed under that name.
    static void Install(const std::string& className, std::shared_ptr<BridgeObject> implementation);
    static bool IsInstalled(const std::string& className);

    /// May be called from any thread. Throws if the class is not installed.
    static BridgeValue CallStatic(const std::string& className, const std::string& method,
                                  const BridgeArguments& arguments = {});
};
