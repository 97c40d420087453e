#include "device/native/NativeCallService.h"

#include "device/native/AndroidNativeCallService.h"
#include "device/native/EditorNativeCallService.h"

NativeCallService& NativeCallService::Instance() {
    if (Find() || !Scope()) return Scoped::Instance();
    if (AndroidNativeCallService::IsAvailable())
        return *Scope()->RegisterService<NativeCallService>(std::make_shared<AndroidNativeCallService>());
    return *Scope()->RegisterService<NativeCallService>(std::make_shared<EditorNativeCallService>());
}
