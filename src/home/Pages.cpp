#include "home/Pages.h"

#include "app/NotBuiltYet.h"

REGISTER_COMPONENT(Pages);

Routine Pages::WaitUntilPageIsSet(Ref<Pages> pages, int pageIndex) {
    co_await Until([pages, pageIndex] { return !pages || pages->CurrentPageIndex == pageIndex; });
}

UserFlowState Pages::GetCurrentUserFlowState() const {
    NOT_BUILT_YET("pages other than the episode page");
    return UserFlowState::EpisodePage;
}
