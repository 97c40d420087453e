/*
 * Cuts elements out of an SVG text without rebuilding it, so what stays is copied byte for byte.
 * Elements scans the tags into a flat list with positions and parent indices. OnlyParts marks the
 * wanted elements, passes the marks up to their ancestors, and then walks the list forwards,
 * leaving out the ranges that are neither wanted nor needed. Both passes depend on parents
 * standing before their children.
 */
#include "SvgParts.h"

#include <algorithm>
#include <stdexcept>

namespace {

// The views point into the SVG text, which must outlive the element.
struct Element {
    std::string_view name, id;
    size_t begin = 0, end = 0;  // with its tags
    int parent = -1;
    bool kept = false;
};

// Returns the value without its quotes, or an empty view if the tag has no such attribute.
std::string_view Attribute(std::string_view tag, std::string_view name) {
    for (size_t at = tag.find(name); at != tag.npos; at = tag.find(name, at + 1)) {
        const size_t value = at + name.size();
        // A name only counts after white space and right before "=", so in `data-id="a" id="b"`
        // the search for "id" finds b.
        if (at == 0 || !std::isspace(static_cast<unsigned char>(tag[at - 1])) || value + 1 >= tag.size() ||
            tag[value] != '=')
            continue;
        return tag.substr(value + 2, tag.find(tag[value + 1], value + 2) - value - 2);
    }
    return {};
}

/// Our drawings are plain XML without DTDs. Parents come before their children.
std::vector<Element> Elements(std::string_view svg) {
    std::vector<Element> elements;
    int open = -1;
    for (size_t at = svg.find('<'); at != svg.npos; at = svg.find('<', at)) {
        if (svg.substr(at).starts_with("<!--")) {
            // Tags inside a comment are not elements. An unclosed comment ends the scan.
            at = svg.find("-->", at);
            continue;
        }
        const size_t end = svg.find('>', at);
        if (end == svg.npos) break;
        const std::string_view tag = svg.substr(at + 1, end - at - 1);
        if (tag.starts_with('/')) {
            if (open < 0) break;
            // Until its closing tag is found, an element ends with its opening tag, which is
            // already right for self-closing ones.
            elements[size_t(open)].end = end + 1;
            open = elements[size_t(open)].parent;
        } else if (!tag.starts_with('?') && !tag.starts_with('!')) {
            elements.push_back({tag.substr(0, tag.find_first_of(" \t\r\n/")), Attribute(tag, "id"), at, end + 1, open});
            // Later elements become children of this one until it is closed. A self-closing tag
            // can't have any.
            if (!tag.ends_with('/')) open = int(elements.size()) - 1;
        }
        at = end;
    }
    return elements;
}

}  // namespace

std::string OnlyParts(std::string_view svg, const std::vector<std::string>& ids) {
    std::vector<Element> elements = Elements(svg);
    for (const std::string& id : ids) {
        const auto part = std::ranges::find(elements, id, &Element::id);
        if (part == elements.end()) throw std::runtime_error("has no part \"" + id + "\"");
        part->kept = true;
    }

    // A part's ancestors are kept, but not their other children.
    std::vector<bool> holdsPart(elements.size());
    // Going backwards, children come before their parents, so one pass carries the mark from a
    // part up to the root.
    for (size_t i = elements.size(); i-- > 0;)
        if ((elements[i].kept || holdsPart[i]) && elements[i].parent >= 0) holdsPart[size_t(elements[i].parent)] = true;

    std::string result;
    size_t copied = 0;
    for (size_t i = 0; i < elements.size(); ++i) {
        Element& element = elements[i];
        if (element.begin < copied) continue;  // inside a removed one
        // The parent was handled earlier, so this spreads from a part to its whole content.
        if (element.parent >= 0 && elements[size_t(element.parent)].kept) element.kept = true;
        // Parts may use gradients, clips or styles from here. Those inside a removed element go
        // with it.
        if (element.name == "defs" || element.name == "style") element.kept = true;
        if (element.kept || holdsPart[i]) continue;
        // Copies what lies before the removed element and goes on behind it: for one at 40 to 60,
        // the text up to 40 is copied and the next copy starts at 60.
        result += svg.substr(copied, element.begin - copied);
        copied = element.end;
    }
    return result += svg.substr(copied);
}
