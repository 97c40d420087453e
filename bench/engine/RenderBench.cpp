/*
 * Measures the CPU cost of drawing 5000 sprites and of stepping particles. Crowd creates the
 * sprites and moves some before each measurement. One benchmark draws them with layers, orders and
 * masks; another draws them unsorted, in turn with SdlRenderer, which builds the same quads itself
 * and serves as the yardstick. Both pass their times to the library by hand and report a low
 * percentile, while the particle benchmark uses the library's own clock and has no graphics.
 */
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/particles/ParticleSystem.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"
#include "engine/util/Random.h"

namespace {

constexpr int SpriteCount = 5000;

/// Sprites of three atlases all over the screen, a tenth of them moving.
struct Crowd {
    // OneOrder leaves layer, order and depth alone and groups sprites by atlas; the other mixes
    // the atlases and gives the sorter and the masks work.
    enum class Sorting { OneOrder, ByLayerOrderAndDepth };

    Crowd(TestEngine& engine, Sorting sorting) {
        // Half the visible height: 16 units high and, at 72 x 128, 9 wide. The positions below
        // therefore lie inside the picture.
        CreateObject("Camera")->AddComponent<Camera>()->SetOrthographicSize(8);
        const char* const names[] = {"Sprites/Items/CubeRed", "Sprites/UI/ButtonGreen", "Sprites/Effects/Rays"};
        for (int i = 0; i < SpriteCount; ++i) {
            auto* const sprite = CreateObject("Sprite")->AddComponent<SpriteRenderer>();
            // Atlas by atlas where nothing is sorted, as the other renderer takes one texture a call.
            sprite->SetSprite(Load<Sprite>(names[sorting == Sorting::OneOrder ? i * 3 / SpriteCount : i % 3]));
            SceneObject* const object = sprite->Object();
            object->SetLocalPosition(Vec3(Random::Number(-4, 4), Random::Number(-7, 7), 0));
            object->SetLocalRotation(Random::Number(0, 360));
            // Makes each sprite 0.3 units wide, whatever the size of its picture.
            object->SetLocalScale(0.3f / sprite->Size().x);
            if (sorting == Sorting::ByLayerOrderAndDepth) {
                sprite->SetLayerId(Random::Integer(0, 10));
                sprite->SetOrder(Random::Integer(0, 200));
                object->SetLocalZ(float(Random::Integer(0, 4)));
                // The same order range as the masks in DrawMaskedSprites cover, so the two places
                // belong together.
                if (sprite->Order() >= 50 && sprite->Order() <= 120)
                    sprite->SetMaskInteraction(MaskInteraction::Inside);
            }
            sprites.push_back(sprite);
        }
        engine.Step(3);
    }

    void Change() {
        // Draws with repetition, so a sprite may move twice and slightly fewer than 500 may
        // change. The step is tiny: positions become new, yet the scene stays practically the same
        // over hundreds of frames.
        for (int i = 0; i < SpriteCount / 10; ++i) {
            SpriteRenderer* const sprite = sprites[size_t(Random::Integer(0, SpriteCount))];
            sprite->Object()->SetLocalX(sprite->Object()->LocalPosition().x + 0.001f);
        }
    }

    // In order of creation, on which the atlas runs in SdlRenderer::Measure depend. The scene
    // objects own the renderers; these are plain pointers.
    std::vector<SpriteRenderer*> sprites;
};

/// Keep the picture small: the software driver would fill a large one on all cores and evict their caches, which a real
/// GPU doesn't do.
constexpr int Width = 72, Height = 128;
TestEngine::Options WithGraphics() { return {.graphics = true, .width = Width, .height = Height}; }

/// Runs one frame and returns the microseconds until all vertices are submitted. Waits for the driver first, since it
/// draws on all cores.
double MeasureFrame(TestEngine& engine) {
    glFinish();
    engine.Step();
    return LastFrameCounts().cpuMilliseconds * 1000;
}

/// Returns the tenth percentile, as an estimate of a frame's time on an idle machine.
double Undisturbed(std::vector<double>& times) {
    const auto tenth = times.begin() + long(times.size() / 10);
    std::nth_element(times.begin(), tenth, times.end());
    return *tenth;
}

}  // namespace

