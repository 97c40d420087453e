#pragma once

class ParticleSystem;

/// The social page's coin counter. It slides down over the title, catches coins that are already in the inventory, and
/// slides away after the last one.
class CoinCollectBar final : public Component {
public:
    static void Describe(Description<CoinCollectBar>& d);

    Ref<ParticleSystem> CoinHitParticle;
    Ref<Text> CoinAmountText;
    Ref<SpriteRenderer> GlowRenderer;
    Ref<SceneObject> CoinSpriteTransform;

    void Initialize(Text* titleText);
    void PlayCoinCollectSequence(Vec3 startPosition, int claimCoinAmount, int coinAssetCount);

private:
    Sequence PlayCoinCollectAnimation(Vec3 startPosition, int claimCoinAmount, int coinAssetCount);
    void InsertGainText(Sequence& flight, Vec3 position, int amount);
    void InsertCoin(Sequence& flight, Vec3 position, int index, int amount);
    void PlayHitAnimation(int increaseAmount);
    void PlayInAnimation();
    void PlayOutAnimation();
    void KillAllSequences();
    void SetCoins(int coins);

    int _coins = 0;
    int64_t _lastFrame = 0;  // of the last hit effect
    float _initialPointY = 0, _hidePointY = 0;
    Vec3 _coinCollectPosition;
    Ref<Text> _titleText;
    Sequence _hitSequence, _slideSequence;
    std::vector<Sequence> _coinCollectSequences;
    int _flightCount = 0;
};
