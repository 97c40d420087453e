#pragma once

#include "level/strategies/DefaultLevelStrategy.h"

/// Base of the four party modes and of rescue levels. Their levels cost no life and lie in the party folder.
class PartyLevelStrategy : public DefaultLevelStrategy {
public:
    int LevelType() final { return _levelType; }
    using DefaultLevelStrategy::GetLevelName;
    std::string GetLevelName(int levelNo) final;
    std::string GetLevelFolder() final;
    std::string GetMode() final { return "Party_" + _name; }
    /// Opens the mode's retry dialog.
    void LoseLevel() override;

protected:
    /// The name "Coin" gives the mode "Party_Coin" and the files "CoinLevel101.tessar".
    PartyLevelStrategy(int levelType, std::string name) : _levelType(levelType), _name(std::move(name)) {}

private:
    const int _levelType;
    const std::string _name;
};
