/*
 * Turns the scene into one picture per frame. `Gather` lets the renderers write quads and runs
 * into a shared list, `CutIntoBatches` sorts the runs and joins them into batches, and `Submit`
 * issues one draw call for each batch. They hand their results on through `Now`, so they must run
 * in this order, with the vertices and indices sent before `Submit`. `Count` takes the same path
 * up to the batches without touching the vertex stream, which is how the counts are had without a
 * graphics context.
 */
#include "engine/render/Renderer.h"

#include <epoxy/gl.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/render/Camera.h"
#include "engine/render/PagePreload.h"
#include "engine/render/PageReading.h"
#include "engine/render/Picture.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Textures.h"
#include "engine/render/pipeline/Batches.h"
#include "engine/render/pipeline/DrawOrder.h"
#include "engine/render/pipeline/GroupNesting.h"
#include "engine/render/pipeline/MaskSets.h"
#include "engine/render/pipeline/SceneLists.h"
#include "engine/render/pipeline/Shaders.h"
#include "engine/render/pipeline/VertexStream.h"

namespace {

/// All that a frame needs. It keeps its memory, so that a steady scene allocates nothing.
struct Frame {
    DrawList list;
    DrawOrder order;
    struct Layer {
        int id = INT32_MIN, value = 0;
    };
    Layer layers[32];  // looked up in this frame

    // Sorting groups have a run too, an empty one.
    GroupNesting groups;
    // `groupOf` holds the number of the group around a run, `opens` the number of the group that
    // the run itself stands for, or 0 for a renderer's run. Numbers start at 1.
    std::vector<uint16_t> groupOf, opens;  // by run; only where there are groups
    // The place of group n is at n - 1.
    std::vector<uint64_t> groupPlaces;
    MaskSets masks;
    struct Shape {
        uint32_t firstRun, endRun;
    };
    // In the order of the scene's masks, so that a mask's index in `masks` also finds its shape
    // here.
    std::vector<Shape> maskShapes;
    bool hasMasked = false;

    Batches batches;
    RenderCounts counts;
    bool isCounted = false;
};

// `Frozen` is the wish, `IsKept` means that the frame to be kept has been handled and `DrawFrame`
// has nothing more to do.
bool Running = false, Frozen = false, IsKept = false, Skipping = false;
constexpr int WatchedFrames = 30;
int FramesToWatch = 0;  // frames left until unused textures are unloaded
Picture Screenful;
VertexStream Stream;

Frame& Now = *new Frame();

/// Layers are few, but looking one up for every sprite would cost more than the rest.
uint64_t PlaceOf(int layerId, int order) {
    // The cast keeps the slot in range for negative ids: -1 gives slot 31. Ids such as 1 and 33
    // share a slot and push each other out, which costs another lookup but never gives the wrong
    // value, as the id is compared.
    Frame::Layer& layer = Now.layers[uint32_t(layerId) % std::size(Now.layers)];
    if (layer.id != layerId) layer = {layerId, SortingLayers::ValueOf(layerId)};
    return DrawRun::PlaceOf(layer.value, order);
}

}  // namespace

static const FrameStep drawFrame(Phase::Rendering, [] { Renderer::DrawFrame(); });
static const EngineReset unfreeze([] {
    Frozen = IsKept = false;
    FramesToWatch = 0;
});

// Freezing takes effect after one more frame: the next `DrawFrame` still draws, and those after it
// return early. Unfreezing clears `IsKept` too, or drawing would not resume.
void FreezeFrame(bool freeze) {
    Frozen = freeze;
    if (!freeze) IsKept = false;
}
bool IsFrameFrozen() { return Frozen; }
// Only frames that are really drawn count down. Another call during the countdown starts it again.
void ForgetUnseenPictures() { FramesToWatch = WatchedFrames; }

const RenderCounts& LastFrameCounts() {
    // Without a context, `DrawFrame` marks the counts as outdated, and the first request in a
    // frame computes them for the later ones.
    if (!Now.isCounted) Renderer::Count();
    return Now.counts;
}

bool Renderer::IsRunning() { return Running; }

