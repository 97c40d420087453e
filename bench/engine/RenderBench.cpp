#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/core/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"

namespace {

constexpr int SpriteCount = 5000;

/// Sprites of three atlases all over the screen, a tenth of them moving.
struct Crowd {
    enum class Sorting { OneOrder, ByLayerOrderAndDepth };

    Crowd(TestEngine& engine, Sorting sorting) {
        CreateObject("Camera")->AddComponent<Camera>()->SetOrthographicSize(8);
        const char* const names[] = {"Sprites/Items/CubeRed", "Sprites/UI/ButtonGreen", "Sprites/Effects/Rays"};
        for (int i = 0; i < SpriteCount; ++i) {
            auto* const sprite = CreateObject("Sprite")->AddComponent<SpriteRenderer>();
            // Atlas by atlas where nothing is sorted, as the other renderer takes one texture a call.
            sprite->SetSprite(Load<Sprite>(names[sorting == Sorting::OneOrder ? i * 3 / SpriteCount : i % 3]));
            SceneObject* const object = sprite->Object();
            object->SetLocalPosition(Vec3(Random::Number(-4, 4), Random::Number(-7, 7), 0));
            object->SetLocalRotation(Random::Number(0, 360));
            object->SetLocalScale(0.3f / sprite->Size().x);
            if (sorting == Sorting::ByLayerOrderAndDepth) {
                sprite->SetLayerId(Random::Integer(0, 10));
                sprite->SetOrder(Random::Integer(0, 200));
                object->SetLocalZ(float(Random::Integer(0, 4)));
                if (sprite->Order() >= 50 && sprite->Order() <= 120) sprite->SetMaskInteraction(MaskInteraction::Inside);
            }
            sprites.push_back(sprite);
        }
        engine.Step(3);
    }

    void Change() {
        for (int i = 0; i < SpriteCount / 10; ++i) {
            SpriteRenderer* const sprite = sprites[size_t(Random::Integer(0, SpriteCount))];
            sprite->Object()->SetLocalX(sprite->Object()->LocalPosition().x + 0.001f);
        }
    }

    std::vector<SpriteRenderer*> sprites;
};

TestEngine::Options WithGraphics() { return {.graphics = true, .width = 720, .height = 1280}; }

/// One frame; answers the microseconds until all vertices are handed over. The driver draws on all cores: it finishes first.
double MeasureFrame(TestEngine& engine) {
    glFinish();
    engine.Step();
    return LastFrameCounts().cpuMilliseconds * 1000;
}

double Median(std::vector<double>& times) {
    std::nth_element(times.begin(), times.begin() + long(times.size() / 2), times.end());
    return times[times.size() / 2];
}

}  // namespace

static void DrawMaskedSprites(benchmark::State& state) {
    TestEngine engine(WithGraphics());
    Crowd crowd(engine, Crowd::Sorting::ByLayerOrderAndDepth);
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
        crowd.sprites[size_t(Random::Integer(0, SpriteCount))]->ShiftOrder(1);
        times.push_back(MeasureFrame(engine));
        state.SetIterationTime(times.back() / 1e6);
    }
    state.counters["median_us"] = Median(times);
    state.counters["quads"] = LastFrameCounts().quads;
    state.counters["calls"] = LastFrameCounts().drawCalls;
    state.counters["target_us"] = 300;
}
BENCHMARK(DrawMaskedSprites)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(200);

/// The same plain sprites through the engine and through SDL's renderer, filling the vertices included on both sides.
static void DrawPlainSpritesAgainstSdl(benchmark::State& state) {
    TestEngine engine(WithGraphics());
    Crowd crowd(engine, Crowd::Sorting::OneOrder);
    std::vector<double> ours, theirs;
    for (auto _ : state) {
        crowd.Change();
        ours.push_back(MeasureFrame(engine));
        state.SetIterationTime(ours.back() / 1e6);
    }

    SDL_Window* const ownWindow = SDL_GL_GetCurrentWindow();
    const SDL_GLContext ownContext = SDL_GL_GetCurrentContext();
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_Window* const window = SDL_CreateWindow("SDL", 0, 0, 720, 1280, 0);
    SDL_Renderer* const renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) return state.SkipWithError("no SDL renderer");
    SDL_Texture* textures[3];
    for (SDL_Texture*& texture : textures) texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 256, 256);
    std::vector<SDL_Vertex> vertices(SpriteCount * 4);
    std::vector<int> indices;
    for (int i = 0; i < SpriteCount; ++i)
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(i * 4 + corner);
    const Vec2 center(360, 640);
    for (int frame = 0; frame < 200; ++frame) {
        crowd.Change();
        glFinish();
        SDL_RenderClear(renderer);
        const Stopwatch watch;
        SDL_Vertex* vertex = vertices.data();
        for (const SpriteRenderer* sprite : crowd.sprites) {
            const Affine& world = sprite->Object()->ToWorld();
            const Sprite& picture = *sprite->GetSprite();
            const Rect uv = picture.UvRect();
            const Vec2 min = picture.VisibleRect().min - picture.Pivot(), max = picture.VisibleRect().max - picture.Pivot();
            const Color tint = sprite->GetColor();
            const SDL_Color color{Uint8(tint.r * 255), Uint8(tint.g * 255), Uint8(tint.b * 255), Uint8(tint.a * 255)};
            const auto put = [&](Vec2 corner, float u, float v) {
                const Vec2 place = world.Apply(corner) * 80 + center;
                *vertex++ = {{place.x, place.y}, color, {u, v}};
            };
            put(min, uv.min.x, uv.max.y);
            put({min.x, max.y}, uv.min.x, uv.min.y);
            put(max, uv.max.x, uv.min.y);
            put({max.x, min.y}, uv.max.x, uv.max.y);
        }
        for (int atlas = 0, first = 0; atlas < 3; ++atlas) {
            const int end = (SpriteCount * (atlas + 1) + 2) / 3;
            SDL_RenderGeometry(renderer, textures[atlas], vertices.data() + first * 4, (end - first) * 4, indices.data(), (end - first) * 6);
            first = end;
        }
        theirs.push_back(watch.Milliseconds() * 1000);
        SDL_RenderFlush(renderer);
    }
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_GL_MakeCurrent(ownWindow, ownContext);
    state.counters["engine_us"] = Median(ours);
    state.counters["sdl_us"] = Median(theirs);
    state.counters["ratio"] = Median(ours) / Median(theirs);
    state.counters["target_ratio"] = 0.6;
}
BENCHMARK(DrawPlainSpritesAgainstSdl)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(200);

/// Moving them alone.
static void StepParticles(benchmark::State& state) {
    TestEngine engine;
    std::vector<ParticleSystem*> systems;
    for (int i = 0; i < 20; ++i) {
        auto* const system = CreateObject("Sparks")->AddComponent<ParticleSystem>();
        system->SetLooping(true);
        system->SetEmission(100);
        system->SetVelocityX(Curve::Linear(0, 0, 1, 1), Curve::Linear(0, 0, 1, -1));
        systems.push_back(system);
    }
    engine.StepSeconds(2);
    int particles = 0;
    for (const ParticleSystem* system : systems) particles += system->ParticleCount();
    for (auto _ : state) engine.Step();
    state.counters["particles"] = particles;
}
BENCHMARK(StepParticles)->Unit(benchmark::kMicrosecond);
