#include "home/pages/MoviesPage.h"

#include "app/NotBuiltYet.h"

REGISTER_COMPONENT(MoviesPage);

void MoviesPage::Describe(Description<MoviesPage>& d) {
    NOT_BUILT_YET("films to watch again");
    d.Base<MainScenePage>();
}
