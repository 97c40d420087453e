#pragma once

#include <algorithm>
#include <optional>
#include <vector>

/// Describes a graph to `PathFinder`.
template <class T> class IPathMapConnector {
public:
    virtual ~IPathMapConnector() = default;
    virtual std::vector<T> GetNeighbours(const T& element) const = 0;
    /// The cost of a step between neighbours, and the estimate for places further apart. Must never be too high.
    virtual float Distance(const T& from, const T& to) const = 0;
};

/// An A* search for graphs of a few hundred places at most: it keeps its nodes in a plain list.
template <class T> class PathFinder {
public:
    explicit PathFinder(const IPathMapConnector<T>& connector) : _connector(connector) {}

    /// Returns the route without its start and with its target, or nullopt if there is none.
    std::optional<std::vector<T>> GetPath(const T& start, const T& target) const {
        std::vector<PathNode> nodes{{start, NoNode, 0, _connector.Distance(start, target)}};
        for (size_t current = 0; current != NoNode; current = CheapestOpen(nodes)) {
            if (nodes[current].Element == target) return RouteTo(nodes, current);
            nodes[current].IsClosed = true;
            for (const T& neighbour : _connector.GetNeighbours(nodes[current].Element)) {
                const float cost = nodes[current].GScore + _connector.Distance(nodes[current].Element, neighbour);
                const auto known = std::ranges::find(nodes, neighbour, &PathNode::Element);
                if (known == nodes.end()) {
                    nodes.push_back({neighbour, current, cost, _connector.Distance(neighbour, target)});
                } else if (!known->IsClosed && cost < known->GScore) {
                    known->From = current;
                    known->GScore = cost;
                }
            }
        }
        return std::nullopt;
    }

private:
    static constexpr size_t NoNode = size_t(-1);

    struct PathNode {
        T Element;
        size_t From;  // the index of the node before it on the best route so far
        float GScore, Distance;
        bool IsClosed = false;

        float FScore() const { return GScore + Distance; }
    };

    static size_t CheapestOpen(const std::vector<PathNode>& nodes) {
        size_t best = NoNode;
        for (size_t i = 0; i < nodes.size(); ++i)
            if (!nodes[i].IsClosed && (best == NoNode || nodes[i].FScore() < nodes[best].FScore())) best = i;
        return best;
    }

    static std::vector<T> RouteTo(const std::vector<PathNode>& nodes, size_t last) {
        std::vector<T> route;
        for (size_t i = last; nodes[i].From != NoNode; i = nodes[i].From) route.push_back(nodes[i].Element);
        std::ranges::reverse(route);
        return route;
    }

    const IPathMapConnector<T>& _connector;
};
