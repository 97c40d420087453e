#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/framework/EpisodeOld.h"

static constexpr StateId AppearAnimation = "Appear", WolfIdleAnimation = "WolfIdle",
                         WolfMagnifyAnimation = "WolfMagnify";
static constexpr StateId WolfCanMagnify = "CanMagnify";

/// "Big Robbery": Panda's gang empties a vault, outruns the police and hides in a cafe.
class Episode09 final : public EpisodeOld {
public:
    static void Describe(Description<Episode09>& d) {
        d.Base<EpisodeOld>();
        FIELDS(_set1HiddenAnimationObjects, _set2HiddenAnimationObjects, _set1MoneyParticle, _set2SirenParticle);
        FIELDS(_set3WolfAnimation, _set3MoneyAnimation, _set3WolfArmRenderer, _set3WolfArmSprite,
               _set3WolfEmptyArmSprite);
    }

private:
    // clang-format off
    enum ItemIndex {
        Safe, Money, Robber, Helper, Drawer,                               // vault
        Van, Loot, Driver, Lookout, PoliceCar, Pursuer, Shouter, Siren,    // avenue
        Tables, Parasol, Detective, Officer, Magnifier, Doughnuts, Clue,   // street
        Flowers, Awning, HiddenLoot, Reader, Wombat, Coffee,               // cafe
    };
    // clang-format on

    void ClearSets() override {
        ClearAllButSet3();
        ClearSet3();
    }

    void ClearAllButSet3() {
        SetAllActive(_set1HiddenAnimationObjects, false);
        SetAllActive(_set2HiddenAnimationObjects, false);
        _set2SirenParticle->Object()->SetActive(false);
        HideItems(Safe, Siren);
        HideItems(Flowers, Coffee);
    }

    void ClearSet3Animation() {
        _set3WolfAnimation->Object()->SetActive(false);
        HideItems(Parasol, Officer);
        _set3WolfArmRenderer->SetSprite(_set3WolfEmptyArmSprite);
    }

    void ClearSet3() {
        ClearSet3Animation();
        _set3MoneyAnimation->Object()->SetActive(false);
        HideItems(Tables, Clue);
    }

    void SetCurrentState(DoneTasks done) override {
        const auto has = [&](ItemIndex index) { return done.Has(index + 1); };
        ShowDoneItems(done);
        if (has(Helper)) _set1HiddenAnimationObjects.at(0)->SetActive(true);
        if (has(Drawer)) SetAllActive(_set1HiddenAnimationObjects, true);
        if (has(Driver)) _set2HiddenAnimationObjects.at(0)->SetActive(true);
        if (has(Lookout)) _set2HiddenAnimationObjects.at(1)->SetActive(true);
        if (has(Siren)) StartSiren();
        if (has(Detective) || has(Magnifier)) _set3WolfAnimation->Object()->SetActive(true);
        if (has(Detective)) _set3WolfAnimation->Play(WolfIdleAnimation);
        if (has(Officer)) AnimatorOf(Officer).Play(AppearAnimation);
        if (has(Magnifier)) {
            _set3WolfArmRenderer->SetSprite(_set3WolfArmSprite);
            _set3WolfAnimation->SetBool(WolfCanMagnify, true);
        }
        if (has(Clue)) _set3MoneyAnimation->Object()->SetActive(true);
    }

    Routine PlayMapAction(int actionId) override {
        const int index = actionId - 1;
        if (index == Siren) return PlaySet2Siren();
        if (index == Clue) return PlaySet3MoneyAppear();
        if (index == Driver) SetAllActive(_set2HiddenAnimationObjects, false);
        return PlayDefaultAppearance(index, OptionsOf(index));
    }

