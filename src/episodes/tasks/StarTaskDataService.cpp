/*
 * Holds the built-in tables of tasks, gifts and set texts, one row per episode, and looks entries
 * up in them. Tasks and gifts are asked for by ids that count from 1, and a wrong id throws; the
 * set texts are asked for by indices that count from 0, and a wrong index gives a placeholder. The
 * tables depend on each other: prerequisites name task ids, and gift positions follow from the
 * task types. They are filled during static initialization, so static initializers elsewhere must
 * not read them.
 */
#include "episodes/tasks/StarTaskDataService.h"

namespace {

// The type of a task decides what follows it, and two rules hold through the table. The task with
// the highest id in each episode is a `NextMovie`, and each earlier set ends with a task that
// leads to the next set. `NextSetWithoutReward` occurs once, on task 2 of episode 1, and that is
// why this episode has no gift box on its bar, only the chest at position 5.
constexpr auto Reveal = StarActionType::Reveal, NextSet = StarActionType::RevealAndNextSet,
               NextMovie = StarActionType::RevealAndNextMovie,
               NextSetWithoutReward = StarActionType::RevealAndNextSetWithoutReward;
// The gifts must agree with the task types: each `NextSet` has a `GiftBox` and each `NextMovie` a
// `Chest`, at the number of tasks done once that task is paid for. In episode 2 the `NextSet`
// tasks are 4, 7 and 11 and the `NextMovie` is 14, so its gifts stand at 4, 7, 11 and 14. Whoever
// adds or removes a task, or changes a type, must move the gifts along with it.
constexpr auto GiftBox = StarGiftType::GiftBox, Chest = StarGiftType::Chest;

// Episode, task, set, map position, cost, title, prerequisite, type. Saved games depend on the ids and the costs.
// A title stands on a narrow bar: \u00A0 keeps two words on one line.
const std::vector<StarActionData> ActionDataMap[StarTaskDataService::MaxEpisodeNumber] = {
    {
        {1, 1, 1, 1.464f, 2, "Let's make up!", "", Reveal},
        {1, 2, 1, 1.464f, 1, "A refreshing drink, please!", "1", NextSetWithoutReward},
        {1, 3, 2, 3.514f, 1, "A ship everybody knows!", "2", Reveal},
        {1, 4, 2, 3.514f, 2, "What a beautiful lady!", "3", Reveal},
        {1, 5, 2, 3.514f, 2, "And the leading actor!", "4", NextMovie},
    },
    {
        {2, 1, 1, 7.092f, 2, "Dr. Orvo has gone mad!", "", Reveal},
        {2, 2, 1, 7.092f, 3, "Bunny in danger!", "1", Reveal},
        {2, 3, 1, 7.092f, 3, "Call assistant penguins!", "2", Reveal},
        {2, 4, 1, 7.092f, 4, "Guess who is there!", "3", NextSet},
        {2, 5, 2, 8.595f, 3, "Place phone booth!", "4", Reveal},
        {2, 6, 2, 8.595f, 2, "Strange, clothes on the floor!", "5", Reveal},
        {2, 7, 2, 8.595f, 4, "Mr. Raduzirez on the way!", "6", NextSet},
        {2, 8, 3, 10.315f, 3, "Hang on Bunny!", "7", Reveal},
        {2, 9, 3, 10.315f, 4, "Supergreen doomgiver gun!", "8", Reveal},
        {2, 10, 3, 10.315f, 5, "And the fight begins!", "9", Reveal},
        {2, 11, 3, 10.315f, 3, "Hide and seek!", "10", NextSet},
        {2, 12, 4, 12.265f, 4, "Save the day!", "11", Reveal},
        {2, 13, 4, 12.265f, 3, "Safe in Mr. Raduzirez's arms!", "12", Reveal},
        {2, 14, 4, 12.265f, 4, "See who is laughing now!", "13", NextMovie},
    },
    {
        {3, 1, 1, 15.615f, 2, "A treasure island map!", "", Reveal},
        {3, 2, 1, 15.615f, 3, "The most fearless pirate of all time!", "1", Reveal},
        {3, 3, 1, 15.615f, 4, "Plan every little detail!", "2", Reveal},
        {3, 4, 1, 15.615f, 3, "Serve the best liquors!", "3", Reveal},
        {3, 5, 1, 15.615f, 3, "Arrange the treasure hunt!", "4", NextSet},
        {3, 6, 2, 17.505f, 3, "And the treasure hunt begins!", "5", Reveal},
        {3, 7, 2, 17.505f, 5, "Start paddling!", "6", Reveal},
        {3, 8, 2, 17.505f, 4, "Navigate the crew!", "7", Reveal},
        {3, 9, 2, 17.505f, 5, "Ahoy! Ahoy!", "8", NextSet},
        {3, 10, 3, 19.1817f, 3, "Sail away!", "9", Reveal},
        {3, 11, 3, 19.1817f, 5, "Guns on fire!", "10", Reveal},
        {3, 12, 3, 19.1817f, 4, "Watch out! A giant octopus!", "11", Reveal},
        {3, 13, 3, 19.1817f, 4, "All hands on deck!", "12", Reveal},
        {3, 14, 3, 19.1817f, 5, "Call Captain Panda!", "13", NextSet},
        {3, 15, 4, 21.3617f, 3, "Place sunken ship!", "14", Reveal},
        {3, 16, 4, 21.3617f, 4, "See the greatest treasure!", "15", Reveal},
        {3, 17, 4, 21.3617f, 5, "Burst with happiness!", "16", Reveal},
        {3, 18, 4, 21.3617f, 5, "Dream of a wealthy future!", "17", Reveal},
        {3, 19, 4, 21.3617f, 5, "Mission completed!", "18", Reveal},
        {3, 20, 4, 21.3617f, 3, "See who's chilling!", "19", NextMovie},
    },
    {
        {4, 1, 1, 24.42f, 4, "Place the carriage!", "", Reveal},
        {4, 2, 1, 24.42f, 3, "The cowardly traveler!", "1", Reveal},
        {4, 3, 1, 24.42f, 4, "Find out what's happening!", "2", Reveal},
        {4, 4, 1, 24.42f, 5, "Hands up! This is a robbery!", "3", Reveal},
        {4, 5, 1, 24.42f, 6, "Wildest cowboy in town!", "4", NextSet},
        {4, 6, 2, 26.356f, 3, "Prepare the saloon!", "5", Reveal},
        {4, 7, 2, 26.356f, 4, "Let the music begin!", "6", Reveal},
        {4, 8, 2, 26.356f, 5, "Call Crow the accomplice!", "7", Reveal},
        {4, 9, 2, 26.356f, 4, "Wanted! Dead or alive!", "8", Reveal},
        {4, 10, 2, 26.356f, 6, "Call Bully the Bull!", "9", Reveal},
        {4, 11, 2, 26.356f, 6, "Catch the fugitives!", "10", NextSet},
        {4, 12, 3, 28.173f, 4, "Safe and sound!", "11", Reveal},
        {4, 13, 3, 28.173f, 6, "The proudest sheriff!", "14", Reveal},
        {4, 14, 3, 28.173f, 6, "Heavy justice!", "12", Reveal},
        {4, 15, 3, 28.173f, 7, "See Bully the Bull's bitter end!", "13", NextMovie},
    },
    {
        {5, 1, 1, 31.96f, 3, "Place bloody sign!", "", Reveal},
        {5, 2, 1, 31.96f, 4, "Are those bats?", "1", Reveal},
        {5, 3, 1, 31.96f, 3, "Place the gate!", "2", Reveal},
        {5, 4, 1, 31.96f, 3, "Place scary statues!", "3", Reveal},
        {5, 5, 1, 31.96f, 6, "A spooky castle on the horizon!", "4", Reveal},
        {5, 6, 1, 31.96f, 7, "A lost passenger!", "5", Reveal},
        {5, 7, 1, 31.96f, 6, "Generate some light!", "6", Reveal},
        {5, 8, 1, 31.96f, 3, "Wait, signs of life from the castle!", "7", NextSet},
        {5, 9, 2, 34.175f, 3, "Roll the carpets!", "8", Reveal},
        {5, 10, 2, 34.175f, 3, "Hang the axe & sword!", "9", Reveal},
        {5, 11, 2, 34.175f, 6, "See who's behind the shadows!", "10", Reveal},
        {5, 12, 2, 34.175f, 7, "Enter the castle!", "11", Reveal},
        {5, 13, 2, 34.175f, 8, "Stay close!", "12", Reveal},
        {5, 14, 2, 34.175f, 9, "Welcome the guests!", "13", NextSet},
        {5, 15, 3, 36.38621f, 4, "Let the feast begin!", "14", Reveal},
        {5, 16, 3, 36.38621f, 5, "Portrait of the Grand Master!", "15", Reveal},
        {5, 17, 3, 36.38621f, 7, "The last supper!", "16", Reveal},
        {5, 18, 3, 36.38621f, 6, "Enjoy the meal!", "17", Reveal},
        {5, 19, 3, 36.38621f, 9, "The Grand Master!", "18", Reveal},
        {5, 20, 3, 36.38621f, 8, "Please the Master!", "19", NextSet},
        {5, 21, 4, 38.6319f, 4, "Place the coffin!", "20", Reveal},
        {5, 22, 4, 38.6319f, 3, "Light up the room!", "21", Reveal},
        {5, 23, 4, 38.6319f, 4, "Place Master's throne!", "22", Reveal},
        {5, 24, 4, 38.6319f, 8, "See who's changed!", "23", Reveal},
        {5, 25, 4, 38.6319f, 9, "Enjoy new features!", "24", Reveal},
        {5, 26, 4, 38.6319f, 5, "Loyal friends!", "25", Reveal},
        {5, 27, 4, 38.6319f, 9, "Welcome the new family members!", "26", NextMovie},
    },
    {
        {6, 1, 1, 42.63f, 5, "Discover the fire!", "", Reveal},
        {6, 2, 1, 42.63f, 4, "Decorate the cave!", "1", Reveal},
        {6, 3, 1, 42.63f, 6, "Tell a hunting story!", "2", Reveal},
        {6, 4, 1, 42.63f, 7, "Get curious!", "3", Reveal},
        {6, 5, 1, 42.63f, 3, "Craft the tools!", "4", Reveal},
        {6, 6, 1, 42.63f, 5, "Guess what's on the wall!", "5", Reveal},
        {6, 7, 1, 42.63f, 8, "The first artist on earth!", "6", Reveal},
        {6, 8, 1, 42.63f, 5, "See the painting!", "7", NextSet},
        {6, 9, 2, 44.63f, 3, "Prepare a delicious dinner!", "8", Reveal},
        {6, 10, 2, 44.63f, 4, "A hidden totem!", "9", Reveal},
        {6, 11, 2, 44.63f, 8, "What a hungry Panda!", "10", Reveal},
        {6, 12, 2, 44.63f, 7, "Get ready for dinner!", "11", Reveal},
        {6, 13, 2, 44.63f, 4, "Spread bones around!", "12", Reveal},
        {6, 14, 2, 44.63f, 8, "Be aware of danger!", "13", Reveal},
        {6, 15, 2, 44.63f, 9, "See what scares Lion!", "14", NextSet},
        {6, 16, 3, 45.719f, 5, "See the rest of the Dino!", "15", Reveal},
        {6, 17, 3, 45.719f, 7, "Operate Dinomatic!", "16", NextMovie},
    },
    {
        {7, 1, 1, 49.432f, 9, "Propose to the Princess!", "", Reveal},
        {7, 2, 1, 49.432f, 10, "Princess with the stolen heart!", "1", Reveal},
        {7, 3, 1, 49.432f, 11, "Oh no! Her\u00A0father, the King!", "2", NextSet},
        {7, 4, 2, 51.623f, 9, "Meet the lover secretly!", "3", Reveal},
        {7, 5, 2, 51.623f, 10, "Serenade the Princess!", "4", Reveal},
        {7, 6, 2, 51.623f, 11, "Spy out the lovers!", "5", NextSet},
        {7, 7, 3, 53.1046f, 10, "Run away!", "6", Reveal},
        {7, 8, 3, 53.1046f, 11, "Chase the lovers!", "7", Reveal},
        {7, 9, 3, 53.1046f, 9, "Hold him tight!", "8", NextSet},
        {7, 10, 4, 54.913f, 7, "Call the fastest friend!", "9", Reveal},
        {7, 11, 4, 54.913f, 11, "Bye bye Daddy!", "10", Reveal},
        {7, 12, 4, 54.913f, 10, "Happily ever after!", "11", NextMovie},
    },
    {
        {8, 1, 1, 58.437f, 6, "Start the journey!", "", Reveal},
        {8, 2, 1, 58.437f, 4, "Beautiful sunset!", "1", Reveal},
        {8, 3, 1, 58.437f, 8, "Let's drive!", "2", Reveal},
        {8, 4, 1, 58.437f, 9, "Get the girl!", "3", Reveal},
        {8, 5, 1, 58.437f, 5, "Ready, set, go!", "4", Reveal},
        {8, 6, 1, 58.437f, 4, "Hit the road!", "5", NextSet},
        {8, 7, 2, 60.42f, 5, "What a lovely night!", "6", Reveal},
        {8, 8, 2, 60.42f, 4, "Park the car!", "7", Reveal},
        {8, 9, 2, 60.42f, 3, "Light up the night!", "8", Reveal},
        {8, 10, 2, 60.42f, 4, "Turn the music on!", "9", Reveal},
        {8, 11, 2, 60.42f, 8, "Get the handsome guy!", "10", Reveal},
        {8, 12, 2, 60.42f, 9, "Let's dance!", "11", Reveal},
        {8, 13, 2, 60.42f, 6, "Create an ambiance!", "12", NextMovie},
    },
    {
        {9, 1, 1, 64.153f, 6, "Crack the safe!", "", Reveal},
        {9, 2, 1, 64.153f, 5, "Money, everywhere!", "1", Reveal},
        {9, 3, 1, 64.153f, 8, "Start the robbery!", "2", Reveal},
        {9, 4, 1, 64.153f, 9, "Help the gang leader!", "3", Reveal},
        {9, 5, 1, 64.153f, 5, "Empty the safe!", "4", NextSet},
        {9, 6, 2, 66.032f, 6, "As fast as lightning!", "5", Reveal},
        {9, 7, 2, 66.032f, 5, "The loot!", "6", Reveal},
        {9, 8, 2, 66.032f, 8, "Run away, fast!", "7", Reveal},
        {9, 9, 2, 66.032f, 9, "Hold the money tight!", "8", Reveal},
        {9, 10, 2, 66.032f, 4, "Call the cops!", "9", Reveal},
        {9, 11, 2, 66.032f, 6, "Chase the thieves!", "10", Reveal},
        {9, 12, 2, 66.032f, 7, "Get out of the way!", "11", Reveal},
        {9, 13, 2, 66.032f, 3, "Make the final warning!", "12", NextSet},
        {9, 14, 3, 67.659f, 3, "Stop at the cafe!", "13", Reveal},
        {9, 15, 3, 67.659f, 3, "Rest in the shade!", "14", Reveal},
        {9, 16, 3, 67.659f, 8, "Start the investigation!", "15", Reveal},
        {9, 17, 3, 67.659f, 8, "Call Officer Orvo!", "18", Reveal},
        {9, 18, 3, 67.659f, 5, "Search for clues!", "16", Reveal},
        {9, 19, 3, 67.659f, 4, "Lunch break!", "17", Reveal},
        {9, 20, 3, 67.659f, 4, "The clue!", "19", NextSet},
        {9, 21, 4, 68.948f, 3, "Decorate the cafe!", "20", Reveal},
        {9, 22, 4, 68.948f, 3, "What a sunny day!", "21", Reveal},
        {9, 23, 4, 68.948f, 5, "Hide the loot!", "22", Reveal},
        {9, 24, 4, 68.948f, 9, "Hide and disguise!", "23", Reveal},
        {9, 25, 4, 68.948f, 9, "Pretend to be innocent!", "24", Reveal},
        {9, 26, 4, 68.948f, 2, "Mmm, fresh coffee!", "25", NextMovie},
    },
    {
        {10, 1, 1, 71.956f, 6, "Go backstage!", "", Reveal},
        {10, 2, 1, 71.956f, 9, "Let's talk to candidates!", "1", Reveal},
        {10, 3, 1, 71.956f, 8, "Call the assistant rabbit!", "2", Reveal},
        {10, 4, 1, 71.956f, 12, "Shine bright like a star!", "3", NextSet},
        {10, 5, 2, 73.572f, 7, "Decorate the backstage!", "4", Reveal},
        {10, 6, 2, 73.572f, 6, "Costumes, please!", "5", Reveal},
        {10, 7, 2, 73.572f, 9, "Make the final touches!", "6", Reveal},
        {10, 8, 2, 73.572f, 11, "Get ready for the show!", "7", Reveal},
        {10, 9, 2, 73.572f, 7, "See who's hiding!", "8", NextSet},
        {10, 10, 3, 75.393f, 7, "Place decor for the show!", "9", Reveal},
        {10, 11, 3, 75.393f, 8, "Heat up the show!", "10", Reveal},
        {10, 12, 3, 75.393f, 9, "More assistants needed!", "11", Reveal},
        {10, 13, 3, 75.393f, 11, "Do the magic!", "12", Reveal},
        {10, 14, 3, 75.393f, 8, "Abracadabra!", "13", NextSet},
        {10, 15, 4, 77.478f, 11, "Call Casey Cat!", "16", Reveal},
        {10, 16, 4, 77.478f, 12, "What a picky jury!", "14", Reveal},
        {10, 17, 4, 77.478f, 13, "And the director of directors!", "15", NextMovie},
    },
};

// Id, episode, position, type.
const std::vector<StarGiftData> GiftDataMap[StarTaskDataService::MaxEpisodeNumber] = {
    {{1, 1, 5, Chest}},
    {{2, 2, 4, GiftBox}, {3, 2, 7, GiftBox}, {4, 2, 11, GiftBox}, {5, 2, 14, Chest}},
    {{6, 3, 5, GiftBox}, {7, 3, 9, GiftBox}, {8, 3, 14, GiftBox}, {9, 3, 20, Chest}},
    {{10, 4, 5, GiftBox}, {11, 4, 11, GiftBox}, {12, 4, 15, Chest}},
    {{13, 5, 8, GiftBox}, {14, 5, 14, GiftBox}, {15, 5, 20, GiftBox}, {16, 5, 27, Chest}},
    {{17, 6, 8, GiftBox}, {18, 6, 15, GiftBox}, {19, 6, 17, Chest}},
    {{20, 7, 3, GiftBox}, {21, 7, 6, GiftBox}, {22, 7, 9, GiftBox}, {23, 7, 12, Chest}},
    {{24, 8, 6, GiftBox}, {25, 8, 13, Chest}},
    {{26, 9, 5, GiftBox}, {27, 9, 13, GiftBox}, {28, 9, 20, GiftBox}, {29, 9, 26, Chest}},
    {{30, 10, 4, GiftBox}, {31, 10, 9, GiftBox}, {32, 10, 14, GiftBox}, {33, 10, 17, Chest}},
};

// The texts of an episode in the order of its sets. Each episode has one text fewer than it has
// sets, since no further set follows the last one: episode 2 has four sets and three texts. A line
// break inside a text is part of what is shown. An adjacent pair of strings without a comma
// between them would merge into one text and shift the later ones, which still compiles.
const std::vector<const char*> InfoTextDataMap[StarTaskDataService::MaxEpisodeNumber] = {
    {"What will happen next?"},
    {"A stranger in Dr. Orvo's lab... Can he help the Bunny Girl?",
     "Don't be afraid Bunny Girl! Mr. Raduzirez is on his way to save you!",
     "Can Mr. Raduzirez beat mad Dr. Orvo?\nIs Bunny Girl safe now?"},
    {"What new adventure is waiting for our pirates in the next scene?",
     "Don't you think the pirates need a bigger ship like the one in the back?",
     "Will this be the end of pirates' adventure?"},
    {"It seems that this town is no longer a peaceful place.", "Did the sheriff catch the cowboy and his accomplice?"},
    {"Did they find a warm and safe place in the castle, or are they in danger?",
     "Are we ready to meet the owner of the castle?\nThis place seems a bit spooky...",
     "Is that feast an end or a start of a new chapter?"},
    {"The Cavemen are about to step out of the cave. For what? Of course, for the egg!",
     "Our Cavemen found the egg, but every egg also has a mother..."},
    {"Does their love soften the King's heart of stone?", "Will the story of the lovers continue despite the King?",
     "Which one is awaiting us in the last scene, a happy or a sad ending?"},
    {"Love is in the air!\nLet's add music and dance to ambiance!"},
    {"The first stage of the robbery has finished! Now, it's time to run from the cops!",
     "Hurry up!\nThe gang needs to escape from the cops fast.",
     "Are the clues enough to find the thieves?\nWe'll see in the next scene..."},
    {"The fox doesn't\nlook quite ready. Let's make him shine\na bit more.",
     "What is the surprise show of the candidate?\nWe saw some clues with the magic hat...",
     "Will this magic show steal the hearts of the jury?"},
};

// Turns an episode id into a row of the tables, for the task and the gift lookups alike. It checks
// the id against the declared size only. A table with fewer rows than `MaxEpisodeNumber` still
// compiles, and its last rows are then empty lists, so a new episode needs a row in each of the
// three tables as well as a higher maximum.
size_t RowOf(int episodeId) {
    // The tables are plain arrays, which check no index themselves. The test has to come before
    // the subtraction: id 0 would become -1 and then a huge `size_t`, far outside the table.
    if (episodeId < 1 || episodeId > StarTaskDataService::MaxEpisodeNumber)
        throw std::out_of_range(Format("no episode {0}", episodeId));
    // Episode 1 is row 0 and episode 10 is row 9.
    return size_t(episodeId - 1);
}

}  // namespace