bool Renderer::Start() {
    // Epoxy gives ten times the major version plus the minor one, so 30 is OpenGL 3.0. On failure
    // `Running` stays false and the other calls do no drawing.
    if (epoxy_gl_version() < 30) return false;
    TextureMemory::Start();
    Running = true;
    Textures::Start();
    Shaders::Start();
    Stream.Start();
    Screenful.Start();
    return true;
}

void Renderer::Stop() {
    if (!Running) return;
    Running = false;
    Textures::Stop();
    Shaders::Stop();
    Stream.Stop();
    Screenful.Stop();
}

void Renderer::ShowIn(int windowWidth, int windowHeight) {
    if (Running) Screenful.Show(windowWidth, windowHeight);
}
void Renderer::UseSpareTime() {
    if (Running) Shaders::PrepareNext();
}
void Renderer::SkipFrames(bool skip) { Skipping = skip; }

bool Renderer::Screenshot(const std::string& path) { return Running && Screenful.Save(path); }

// ---- the frame ----

/// Keeps the memory of two scenes from adding up.
static void ReturnFreedMemory() {
    // A driver holds on to deleted textures until it draws with others, which would be after the next scene's uploads.
    glFinish();
    Shaders::Use(Shaders::Sprite(), nullptr);
    Textures::Bind(Textures::White, 0);
    // The triangle is there only to make the driver draw with another texture. With the colour
    // mask off it can't spoil the picture that is being kept.
    glColorMask(false, false, false, false);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glColorMask(true, true, true, true);
    glFinish();
#ifdef __GLIBC__
    // Comes after the second `glFinish`, when the driver has had its chance to free the textures;
    // only freed heap memory can go back to the system.
    malloc_trim(0);
#endif
}

void Renderer::DrawFrame() {
    Now.isCounted = Running;
    if (IsKept) return;
    // Set before drawing, so that this frame is the last one drawn while frozen.
    IsKept = Frozen;
    const bool draws = Running && (!Skipping || IsKept);  // a picture that will be kept is never skipped
    if (draws) DrawScene();
    // The scene is about to be destroyed; the next one's pages then load together.
    if (IsKept) Textures::ReleasePages();
    if (IsKept && draws) ReturnFreedMemory();
}

void Renderer::DrawScene() {
    Textures::Tidy();
    Textures::SendSlices();
    DrawList& list = Now.list;
    // A guess from the last build plus a quarter: after 1000 quads there is room for 1250. `Open`
    // may also give no memory, which makes the capacity 0.
    const uint32_t room = std::max(uint32_t(256), list._quads + list._quads / 4);
    list._vertices = Stream.Open(room);  // may wait for an earlier picture to be finished
    list._capacity = list._vertices ? room : 0;
    list._isCutShort = false;
    if (FramesToWatch == WatchedFrames) Textures::WatchPages();
    const Stopwatch watch;
    Build();
    // The scene outgrew the room, so it is built once more in the list's own memory. `Gather`
    // resets everything it fills, but each visible renderer's `Draw` runs twice in such a frame.
    if (list._isCutShort) {
        list.UseOwnMemory();
        Build();
    }
    // Null means that the vertices were written straight into the stream's memory; only a build in
    // the list's own memory has to be copied.
    Stream.Send(list._vertices == list._ownMemory.data() ? list._vertices : nullptr, list._quads,
                Now.batches.Indices());
    // Must follow `Build`, because `Gather` clears the counts. A second build is included in the
    // time, the draw calls are not.
    Now.counts.cpuMilliseconds = watch.Milliseconds();
    Submit();
    if (FramesToWatch > 0 && --FramesToWatch == 0) Textures::ReleaseUnseen();
}

void Renderer::Count() {
    Textures::Tidy();
    const Stopwatch watch;
    Now.list.UseOwnMemory();
    Build();
    Now.counts.cpuMilliseconds = watch.Milliseconds();
    Now.isCounted = true;
}

