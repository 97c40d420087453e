/*
 * Keeps the registry of shader sources, turns them into GL programs when they are first asked for,
 * and feeds those programs their uniforms. Static `ShaderSource` objects link themselves into a
 * list and receive the numbers that index the program table. `BeginFrame` stores the view and
 * time; `Use` then selects a program, compiling it if needed, and passes on the frame's values and
 * the material's. `Current` and the frame and version marks in `Program` spare repeated GL calls,
 * so they must be kept in step with the real GL state. Compiling, using and deleting programs need
 * a current GL context.
 */
#include "engine/render/pipeline/Shaders.h"

#include <epoxy/gl.h>

#include "engine/core/Log.h"
#include "engine/render/Sprite.h"
#include "engine/render/Textures.h"

// ---- sources ----

static const ShaderSource*& FirstSource() {
    // A function-local static is ready before any source registers, whichever file's static
    // objects are constructed first.
    static const ShaderSource* first = nullptr;
    return first;
}

// `index` is taken before the object becomes the head, so the first source gets 0 and the next 1.
// The list holds bare pointers: a source must live as long as there are lookups.
ShaderSource::ShaderSource(const char* name, std::string fragment)
    : name(name), fragment(std::move(fragment)), index(Count()), next(FirstSource()) {
    FirstSource() = this;
}

// The head is the newest source and has the highest number, so no walk is needed: a head with
// index 4 means 5 sources.
int ShaderSource::Count() { return FirstSource() ? FirstSource()->index + 1 : 0; }
// Searches from the newest, so of two sources with the same name the later one wins. Null if there
// is none.
const ShaderSource* ShaderSource::Find(std::string_view name) {
    const ShaderSource* source = FirstSource();
    while (source && source->name != name) source = source->next;
    return source;
}
const ShaderSource* ShaderSource::Find(int index) {
    const ShaderSource* source = FirstSource();
    while (source && source->index != index) source = source->next;
    return source;
}

// `view` holds the scale in xy and the offset in zw. The layer arrives as a byte scaled to 0..1,
// so 7 comes in as 7/255 and the factor 255 brings it back.
static constexpr const char* VertexShader = R"(#version 300 es
layout(location = 0) in vec2 inPosition;
layout(location = 1) in vec2 inUv;
layout(location = 2) in vec4 inColor;
layout(location = 3) in vec4 inSecond;
layout(location = 4) in vec2 inPlace;
layout(location = 5) in vec4 inValuesAndLayer;
uniform vec4 view;
out vec2 uv, place;
out vec4 color, second;
out vec3 values;
flat out float layer;
flat out vec4 corners;  // two opposite corners of the sprite, where `place` holds the other one
void main() {
    uv = inUv;
    place = inPlace;
    color = inColor;
    second = inSecond;
    values = inValuesAndLayer.xyz;
    layer = inValuesAndLayer.w * 255.0;
    corners = vec4(inUv, inPlace);
    gl_Position = vec4(inPosition * view.xy + view.zw, 0.0, 1.0);
}
)";

// Goes in front of each fragment source, since `#version` has to come first. In `Map`, `where`
// runs from 0 at the first corner to 1 at the opposite one.
static constexpr const char* FragmentStart = R"(#version 300 es
precision highp float;
precision mediump sampler2DArray;
in vec2 uv, place;
in vec4 color, second;
in vec3 values;
flat in float layer;
uniform sampler2DArray picture;
uniform float time;
out vec4 result;
vec4 Picture(vec2 at) { return texture(picture, vec3(at, layer)); }
vec4 Map(sampler2DArray map, vec4 corners, float mapLayer, vec2 where) { return texture(map, vec3(mix(corners.xy, corners.zw, where), mapLayer)); }
)";

// ---- programs ----

