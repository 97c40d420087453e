/*
 * Shows, hides and pops up items, and runs the scripts that do so. Both appearance routines end in
 * Pop, which activates the item, starts one sequence for each target and waits for the last one.
 * These sequences are tracked in a list, so that hiding the stage kills them together.
 * StartGuarded wraps a whole script, so that its end is reported however it comes about.
 */
#include "episodes/framework/SetItemStage.h"

#include "app/log/LogManager.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "episodes/framework/RevealAccent.h"

static constexpr float PauseAfterPop = 0.175f;

void SetItemStage::Describe(Description<SetItemStage>& d) { FIELD(SetItems).Optional(); }

void SetItemStage::OnDisable() {
    // The list is taken out of the member first, so that nothing a kill callback does to the
    // member can disturb this loop.
    for (Sequence& sequence : std::exchange(_sequenceList, {})) sequence.Kill();
}

// ---- showing and hiding ----

void SetItemStage::HideItems(int first, int last) {
    for (int index = first; index <= last; ++index) Item(index).SetActive(false);
}

// Only switches items on, so the caller has to hide them beforehand. With firstTask 4, item 0
// stands for task 4 and item 2 for task 6.
void SetItemStage::ShowDoneItems(DoneTasks done, int firstTask) {
    for (int index = 0; index < std::ssize(SetItems); ++index)
        if (done.Has(firstTask + index)) Item(index).SetActive(true);
}

void SetItemStage::SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
    for (const Ref<SceneObject>& object : objects) object->SetActive(active);
}

void SetItemStage::PlayInStep(int index, StateId state, int leaderIndex) {
    AnimatorOf(index).PlayAt(state, AnimatorOf(leaderIndex).Current().normalizedTime, 0);
}

// ---- popping up ----

Routine SetItemStage::PlayNewAppearance(int index, PopOptions options) {
    return Pop(index, {Item(index).Object()}, std::move(options));
}

Routine SetItemStage::PlayDistributedItemNewAppearance(int index, PopOptions options) {
    const std::vector<SceneObject*> parts = Item(index).GetParts();
    return Pop(index, {parts.begin(), parts.end()}, std::move(options));
}

Routine SetItemStage::Pop(int index, std::vector<Ref<SceneObject>> targets, PopOptions options) {
    Item(index).SetActive(true);
    if (options.onBefore) options.onBefore();
    float length = 0;
    for (size_t i = 0; i < targets.size(); ++i) {
        // Later targets start later but all sequences are created now, so the last one's duration
        // includes its delay. With an interval of 0.1 the third target starts at 0.2 s and ends at
        // 1 s.
        Sequence pop = PlayNewAppearanceSequence(targets[i].Get(), options.multiplier, options.interval * float(i));
        if (i + 1 == targets.size() && options.onComplete) pop.OnComplete(options.onComplete);
        length = pop.Duration();
    }
    co_await Seconds(length + PauseAfterPop);
}

Sequence SetItemStage::PlayNewAppearanceSequence(SceneObject* target, float m, float delay) {
    const auto eased = [](Tween tween) { return tween.SetEase(Ease::InOutSine); };
    // Set at once and not after the delay, so that a waiting target stays invisible until its
    // turn.
    target->SetLocalScale(0.0f);
    Sequence sequence(this);
    // The two X tweens, 0.067 + 0.133 s, run beside the one Y tween of 0.2 s, and three more steps
    // of 0.2 s bring a pop to 0.8 s. The multiplier scales only the distance from 1: the first X
    // peak is 1.177 at full strength and 1.0885 at half.
    sequence.Insert(delay, eased(ScaleXTo(target, 1 + 0.177f * m, 0.067f)));
    sequence.Insert(delay + 0.067f, eased(ScaleXTo(target, 1 - 0.114f * m, 0.133f)));
    sequence.Insert(delay, eased(ScaleYTo(target, 1 + 0.185f * m, 0.2f)));
    sequence.InsertCallback(delay, [target = Ref<SceneObject>(target)] {
        AudioService::Instance().Play(AudioTag::Star_Task_Character_Reveal);
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
        RevealAccent::PlayAllBelow(*target);
    });
    sequence.Append(eased(ScaleTo(target, {1 + 0.075f * m, 1 - 0.063f * m}, 0.2f)));
    sequence.Append(eased(ScaleTo(target, {1 - 0.025f * m, 1 + 0.012f * m}, 0.2f)));
    sequence.Append(eased(ScaleTo(target, 1.0f, 0.2f)));
    // An item that is hidden in mid-pop must not come back squashed.
    sequence.OnKill([target = Ref<SceneObject>(target)] {
        if (target) target->SetLocalScale(1.0f);
    });
    Track(sequence);
    return sequence;
}

// ---- routines ----

Wait SetItemStage::Launch(Routine routine) {
    return While([handle = StartRoutine(std::move(routine))] { return handle.IsRunning(); });
}

// Doesn't wait for the reveal itself. At the usual 0.42 s the next item starts while this one is
// still popping.
Wait SetItemStage::Cue(Routine reveal, float seconds) {
    StartRoutine(std::move(reveal));
    return Seconds(seconds);
}

void SetItemStage::Track(Sequence sequence) {
    // Drops finished sequences, so the list doesn't grow with every reveal.
    std::erase_if(_sequenceList, [](const Sequence& listed) { return !listed.IsActive(); });
    _sequenceList.push_back(std::move(sequence));
}

// Turns an exception into a log entry and a normal end, so that the completion callback still
// runs.
static Routine LogFailure(Routine routine) {
    try {
        co_await routine;
    } catch (const std::exception& error) {
        LogManager::LogError(LogTag::Episode, Format("An episode's script failed: {0}", error.what()));
    }
}

void SetItemStage::StartGuarded(Routine routine, std::function<void()> callback) {
    const auto sceneId = [] { return ScopeManager::GetScopeId(ServiceScopeEnum::MainSceneScope); };
    // Remembers the home scene in which the script started. If another one is current at the end,
    // the callback is dropped, as it belongs to the old scene.
    const auto finish = [callback = std::move(callback), sceneId, startedIn = sceneId()] {
        if (callback && sceneId() == startedIn && !ScopeManager::IsApplicationQuit) callback();
    };
    // On an inactive object the script isn't started, but the callback still runs, so the caller
    // isn't left waiting.
    if (!Object()->IsActiveInHierarchy()) return finish();
    StartRoutine(LogFailure(std::move(routine)), {.onCompleted = finish, .onKilled = finish});
}
