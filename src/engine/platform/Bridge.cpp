/*
 * Keeps a table of implementations by class name and forwards static calls to them. A lock guards
 * the table, but the lookup returns a shared owner and the method runs after the lock is released.
 * A call may therefore install or look up classes without a deadlock, and a replaced
 * implementation lives until its calls return.
 */
#include "engine/platform/Bridge.h"

#include <mutex>
#include <stdexcept>

#include "engine/core/World.h"

static std::mutex classesLock;
static std::map<std::string, std::shared_ptr<BridgeObject>> classes;

static const EngineReset uninstall([] {
    decltype(classes) installed;  // destroyed after the lock is released
    const std::lock_guard lock(classesLock);
    installed.swap(classes);
});

static std::shared_ptr<BridgeObject> Find(const std::string& className) {
    const std::lock_guard lock(classesLock);
    const auto found = classes.find(className);
    return found == classes.end() ? nullptr : found->second;
}

void Bridge::Install(const std::string& className, std::shared_ptr<BridgeObject> implementation) {
    const std::lock_guard lock(classesLock);
    // The old implementation ends up in the parameter, which outlives the lock, so its destructor
    // runs unlocked.
    classes[className].swap(implementation);
}

bool Bridge::IsInstalled(const std::string& className) { return Find(className) != nullptr; }

BridgeValue Bridge::CallStatic(const std::string& className, const std::string& method,
                               const BridgeArguments& arguments) {
    const std::shared_ptr<BridgeObject> implementation = Find(className);
    if (!implementation) throw std::runtime_error("The bridge has no class " + className);
    return implementation->Call(method, arguments);
}
