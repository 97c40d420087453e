/*
 * Runs a glove that gathers cubes and then punches along its row or column. Each cube is counted
 * when it is sent and again when it arrives; the one that fills the glove locks the board and
 * queues the launch, and the last arrival starts `Launch` after the recoil. `Launch` plays the
 * strike and the retraction, then lowers the goal, releases the board, leaves the queue and
 * executes the glove itself. The direction selects both the pose of the parts and the cells that
 * the punch runs through.
 */
#include "items/obstacles/collectors/GloveItem.h"

#include "app/resources/ItemResourcesObject.h"
#include "app/ui/text/BitmapNumberDisplay.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/obstacles/GloveItemControllerService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "items/effects/TrailController.h"
#include "items/obstacles/collectors/GloveItemAnimationController.h"
#include "level/GamePlaySceneUI.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(GloveItem);

/// Everything that depends on the direction in which the glove points.
struct GloveItem::Pose {
    // The sprites come in a block for each colour.
    static constexpr int SpritesPerColor = 7;
    // The slot counts within the block of one colour. Mirroring lets one picture serve two
    // directions: the holder uses slot 2 for left, and the same slot flipped for right.
    struct Picture {
        int slot = 0;
        bool isMirrored = false;
    };

    float rotation;
    Picture holder, glove, clamps;
    Vec2 holderPosition, glovePosition, counterPosition;
    StateId startAnimation;
    Vec2 windUpPosition, windUpScale;  // of the whole item
    Vec2 tipOffset;                    // from the arm's head to the glove's picture during the strike, in the world
    float strikeEndY;                  // of the glove's picture
};

// The rows must stay in the order of `OrthogonalIndex`: up, right, down, left. A negative index
// falls back to the first row, so other directions look like up.
const GloveItem::Pose& GloveItem::GetPose() const {
    static constexpr Vec2 Flat(1.1375f, 0.7875f), Narrow(0.7875f, 1.1375f);
    // clang-format off
    static constexpr Pose Poses[] = {
        {0,   {0},       {3},       {},        {0, 0.5f},         {0, 0.5f}, {0.004f, -0.63f},
         "GloveItem_Start_Up",    {0, -0.113f}, Flat,   {0, 0.4f},  -0.35f},
        {270, {2, true}, {3},       {6, true}, {-0.075f, 0.565f}, {0.5f, 0}, {-0.04f, -0.63f},
         "GloveItem_Start_Right", {-0.111f, 0}, Narrow, {0.2f, 0},  -0.5f},
        {180, {1},       {4},       {5},       {0, 1.67f},        {0, 0.5f}, {0.004f, -0.58f},
         "GloveItem_Start_Down",  {0, 0.356f},  Flat,   {0, -0.5f}, -0.5f},
        {90,  {2},       {3, true}, {6},       {1.075f, 0.565f},  {0.5f, 0}, {0.04f, -0.63f},
         "GloveItem_Start_Left",  {0.314f, 0},  Narrow, {-0.5f, 0}, -0.5f},
    };
    // clang-format on
    return Poses[std::max(DirectionExtensions::OrthogonalIndex(_direction), 0)];
}

void GloveItem::Describe(Description<GloveItem>& d) {
    d.Base<RectangularGiantItem>();
    FIELDS(_trailController, _trailRenderers, _collectTarget, _gloveTransform, _holderTransform, _gloveSpriteTransform);
    FIELDS(_gloveSpriteParentTransform, _gloveItemAnimationController, _numberDisplay, _numberDisplayParentTransform);
    FIELDS(_hitParticle, _holderAnimator, _gloveAnimator);
}

void GloveItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    const auto direction = ::Direction(itemData.orientation());
    RectangularGiantItem::Initialize(itemData, resources,
                                     DirectionExtensions::IsHorizontal(direction) ? GridPoint{2, 1} : GridPoint{1, 2});
    SetUp(::MatchType(itemData.color()), itemData.variation(), direction, itemData.layercount());
    // Registration follows `SetUp`, so the service receives a glove that already has its colour,
    // order, direction and capacity. The id identifies this glove in the launch queue.
    _gloveId = GloveItemControllerService::Instance().Register(*this);
}

// A tutorial glove is set up without being registered, so it gets no id here.
void GloveItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    ItemBase::InitializeForTutorial(resources);
    SetUp(::MatchType::Red, -1, ::Direction::Up, 5);
}

void GloveItem::SetUp(::MatchType color, int order, ::Direction direction, int capacity) {
    _color = color;
    _order = order;
    _direction = direction;
    SetLayerCount(capacity);
    _counter.Initialize(capacity, *_numberDisplay);
    // This reads the colour and direction stored above, so it has to come after them.
    ChangeColorAndDirection();
}

