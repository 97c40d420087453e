#pragma once

#include <memory>

#include "engine/util/Math.h"

class PixelTexture;

/// Which parts of a cover are still there. Points are in world units from the cover's centre.
class ScratchMask {
public:
    static constexpr int TextureSize = 256;

    explicit ScratchMask(Vec2 coverSize);

    /// Does nothing if the centre is outside the cover.
    void EraseCircle(Vec2 centre, float radius);
    /// Erases what a round brush sweeps from one point to the other.
    void EraseLine(Vec2 start, Vec2 end, float radius);

    /// Returns 0 to 1.
    float ScratchedRatio() const { return float(_scratchedPixels) / (TextureSize * TextureSize); }
    /// 255 is covered and 0 is scratched.
    const std::shared_ptr<PixelTexture>& Texture() const { return _texture; }

private:
    void EraseBand(Vec2 start, Vec2 end, float halfWidth);
    /// Both ends are included, and may lie outside the texture.
    void EraseSpan(int y, int firstX, int lastX);
    Vec2 ToPixels(Vec2 point) const;

    Vec2 _coverSize;
    std::shared_ptr<PixelTexture> _texture;
    int _scratchedPixels = 0;
};
