#include "engine/text/GlyphField.h"

#include <hb.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/util/Math.h"

namespace {

struct Segment {
    Vec2 from, to;
};

/// A glyph's outline flattened to line segments, in pixels.
class Outline {
public:
    Outline(hb_font_t* font, uint32_t glyph) {
        int scale = 0;
        hb_font_get_scale(font, &scale, nullptr);
        _pixels = float(GlyphField::PixelsPerEm) / float(scale);
        hb_font_get_glyph_shape(font, glyph, Functions(), this);
        LineTo(_start);
    }

    std::vector<Segment> segments;

private:
    static hb_draw_funcs_t* Functions() {
        static hb_draw_funcs_t* const functions = [] {
            hb_draw_funcs_t* const made = hb_draw_funcs_create();
            hb_draw_funcs_set_move_to_func(
                made,
                [](auto*, void* self, auto*, float x, float y, void*) {
                    Outline& outline = *static_cast<Outline*>(self);
                    outline.LineTo(outline._start);
                    outline._pen = outline._start = outline.At(x, y);
                },
                nullptr, nullptr);
            hb_draw_funcs_set_line_to_func(
                made,
                [](auto*, void* self, auto*, float x, float y, void*) {
                    Outline& outline = *static_cast<Outline*>(self);
                    outline.LineTo(outline.At(x, y));
                },
                nullptr, nullptr);
            hb_draw_funcs_set_quadratic_to_func(
                made,
                [](auto*, void* self, auto*, float x1, float y1, float x, float y, void*) {
                    Outline& outline = *static_cast<Outline*>(self);
                    const Vec2 control = outline.At(x1, y1), end = outline.At(x, y);
                    outline.CubicTo(Lerp(outline._pen, control, 2 / 3.f), Lerp(end, control, 2 / 3.f), end);
                },
                nullptr, nullptr);
            hb_draw_funcs_set_cubic_to_func(
                made,
                [](auto*, void* self, auto*, float x1, float y1, float x2, float y2, float x, float y, void*) {
                    Outline& outline = *static_cast<Outline*>(self);
                    outline.CubicTo(outline.At(x1, y1), outline.At(x2, y2), outline.At(x, y));
                },
                nullptr, nullptr);
            hb_draw_funcs_make_immutable(made);
            return made;
        }();
        return functions;
    }

    Vec2 At(float x, float y) const { return Vec2(x, y) * _pixels; }
    void LineTo(Vec2 end) {
        if ((end - _pen).SquaredLength() > 1e-8f) segments.push_back({_pen, end});
        _pen = end;
    }
    void CubicTo(Vec2 control1, Vec2 control2, Vec2 end) {
        constexpr float tolerance = 0.02f;
        const Vec2 start = _pen;
        const float bend =
            std::max((start - control1 * 2 + control2).Length(), (control1 - control2 * 2 + end).Length()) * 6;
        const int count = std::clamp(int(std::ceil(std::sqrt(bend / (8 * tolerance)))), 1, 64);
        for (int i = 1; i <= count; ++i) {
            const float t = float(i) / float(count), s = 1 - t;
            LineTo(start * (s * s * s) + control1 * (3 * s * s * t) + control2 * (3 * s * t * t) + end * (t * t * t));
        }
    }

    float _pixels = 1;
    Vec2 _pen, _start;
};

/// Returns the winding number of a point; nonzero means inside.
int Winding(const std::vector<Segment>& segments, Vec2 point) {
    int winding = 0;
    for (const auto& [from, to] : segments) {
        if ((from.y <= point.y) == (to.y <= point.y)) continue;
        if (from.x + (point.y - from.y) / (to.y - from.y) * (to.x - from.x) > point.x)
            winding += to.y > from.y ? 1 : -1;
    }
    return winding;
}

/// Fonts build letters from overlapping parts. Drops the pieces of edges that lie inside the letter.
std::vector<Segment> VisibleEdges(const std::vector<Segment>& segments) {
    std::vector<Segment> visible;
    std::vector<float> cuts;
    for (const Segment& segment : segments) {
        const Vec2 way = segment.to - segment.from;
        const Rect box{{std::min(segment.from.x, segment.to.x), std::min(segment.from.y, segment.to.y)},
                       {std::max(segment.from.x, segment.to.x), std::max(segment.from.y, segment.to.y)}};
        cuts.assign({0, 1});
        for (const auto& [from, to] : segments) {
            if ((from.x < box.min.x && to.x < box.min.x) || (from.x > box.max.x && to.x > box.max.x) ||
                (from.y < box.min.y && to.y < box.min.y) || (from.y > box.max.y && to.y > box.max.y))
                continue;
            const Vec2 other = to - from, gap = from - segment.from;
            const float cross = way.x * other.y - way.y * other.x;
            if (std::abs(cross) < 1e-6f) continue;
            const float t = (gap.x * other.y - gap.y * other.x) / cross, s = (gap.x * way.y - gap.y * way.x) / cross;
            if (t > 0 && t < 1 && s >= 0 && s <= 1) cuts.push_back(t);
        }
        std::sort(cuts.begin(), cuts.end());
        const Vec2 aside = Vec2(-way.y, way.x) * (0.02f / way.Length());
        for (size_t i = 1; i < cuts.size(); ++i) {
            if (cuts[i] - cuts[i - 1] < 1e-5f) continue;
            const Vec2 middle = segment.from + way * ((cuts[i] + cuts[i - 1]) / 2);
            if (Winding(segments, middle + aside) && Winding(segments, middle - aside)) continue;
            visible.push_back({segment.from + way * cuts[i - 1], segment.from + way * cuts[i]});
        }
    }
    return visible;
}

/// Marks the pixels outside the letter by a flood fill from the border that only moves closer to the letter, so it
/// can't pass through a gap that a thick outline closes. The rest are holes, including the inside of a "C".
std::vector<bool> Surroundings(const std::vector<float>& distances, int width) {
    constexpr float closed = GlyphField::HoleDepth + 2;
    std::vector<bool> around(distances.size());
    std::vector<int> open{0};  // the corner lies outside every letter
    around[0] = true;
    while (!open.empty()) {
        const int from = open.back();
        open.pop_back();
        const auto visit = [&](int to) {
            const float distance = distances[size_t(to)];
            if (around[size_t(to)] || distance > 0 || (distance > -closed && distance < distances[size_t(from)]))
                return;
            around[size_t(to)] = true;
            open.push_back(to);
        };
        if (from % width > 0) visit(from - 1);
        if (from % width < width - 1) visit(from + 1);
        if (from >= width) visit(from - width);
        if (from + width < int(distances.size())) visit(from + width);
    }
    return around;
}

}  // namespace