bool GloveItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    // `Launch` ends with exactly this pair of type and class. Other hits are turned down before
    // the base class is asked.
    return executeBy.ExecuteClass == ExecuteClass::Match && executeBy.ExecuteType == ExecuteType::Collect &&
           ItemBase::IsExecutionConditionsMet(executeBy);
}

void GloveItem::OnBeforeRemove() {
    // The glove may be removed in mid-punch, while the sound is still running.
    _movementSound.Stop();
    ItemBase::OnBeforeRemove();
}

// ---- looks ----

void GloveItem::ChangeColorAndDirection() {
    const Pose& pose = GetPose();
    for (const auto& [renderer, picture] :
         {std::pair(Holder, pose.holder), {Glove, pose.glove}, {Clamps, pose.clamps}}) {
        // Colours count from 1: colour 2 with slot 3 gives 7 * 1 + 3 = 10. Colour 0 would give a
        // negative index.
        _spriteRenderers[renderer]->SetSprite(
            _resources->GetSprite(Pose::SpritesPerColor * (int(_color) - 1) + picture.slot));
        _spriteRenderers[renderer]->SetFlipX(picture.isMirrored);
    }
    // The mouth and the clamps exclude each other. The upward pose therefore leaves the clamps at
    // the default slot 0, which is set but not shown.
    _spriteRenderers[Mouth]->SetEnabled(_direction == ::Direction::Up);
    _spriteRenderers[Clamps]->SetEnabled(_direction != ::Direction::Up);
    _gloveTransform->SetLocalRotation(pose.rotation);
    _gloveTransform->SetLocalPosition(pose.glovePosition);
    _holderTransform->SetLocalPosition(pose.holderPosition);
    _numberDisplayParentTransform->SetLocalPosition(pose.counterPosition);
}

void GloveItem::ChangeSorting(::Sorting sorting) {
    Sorting = sorting;
    sorting.ApplyTo(*_spriteRenderers[Mouth]);
    _gloveItemAnimationController->UpdateSorting(sorting);
    for (const Ref<Sortable>& trail : _trailRenderers) sorting.ApplyTo(*trail, 3);
    // During the punch the clamps stay behind on the board.
    for (const Renderer renderer : {Glove, Holder, Clamps, Tens, Units})
        if (renderer != Clamps || !_isGloveAnimationStarted) sorting.ApplyTo(*_spriteRenderers[renderer], 3 + renderer);
}

// ---- collecting ----

void GloveItem::StartCollectingItem() {
    // The glove joins the queue when its last cube is sent, not when it arrives. The locks taken
    // in this call last until `Launch` releases the board.
    if (_counter.OnCubeSent()) GloveItemControllerService::Instance().EnqueueLaunch(_gloveId);
}

void GloveItem::OnItemCollectCompleted() {
    // The count must change first, because the choice of recoil and both tests for completeness
    // below read it.
    _counter.OnCubeArrived();
    _hitParticle->Play();
    AudioService::Instance().Play(AudioTag::Item_Boxing_Glove_Counter);
    PlayCollectSequence(!_counter.IsAnyInFlight());
    if (_counter.IsComplete()) GloveItemControllerService::Instance().Unregister(*this);
}

void GloveItem::PlayCollectSequence(bool single) {
    constexpr float StepTime = 1 / 12.f;
    // `MoveBy` starts from wherever the holder stands. Stopping the old sequence and restoring the
    // pose keeps half-finished recoils from adding up when cubes arrive quickly.
    _collectSequence.Kill();
    ChangeColorAndDirection();
    // The minus sign pushes the holder against the direction of the punch, and less so when no
    // other cube is in flight. The second step moves it back by the same amount, so it ends where
    // it began.
    const Vec2 recoil = DirectionExtensions::Vector2(_direction) * (single ? -0.0092271f : -0.070355f);
    _collectSequence = Sequence(this);
    for (const auto& [scale, offset] : {std::pair(single ? 0.8455f : 0.80185f, recoil), {1.0361f, -recoil}}) {
        _collectSequence.Append(ScaleTo(_holderTransform, scale, StepTime).SetEase(Ease::InOutSine));
        _collectSequence.Join(MoveBy(_holderTransform, offset, StepTime).SetEase(Ease::InOutSine));
    }
    // A complete glove is unregistered, so no further cube can restart this.
    if (_counter.IsComplete())
        _collectSequence.OnComplete([this] { ScopeManager::LevelSessionScope()->CreateTask(Launch()); });
}

