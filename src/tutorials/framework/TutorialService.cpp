#include "tutorials/framework/TutorialService.h"

#include "app/log/LogManager.h"
#include "data/stores/UserPropertiesDao.h"

void TutorialService::EnableTutorials(bool enable) {
    IsEnabled = enable;
    LogManager::LogInfo(LogTag::Tutorial, enable ? "Tutorials enabled." : "Tutorials disabled.");
}

void TutorialService::ResetTutorials() {
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    for (const std::string& key : properties.GetSetTutorialKeys()) properties.UnsetKey(key);
}
