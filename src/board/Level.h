#pragma once

#include <list>

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"
#include "board/GameManager.h"

class BaseCollectAnimation;
class Grid;
class ItemGroupManager;
namespace Data::Level {
class LevelData;
}

NAMED_ENUM(LevelStartReason, Automatic, TryAgain, Map, Restart, PlayNextSubLevel);
NAMED_ENUM(LevelEndReason, Win, FailMove, FailQuit, FailKill, FailNoPossibleMoves, FailUnknown);

/// The level being played: its file, its board and its attempts. An attempt is a level session: `CreateSession` creates
/// the scope with all its services; a retry destroys it and creates a new one on the same board.
class Level final : public GamePlayScoped<Level> {
public:
    Level();
    ~Level() override;

    std::unique_ptr<::Grid> Grid;
    std::unique_ptr<::ItemGroupManager> ItemGroupManager;
    std::shared_ptr<Data::Level::LevelData> Data;
    Ref<::GameManager> GameManager;
    std::string GameSessionAnalyticsId;
    int ColorCount = 0;               // cube colours the level can produce
    Ref<SceneObject> LevelContainer;  // parent of the grid's container
    // Running flights, which add and remove themselves.
    std::list<std::shared_ptr<BaseCollectAnimation>> CollectAnimationList;

    /// Call after the board's cells have been built.
    void Initialize();
    void CreateSession(LevelStartReason reason);
    void DestroySession();
    void Retry();

    void CalculateColorCount();
    /// Bit c is set for every cube colour c the level can put on the board.
    int ColorCountBit() const;
    bool DoesMatchTypeExistInLevel(MatchType type) const { return ColorCountBit() >> int(type) & 1; }
    /// Counts the records of each item type in the level's cells and predefined fills.
    std::map<int, int> GetInitialItemDataCount() const;
    void OnPretutorialAnimationsCompleted();
    void ClearCollectionAnimations();
    void Destroy() override;
};