Routine GloveItem::Launch() {
    StateService& state = StateService::Instance();
    GloveItemControllerService& gloves = GloveItemControllerService::Instance();
    co_await While([&] { return state.FallExist && gloves.NextExplodeId != _gloveId; });

    // The local variable keeps its hold until the routine ends, which is after the glove has
    // executed itself.
    const auto fallLock = state.FallLock.Hold();
    // `ChangeSorting` reads this flag to leave the clamps out, so it must be set first.
    _isGloveAnimationStarted = true;
    ChangeSorting(SortingService::Instance().GetSortingForGloveItemCollectAnimation());
    co_await CreateGloveSequence();

    LevelGoalService::Instance().TryDecreaseGoal(GoalType);
    PlayExplodeParticle();
    _counter.ReleaseBoard();
    gloves.DequeueLaunch();
    // Execution can remove the glove, so it comes after the steps that still need its colour, its
    // counter and its place in the queue.
    TryExecute(ExecuteBy(ExecuteType::Collect, ExecuteClass::Match));
}

void GloveItem::PlayExplodeParticle() const {
    // The flags turn into 0 or 1. Pointing left, the holder is in the right one of the two cells,
    // so the offset is (1, 0); pointing down, it is in the upper one, with (0, 1).
    const Vec2 holderOffset(_direction == ::Direction::Left, _direction == ::Direction::Down);
    PlayParticleAt(0, Object()->Position() + holderOffset, _color);
}

// ---- the punch ----

GridPoint GloveItem::FrontCell() const {
    // The logical cell is the lower or left one of the two. From (3, 4) a glove pointing right has
    // its front at (4, 4) and one pointing up at (3, 5); left and down stay at (3, 4).
    return LogicalCell()->Coordinate + GridPoint{_direction == ::Direction::Right, _direction == ::Direction::Up};
}

// Counts the cells between the front and the board's edge in that row or column. A front at x = 4
// with the rightmost cell at 8 gives 4, and a front on the edge gives 0.
int GloveItem::CountCellsAhead() const {
    const Grid& grid = LogicalCell()->Grid;
    const auto [x, y] = FrontCell();
    switch (_direction) {
        case ::Direction::Right: return grid.RightCellIndex[size_t(y)] - x;
        case ::Direction::Down: return y - grid.BottomCellIndex[size_t(x)];
        case ::Direction::Left: return x - grid.LeftCellIndex[size_t(y)];
        default: return grid.TopCellIndex[size_t(x)] - y;
    }
}

void GloveItem::UpdateArm() {
    const Vec2 travelled = _gloveTransform->LocalPosition().XY() - GetPose().glovePosition;
    // Multiplying by the direction makes the distance positive whichever way the glove points:
    // (-2, 0) * (-1, 0) gives 2. A glove behind its rest position counts as 0.
    const Vec2 ahead = travelled * DirectionExtensions::Vector2(_direction);
    _gloveItemAnimationController->UpdateGlovePosition(std::max(ahead.x + ahead.y, 0.f));
}

Sequence GloveItem::CreateGloveSequence() {
    const int steps = CountCellsAhead() + 1;  // the last one goes past the edge
    _holderAnimator->PlayAt(GetPose().startAnimation, 0);
    _trailController->Play();

    Sequence punch(this);
    punch.Append(CreateStrike(steps));
    punch.AppendCallback([this] {
        // During the strike this transform is placed at the arm's head in every update. The
        // retraction no longer does that, so it gets a fixed local position here.
        _gloveSpriteParentTransform->SetLocalPosition(Vec2(0, GetPose().strikeEndY));
        _movementSound.Stop();
        AudioService::Instance().Play(AudioTag::Item_Boxing_Glove_Hit);
    });
    punch.AppendInterval(25 / 60.f);
    punch.AppendCallback([this] {
        _trailController->Stop();
        _movementSound.Play(*Object(), AudioTag::Item_Boxing_Glove_Shrink);
    });
    punch.Append(CreateRetraction(steps));
    punch.OnComplete([this] { _movementSound.Stop(); });
    return punch;
}

// Draws the glove back while the body shifts and changes its scale, holds for a frame and snaps
// forward, 0.1 s in all. It ends at the rest position, from which the steps of the strike are
// measured.
void GloveItem::AppendWindUp(Sequence& strike) {
    constexpr float WindUpTime = 1 / 15.f, Frame = 1 / 60.f, DrawBack = 0.36f;
    const Pose& pose = GetPose();
    SceneObject* const body = RelativeContainer();
    strike.Append(
        MoveTo(_gloveTransform, pose.glovePosition - DirectionExtensions::Vector2(_direction) * DrawBack, WindUpTime));
    strike.Join(MoveTo(body, pose.windUpPosition, WindUpTime)).Join(ScaleTo(body, pose.windUpScale, WindUpTime));
    strike.AppendInterval(Frame);
    strike.Append(MoveTo(_gloveTransform, pose.glovePosition, Frame));
    strike.Join(MoveTo(body, Vec2(), Frame)).Join(ScaleTo(body, 1, Frame));
}