float Renderer::Overdraw() {
    Count();
    const auto areaOf = [](Vec2 min, Vec2 max) { return std::max(0.f, max.x - min.x) * std::max(0.f, max.y - min.y); };
    const auto lower = [](Vec2 a, Vec2 b) { return Vec2(std::min(a.x, b.x), std::min(a.y, b.y)); };
    const auto upper = [](Vec2 a, Vec2 b) { return Vec2(std::max(a.x, b.x), std::max(a.y, b.y)); };
    const Rect screen = Now.list._visibleArea;
    float covered = 0;
    for (uint32_t quad = 0; quad < Now.list._quads; ++quad) {
        const DrawList::Vertex* const corners = Now.list._vertices + 4 * quad;
        Vec2 min = corners[0].position, max = min;
        for (int i = 1; i < 4; ++i) {
            min = lower(min, corners[i].position);
            max = upper(max, corners[i].position);
        }
        // Half the cross product of the diagonals is the quad's area even when it is turned. That
        // area is scaled by the share of its bounding box on the screen: an upright 2 x 2 quad
        // that is half outside has area 4, shows 2 of 4 and so adds 2. Since `shown` is above
        // zero, the box's area is too, and the division is sound.
        const Vec2 a = corners[2].position - corners[0].position, b = corners[3].position - corners[1].position;
        if (const float shown = areaOf(upper(min, screen.min), lower(max, screen.max)); shown > 0)
            covered += std::abs(a.x * b.y - a.y * b.x) / 2 * shown / areaOf(min, max);
    }
    return covered / areaOf(screen.min, screen.max);
}

void Renderer::Build() {
    Gather();
    CutIntoBatches();
}

/// A large scene does not fit the nearest caches: what comes next is fetched while the current ones are drawn.
static void PrefetchAhead(const std::vector<CreationList<RendererBase>::Entry>& renderers, size_t i) {
    const auto fetch = [](const void* object, size_t from, size_t end) {
        // Goes by cache lines of 64 bytes. The object may begin in the middle of a line, so its
        // last byte is fetched separately: 100 bytes that start 40 into a line touch three lines,
        // but the loop reaches only two.
        for (size_t at = from; at < end; at += 64) __builtin_prefetch(static_cast<const char*>(object) + at);
        __builtin_prefetch(static_cast<const char*>(object) + end - 1);
    };
    // The renderer is fetched 16 ahead and its object 8 ahead, because finding the object reads
    // the renderer, which should have arrived by then.
    if (i + 16 < renderers.size()) fetch(renderers[i + 16].item, 0, sizeof(SpriteRenderer));
    if (i + 8 < renderers.size())
        fetch(renderers[i + 8].item->Object(), sizeof(SceneObject) - 40,
              sizeof(SceneObject));  // its world transform
}

void Renderer::Gather() {
    Frame& frame = Now;
    DrawList& list = frame.list;
    const Camera* const camera = Camera::Main();
    list._visibleArea = camera ? camera->VisibleArea() : Rect{{-1, -1}, {1, 1}};
    // For example, 1920 x 1080 pixels over 19.2 x 10.8 units give 10000, which is 100 pixels along
    // each side of a unit.
    list._pixelsPerSquareUnit =
        float(Screen::Width()) * float(Screen::Height()) / (list._visibleArea.Width() * list._visibleArea.Height());
    list._quads = 0;
    list._runCount = 0;
    std::fill(std::begin(frame.layers), std::end(frame.layers), Frame::Layer());
    frame.groupOf.clear();
    frame.opens.clear();
    frame.groupPlaces.clear();
    frame.hasMasked = false;
    frame.counts = {};

    SceneLists& scene = SceneLists::Get();
    const auto& groups = scene.groups.Items();
    frame.groups.Begin(groups);
    auto group = groups.begin();
    const auto& renderers = scene.renderers.Items();
    const std::vector<const SceneObject*> hidden = PagePreloader::HiddenObjects();
    for (size_t i = 0; i < renderers.size(); ++i) {
        PrefetchAhead(renderers, i);
        // Merges two lists that are both in order of creation, so that the runs are in that order
        // as well: groups 3 and 9 with renderers 1, 5 and 12 give 1, 3, 5, 9, 12. Groups are added
        // even below hidden objects, since a group's number is its position in the list.
        for (; group != groups.end() && group->creation < renderers[i].creation; ++group) AddGroup(*group->item);
        RendererBase& renderer = *renderers[i].item;
        const auto hides = [&](const SceneObject* root) { return renderer.Object()->IsBelow(root); };
        if (hidden.empty() || std::ranges::none_of(hidden, hides)) AddRenderer(renderer);
    }
    for (; group != groups.end(); ++group) AddGroup(*group->item);
}

