/*
 * Streams the vertices and indices of quads to GL through a ring of three buffer sets, each with
 * its own vertex array. A frame goes `Open`, writing the vertices, `Send`, then the draw calls;
 * the next `Open` puts a fence behind those calls and moves on. Before a set is used again its
 * fence is waited for, which lets the mapping go unsynchronized.
 */
#include "engine/render/pipeline/VertexStream.h"

#include <epoxy/gl.h>

void VertexStream::Start() {
    for (Buffer& buffer : _buffers) {
        glGenVertexArrays(1, &buffer.arrays);
        glGenBuffers(1, &buffer.vertices);
        glGenBuffers(1, &buffer.indices);
        glBindVertexArray(buffer.arrays);
        glBindBuffer(GL_ARRAY_BUFFER, buffer.vertices);
        // The vertex array remembers this binding, so `Send` can fill the indices without binding
        // the buffer again.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer.indices);
        using Vertex = DrawList::Vertex;
        const auto attribute = [](GLuint place, int count, GLenum type, bool toOne, size_t offset) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, count, type, toOne, sizeof(Vertex), reinterpret_cast<const void*>(offset));
        };
        // The numbers match the `layout(location)` of the vertex shader. With `toOne`, integers
        // are scaled: a `u` of 65535 arrives as 1.
        attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, position));
        attribute(1, 2, GL_UNSIGNED_SHORT, true, offsetof(Vertex, u));
        attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
        attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, second));
        attribute(4, 2, GL_UNSIGNED_SHORT, true, offsetof(Vertex, place));
        // The layer too: some chips convert attributes of three bytes in each frame.
        attribute(5, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, values));
    }
}

void VertexStream::Stop() {
    for (Buffer& buffer : _buffers) {
        glDeleteVertexArrays(1, &buffer.arrays);
        glDeleteBuffers(1, &buffer.vertices);
        glDeleteBuffers(1, &buffer.indices);
        glDeleteSync(static_cast<GLsync>(buffer.drawn));
        buffer = {};
    }
}

DrawList::Vertex* VertexStream::Open(uint32_t quads) {
    glDeleteSync(static_cast<GLsync>(_buffers[_current].drawn));
    _buffers[_current].drawn =
        glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);  // all draw calls that use it have been issued
    _current = (_current + 1) % int(std::size(_buffers));
    Buffer& buffer = _buffers[_current];
    // Waits one second at most (the limit is in nanoseconds). The flush bit makes sure that the
    // fence itself gets submitted, or the wait could last until the limit.
    if (buffer.drawn) glClientWaitSync(static_cast<GLsync>(buffer.drawn), GL_SYNC_FLUSH_COMMANDS_BIT, 1'000'000'000);

    glBindVertexArray(buffer.arrays);
    glBindBuffer(GL_ARRAY_BUFFER, buffer.vertices);
    const size_t bytes = size_t(quads) * 4 * sizeof(DrawList::Vertex);
    // Storage only grows here; 100 quads need room for 400 vertices.
    if (bytes > buffer.vertexBytes) {
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), nullptr, GL_STREAM_DRAW);
        buffer.vertexBytes = bytes;
    }
    return static_cast<DrawList::Vertex*>(glMapBufferRange(GL_ARRAY_BUFFER, 0, GLsizeiptr(buffer.vertexBytes),
                                                           GL_MAP_WRITE_BIT | GL_MAP_UNSYNCHRONIZED_BIT));
}

void VertexStream::Send(const DrawList::Vertex* instead, uint32_t quads, std::span<const uint32_t> indices) {
    Buffer& buffer = _buffers[_current];
    glBindVertexArray(buffer.arrays);
    glBindBuffer(GL_ARRAY_BUFFER, buffer.vertices);
    // The card can't draw from the buffer while it is mapped.
    glUnmapBuffer(GL_ARRAY_BUFFER);
    if (instead) {
        buffer.vertexBytes = size_t(quads) * 4 * sizeof(DrawList::Vertex);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(buffer.vertexBytes), instead, GL_STREAM_DRAW);
    }
    if (indices.size_bytes() > buffer.indexBytes) {
        // Half as much again, so that a slowly growing scene doesn't reallocate in each frame:
        // 6000 bytes needed make 9000.
        buffer.indexBytes = indices.size_bytes() * 3 / 2;
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(buffer.indexBytes), nullptr, GL_STREAM_DRAW);
    }
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, 0, GLsizeiptr(indices.size_bytes()), indices.data());
}
