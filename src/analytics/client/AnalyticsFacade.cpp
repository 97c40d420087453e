/*
 * Chooses the analytics proxy when the facade is built and relays its events to the facade's own
 * subscribers.
 */
#include "analytics/client/AnalyticsFacade.h"

#include "analytics/client/AndroidAnalyticsProxy.h"
#include "analytics/client/EditorAnalyticsProxy.h"

static AnalyticsProxy* CreateProxy() {
    static int counter = 0;
    // The counter keeps names distinct, because the Android client is told by name which object
    // receives its messages.
    SceneObject& object = *AnalyticsFacade::Scope()->CreateSceneObject(Format("AnalyticsProxy-{0}", ++counter));
    // Without the Java factory class there is no client to talk to, so the editor proxy takes
    // over.
    if (!Bridge::IsInstalled(AndroidAnalyticsProxy::FactoryClass)) return object.AddComponent<EditorAnalyticsProxy>();
    return object.AddComponent<AndroidAnalyticsProxy>();
}

AnalyticsFacade::AnalyticsFacade()
    : _proxy(CreateProxy()),
      _log(_proxy->OnLog.Subscribe([this](const std::string& message) { OnLog.Raise(message); })),
      _advertisingId(_proxy->OnAdvertisingIdReceived.Subscribe(
          [this](const std::string& id) { OnAdvertisingIdReceived.Raise(id); })),
      _destroyed(_proxy->OnDestroyed.Subscribe([this] { OnProxyDestroyed.Raise(); })) {}