GlyphField GlyphField::Make(hb_font_t* font, uint32_t glyph, float weight) {
    GlyphField field;
    const std::vector<Segment> segments = Outline(font, glyph).segments;
    if (segments.empty()) return field;

    const float bolder = weight * PixelsPerEm, reach = Outside + std::max(bolder, 0.f);
    Rect box{segments[0].from, segments[0].from};
    for (const Segment& segment : segments) box = box.Joined({segment.from, segment.from});
    field.left = int(std::floor(box.min.x - reach));
    field.bottom = int(std::floor(box.min.y - reach));
    field.width = int(std::ceil(box.max.x + reach)) - field.left;
    field.height = int(std::ceil(box.max.y + reach)) - field.bottom;
    const Vec2 corner(float(field.left), float(field.bottom));

    std::vector<float> squares(size_t(field.width) * size_t(field.height), reach * reach);
    for (const Segment& edge : VisibleEdges(segments)) {
        const Vec2 from = edge.from - corner, way = edge.to - edge.from, to = from + way;
        const float scale = 1 / way.SquaredLength();
        const int left = std::max(0, int(std::min(from.x, to.x) - reach)),
                  low = std::max(0, int(std::min(from.y, to.y) - reach));
        const int right = std::min(field.width - 1, int(std::max(from.x, to.x) + reach));
        const int high = std::min(field.height - 1, int(std::max(from.y, to.y) + reach));
        for (int y = low; y <= high; ++y) {
            float* const row = squares.data() + size_t(y) * size_t(field.width);
            const float dy = float(y) + 0.5f - from.y;
            for (int x = left; x <= right; ++x) {
                const float dx = float(x) + 0.5f - from.x;
                const float t = std::clamp((dx * way.x + dy * way.y) * scale, 0.f, 1.f);
                const float ex = dx - way.x * t, ey = dy - way.y * t;
                row[x] = std::min(row[x], ex * ex + ey * ey);
            }
        }
    }

    std::vector<float> distances(squares.size());  // inside positive
    std::vector<std::pair<float, int>> crossings;
    for (int y = 0; y < field.height; ++y) {
        const float height = corner.y + float(y) + 0.5f;
        crossings.clear();
        for (const auto& [from, to] : segments)
            if ((from.y <= height) != (to.y <= height))
                crossings.emplace_back(from.x + (height - from.y) / (to.y - from.y) * (to.x - from.x) - corner.x,
                                       to.y > from.y ? 1 : -1);
        std::sort(crossings.begin(), crossings.end());
        int winding = 0;
        size_t passed = 0;
        for (int x = 0; x < field.width; ++x) {
            while (passed < crossings.size() && crossings[passed].first < float(x) + 0.5f)
                winding += crossings[passed++].second;
            const size_t i = size_t(y) * size_t(field.width) + size_t(x);
            distances[i] = (winding ? std::sqrt(squares[i]) : -std::sqrt(squares[i])) + bolder;
        }
    }

    const std::vector<bool> around = Surroundings(distances, field.width);
    field.pixels.resize(distances.size());
    for (size_t i = 0; i < distances.size(); ++i) {
        const float distance = around[i] ? distances[i] : std::max(distances[i], -HoleDepth);
        field.pixels[i] = uint8_t(std::clamp((distance + Outside) * (255 / (Outside + Inside)), 0.f, 255.f) + 0.5f);
    }
    return field;
}