// Returns the table's own list, so callers can keep pointers to its tasks, and nothing is copied
// if they bind the result to a reference. The list is sorted by id without gaps, which makes the
// place of a task its id less 1. That is not always the order of play: in episode 4 the
// prerequisites lead from task 12 to 14, then to 13 and 15. Code that wants the next task to pay
// for must therefore go by state and not by place.
const std::vector<StarActionData>& StarTaskDataService::GetEpisodeCards(int episodeId) {
    return ActionDataMap[RowOf(episodeId)];
}

// The gifts come in ascending position, with the chest last. Their ids run on through all
// episodes, so an id is no index into this list: the first gift of episode 3 has id 6 and stands
// at index 0.
const std::vector<StarGiftData>& StarTaskDataService::GetEpisodeGifts(int episodeId) {
    return GiftDataMap[RowOf(episodeId)];
}

// Relies on the ids of an episode running from 1 without gaps. For episode 4 and task 13 it takes
// row 3 and entry 12, the task whose prerequisite is "14". Ids must also stay at 63 or below,
// because `DoneTasks` keeps one bit for each and reports higher ones as not done; the longest
// episode here has 27.
const StarActionData& StarTaskDataService::GetTask(int episodeId, int actionId) {
    // `at` catches a wrong task id at both ends. Id 0 turns into the largest `size_t` and throws,
    // and so does id 6 in episode 1, which has five tasks.
    return GetEpisodeCards(episodeId).at(size_t(actionId - 1));
}

// Both arguments count from 0, unlike the episode ids of the other lookups, so a caller that holds
// an episode id must subtract 1 first. Passing the id itself would not fail but give the text of
// the following episode. The result is a string of its own and not a reference into the table.
std::string StarTaskDataService::GetSetInfoText(int episodeIndex, int setIndex) {
    // The order of the tests matters. The episode index must be known to be in range before it
    // selects a row, and `&&` stops at the first test that fails. The row's own length is the
    // upper limit for the set, because the number of texts differs from one episode to the next.
    const bool exists = episodeIndex >= 0 && episodeIndex < MaxEpisodeNumber && setIndex >= 0 &&
                        setIndex < std::ssize(InfoTextDataMap[episodeIndex]);
    // Indices 0 and 0 give "What will happen next?". Indices 0 and 1 mean the last set of episode
    // 1, which has no text, and so give the placeholder, as does any negative index.
    return exists ? InfoTextDataMap[episodeIndex][size_t(setIndex)] : PlaceholderInfoText;
}