void Renderer::AddGroup(SortingGroup& group) {
    Frame& frame = Now;
    // A run without quads takes the group's part in sorting. `CutIntoBatches` skips it when
    // drawing.
    frame.list.Add(0, 0, 0, nullptr);
    DrawRun& run = frame.list._runs[frame.list._runCount - 1];
    run.place = PlaceOf(group.LayerId(), group.Order());
    run.depth = DrawRun::DepthOf(group.Depth());
    run.maskInteraction = MaskInteraction::None;
    frame.groupPlaces.push_back(run.place);
    const uint16_t number = uint16_t(frame.groupPlaces.size());
    frame.groupOf.push_back(frame.groups.Around(number));
    frame.opens.push_back(number);
}

void Renderer::AddRenderer(RendererBase& renderer) {
    Frame& frame = Now;
    DrawList& list = frame.list;
    const size_t first = list._runCount;
    try {
        renderer.Draw(list);
    } catch (...) {
        ReportException("Draw", &renderer);
        // Only the runs are taken back. Quads that were already added keep their space in the
        // list, but no run refers to them.
        list._runCount = first;  // its vertices may be half written
    }
    if (list._runCount == first) return;
    ++frame.counts.renderers;
    frame.hasMasked |= renderer._maskInteraction != MaskInteraction::None;
    const uint64_t place = PlaceOf(renderer.LayerId(), renderer.Order());
    const uint32_t depth = DrawRun::DepthOf(renderer.Depth());
    // One renderer may add several runs; all of them share its place and depth and so compete with
    // other renderers as one.
    for (size_t run = first; run < list._runCount; ++run) {
        list._runs[run].place = place;
        list._runs[run].depth = depth;
        list._runs[run].maskInteraction = renderer._maskInteraction;
    }
    // Without groups both vectors stay empty, so whoever reads them must check `IsEmpty` first.
    if (frame.groups.IsEmpty()) return;
    // Growing fills only the new entries: with 5 present and 3 runs added, entries 5 to 7 get this
    // renderer's group, and earlier ones keep theirs.
    frame.groupOf.resize(list._runCount, frame.groups.Of(renderer.Object()));
    frame.opens.resize(list._runCount, 0);
}

/// Appends the mask shapes after the vertices of everything drawn.
static void AddMasks(Frame& frame, auto&& drawMask) {
    frame.masks.Clear();
    frame.maskShapes.clear();
    // Each mask must add exactly one entry to both `maskShapes` and `masks`, with or without a
    // range, or their indices would drift apart.
    for (const auto& entry : SceneLists::Get().masks.Items()) {
        const SpriteMask& mask = *entry.item;
        frame.maskShapes.push_back(drawMask(mask));
        if (mask.HasRange())
            frame.masks.Add(PlaceOf(mask.BackLayerId(), mask.BackOrder()),
                            PlaceOf(mask.FrontLayerId(), mask.FrontOrder()), frame.groups.Of(mask.Object()));
        else
            frame.masks.Add();
    }
}

void Renderer::CutIntoBatches() {
    Frame& frame = Now;
    DrawList& list = frame.list;
    // The result is a list of indices, and the runs themselves stay where they are, because
    // `groupOf` and `maskShapes` refer to them by position.
    std::span<const uint32_t> sorted = frame.order.Sort({list._runs.data(), list._runCount});
    if (!frame.groups.IsEmpty()) sorted = frame.groups.PutTogether(sorted, frame.groupOf, frame.opens);
    // Taken before the masks are appended, so mask quads aren't counted here. The masks' runs also
    // come too late for `sorted`, and so are drawn only through `AddMasked`.
    frame.counts.quads = int(list._quads);
    frame.batches.Begin(list._quads);
    if (frame.hasMasked)
        AddMasks(frame, [&](const SpriteMask& mask) {
            const size_t first = list._runCount;
            mask.Draw(list);
            return Frame::Shape{uint32_t(first), uint32_t(list._runCount)};
        });

    const std::vector<DrawRun>& runs = list._runs;
    for (size_t i = 0; i < sorted.size(); ++i) {
        if (i + 16 < sorted.size()) __builtin_prefetch(&runs[sorted[i + 16]]);
        const DrawRun& run = runs[sorted[i]];
        if (run.quads == 0) continue;
        if (run.maskInteraction == MaskInteraction::None) {
            frame.batches.Add(run);
            continue;
        }
        const uint16_t group = frame.groups.IsEmpty() ? 0 : frame.groupOf[sorted[i]];
        // The masks that apply depend on the run's place and on the group around it, so two
        // sprites with the same setting can get different sets.
        const int set = frame.masks.At(run.place, group, frame.groups, frame.groupPlaces);
        if (set != MaskSets::NoMask) {
            frame.batches.AddMasked(run, set, [&](auto&& write) {
                for (uint16_t mask : frame.masks.Masks(set))
                    for (uint32_t shape = frame.maskShapes[mask].firstRun; shape < frame.maskShapes[mask].endRun;
                         ++shape)
                        write(runs[shape]);
            });
        } else if (run.maskInteraction == MaskInteraction::Outside) {
            // Where no mask applies, everything is outside, so such a run is drawn whole and
            // unmasked. A run that needs a mask to show is left out.
            frame.batches.Add(run);
        }
    }
    frame.batches.End();
    frame.counts.drawCalls = int(frame.batches.All().size());
}