static void DrawMaskedSprites(benchmark::State& state) {
    TestEngine engine(WithGraphics());
    Crowd crowd(engine, Crowd::Sorting::ByLayerOrderAndDepth);
    // One mask per layer, 4 x 3 units, alternately left and right and rising by one unit: layer 0
    // sits at (-2, -5), layer 9 at (2, 4).
    for (int layer = 0; layer < 10; ++layer) {
        auto* const mask = CreateObject("Mask")->AddComponent<SpriteMask>();
        mask->SetSprite(Load<Sprite>("Sprites/PrimitiveShapes/square"));
        mask->Object()->SetLocalPosition(Vec2(float(layer % 2) * 4 - 2, float(layer) - 5));
        mask->Object()->SetLocalScale(Vec2(4, 3));
        mask->SetRange(layer, 50, layer, 120);
    }
    engine.Step(3);
    std::vector<double> times;
    for (auto _ : state) {
        crowd.Change();
        // Changes one sprite's order per frame, so that drawing can't rely on an unchanged
        // sorting.
        crowd.sprites[size_t(Random::Integer(0, SpriteCount))]->ShiftOrder(1);
        times.push_back(MeasureFrame(engine));
        // Manual time is in seconds: 250 µs become 0.00025.
        state.SetIterationTime(times.back() / 1e6);
    }
    state.counters["us"] = Undisturbed(times);
    // Quads and calls are those of the last frame, unlike the time, which is taken from all
    // frames.
    state.counters["quads"] = LastFrameCounts().quads;
    state.counters["calls"] = LastFrameCounts().drawCalls;
    state.counters["target_us"] = 300;
}
BENCHMARK(DrawMaskedSprites)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(500);

/// SDL's own renderer, handed the engine's sprites.
class SdlRenderer {
public:
    SdlRenderer() {
        // SDL reads this hint when it creates a renderer, so it has to come first.
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        _window = SDL_CreateWindow("SDL", 0, 0, Width, Height, 0);
        _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_ACCELERATED);
        // The textures are never filled, as only the time matters here and not the picture. Three
        // separate ones make SDL change texture between the atlases.
        for (SDL_Texture*& texture : _textures)
            texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 256, 256);
        // Two triangles per quad: sprite 0 gives 0 1 2 0 2 3, sprite 1 gives 4 5 6 4 6 7. Fill
        // must write its corners in this circular order.
        for (int i = 0; i < SpriteCount; ++i)
            for (int corner : {0, 1, 2, 0, 2, 3}) _indices.push_back(i * 4 + corner);
    }
    ~SdlRenderer() {
        // Destroying the renderer also frees its textures, and must happen while its window still
        // exists.
        SDL_DestroyRenderer(_renderer);
        SDL_DestroyWindow(_window);
    }

    /// Microseconds for filling the vertices and SDL_RenderGeometry.
    double Measure(const std::vector<SpriteRenderer*>& sprites) {
        // Clearing and waiting come before the stopwatch starts, so neither counts towards the
        // sprites.
        SDL_RenderClear(_renderer);
        SDL_RenderFlush(_renderer);
        glFinish();
        const Stopwatch watch;
        SDL_Vertex* vertex = _vertices.data();
        for (const SpriteRenderer* sprite : sprites) vertex = Fill(vertex, *sprite);
        for (int atlas = 0, first = 0; atlas < 3; ++atlas) {
            // Rounds up to the first sprite of the next atlas: 1667, 3334, 5000. The vertex
            // pointer moves along with `first`, so every call can use the indices from 0.
            const int end = (SpriteCount * (atlas + 1) + 2) / 3;
            SDL_RenderGeometry(_renderer, _textures[atlas], _vertices.data() + first * 4, (end - first) * 4,
                               _indices.data(), (end - first) * 6);
            first = end;
        }
        // Taken before the flush, so work that SDL has only queued by then is not included.
        const double time = watch.Milliseconds() * 1000;
        SDL_RenderFlush(_renderer);
        return time;
    }