/// Upwards and to the right, the bounce starts one cell before the board's edge; downwards and to the left, always in
/// row or column 2.
static bool StartsBounce(GridPoint cell, GridPoint step, int cellsAhead) {
    // With the front at x = 4 and the edge at 8, the bounce starts at cell 7. With fewer than two
    // cells ahead this is not met, and there is no bounce.
    if (step.x + step.y > 0) return cellsAhead == 1;
    return (step.x ? cell.x : cell.y) == 2;
}

Sequence GloveItem::CreateStrike(int steps) {
    Sequence strike(this);
    AppendWindUp(strike);
    strike.AppendCallback([this] {
        AudioService::Instance().Play(AudioTag::Item_Boxing_Glove_Start);
        _movementSound.Play(*Object(), AudioTag::Item_Boxing_Glove_Raise);
    });

    const ExecuteBy wave(ExecuteType::Glove, ExecuteClass::Automated);
    const GridPoint step = DirectionExtensions::GridVector(_direction);
    GridPoint cell = FrontCell();
    for (int i = 1; i <= steps; ++i) {  // the last step leaves the board
        cell = cell + step;
        // The bounce is a separate sequence that starts running at once, so the time appended so
        // far, wind-up included, becomes its delay.
        if (StartsBounce(cell, step, steps - 1 - i)) PlayBounce(strike.Duration());
        // Targets are measured from the rest position, not from the previous step: pointing right,
        // step 3 ends at 0.5 + 3 = 3.5.
        strike.Append(MoveTo(_gloveTransform, GetPose().glovePosition + step.ToVec2() * float(i), DurationBetweenCells)
                          .OnUpdate([this] {
                              // The arm is updated first, since the picture is then placed at its
                              // head.
                              UpdateArm();
                              _gloveSpriteParentTransform->SetPosition(_gloveItemAnimationController->HeadPosition() +
                                                                       GetPose().tipOffset);
                          }));
        // The last step has no cell to look up. The item is fetched while the sequence is being
        // built, so the punch hits what lay there before it began; `Launch` holds the fall lock
        // meanwhile.
        if (i < steps)
            strike.AppendCallback([wave, struck = LogicalCell()->Grid.Item(cell)] { struck->TryExecuteByGlove(wave); });
    }
    // The ease applies to the sequence as a whole, so the glove gathers speed from cell to cell.
    strike.SetEase(Ease::InSine);
    return strike;
}

Sequence GloveItem::CreateRetraction(int steps) {
    const auto onMoved = [this] {
        UpdateArm();
        const Vec3 position = _gloveTransform->LocalPosition();
        // The glove moves along one axis, so the sum is its signed position, with rest at 0.5.
        // Coming back from the right, the sound plays with less than 0.3 to go; from the left,
        // with less than 1.3. The flag is set only once the glove is that near, and lets the sound
        // play once.
        if (std::abs(position.x + position.y) < 0.8f && !std::exchange(_playedExplosionSound, true))
            AudioService::Instance().Play(AudioTag::Item_Boxing_Glove_Explode);
    };
    Sequence retraction(this);
    retraction.Append(
        MoveTo(_gloveTransform, GetPose().glovePosition, float(steps) * BackDurationBetweenCells).OnUpdate(onMoved));
    retraction.SetEase(Ease::InCubic);
    return retraction;
}

// The moves add up to zero (0.06 - 0.25 + 0.29 - 0.18 + 0.1 - 0.06 + 0.04), so the picture returns
// to its place. A change to one distance needs a matching change in another.
void GloveItem::PlayBounce(float delay) {
    Sequence bounce(this);
    const auto move = [&](float distance, float seconds) {
        bounce.Append(MoveBy(_gloveSpriteTransform, Vec2(0, distance), seconds));
    };
    const auto shakeScreen = [] { GamePlaySceneUI::Instance().ShakeAll(0.3f, 0.15f, 0.15f); };
    // Up and right shake the screen about 0.117 s into the bounce, the others one move later, at
    // 0.15 s.
    const bool shakesEarly = _direction == ::Direction::Up || _direction == ::Direction::Right;
    bounce.AppendInterval(delay).AppendCallback([this] { _gloveAnimator->PlayAt("GloveAnimation", 0); });
    move(0.06f, 0.05f);
    move(-0.25f, 1 / 30.f);
    move(0.29f, 1 / 30.f);
    if (shakesEarly) bounce.AppendCallback(shakeScreen);
    move(-0.18f, 1 / 30.f);
    if (!shakesEarly) bounce.AppendCallback(shakeScreen);
    move(0.1f, 0.05f);
    move(-0.06f, 0.05f);
    move(0.04f, 1 / 15.f);
}
