/*
 * Draws a sprite's SVG or PNG file with cairo and librsvg and returns its pixels as premultiplied
 * RGBA. Draw picks the reader by the file's extension; both readers fill in the canvas in file
 * pixels and return an ARGB32 surface. Draw then sets the area to keep in drawn pixels, lets Trim
 * narrow it unless the rule keeps borders, and copies it out. Failures of cairo and librsvg become
 * std::runtime_error with a readable message.
 */
#include "Raster.h"

#include <cairo.h>
#include <librsvg/rsvg.h>

#include <cmath>
#include <cstring>
#include <memory>
#include <stdexcept>

#include "Build.h"
#include "SvgParts.h"

namespace {

struct SurfaceDeleter {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
};
using Surface = std::unique_ptr<cairo_surface_t, SurfaceDeleter>;

// Cairo reports a failure through the status of the returned surface, not by a null pointer.
Surface NewSurface(int width, int height) {
    Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("is too large to be drawn");
    return surface;
}

using Drawing = std::unique_ptr<RsvgHandle, decltype(&g_object_unref)>;

// Takes over the error, so the message is copied before the error is freed.
void ThrowIf(GError* error) {
    if (!error) return;
    const std::string message = error->message;
    g_error_free(error);
    throw std::runtime_error(message);
}

Drawing ReadSvg(const std::string& text) {
    GError* error = nullptr;
    // Owned before the error check, so it is released if ThrowIf throws.
    Drawing drawing(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error),
                    g_object_unref);
    ThrowIf(error);
    return drawing;
}

/// Fits the drawing's box into the surface.
Surface Render(const Drawing& drawing, double width, double height) {
    // Takes off 0.01 first, so that a rounding error such as 150.000001 doesn't add an empty
    // column, while 49.5 still becomes 50.
    Surface surface = NewSurface(int(std::ceil(width - 0.01)), int(std::ceil(height - 0.01)));
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()), cairo_destroy);
    const RsvgRectangle area{0, 0, width, height};
    GError* error = nullptr;
    rsvg_handle_render_document(drawing.get(), context.get(), &area, &error);
    ThrowIf(error);
    cairo_surface_flush(surface.get());
    return surface;
}

/// Returns whether clearly visible shapes go on outside the drawing's box. Draws a wider box at half the size to see
/// them.
bool IsCutOff(std::string text, const RsvgRectangle& box) {
    constexpr double Scale = 0.5;
    constexpr int Margin = 30, Tolerance = 1;  // in drawn pixels; outlines may just touch the edge
    constexpr uint32_t VisibleAlpha = 64;

    // The value begins after the first quote behind "viewBox" and ends at the next quote of the
    // same sort.
    const size_t begin = text.find_first_of("\"'", text.find("viewBox")) + 1, end = text.find(text[begin - 1], begin);
    std::string wider;
    // The margin of 30 drawn pixels is 60 in the file at this scale. A box of "0 0 100 80" becomes
    // "-60 -60 220 200", drawn on 110 x 100 pixels.
    for (const double value : {box.x - Margin / Scale, box.y - Margin / Scale, box.width + 2 * Margin / Scale,
                               box.height + 2 * Margin / Scale})
        wider += std::to_string(value) + " ";
    text.replace(begin, end - begin, wider);

    const double width = box.width * Scale, height = box.height * Scale;
    const Surface surface = Render(ReadSvg(text), width + 2 * Margin, height + 2 * Margin);
    // The stride is in bytes, and rows may be padded, so it has to be used instead of the width to
    // step from row to row.
    const int stride = cairo_image_surface_get_stride(surface.get()) / 4;
    const auto* pixels = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface.get()));
    // For a box 50 drawn pixels wide, columns 29 to 80 count as inside: the box itself lies at 30
    // to 79, with one more on either side.
    const auto isInside = [](int at, double size) {
        return at >= Margin - Tolerance && at < Margin + std::ceil(size) + Tolerance;
    };
    // The top byte of an ARGB32 pixel is its alpha. Faint pixels, up to 64 of 255, are let pass
    // even outside the box.
    for (int y = 0; y < cairo_image_surface_get_height(surface.get()); ++y)
        for (int x = 0; x < cairo_image_surface_get_width(surface.get()); ++x)
            if (pixels[y * stride + x] >> 24 > VisibleAlpha && !(isInside(x, width) && isInside(y, height)))
                return true;
    return false;
}

