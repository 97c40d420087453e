/*
 * Adds pictures and a common ending to the episode fixture. The constructor reads the size and
 * folder from the environment and turns frame skipping on; Look() turns it off just long enough to
 * draw one moment. TearDown settles the game, takes a picture if the row took none, and closes the
 * dialogs before it checks locks and log.
 */
#include "tour/Tour.h"

#include "app/dialog/DialogBase.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/util/Format.h"
#include "level/extra_moves/EgoDialog.h"

static constexpr float SettleSeconds = 1.5f;

Tour::Tour() {
    // Expects width and height joined by an x: "1080x1920" fills both numbers, while "1080" fills
    // one and fails the row.
    if (const char* const size = std::getenv("TOUR_SIZE")) {
        EXPECT_EQ(std::sscanf(size, "%dx%d", &screen.width, &screen.height), 2) << size;
        Screen::FitTo(screen.width, screen.height);  // without the bars that players see beside extreme shapes
        // Read back because the fitted size may differ from the requested one, and it goes into
        // the file names.
        screen = {Screen::Width(), Screen::Height()};
    }
    if (const char* const folder = std::getenv("TOUR_FOLDER")) _pictureFolder = folder;
    graphics = !_pictureFolder.empty();
    Renderer::SkipFrames(true);  // a software driver would take minutes over the frames between the pictures
}

// The switch is static and outlives the fixture, so it is reset for the tests that follow.
Tour::~Tour() { Renderer::SkipFrames(false); }

void Tour::Look(std::string_view moment) {
    // Counted even when no picture is saved, since TearDown uses the count to decide whether to
    // call Look() itself.
    ++_lookCount;
    Renderer::SkipFrames(false);
    do engine->Step();
    while (!GlyphAtlas::Get().IsComplete());  // glyphs of other scripts are made after they are first drawn
    Renderer::SkipFrames(true);
    if (!graphics) return;
    std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
    // A first call without a moment keeps the plain test name; in Teams_Chat the second call,
    // Look("Helped"), yields "Teams_Chat-2Helped".
    if (_lookCount > 1 || !moment.empty()) name += Format("-{0}{1}", _lookCount, std::string(moment));
    EXPECT_TRUE(engine->Screenshot(Format("{0}/{1}.{2}x{3}.png", _pictureFolder, name, screen.width, screen.height)));
}

void Tour::LookAtQuitWarnings() {
    engine->PressBack();
    engine->StepSeconds(SettleSeconds);
    Look("Warning");
    Tap("BackButton");
    engine->StepSeconds(0.5f);
    RunOutOfMoves();
    WaitForDialog<EgoDialog>();
    engine->StepSeconds(1);
    Tap("Slide/CloseButton");
    engine->StepSeconds(SettleSeconds);
    Look("OutOfMoves");
}

void Tour::TearDown() {
    ASSERT_TRUE(engine) << "the row does not start the game";
    engine->StepSeconds(SettleSeconds);
    if (_lookCount == 0) Look();
    // After a failure the screen may be anywhere, so closing dialogs would only add misleading
    // errors.
    if (HasFailure()) return;
    CloseDialogs();
    ExpectFreeLocks();
    ExpectNoErrors();
}

/// Closing one may open another, or leave the scene.
void Tour::CloseDialogs() {
    // Ten taps are allowed: if a dialog is still open after the tenth, the assertion below fails
    // instead of looping on.
    constexpr int mostTaps = 10;
    for (int taps = 0; const DialogBase* const dialog = TopDialog(); ++taps) {
        ASSERT_TRUE(dialog->CloseButton) << dialog->Name()
                                         << " has no close button: call Look(), then tap your way out";
        ASSERT_LT(taps, mostTaps) << dialog->Name() << " does not close";
        Tap(*dialog->CloseButton);
        engine->StepSeconds(SettleSeconds);
    }
}
