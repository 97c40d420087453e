/*
 * Keeps the game's picture in an offscreen framebuffer and copies it out, either scaled into the
 * window or as a PNG. `Start` only creates the names of the GL objects; `Begin` gives them storage
 * once a size is known, and later draw calls land in that target. Until the first `Begin` the
 * width is zero, which `Show` and `Save` take as having no picture. Both read the colour that the
 * last frame left behind.
 */
#include "engine/render/Picture.h"

#include <epoxy/gl.h>
#include <png.h>

#include "engine/core/Log.h"
#include "engine/platform/Files.h"

void Picture::Start() {
    glGenFramebuffers(1, &_framebuffer);
    glGenRenderbuffers(1, &_color);
    glGenRenderbuffers(1, &_stencil);
}

// Clearing the fields also sets the size to zero, so that after another `Start` the next `Begin`
// gives the new buffers storage even at the old size.
void Picture::Stop() {
    glDeleteFramebuffers(1, &_framebuffer);
    glDeleteRenderbuffers(1, &_color);
    glDeleteRenderbuffers(1, &_stencil);
    *this = {};
}

void Picture::Begin(int width, int height, Color background) {
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
    // Storage is made anew only when the size changes; in a steady frame the old buffers are just
    // cleared.
    if (width != _width || height != _height) {
        _width = width;
        _height = height;
        glBindRenderbuffer(GL_RENDERBUFFER, _color);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _color);
        glBindRenderbuffer(GL_RENDERBUFFER, _stencil);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _stencil);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) !=
            GL_FRAMEBUFFER_COMPLETE) {  // some cards want depth beside the stencil
            glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _stencil);
        }
    }
    glViewport(0, 0, width, height);
    glClearColor(background.r, background.g, background.b, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Picture::End() {
    // Only the stencil is given up. The colour must survive, since `Show` and `Save` read it
    // later.
    constexpr GLenum unneeded = GL_STENCIL_ATTACHMENT;
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &unneeded);
}

// The tighter side decides the scale. A picture of 1920 x 1080 in a window of 1280 x 1024 gets
// min(0.667, 0.948), so it becomes 1280 x 720 at x = 0, y = 152.
Fitted::Fitted(int pictureWidth, int pictureHeight, int windowWidth, int windowHeight)
    : scale(std::min(float(windowWidth) / float(pictureWidth), float(windowHeight) / float(pictureHeight))) {
    width = int(std::lround(float(pictureWidth) * scale));
    height = int(std::lround(float(pictureHeight) * scale));
    x = (windowWidth - width) / 2;
    y = (windowHeight - height) / 2;
}

void Picture::Show(int windowWidth, int windowHeight) const {
    if (_width == 0) return;
    const Fitted at(_width, _height, windowWidth, windowHeight);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // Blitting leaves the bars beside the picture untouched, so they are painted black first.
    if (at.width != windowWidth || at.height != windowHeight) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    glBlitFramebuffer(0, 0, _width, _height, at.x, at.y, at.x + at.width, at.y + at.height, GL_COLOR_BUFFER_BIT,
                      at.scale == 1 ? GL_NEAREST : GL_LINEAR);
}

bool Picture::Save(const std::string& path) const {
    if (_width == 0) return false;
    std::vector<uint8_t> pixels(size_t(_width) * size_t(_height) * 4);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // Squeezes out alpha within the same buffer. Going forward is essential: pixel 1 moves from
    // bytes 4-6 to 3-5, so writing never reaches a pixel that is still to be read.
    for (size_t i = 0; i < size_t(_width) * size_t(_height); ++i) std::copy_n(&pixels[i * 4], 3, &pixels[i * 3]);
    return WritePng(path, _width, _height, pixels.data());
}

bool WritePng(const std::string& path, int width, int height, const uint8_t* pixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width);
    image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGB;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // Takes the largest size the PNG could have. `size` goes in as that capacity and comes back as
    // the bytes really used.
    std::string file(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = file.size();
    // The negative stride tells libpng that the bottom row comes first in memory, as OpenGL
    // delivers it.
    const bool good = png_image_write_to_memory(&image, file.data(), &size, 0, pixels, -width * 3, nullptr) &&
                      Files::Write(path, {file.data(), size});
    if (!good) EngineLog::Error("can't write " + path + ": " + image.message);
    return good;
}