    FadeInOptions OptionsOf(int index) {
        const auto appear = [this](int item) { return [this, item] { AnimatorOf(item).Play(AppearAnimation); }; };
        const auto &vault = _set1HiddenAnimationObjects, &avenue = _set2HiddenAnimationObjects;
        switch (index) {
            case Robber:
            case Officer:
            case Reader: return {.onStartFade = appear(index)};
            case Helper: return {.extras = {vault.at(0)}, .onStartFade = appear(Robber)};
            case Drawer:
                return {.effect = {.flareScale = 0}, .extras = {vault.at(1), vault.at(2)}, .onStartFade = [this] {
                            OpenDrawer();
                        }};
            case Van: return {.effect = {.flarePosition = {0.8f, -6}}};
            case Loot: return {.effect = {.particleScale = 2}};
            case Driver: return {.extras = {avenue.at(0)}, .fadesAtOnce = IsFinalShow(), .onStartFade = appear(Van)};
            case Lookout: return {.extras = {avenue.at(1)}, .onStartFade = appear(Van)};
            case Parasol:
            case Flowers:
            case Awning:
            case HiddenLoot: return {.effect = {.particleScale = 1.5f}};
            case Detective: return {.onStartFade = [this] { StartWolf(); }};
            case Magnifier:
                return {.onStartFade = [this] {
                    _set3WolfArmRenderer->SetSprite(_set3WolfArmSprite);
                    StartMagnifying();
                }};
            case Wombat: return IsFinalShow() ? FadeInOptions{} : FadeInOptions{.onStartFade = appear(Wombat)};
            default: return {};
        }
    }

    void OpenDrawer() {
        AnimatorOf(Robber).Play(AppearAnimation);
        AnimatorOf(Drawer).Play(AppearAnimation);
        _set1MoneyParticle->Play();
        AudioService::Instance().Play(AudioTag::Episode_02_Drawer);
    }

    void StartSiren() {
        _set2SirenParticle->Object()->SetActive(true);
        _set2SirenParticle->Play();
    }

    void StartWolf() {
        _set3WolfAnimation->Object()->SetActive(true);
        if (_set3MoneyAnimation->Object()->IsActiveInHierarchy()) return StartMagnifying();
        _set3WolfAnimation->Play(WolfIdleAnimation);
    }

    void StartMagnifying() {
        _set3WolfAnimation->Play(WolfMagnifyAnimation);
        _set3WolfAnimation->SetBool(WolfCanMagnify, true);
    }

    Routine PlaySet2Siren() {
        co_await PlayDefaultAppearance(Siren, {.effect = {.particleScale = 0.5f}});
        StartSiren();
    }

    Routine PlaySet3MoneyAppear() {
        Item(Clue).SetActive(true);
        co_await Seconds(PlayRevealEffect(Clue) + 0.3f);
        _set3MoneyAnimation->Object()->SetActive(true);
        _set3MoneyAnimation->SetSpeed(0.8f);
        _set3MoneyAnimation->Play(AppearAnimation);
        co_await Seconds(0.5f);
    }

    Routine PlayFinalShow(float delay) override {
        static constexpr int lastItemOfSet[] = {Drawer, Siren, Clue, Coffee};
        ClearAllButSet3();
        ClearSet3Animation();
        ShowSet(1);
        co_await Seconds(delay + 0.14f);
        int index = Safe;
        for (int setNo = 1; setNo <= 4; ++setNo) {
            if (setNo == 2) ClearSet3();
            if (setNo > 1) co_await CutToSet(setNo);
            const int last = lastItemOfSet[setNo - 1];
            for (; index <= last; ++index)
                co_await Cue(PlayMapAction(index + 1), index == last ? LastCueInterval : CueInterval);
        }
    }

    std::vector<Ref<SceneObject>> _set1HiddenAnimationObjects, _set2HiddenAnimationObjects;
    Ref<ParticleSystem> _set1MoneyParticle, _set2SirenParticle;
    Ref<Animator> _set3WolfAnimation, _set3MoneyAnimation;
    Ref<SpriteRenderer> _set3WolfArmRenderer;
    Asset<Sprite> _set3WolfArmSprite, _set3WolfEmptyArmSprite;
};

REGISTER_COMPONENT(Episode09);
