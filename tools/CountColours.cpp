// Prints how many colours a PNG file has:
//     count_colours picture.png
// An empty picture has one, a plain gradient a few hundred.

#include <cairo.h>

#include <cstdint>
#include <cstdio>
#include <unordered_set>

int main(int argc, char** argv) {
    cairo_surface_t* const picture = cairo_image_surface_create_from_png(argc == 2 ? argv[1] : "");
    if (cairo_surface_status(picture) != CAIRO_STATUS_SUCCESS) {
        std::fputs("usage: count_colours <png file>\n", stderr);
        return 1;
    }
    const int stride = cairo_image_surface_get_stride(picture) / 4, height = cairo_image_surface_get_height(picture);
    const auto* const pixels = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(picture));
    std::printf("%zu\n", std::unordered_set<uint32_t>(pixels, pixels + stride * height).size());
    cairo_surface_destroy(picture);
}
