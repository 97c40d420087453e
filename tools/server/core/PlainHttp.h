#pragma once

#include <string>

namespace StandIn {

struct PlainRequest {
    std::string method;
    std::string target;  // the path with its query
    std::string body;

    std::string Path() const { return target.substr(0, target.find('?')); }
    /// A value of the query, percent-decoded; empty when absent.
    std::string Parameter(const std::string& name) const;
};

struct PlainAnswer {
    enum class Delivery { Normal, ConnectionFails, Never };

    int status = 200;
    std::string body;
    Delivery delivery = Delivery::Normal;
    /// Seconds for which the transport holds the answer back.
    double delay = 0;
};

}  // namespace StandIn
