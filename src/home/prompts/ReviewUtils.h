#pragma once

/// Asks players now and then to rate the game, until they agree once.
class ReviewUtils {
public:
    /// The user property that ends the prompt for good.
    static constexpr const char* AcceptedKey = "prereview_dialog_shown";

    /// `levelNo` is the level that was just won.
    static bool ShouldShowRateUsDialog(int levelNo);
    static void ShowReviewDialog();
    static void ShowFeedbackDialog();
};
