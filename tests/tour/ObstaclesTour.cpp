/*
 * Shows boards of obstacles that are written out as text in the tests. OpenBoard turns the text
 * into level data, makes it the selected level and opens the gameplay scene.
 */
#include "app/scene/SceneManager.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/LevelDataService.h"
#include "level_text/LevelText.h"
#include "tour/Tour.h"

/// From the home scene, opens a level that is written like a level file.
static void OpenBoard(TestEngine& engine, std::string_view text) {
    const auto level = std::make_shared<Data::Level::LevelData>(LevelText::Read(text).level);
    // An empty text means that no fault was found. On a fault the assertion leaves this function,
    // so a broken board is never selected or opened.
    ASSERT_EQ(LevelDataRules::FindFault(*level), "");
    LevelDataRules::Complete(*level);
    level->set_levelno(33);
    // The number, the type and the data are in place before the scene opens, since the scene plays
    // what is selected there. The number matches the one written into the data.
    LevelDataService::Instance().SetSelectedLevel(33, LevelType::Main);
    LevelDataService::Instance().SetSelectedLevelData(level);
    SceneManager::Instance().OpenGameplayScene();
    engine.StepSeconds(3);
}

TEST_F(Tour, Obstacles_EveryKind) {
    OpenHome(33);
    OpenBoard(*engine, R"(
        moves 20
        goals bird, can, balloon 9, glove
        colours y r b g
        | d   e  i  s  h      n a     Ab    c2    |
        | Cg  l  G  q  f      u j     O     m     |
        | -   -  -  -  -      - -     -     *k    |
        | N   -  t  -  Errbyp - D     -     *U    |
        | *v  *v *x *x y      y -     -     -     |
        | L>4 -  -  -  Vb>9   - Vr^12 Vgv8  L^2   |
        | S   S4 *  w  w      w *Wp14 *Wp14 *Wp14 |
        | S3  S2 S1 w1 *      w *Wp14 *Wp14 *Wp14 |
        | *   S  *  w  w1     w *     *     *     |)");
}

// The board is nine cells wide and seven high. Each of the six listed colours occurs at least once
// after A and once after C.
TEST_F(Tour, Obstacles_ColorsAmongCubes) {
    OpenHome(33);
    OpenBoard(*engine, R"(
        moves 20
        goals colour-balloon, colour-crate
        colours y r b g p o
        | *   *   Ar  *   *   *   Ab  *   *   |
        | *   Ay  *   *   Ag  *   *   Ap  *   |
        | *   *   *   Ao  *   Ar  *   *   *   |
        | Cr  *   Cy  *   Cb  *   Cg  *   Co  |
        | *   Cp  *   c   *   c2  *   a   *   |
        | Cr2 *   Cy2 *   Cb2 *   Co2 *   Cp2 |
        | Cg3 Cy3 *   *   Cr3 *   *   Co3 Cb3 |)");
}