static void SetStencil(const Batches::Batch& batch) {
    // A writing batch puts its value into the stencil wherever a mask shape lies and leaves the
    // colours alone. Later batches with that value draw only where it is found, or only where it
    // is not, and keep the stencil as it is so that further sprites can use it.
    const bool writes = batch.stencil == Batches::Stencil::Write;
    glColorMask(!writes, !writes, !writes, !writes);
    if (batch.stencil == Batches::Stencil::Off) return glDisable(GL_STENCIL_TEST);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(writes                                     ? GL_ALWAYS
                  : batch.stencil == Batches::Stencil::Equal ? GL_EQUAL
                                                             : GL_NOTEQUAL,
                  batch.value, 255);
    glStencilOp(GL_KEEP, GL_KEEP, writes ? GL_REPLACE : GL_KEEP);
}

void Renderer::Submit() {
    const Camera* const camera = Camera::Main();
    Screenful.Begin(Screen::Width(), Screen::Height(), camera ? camera->Background() : Color(0, 0, 0));
    const Rect& seen = Now.list._visibleArea;
    // Maps the visible area to -1..1. For x from 2 to 18 the scale is 0.125 and the offset -1.25,
    // so 2 becomes -1 and 18 becomes 1.
    const Vec2 scale(2 / seen.Width(), 2 / seen.Height()), center = seen.Center();
    // The time wraps at 3600 before it becomes a float, which would otherwise lose its fine steps
    // in a long game.
    Shaders::BeginFrame({scale.x, scale.y, -center.x * scale.x, -center.y * scale.y},
                        float(std::fmod(Time::Game(), 3600)));
    glEnable(GL_BLEND);
    // Expects colours that are already multiplied by their alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    Textures::SendSeen();

    const Batches::Batch* last = nullptr;
    for (const Batches::Batch& batch : Now.batches.All()) {
        if (batch.clearsStencil) glClear(GL_STENCIL_BUFFER_BIT);
        // State is changed only where it differs from the batch before. The first batch sets all
        // of it, as nothing is assumed about what was left by others.
        if (!last || batch.stencil != last->stencil || batch.value != last->value) SetStencil(batch);
        Shaders::Use(batch.shader == DrawList::PlainSprite    ? Shaders::Sprite()
                     : batch.shader == DrawList::ShrunkSprite ? Shaders::ShrunkSprite()
                                                              : batch.shader,
                     batch.material);
        if (!last || batch.texture != last->texture || batch.material)
            Textures::Bind(batch.texture, 0);  // binding a material's textures may have changed it
        // With an index buffer bound, the pointer is an offset in bytes: index 600 is at byte
        // 2400.
        glDrawElements(GL_TRIANGLES, GLsizei(batch.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(size_t(batch.firstIndex) * 4));
        last = &batch;
    }
    glDisable(GL_STENCIL_TEST);
    // The last batch may have been a mask's. Clearing obeys the colour mask, so the next `Begin`
    // could not clear the picture if it stayed off.
    glColorMask(true, true, true, true);
    Screenful.End();
}
