#include "game/SaveNotice.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/scene/SceneManager.h"
#include "data/database/DatabaseHelperService.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(SaveNotice);

static constexpr double RetryInterval = 2;
static constexpr float SlideDuration = 0.35f, StayDuration = 6;
static constexpr float HiddenY = 4;

void SaveNotice::Describe(Description<SaveNotice>& d) { FIELDS(Banner, TitleText, InfoText); }

SaveNotice& SaveNotice::Create() {
    return CreateFromTemplate<SaveNotice>("UI/SaveNotice", ScopeManager::ApplicationScope()->ScopeObject());
}

/// Returns 0 while no scene is on the screen.
static int ShownSceneId() {
    if (SceneManager::Instance().SceneChangeInProgress()) return 0;
    for (const auto kind : {ServiceScopeEnum::MainSceneScope, ServiceScopeEnum::GamePlayScope})
        if (ScopeManager::IsScopeActive(kind)) return ScopeManager::GetScopeId(kind);
    return 0;
}

void SaveNotice::Update() {
    const CameraService& camera = CameraService::Instance();
    if (Banner->IsActive()) {  // the camera's size changes with the scene
        Object()->SetLocalPosition(Vec2(0, camera.GetTopPosition(true)));
        Object()->SetLocalScale(camera.GetCameraScale(true));
    }

    if (Time::Real() < _nextRetryTime) return;
    _nextRetryTime = Time::Real() + RetryInterval;
    const bool isSaved = DatabaseHelperService::TrySave();
    const int sceneId = ShownSceneId();
    DatabaseHelperService& databases = DatabaseHelperService::Instance();
    if (std::exchange(_isWrongSaveOpen, databases.IsSaveUnreadable) != databases.IsSaveUnreadable) {
        if (_isWrongSaveOpen) return ShowUnreadable();
        ShowBriefly("Your progress is back!", "Go on where you left off.");
    }
    if (_isWrongSaveOpen) return;
    if (sceneId != 0 && std::exchange(databases.WasSaveDamaged, false))
        return ShowBriefly("Your progress was damaged!",
                           "We kept what could be read.\nGo online to get the rest back.");

    if (isSaved) {
        if (std::exchange(_warnedSceneId, 0) != 0) ShowBriefly("Saving works again!", "Your progress is safe.");
    } else if (sceneId != 0 && sceneId != _warnedSceneId) {
        _warnedSceneId = sceneId;
        ShowBriefly("Your progress can't be saved!",
                    "Your storage may be full or locked.\nWe will keep trying while you play.");
    }
}

void SaveNotice::OnPause(bool paused) {
    if (paused) DatabaseHelperService::TrySave();  // a phone may end a paused game without warning
}

void SaveNotice::ShowUnreadable() {
    Show("Your progress can't be loaded!",
         "Your storage may be full or locked.\nPlease check it and start the game again.");
}

/// The banner lies on the scenery: in levels below the moves and goals, elsewhere below the top bar.
static float ShownY() {
    const bool isTablet = CameraService::Instance().Ratio == AspectRatio::Ratio3x4;
    if (ScopeManager::IsScopeActive(ServiceScopeEnum::GamePlayScope)) return isTablet ? -3.7f : -3.1f;
    return isTablet ? -1.8f : -1.2f;
}

void SaveNotice::Show(const char* title, const char* info) {
    TitleText->SetText(title);
    InfoText->SetText(info);
    Banner->SetActive(true);
    Banner->SetLocalY(HiddenY);
    _sequence.Kill();
    _sequence = Sequence(this);
    _sequence.Append(MoveYTo(Banner.Get(), ShownY(), SlideDuration).SetEase(Ease::OutBack));
}

void SaveNotice::ShowBriefly(const char* title, const char* info) {
    Show(title, info);
    _sequence.AppendInterval(StayDuration);
    _sequence.Append(MoveYTo(Banner.Get(), HiddenY, SlideDuration).SetEase(Ease::InBack));
    _sequence.OnComplete([this] { Banner->SetActive(false); });
}
