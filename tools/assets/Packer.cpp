/*
 * Places rectangles one by one on a skyline, a list of flat steps that begins as a single one at y
 * 0. Pack takes the tallest first, asks HeightOn for the y at each step and uses the smallest.
 * Raise then updates the skyline. The steps stay sorted by x and cover the page's width without
 * gaps, which both helpers rely on.
 */
#include "Packer.h"

#include <algorithm>
#include <numeric>

namespace {

/// The upper border of what is placed so far, as flat steps from left to right.
struct Step {
    int x, y, width;
};

/// Where a rectangle put on the steps from `first` on would lie, or -1 if it sticks out.
int HeightOn(const std::vector<Step>& skyline, size_t first, int rectWidth, int pageWidth) {
    if (skyline[first].x + rectWidth > pageWidth) return -1;
    int y = 0;
    // The highest step below the rectangle carries it: over steps at y 3 and y 5 it lies at 5. The
    // width check above keeps `first` inside the list.
    for (int left = rectWidth; left > 0; left -= skyline[first++].width) y = std::max(y, skyline[first].y);
    return y;
}

// Puts the rectangle's edge in as a new step and takes its width from the steps behind it. On a
// single step of width 10, a 4 x 3 rectangle leaves {0, 3, 4} and {4, 0, 6}.
void Raise(std::vector<Step>& skyline, size_t first, const PackedRect& rect) {
    skyline.insert(skyline.begin() + ptrdiff_t(first), {rect.x, rect.y + rect.height, rect.width});
    for (size_t next = first + 1; next < skyline.size();) {
        const int covered = rect.x + rect.width - skyline[next].x;
        if (covered <= 0) break;
        if (covered < skyline[next].width) {
            skyline[next].x += covered;
            skyline[next].width -= covered;
            break;
        }
        skyline.erase(skyline.begin() + ptrdiff_t(next));
    }
}

}  // namespace

bool Pack(std::vector<PackedRect>& rects, int width, int height) {
    std::vector<size_t> order(rects.size());
    std::iota(order.begin(), order.end(), 0);
    // Equal sizes keep the caller's order, so the same input gives the same layout.
    std::ranges::stable_sort(order, [&](size_t a, size_t b) {
        return std::pair(rects[a].height, rects[a].width) > std::pair(rects[b].height, rects[b].width);
    });

    std::vector<Step> skyline{{0, 0, width}};
    for (const size_t index : order) {
        PackedRect& rect = rects[index];
        // One more than the largest y that fits: on a page 100 high, a rectangle of 30 starts with
        // 71 and may lie at 70 at most.
        int best = height - rect.height + 1;
        size_t place = skyline.size();
        for (size_t i = 0; i < skyline.size(); ++i) {
            const int y = HeightOn(skyline, i, rect.width, width);
            // Of equally good places the leftmost wins.
            if (y >= 0 && y < best) {
                best = y;
                place = i;
            }
        }
        if (place == skyline.size()) return false;
        rect.x = skyline[place].x;
        rect.y = best;
        Raise(skyline, place, rect);
    }
    return true;
}
