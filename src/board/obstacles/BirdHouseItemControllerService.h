#pragma once

#include <vector>

#include "app/scopes/ServiceScope.h"
#include "board/obstacles/GeneratorTarget.h"
#include "board/obstacles/ItemControllerService.h"

class BirdHouseThrowSubItem;
class Cell;
class Grid;
class ItemBase;

/// Sends the birds of a broken house to cells at the top of the board, and finds them another cell when theirs was
/// taken.
class BirdHouseItemControllerService final : public ItemControllerService,
                                             public GamePlayScoped<BirdHouseItemControllerService> {
public:
    static constexpr float CreationPositionThreshold = 1.5f;
    static constexpr size_t BirdCount = 3;

    BirdHouseItemControllerService() { RegisterWithGameManager(); }

    void Register(BirdHouseThrowSubItem& bird);
    void Deregister(BirdHouseThrowSubItem& bird);
    /// `birdPositions` are relative to the house, `housePosition` to the grid's container.
    void GenerateBirds(const std::vector<Vec3>& birdPositions, Vec3 housePosition);

    int GetUpdateOrder() const override { return ItemControllerServiceManager::BirdhouseItemControllerServiceOrder; }
    void Update() override;
    void Reset() override;
    void Destroy() override { Reset(); }

    /// From the top down, at most three, left to right.
    std::vector<GeneratorTarget> GetEligibleCells() const;
    bool IsCellAvailable(const Cell& cell) const;
    // `asking` is the bird that needs a cell; its own is no other bird's target.
    bool IsTargetForOtherBirds(const Cell& cell, const BirdHouseThrowSubItem* asking = nullptr) const;
    /// Searches the cell's column, then further and further to both sides.
    Cell* GetNearestEligibleCell(const Cell& cell, const BirdHouseThrowSubItem* asking = nullptr) const;
    /// The cube that a landing bird may replace: in the cell or on its way into it.
    ItemBase* FindUpperCubeInCreationRange(const Cell& cell, const BirdHouseThrowSubItem* asking) const;
    ItemBase* FindUpperPhysicalCube(const Cell& cell, Vec3 position) const;

private:
    Cell* GetNearestEligibleCellInColumn(Vec3 center, const Grid& grid, int x,
                                         const BirdHouseThrowSubItem* asking) const;

    std::vector<Ref<BirdHouseThrowSubItem>> _birdItems;
    int _lastGivenSorting = 0;
};