Surface DrawSvg(const std::string& text, const SpriteSource& sprite, RasterPlace& place) {
    const Drawing drawing = ReadSvg(text);
    gboolean hasBox = false;
    RsvgRectangle box;
    // Only the viewBox is asked for, since the canvas and the drawn size both come from it and not
    // from the width and height attributes.
    rsvg_handle_get_intrinsic_dimensions(drawing.get(), nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
    if (!hasBox || box.width <= 0 || box.height <= 0) throw std::runtime_error("has no viewBox");
    // Checked before the real drawing, at the price of a second parse and a small rendering. Rules
    // that may be cropped skip it.
    if (!sprite.rule.MayBeCropped() && IsCutOff(text, box))
        throw std::runtime_error(sprite.name + " is cut off by the viewBox: enlarge it, or mark it as \"cropped\"");
    // Stays in the file's own units, whatever the scale. The origin needn't be 0, 0.
    place = {.canvasX = float(box.x),
             .canvasY = float(box.y),
             .canvasWidth = float(box.width),
             .canvasHeight = float(box.height)};

    double width = box.width * sprite.rule.scale, height = box.height * sprite.rule.scale;
    // A fractional size would leave the last row or column half covered, which shows where tiles
    // or slices meet. A length of 33 at scale 1.5 is 49.5 and becomes 50; tiny ones keep at least
    // one pixel.
    if (sprite.rule.KeepsBorders()) {  // whole edges
        width = std::max(1.0, std::round(width));
        height = std::max(1.0, std::round(height));
    }
    return Render(drawing, width, height);
}

Surface ReadPng(const std::filesystem::path& path, RasterPlace& place) {
    const Surface png(cairo_image_surface_create_from_png(path.c_str()));
    // The success status is 0, so only failures enter here.
    if (const cairo_status_t status = cairo_surface_status(png.get()))
        throw std::runtime_error(cairo_status_to_string(status));
    const int width = cairo_image_surface_get_width(png.get()), height = cairo_image_surface_get_height(png.get());
    // The canvas begins at 0, 0 and has the size of the image; the rule's scale plays no part in
    // drawing a PNG.
    place = {.canvasWidth = float(width), .canvasHeight = float(height)};

    Surface surface = NewSurface(width, height);  // files without alpha have another format
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()), cairo_destroy);
    // Painting onto the new, transparent surface converts the image to the 32-bit premultiplied
    // format that Draw reads.
    cairo_set_source_surface(context.get(), png.get(), 0, 0);
    cairo_paint(context.get());
    return surface;
}

/// Trims the transparent borders except for one pixel, which softens the edge at subpixel positions.
void Trim(RasterPlace& place, const uint32_t* pixels, int stride, int width, int height) {
    // Starts with an inside-out box, which stays so if no pixel is visible. `right` and `bottom`
    // lie one past the last visible pixel.
    int left = width, top = height, right = 0, bottom = 0;
    // An alpha of 0 or 1 counts as transparent.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (pixels[y * stride + x] >> 24 > 1) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    // A wholly transparent drawing still keeps a few pixels, at most 2 x 2, so that the size is
    // never zero.
    if (left >= right) {
        left = top = 0;
        right = bottom = 1;
    }
    // Visible columns 10 to 19 give left 10 and right 20, so x is 9 and the width 12. At the edge
    // of the surface there is no extra pixel to keep.
    place.x = std::max(left - 1, 0);
    place.y = std::max(top - 1, 0);
    place.width = std::min(right + 1, width) - place.x;
    place.height = std::min(bottom + 1, height) - place.y;
}

}  // namespace

Raster Draw(const std::filesystem::path& assets, const SpriteSource& sprite) {
    Raster result;
    RasterPlace& place = result.place;
    Surface surface;
    if (sprite.file.extension() == ".png") {
        surface = ReadPng(assets / sprite.file, place);
    } else {
        std::string text = ReadFile(assets / sprite.file);
        // Elements are removed before the drawing is parsed, so the check for cut-off shapes sees
        // only the parts that are left. The viewBox, and with it the canvas, stays that of the
        // whole file.
        if (!sprite.rule.parts.empty()) text = OnlyParts(text, sprite.rule.parts);
        surface = DrawSvg(text, sprite, place);
    }
    // Cairo may hold back drawing operations; the pixels may only be read after a flush.
    cairo_surface_flush(surface.get());
    const int width = cairo_image_surface_get_width(surface.get()),
              height = cairo_image_surface_get_height(surface.get());
    const int stride = cairo_image_surface_get_stride(surface.get()) / 4;
    const auto* pixels = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface.get()));

    // The whole surface is kept unless Trim narrows it; x and y are still 0 here.
    place.width = width;
    place.height = height;
    if (!sprite.rule.KeepsBorders()) Trim(place, pixels, stride, width, height);

    result.pixels.resize(size_t(place.width) * size_t(place.height) * 4);
    uint8_t* out = result.pixels.data();
    for (int y = place.y; y < place.y + place.height; ++y)
        for (int x = place.x; x < place.x + place.width; ++x) {
            // The colours are already premultiplied, so only the order changes: 0x80402010 is
            // written as 40 20 10 80. Shifts make this independent of the machine's byte order.
            const uint32_t argb = pixels[y * stride + x];
            *out++ = uint8_t(argb >> 16);
            *out++ = uint8_t(argb >> 8);
            *out++ = uint8_t(argb);
            *out++ = uint8_t(argb >> 24);
        }
    return result;
}
