#pragma once

#include <span>

#include "engine/render/pipeline/DrawList.h"

/// Hands each frame's vertices to the graphics card. They are written straight into its memory, in turn into one of
/// several buffers, so that nobody waits for a frame that is still being drawn.
class VertexStream {
public:
    void Start();
    void Stop();

    /// Returns room for that many quads, valid until `Send`.
    DrawList::Vertex* Open(uint32_t quads);
    /// If the vertices didn't fit, pass them as `instead` and they are copied.
    void Send(const DrawList::Vertex* instead, uint32_t quads, std::span<const uint32_t> indices);

private:
    struct Buffer {
        unsigned arrays = 0, vertices = 0, indices = 0;
        size_t vertexBytes = 0, indexBytes = 0;
        void* drawn = nullptr;  // signals that the card has read it
    };
    Buffer _buffers[3];
    int _current = 0;
};
