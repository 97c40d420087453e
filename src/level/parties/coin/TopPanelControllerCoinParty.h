#pragma once

#include "level/ui/top/AbstractTopPanelController.h"
#include "level/ui/top/CoinDisplay.h"

/// The bar that shows how much of a risk round's target has been collected.
class RiskPanel final : public Component {
public:
    static constexpr float ProgressMaxWidth = 1.83f, ProgressHeight = 0.579f;
    static void Describe(Description<RiskPanel>& d);

    Ref<SpriteRenderer> CoinSprite;
    Ref<SpriteRenderer> ProgressSprite;  // its pivot is its left end
    Ref<Text> ProgressText;

    void FadeInText();
    void ResetProgress();
    void PlayCollectAnimation(int diff, int target);

private:
    void SetText(int diff, int target);
    void FillTo(float ratio, float duration);

    Tween _progressTween, _fadeTween;
};

/// The coin counter of a coin party. From the first risk on it shares its place with the risk panel.
class CoinPartyCoinDisplay final : public CoinDisplay {
public:
    static void Describe(Description<CoinPartyCoinDisplay>& d);

    Ref<SceneObject> BaseCoin;
    Ref<::RiskPanel> RiskPanel;

    void OnRiskActivated();
    /// Gives the coin counter its whole place back, for a new attempt.
    void HideRisk();
    Vec3 GoalPosition() const override;
    void PlayCollectAnimation() override;

private:
    struct Layout {
        Vec3 basePosition, coinPosition;
        Vec2 baseScale;
    };

    std::optional<Layout> _layoutBeforeRisk;  // set while the risk panel shows
};

/// Shows the moves and the coins; a coin party has no goals.
class TopPanelControllerCoinParty final : public AbstractTopPanelController {
public:
    static void Describe(Description<TopPanelControllerCoinParty>& d) { d.Base<AbstractTopPanelController>(); }
    /// Throws outside a coin party.
    static TopPanelControllerCoinParty& Current();

    CoinPartyCoinDisplay& Display() const { return static_cast<CoinPartyCoinDisplay&>(*GetCoinDisplay()); }

    void Initialize() override;
    void SetMoveText(int moves) override;
    GoalDisplay* InitializeGoalDisplay(const Data::Level::GoalData&) override { return nullptr; }

private:
    std::string GetCoinDisplayPath() const override { return "UI/GamePlay/CoinPartyCoinDisplay"; }

    Sequence _moveTextSequence;
};
