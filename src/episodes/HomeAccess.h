#pragma once

#include "home/MainSceneStateService.h"
#include "home/panels/Panels.h"

class MoviesPage;
class StarPanel;

/// Short ways to the parts of the home scene that the star tasks drive. They throw when that scene is not open.
namespace Home {

Panels& GetPanels();
StarPanel& GetStarPanel();
EpisodeProgressPanel& GetProgressPanel();
MoviesPage& GetMoviesPage();
LockCounter& UILock();
/// The routine ends with the home scene, whatever becomes of the object that started it.
std::shared_ptr<Task> Start(RoutineSource routine);

}  // namespace Home
