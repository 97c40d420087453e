#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "server/core/Feature.h"

namespace StandIn {

/// The A/B service, and the files of its variants. It gives every player the same tests, by default none, and accepts
/// any key.
class AbTestRules final : public Feature {
public:
    struct Test {
        std::string id = "1";
        std::string type;
        /// Served as a file for the types "level" and "level_moves", and inline for the others.
        std::string data;
        std::vector<std::pair<std::string, std::string>> conditions = {};  // name and value
        std::string variantId = "2";
        /// Replaces the address of the file on this server.
        std::optional<std::string> fileUrl = {};
        /// A test that has ended is no longer listed.
        bool isRunning = true;
    };

    explicit AbTestRules(Server& owner);

    /// Listed under the name "test" followed by their id.
    std::vector<Test> Tests;
    /// This server's address as the game reaches it, ending in "/".
    std::string FileHost;
    /// The error with which the reports of client-decided variants are refused; 0 accepts them.
    int SetVariantErrorCode = 0;
    /// The parameters of the requests so far, by method. They are not valid JSON.
    std::map<std::string, std::vector<std::string>> Calls;

private:
    PlainAnswer Call(const PlainRequest& request);
    PlainAnswer File(const PlainRequest& request);
};

}  // namespace StandIn
