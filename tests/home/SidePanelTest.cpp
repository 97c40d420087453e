#include "app/ReadLog.h"
#include "engine/text/Text.h"
#include "event_ui/EventDisplayPanel.h"
#include "home/MainSceneUI.h"
#include "tour/Tour.h"

namespace {
class TestDisplay final : public EventDisplayBase {
public:
    static void Describe(Description<TestDisplay>& d) { d.Base<EventDisplayBase>(); }
    bool isRunning = true, hasReward = false;

    void Initialize() override {
        UpdateBackgroundAndTimerView();
        CurrentEventDisplayBackgroundView->RemainingTimeText->SetText(hasReward ? ClaimText : "2d 14h");
    }
    bool CheckRewardStatus() const override { return hasReward; }
};

class TestPanel final : public EventDisplayPanel {
public:
    static void Describe(Description<TestPanel>& d) { d.Base<EventDisplayPanel>(); }
    std::vector<TestDisplay*> displays;
    Event<> changed;
    int changesInsidePasses = 0;

    /// Returns a left panel with three displays.
    static TestPanel& Create() {
        TestPanel& panel = *CreateObject("Panel", MainSceneUI::Instance().Object())->AddComponent<TestPanel>();
        for (int i = 0; i < 3; ++i) {
            TestDisplay* const display = CreateObject("Display", panel.Object())->AddComponent<TestDisplay>();
            display->ScaleFixer = display->DisplayContainer = CreateObject("Content", display->Object());
            panel.displays.push_back(display);
        }
        panel.Initialize();
        return panel;
    }
    Direction GetDirection() const override { return Direction::Left; }

protected:
    std::vector<Event<>*> GetChangeEvents() override { return {&changed}; }
    void TryCreateEventDisplaysForPanel() override {
        for (TestDisplay* const display : displays) {
            if (!display->isRunning) continue;
            display->Initialize();
            ResizeAndRepositionEventDisplay(*display, "Test");
        }
        if (changesInsidePasses-- > 0) changed.Raise();
    }
};
}  // namespace

REGISTER_COMPONENT(TestDisplay);
REGISTER_COMPONENT(TestPanel);

using SidePanel = WholeGame;

TEST_F(SidePanel, DisplaysCloseUpAndKeepTheirPlates) {
    OpenHome();
    TestPanel& panel = TestPanel::Create();
    TestDisplay& last = *panel.displays[2];
    const auto defaultPlate = last.CurrentEventDisplayBackgroundView;
    EXPECT_FLOAT_EQ(last.Object()->LocalPosition().y, -4.45f);

    panel.displays[1]->isRunning = false;
    last.hasReward = true;
    panel.changed.Raise();
    EXPECT_FLOAT_EQ(last.Object()->LocalPosition().y, -2.2f);
    EXPECT_FALSE(defaultPlate->Object()->IsActive());

    last.hasReward = false;
    panel.changed.Raise();
    EXPECT_EQ(last.CurrentEventDisplayBackgroundView, defaultPlate);
    EXPECT_EQ(last.Object()->GetComponentsBelow<EventDisplayBase::Plate>().size(), 1u) << "the green one is hidden";
}

TEST_F(SidePanel, AChangeDuringAPassRepeatsItButNotForever) {
    OpenHome();
    TestPanel& panel = TestPanel::Create();
    panel.changesInsidePasses = 1;
    panel.changed.Raise();
    EXPECT_EQ(ReadLog("Recursive call").size(), 1u);
    EXPECT_FLOAT_EQ(panel.displays[0]->Object()->LocalPosition().y, 0.05f);
    ExpectNoErrors();

    panel.changesInsidePasses = 100;
    panel.changed.Raise();
    EXPECT_EQ(panel.changesInsidePasses, 95);
    EXPECT_EQ(ReadLog("recursively called more than 4 times").size(), 1u);
}

TEST_F(Tour, Reward_SidePanel) {
    OpenHome(30);
    TestPanel& panel = TestPanel::Create();
    panel.displays[1]->hasReward = true;
    panel.changed.Raise();
}
