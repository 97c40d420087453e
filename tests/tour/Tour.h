#pragma once

#include "episodes/EpisodeGame.h"

/// A row of the tour brings the game to one screen or dialog, in a real state:
///
///     TEST_F(Tour, Home_QuitDialog) {
///         OpenHome();
///         engine->PressBack();
///     }
///
/// Afterwards the fixture closes all dialogs by their close buttons, and expects free locks and a log without errors.
/// Under tools/tour it also saves pictures.
class Tour : public EpisodeGame {
protected:
    Tour();
    ~Tour() override;

    /// Marks this moment for a picture; `moment` tells several pictures of one row apart. A row that never calls it
    /// gets one picture, a second and a half after its last line.
    void Look(std::string_view moment = "");

    /// Tries to leave the open level, then runs out of moves, with a picture of what each dialog warns of.
    void LookAtQuitWarnings();

    void TearDown() override;

private:
    void CloseDialogs();

    std::string _pictureFolder;  // empty when the row runs as a plain test
    int _lookCount = 0;
};
