#include "home/parties/list/PartyLooks.h"

static constexpr std::array<PartyLooks, 4> Looks{{
    {"UI/Party/Puzzle/PuzzlePartyEntry", "UI/Party/Puzzle/PuzzlePartyUpcomingEntry", "UI/Party/PuzzleInfoBubble",
     "You have endless chances to beat this challenging level and win special rewards:\n", UserFlowAction::PuzzleInfo,
     UserFlowAction::PuzzleUpcomingInfo, UserFlowAction::PuzzlePlayButton},
    {"UI/Party/Coin/CoinPartyEntry", "UI/Party/Coin/CoinPartyUpcomingEntry", "UI/Party/DefaultPartyInfoBubble",
     "Collect as many coins as you can! You will have a chance to make your prize bigger. But be careful, there is always a risk!",
     UserFlowAction::CoinShowerInfo, UserFlowAction::CoinShowerUpcomingInfo, UserFlowAction::CoinShowerPlayButton},
    {"UI/Party/Reflex/ReflexPartyEntry", "UI/Party/Reflex/ReflexPartyUpcomingEntry", "UI/Party/ReflexPartyInfoBubble",
     "Make a color match same as the background color. You will have a limited number of lives so keep your eyes open and be quick!",
     UserFlowAction::ReflexPartyInfo, UserFlowAction::ReflexPartyUpcomingInfo, UserFlowAction::ReflexPartyPlayButton},
    {"UI/Party/Labyrinth/LabyrinthPartyEntry", "UI/Party/Labyrinth/LabyrinthPartyUpcomingEntry",
     "UI/Party/LabyrinthInfoBubbleOnlyText",
     "For each tunnel you complete, you'll get more coins. You'll have a limited number of moves to complete multiple tunnels. Mind your steps and find the shortest way out!\n",
     UserFlowAction::PuzzleInfo,  // the reports have no action of its own for this button
     UserFlowAction::LabyrinthPartyUpcomingInfo, UserFlowAction::LabyrinthPartyPlayButton},
}};

const PartyLooks& PartyLooks::Of(PartyType type) { return Looks.at(size_t(type) - 1); }