namespace {

struct Uniform {
    PropertyId property;
    GLenum type;
    GLint place;
};
struct Map {
    PropertyId property;
    int unit;
    GLint rect, layer;
};
struct Program {
    GLuint name = 0;
    GLint view = -1, time = -1;
    std::vector<Uniform> uniforms;
    std::vector<Map> maps;
    uint32_t materialVersion = 0;  // version of the material whose values are loaded
    uint32_t frame = 0;            // the last frame whose uniforms it received
};

std::vector<Program>& Programs() {
    // On the heap and not deleted, so it outlives static destruction at exit. Indexed by
    // `ShaderSource::index`.
    static auto* programs = new std::vector<Program>();
    return *programs;
}
float View[4], Now = 0;
uint32_t Frame = 0;
// The program in use as far as known here; -1 forces the next `Use` to select its program anew.
int Current = -1;

GLuint Compile(GLenum kind, const char* const* parts, int count, const char* name) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, count, parts, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char text[1000] = {};
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        EngineLog::Error(std::string("shader ") + name + ": " + text);
    }
    return shader;
}

Program Make(const ShaderSource& source) {
    Program program;
    program.name = glCreateProgram();
    const char* const parts[] = {FragmentStart, source.fragment.c_str()};
    const GLuint shaders[] = {Compile(GL_VERTEX_SHADER, &VertexShader, 1, source.name),
                              Compile(GL_FRAGMENT_SHADER, parts, 2, source.name)};
    for (GLuint shader : shaders) glAttachShader(program.name, shader);
    glLinkProgram(program.name);
    // Attached shaders are only marked here; GL frees them along with the program.
    for (GLuint shader : shaders) glDeleteShader(shader);
    // `glUniform1i` below writes to the program in use, so it must be selected first. `Current`
    // records that for `Use`.
    glUseProgram(program.name);
    Current = source.index;

    const auto place = [&](const std::string& name) { return glGetUniformLocation(program.name, name.c_str()); };
    program.view = place("view");
    program.time = place("time");
    GLint count = 0;
    glGetProgramiv(program.name, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char text[100] = {};
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(program.name, GLuint(i), sizeof text, nullptr, &size, &type, text);
        const std::string name = text;
        // Material properties are told by their leading underscore; `view`, `time` and `picture`
        // are skipped.
        if (name[0] != '_') continue;
        if (type == GL_SAMPLER_2D_ARRAY) {
            const int unit = int(program.maps.size()) + 1;  // 0 is the look's texture
            program.maps.push_back({PropertyId(name), unit, place(name + "Rect"), place(name + "Layer")});
            glUniform1i(place(name), unit);
        } else {
            program.uniforms.push_back({PropertyId(name), type, place(name)});
        }
    }
    // `_ScratchMapRect` and `_ScratchMapLayer`, for example, are listed as ordinary uniforms too.
    // Left there, `SetValue` could overwrite with 0 what `BindMap` has set. This waits until the
    // loop is done because a map may be listed after its rectangle.
    std::erase_if(program.uniforms, [&](const Uniform& uniform) {
        return std::any_of(program.maps.begin(), program.maps.end(),
                           [&](const Map& map) { return uniform.place == map.rect || uniform.place == map.layer; });
    });
    return program;
}

Program& Prepared(int shader) {
    auto& programs = Programs();
    // Makes room for all sources at once, so references handed out stay valid while no further
    // source registers.
    if (programs.size() <= size_t(shader)) programs.resize(size_t(ShaderSource::Count()));
    Program& program = programs[size_t(shader)];
    if (!program.name) program = Make(*ShaderSource::Find(shader));
    return program;
}

/// Uniforms that the material doesn't set are 0.
void SetValue(const Uniform& uniform, const Material::Value* value) {
    Color numbers(0, 0, 0, 0);
    if (value) {
        // A single number fills all four components, so a vec4 uniform set to 0.5 becomes (0.5,
        // 0.5, 0.5, 0.5); a pair leaves the last two at 0.
        if (const float* number = std::get_if<float>(value))
            numbers = {*number, *number, *number, *number};
        else if (const Vec2* pair = std::get_if<Vec2>(value))
            numbers = {pair->x, pair->y, 0, 0};
        else if (const Color* color = std::get_if<Color>(value))
            numbers = *color;
    }
    switch (uniform.type) {
        case GL_FLOAT: glUniform1f(uniform.place, numbers.r); break;
        case GL_INT: glUniform1i(uniform.place, int(numbers.r)); break;
        case GL_FLOAT_VEC2: glUniform2f(uniform.place, numbers.r, numbers.g); break;
        case GL_FLOAT_VEC4: glUniform4f(uniform.place, numbers.r, numbers.g, numbers.b, numbers.a); break;
        default: break;
    }
}

