#include "home/daily_bonus/ScratchMask.h"

#include "engine/render/Material.h"
#include "engine/util/Numbers.h"

static constexpr uint8_t Covered = 255;
static constexpr int LastPixel = ScratchMask::TextureSize - 1;

static int Round(float value) { return int(RoundToEven(value)); }

ScratchMask::ScratchMask(Vec2 coverSize)
    : _coverSize(coverSize),
      _texture(std::make_shared<PixelTexture>(TextureSize, TextureSize, Covered, PixelTexture::Filter::Smooth)) {}

Vec2 ScratchMask::ToPixels(Vec2 point) const {
    return Vec2(point.x / _coverSize.x + 0.5f, point.y / _coverSize.y + 0.5f) * float(TextureSize);
}

void ScratchMask::EraseSpan(int y, int firstX, int lastX) {
    firstX = std::max(firstX, 0);
    lastX = std::min(lastX, LastPixel);
    if (y < 0 || y > LastPixel || firstX > lastX) return;
    uint8_t* const row = _texture->Pixels() + y * TextureSize;
    const int erased = int(std::count(row + firstX, row + lastX + 1, Covered));
    if (erased == 0) return;
    std::fill(row + firstX, row + lastX + 1, 0);
    _scratchedPixels += erased;
    _texture->UploadRows(y, 1);
}

void ScratchMask::EraseCircle(Vec2 centre, float radius) {
    const Vec2 pixel = ToPixels(centre);
    if (pixel.x < 0 || pixel.y < 0 || pixel.x >= TextureSize || pixel.y >= TextureSize) return;
    const int x = std::min(Round(pixel.x), LastPixel), y = std::min(Round(pixel.y), LastPixel);
    const int r = Round(radius * TextureSize / std::max(_coverSize.x, _coverSize.y));
    for (int dy = -r; dy < r; ++dy) {
        const int reach = int(std::sqrt(r * r - dy * dy));
        EraseSpan(y + dy, x - reach, x + std::min(reach, r - 1));
    }
}

void ScratchMask::EraseLine(Vec2 start, Vec2 end, float radius) {
    EraseBand(start, end, radius);
    EraseCircle(start, radius);
    EraseCircle(end, radius);
}

/// Fills the rectangle row by row, between the points where the row crosses its edges.
void ScratchMask::EraseBand(Vec2 start, Vec2 end, float halfWidth) {
    const Vec2 along = end - start;
    const float length = std::hypot(along.x, along.y);
    if (length == 0) return;
    const Vec2 side = Vec2(-along.y, along.x) * (halfWidth / length);
    const Vec2 corners[] = {ToPixels(start + side), ToPixels(end + side), ToPixels(end - side), ToPixels(start - side)};
    for (int y = 0; y < TextureSize; ++y) {
        const float row = float(y);
        float left = TextureSize, right = -1;
        for (size_t i = 0; i < 4; ++i) {
            const Vec2 a = corners[i], b = corners[(i + 1) % 4];
            if ((a.y <= row) == (b.y <= row)) continue;
            const float x = a.x + (b.x - a.x) * (row - a.y) / (b.y - a.y);
            left = std::min(left, x);
            right = std::max(right, x);
        }
        if (left <= right) EraseSpan(y, Round(left), Round(right));
    }
}
