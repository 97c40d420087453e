#include "events/team_quest/TeamQuestTypes.h"

std::string QuestTypeExtension::GetQuestDescription(TeamQuestQuestType type) {
    using enum TeamQuestQuestType;
    switch (type) {
        case ShootTheMovie: return "Complete a movie";
        case Help: return "Help {} team members";
        case Task: return "Complete {} tasks";
        case BlueCube: return "Collect {} blue cubes";
        case RedCube: return "Collect {} red cubes";
        case GreenCube: return "Collect {} green cubes";
        case Bomb: return "Activate {} bombs";
        case Rocket: return "Activate {} rockets";
        case Magnet: return "Activate {} magnets";
        case Plane: return "Activate {} planes";
        case BombRocket: return "Activate {} rocket & bomb combos";
        case BombBomb: return "Activate {} bomb & bomb combos";
        case MagnetRocket: return "Activate {} magnet & rocket combos";
        case MagnetBomb: return "Activate {} magnet & bomb combos";
        case MagnetMagnet: return "Activate {} magnet & magnet combos";
        case PlaneRocket: return "Activate {} plane & rocket combos";
        case PlaneBomb: return "Activate {} plane & bomb combos";
        case PlaneMagnet: return "Activate {} plane & magnet combos";
        case PartyLevel: return "Complete {} party levels";
        case HardLevel: return "Beat {} hard levels";
        case ConsecutiveWin: return "Beat {} levels without failing";
        case RemainingMoves: return "Collect a total of {} remaining moves";
        case Star: return "Collect {} stars";
        case Balloon: return "Burst {} balloons";
        case Bird: return "Collect {} birds";
        case DuckRace: return "Come in first in Duck Race";
        default: return {};
    }
}
