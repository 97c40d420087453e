#include "engine/platform/Device.h"

#include "engine/test/TestEngine.h"

TEST(Device, OpensOnlyAllowedUrlSchemes) {
    TestEngine engine;
    std::vector<std::string> opened;
    Device::SetStandIns({.openAddress = [&](const std::string& address) {
        opened.push_back(address);
        return true;
    }});
    // The capitals in "MAILTO" show that a scheme is matched without regard to case.
    for (const char* address : {"https://example.com/a?b=c", "MAILTO:help@example.com", "market://details?id=x"})
        EXPECT_TRUE(Device::OpenAddress(address));
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "/bin/sh", "", "https:", "--help"})
        EXPECT_FALSE(Device::OpenAddress(address)) << address;
    EXPECT_EQ(opened.size(), 3u);
}

TEST(Device, ReportsSystemInformation) {
    const Device::Facts& facts = Device::Get();
    EXPECT_TRUE(facts.systemName.starts_with("Linux ") && facts.systemName.ends_with(")")) << facts.systemName;
    EXPECT_EQ(facts.platform, "linux");
    EXPECT_FALSE(facts.modelName.empty());
}

TEST(Device, PulsesOnlyWhereHapticsExist) {
    TestEngine engine;
    int pulses = 0;
    Device::SetStandIns({.hapticPulse = [&](float, float) { ++pulses; }});
    Device::HapticPulse(1, 0.1f);
    Device::Set({.hasHaptics = true});
    Device::HapticPulse(1, 0.1f);
    EXPECT_EQ(pulses, 1);
}
