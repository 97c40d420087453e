#include "home/pages/SocialPage.h"

#include "app/NotBuiltYet.h"

REGISTER_COMPONENT(SocialPage);

void SocialPage::Describe(Description<SocialPage>& d) {
    NOT_BUILT_YET("teams");
    d.Base<MainScenePage>();
}
