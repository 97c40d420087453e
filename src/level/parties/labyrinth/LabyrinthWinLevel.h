#pragma once

#include "level/win/AbstractWinLevel.h"

/// The end of a labyrinth step: moves on to the next board, or pays the run's gold if the run is over. It sits on the
/// gameplay scope's root, since it outlives the attempt that it replaces.
class LabyrinthWinLevel final : public AbstractWinLevel {
public:
    static void Describe(Description<LabyrinthWinLevel>&) {}

    void OnStart() override;

private:
    void StopSong() override {}  // it plays on from tunnel to tunnel
    Routine PlayWinLevelAnimations() override;
    /// Returns false, and leaves the board as it is, if the next step can't be played.
    bool PlayNextLevelAnimation();
    void MoveBoards(SceneObject& oldBoard);
    void ShowWinDialog() override { RevealWonDialog("UI/Party/Labyrinth/LabyrinthLevelWonDialog"); }
};