/// Binds white if the material has no texture for it.
void BindMap(const Map& map, const Material::Value* value) {
    uint16_t texture = Textures::White;
    float layer = 0;
    Rect corners{{0, 0}, {1, 1}};  // where the picture's lower left and upper right corners lie
    if (value) {
        if (const auto* pixels = std::get_if<std::shared_ptr<PixelTexture>>(value); pixels && *pixels) {
            texture = Textures::Of(**pixels);
        } else if (const auto* sprite = std::get_if<Asset<Sprite>>(value); sprite && *sprite) {
            const Textures::Place place = Textures::Of(**sprite);
            const Rect uv = (*sprite)->UvRect();
            texture = place.texture;
            layer = place.layer;
            // v grows downwards, so the lower left corner takes the larger v: a picture from (0.2,
            // 0.4) to (0.5, 0.8) gives (0.2, 0.8) and (0.5, 0.4).
            corners = {{uv.min.x, uv.max.y}, {uv.max.x, uv.min.y}};
        }
    }
    Textures::Bind(texture, map.unit);
    glUniform4f(map.rect, corners.min.x, corners.min.y, corners.max.x, corners.max.y);
    glUniform1f(map.layer, layer);
}

}  // namespace

// The number is stored in the material, where `Of` finds it, so the search by name isn't repeated
// while it stays there. An unknown name is drawn as a plain sprite.
void Shaders::Find(const Material& material) {
    const ShaderSource* source = ShaderSource::Find(material.Shader());
    if (!source) EngineLog::ErrorOnce("unknown shader " + material.Shader());
    material._shaderIndex = source ? source->index : Sprite();
}

void Shaders::Start() { Current = -1; }

void Shaders::Stop() {
    for (Program& program : Programs())
        if (program.name) glDeleteProgram(program.name);
    // With an empty table a later `Use` compiles again, as a new context requires.
    Programs().clear();
}

void Shaders::BeginFrame(const float (&view)[4], float time) {
    std::copy(std::begin(view), std::end(view), View);
    Now = time;
    // Starts at 0 like `Program::frame`, so the first frame is 1 and a new program counts as not
    // yet served.
    ++Frame;
    Current = -1;
}

void Shaders::Use(int shader, const Material* material) {
    Program& program = Prepared(shader);
    if (Current != shader) glUseProgram(program.name);
    Current = shader;
    // Uniforms belong to a program, so each one gets the view and time at its first use in a
    // frame.
    if (program.frame != Frame) {
        program.frame = Frame;
        glUniform4f(program.view, View[0], View[1], View[2], View[3]);
        if (program.time >= 0) glUniform1f(program.time, Now);
    }
    if (!material) return;
    // Texture units are shared between programs, so maps are bound again even if the material is
    // unchanged.
    for (const Map& map : program.maps) BindMap(map, material->Find(map.property));
    // A program keeps its uniform values, so the same version means nothing to load. This needs
    // versions that differ between materials, not just between changes of one.
    if (program.materialVersion == material->Version()) return;
    program.materialVersion = material->Version();
    for (const Uniform& uniform : program.uniforms) SetValue(uniform, material->Find(uniform.property));
}

// Goes by number and stops after one program, so repeated calls spread the compiling. Does nothing
// once all are ready.
void Shaders::PrepareNext() {
    const auto& programs = Programs();
    for (int i = 0; i < ShaderSource::Count(); ++i)
        if (size_t(i) >= programs.size() || !programs[size_t(i)].name) {
            Prepared(i);
            return;
        }
}