private:
    // Writes four vertices and returns the position after them, where the next sprite continues.
    // The buffer must have room for them.
    static SDL_Vertex* Fill(SDL_Vertex* vertex, const SpriteRenderer& sprite) {
        const Affine& world = sprite.Object()->ToWorld();
        const Sprite& picture = *sprite.GetSprite();
        const Rect uv = picture.UvRect();
        // Corners are relative to the pivot, because the object's transform places the pivot.
        const Vec2 min = picture.VisibleRect().min - picture.Pivot(), max = picture.VisibleRect().max - picture.Pivot();
        const Color tint = sprite.GetColor();
        // Channels from 0 to 1 become bytes, rounded down: 0.5 gives 127.
        const SDL_Color color{Uint8(tint.r * 255), Uint8(tint.g * 255), Uint8(tint.b * 255), Uint8(tint.a * 255)};
        const auto put = [&](Vec2 corner, float u, float v) {
            // Eight pixels per unit from the middle of the picture: world (1, 1) lands on pixel
            // (44, 72). The 16 is the visible height from Crowd's camera.
            const Vec2 place = world.Apply(corner) * (Height / 16.f) + Vec2(Width / 2.f, Height / 2.f);
            *vertex++ = {{place.x, place.y}, color, {u, v}};
        };
        put(min, uv.min.x, uv.max.y);
        put({min.x, max.y}, uv.min.x, uv.min.y);
        put(max, uv.max.x, uv.min.y);
        put({max.x, min.y}, uv.max.x, uv.max.y);
        return vertex;
    }

    SDL_Window* _window = nullptr;
    SDL_Renderer* _renderer = nullptr;
    SDL_Texture* _textures[3] = {};
    // Full size from the start, so that no allocation falls into the measured time.
    std::vector<SDL_Vertex> _vertices = std::vector<SDL_Vertex>(SpriteCount * 4);
    std::vector<int> _indices;
};

/// The same plain sprites through the engine and through SDL's renderer, in turn.
static void DrawPlainSpritesAgainstSdl(benchmark::State& state) {
    TestEngine engine(WithGraphics());
    // Remembered before SdlRenderer exists, since SDL makes its own context current and the engine
    // needs this one back.
    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    const SDL_GLContext context = SDL_GL_GetCurrentContext();
    Crowd crowd(engine, Crowd::Sorting::OneOrder);
    std::vector<double> ours, theirs;
    {
        // The inner scope ends SDL's renderer before the engine's context is made current for the
        // last time, so the engine is torn down with its own.
        SdlRenderer sdl;
        for (auto _ : state) {
            // Sprites move before either measurement, so neither side can profit from the other's
            // work on unchanged positions.
            crowd.Change();
            theirs.push_back(sdl.Measure(crowd.sprites));
            SDL_GL_MakeCurrent(window, context);
            crowd.Change();
            ours.push_back(MeasureFrame(engine));
            // Only the engine's time becomes the benchmark's own; SDL's appears in the counters. A
            // ratio of 0.6 means, for example, 120 µs against 200 µs.
            state.SetIterationTime(ours.back() / 1e6);
        }
    }
    SDL_GL_MakeCurrent(window, context);
    const double engineTime = Undisturbed(ours), sdlTime = Undisturbed(theirs);
    state.counters["engine_us"] = engineTime;
    state.counters["sdl_us"] = sdlTime;
    state.counters["ratio"] = engineTime / sdlTime;
    state.counters["target_ratio"] = 0.6;
}
BENCHMARK(DrawPlainSpritesAgainstSdl)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(500);

/// Measures moving the particles and filling their vertices.
static void StepParticles(benchmark::State& state) {
    TestEngine engine;
    CreateObject("Camera")->AddComponent<Camera>();
    std::vector<ParticleSystem*> systems;
    for (int i = 0; i < 20; ++i) {
        auto* const system = CreateObject("Sparks")->AddComponent<ParticleSystem>();
        system->SetLooping(true);
        system->SetEmission(100);
        system->SetVelocityX(Curve::Linear(0, 0, 1, 1), Curve::Linear(0, 0, 1, -1));
        systems.push_back(system);
    }
    // Lets particles build up before timing, as the systems start out empty.
    engine.StepSeconds(2);
    for (auto _ : state) {
        engine.Step();
        benchmark::DoNotOptimize(LastFrameCounts().quads);  // without graphics, counting is what fills the vertices
    }
    state.counters["particles"] = LastFrameCounts().quads;
}
BENCHMARK(StepParticles)->Unit(benchmark::kMicrosecond);
