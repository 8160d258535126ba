/*
 * Gives flat sprites and lamps their small movements, drags and colour changes. Most of it works
 * frame by frame from the game's clock, while pointer events only store state or set a colour; a
 * drag, for example, notes the pointer in its events and moves the sprite in its update. The
 * colour changer picks its sprite or lamp anew on each use, and the emblem part copies a look from
 * the flags listed by a SymbolController on the same object.
 */
#include "legacy/samples/SceneBehaviours.hpp"

static auto scrollUVExposed = Exposed<ScrollUV>("ScrollUV").FIELD(scrollSpeed_X).FIELD(scrollSpeed_Y);
static auto spinnerExposed = Exposed<Spinner>("Spinner").FIELD(Progress).FIELD(RotationSpeed);
static auto pingPongExposed = Exposed<PingPongScript>("PingPongScript").FIELD(max).FIELD(step);
static auto dragUIExposed = Exposed<DragUI>("DragUI").FIELD(ParentRT).FIELD(MyRect);
static auto flatLampExposed = Exposed<FlatLamp>("FlatLamp").FIELD(radius).text("color", colourField(&FlatLamp::color));
static auto changeColorExposed = Exposed<ChangeColor>("ChangeColor").HANDLER(SetRed).HANDLER(SetGreen).HANDLER(SetBlue);
static auto particlePlayerExposed =
    Exposed<ParticlePlayer>("ParticlePlayer")
        .FIELD(particles)
        .HANDLER(ShowParticles)
        .HANDLER(StartContinuousEmission)
        .HANDLER(StopEmission);
static auto symbolsExposed = Exposed<SymbolController>("SymbolController").FIELD(GameObj);
static auto newMaterialExposed = Exposed<CreateNewMaterial>("CreateNewMaterial").FIELD(MyFlags).HANDLER(CreateMat);
static auto spriteLoaderExposed =
    Exposed<SpriteLoader>("SpriteLoader").FIELD(atlasLogo).FIELD(atlasFoto).FIELD(arrLogo);
static auto stretchExposed =
    Exposed<AutoStretchSprite>("AutoStretchSprite").FIELD(KeepAspectRatio).FIELD(ExecuteOnUpdate);
static auto centralSettingExposed = Exposed<CentralSetting>("CentralSetting");
static auto soundLoaderExposed = Exposed<SoundLoader>("SoundLoader");
static auto notesExposed = Exposed<Notes>("Notes");

constexpr float kDragMargin = 5;   // units, both sides together

void Spinner::onUpdate() {
    // Normalising keeps rounding errors from building up over many small turns. At 100 degrees a
    // second, a frame of 0.02 s turns it by 2 degrees.
    Progress->localTurn(normalised(Progress->local().turn * turnAbout({0, 0, 1}, RotationSpeed * Clock::delta)));
}

void PingPongScript::onUpdate() {
    if (currentPosition == Vec2{}) currentPosition = xy(object().position());
    // Passing the top turns it round within the same frame, as the next line then runs too. With
    // max 7, step 37 and frames of 0.02 s, 6.66 rises to 7.40 and falls back to 6.66 before it is
    // shown.
    if (arah == 0 && (adder += Clock::delta * step) > max) arah = 1;
    if (arah == 1 && (adder -= Clock::delta * step) < 0) arah = 0;
    object().position({currentPosition.x, currentPosition.y + adder, 0});
}

void DragUI::onStart() {
    // A sprite 95 units wide gives (95 + 5) / 2 = 50.
    myWidth = (MyRect->size.x + kDragMargin) / 2;
    myHeight = (MyRect->size.y + kDragMargin) / 2;
}

void DragUI::onPointerPressed(const FlatPointer& pointer) {
    mouseDown = true;
    startPos = object().position();
    startMousePos = mousePos = pointer.place;
}

void DragUI::onUpdate() {
    if (!mouseDown) return;
    // Reckoned from the place where the press began, not from the last frame, so the sprite keeps
    // its grip under the pointer even after the edge has held it back.
    object().position(startPos + atDepth(mousePos - startMousePos));
    if (!ParentRT) return;
    // The room is how far the centre may go from the parent's centre: a parent 200 wide and a
    // myWidth of 50 leave 100 - 50 = 50 to either side.
    const Vec2 room = ParentRT->size / 2 - Vec2{myWidth, myHeight}, place = xy(object().local().position);
    const bool restrictX = std::abs(place.x) > room.x, restrictY = std::abs(place.y) > room.y;
    const float fakeX = restrictX ? sideOf(place.x) * room.x : place.x;
    const float fakeY = restrictY ? sideOf(place.y) * room.y : place.y;
    if (restrictX || restrictY) object().localPosition({fakeX, fakeY, 0});
}

void FlatLamp::draw(FlatCanvas& canvas) {
    const Vec2 centre = canvas.pixelOf(xy(object().position()));
    const float reach = radius * canvas.unit_px;
    const Colour light = asLight(color);
    // A square whose corner radius is half its side is a disc.
    canvas.painter.box(
        Rect{centre.x, centre.y}.grown(reach), {.fill = light, .fill2 = light, .radius = reach, .softness = reach / 2});
}

Colour* ChangeColor::Target() const {
    // The sprite wins when there are both; surface() keeps to the same order, so the area that
    // takes the click belongs to what changes colour. Null when there is neither.
    if (auto* sprite = object().get<FlatSprite>()) return &sprite->ink;
    auto* lamp = object().get<FlatLamp>();
    return lamp ? &lamp->color : nullptr;
}

FlatBounds ChangeColor::surface() const {
    const auto* lamp = object().get<FlatLamp>();
    if (!lamp || object().get<FlatSprite>()) return FlatTouch::surface();
    // The square around the lamp takes clicks, its corners included: a lamp at (2, 3) with radius
    // 1 covers (1, 2) to (3, 4).
    const Vec2 centre = xy(object().position()), reach{lamp->radius, lamp->radius};
    return {centre - reach, centre + reach};
}

void ChangeColor::OnValueChanged(float value, int channel) {
    constexpr std::array kChannels{&Colour::r, &Colour::g, &Colour::b, &Colour::a};
    // A channel outside 0 to 3 makes at() throw, but only if there is something to colour.
    if (Colour* colour = Target()) colour->*kChannels.at(size_t(channel)) = value;
}

void ChangeColor::onPointerReleased(const FlatPointer& pointer) {
    if (surface().holds(pointer.place)) *Target() = {looks.real(0, 1), looks.real(0, 1), looks.real(0, 1), 1};
}

void ParticlePlayer::ShowParticles(int count) {
    // The count holds for this one call; the emitter's own burst is put back afterwards.
    const int usual = std::exchange(particles->burst, count);
    particles->play();
    particles->burst = usual;
}

void CreateNewMaterial::CreateMat() {
    importFlags = object().get<SymbolController>()->GameObj;
    // The controller must list at least one flag, or at() throws.
    importFlag = importFlags.at(0);
    MyMat = importFlag->get<FlatSprite>()->material;
    for (const auto& flag : MyFlags) flag->get<FlatSprite>()->material = MyMat;
}

SpriteLoader* SpriteLoader::instance() {
    if (_instance) return _instance.get();
    const auto found = findAll<SpriteLoader>();
    // With no loader in the scene the answer is null, and the next call searches again.
    if (found.empty()) return nullptr;
    _instance = found.front();
    _instance->object().keep = true;
    return _instance.get();
}
