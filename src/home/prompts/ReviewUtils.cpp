/*
 * Picks the levels after which the rating prompt may appear and opens its two dialogs.
 */
#include "home/prompts/ReviewUtils.h"

#include <array>

#include "app/dialog/DialogService.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/platform/Device.h"
#include "home/prompts/PreReviewDialog.h"

static constexpr std::array EligibleLevels{23, 52, 91, 191, 299};
static constexpr int EligibleLevelOffset = 100;  // between prompts after the last listed level

bool ReviewUtils::ShouldShowRateUsDialog(int levelNo) {
    if (Device::Get().network == Reachability::None) return false;
    const int beyondList = levelNo - EligibleLevels.back();
    // After the list, level 399 is eligible (399 - 299 = 100) and 350 is not. Without the test for
    // a positive distance 199 would pass too, as -100 % 100 is 0.
    const bool isEligible =
        std::ranges::count(EligibleLevels, levelNo) || (beyondList > 0 && beyondList % EligibleLevelOffset == 0);
    return isEligible && !UserPropertiesDao::Instance().HasKey(AcceptedKey);
}

void ReviewUtils::ShowReviewDialog() { OpenDialog<PreReviewDialog>(); }

void ReviewUtils::ShowFeedbackDialog() { OpenDialog<PreReviewFeedbackDialog>(); }
