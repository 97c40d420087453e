/*
 * Finds the innermost group of an object by walking up its parents, and gathers each group's runs
 * at the run that represents it. Begin must come first, as it builds the address-sorted table that
 * lookups search. PutTogether buckets the runs by group, then Emit walks the buckets recursively.
 */
#include "engine/render/pipeline/GroupNesting.h"

#include "engine/render/Sorting.h"

void GroupNesting::Begin(const std::vector<CreationList<SortingGroup>::Entry>& groups) {
    _groups.clear();
    if (groups.empty()) return;
    for (const auto& entry : groups) _groups.push_back({entry.item->Object(), uint16_t(_groups.size() + 1)});
    std::sort(_groups.begin(), _groups.end(),
              [](const Group& a, const Group& b) { return std::less<>()(a.object, b.object); });
    // Numbers cached for the previous groups would be wrong now.
    _known.fill({});
    _parents.resize(groups.size());
    // Starts at the parent, since looking up the group's own object would return the group itself.
    // Needs the sorted table.
    for (const Group& group : _groups) _parents[group.number - 1u] = Of(group.object->Parent());
}

uint16_t GroupNesting::Of(const SceneObject* object) {
    if (!object || IsEmpty()) return 0;
    Group& known = _known[(reinterpret_cast<uintptr_t>(object) >> 5) % _known.size()];
    if (known.object == object) return known.number;
    const auto found = std::lower_bound(
        _groups.begin(), _groups.end(), object,
        [](const Group& group, const SceneObject* wanted) { return std::less<>()(group.object, wanted); });
    const uint16_t number = found != _groups.end() && found->object == object ? found->number : Of(object->Parent());
    known = {object, number};
    return number;
}

std::span<const uint32_t> GroupNesting::PutTogether(std::span<const uint32_t> order,
                                                    const std::vector<uint16_t>& groupOf,
                                                    const std::vector<uint16_t>& opens) {
    // Counts go one slot up, so that the sums become starts. With runs 0, 1, 2 in groups 0, 1, 0
    // the starts are 0, 2, 3, and filling makes them 2, 3, 3.
    _starts.assign(size_t(Count()) + 2, 0);
    for (uint32_t run : order) ++_starts[groupOf[run] + 1u];
    for (size_t i = 1; i < _starts.size(); ++i) _starts[i] += _starts[i - 1];
    _byGroup.resize(order.size());
    for (uint32_t run : order) _byGroup[_starts[groupOf[run]]++] = run;
    _together.clear();
    Emit(0, opens);
    return _together;
}

void GroupNesting::Emit(uint16_t group, const std::vector<uint16_t>& opens) {
    // Filling has advanced each group's start to the start of the next group.
    for (uint32_t i = group ? _starts[group - 1u] : 0; i < _starts[group]; ++i) {
        _together.push_back(_byGroup[i]);
        // If run 2 of that example opens group 1, the result is 0, 2, 1. A group that no emitted
        // run opens is left out.
        if (const uint16_t inner = opens[_byGroup[i]]) Emit(inner, opens);
    }
}
