/*
 * Runs timed changes of alpha, colour, position, turn and scale. In each update the base turns the
 * time since `playTimeNote` into a curve value and hands it to the heir's Apply, which blends its
 * two ends and writes the result. Reading the value also ends a run that is over: StopPlay then
 * restarts the clock for Loop and PingPong, or calls the listeners and switches the component off.
 */
#include "legacy/puzzle/Pex_Tweens.hpp"

#include "engine/flat/flat_particles.hpp"
#include "engine/flat/flat_sprite.hpp"

template <class Tween>
static Exposed<Tween> ExposedTween(const char* name) {
    return Exposed<Tween>(name)
        .FIELD(playType)
        .FIELD(curve)
        .FIELD(animationTime)
        .FIELD(enablePlay)
        .FIELD(awakePlay)
        .FIELD(isLocal)
        .FIELD(lgnoreTimeScale);
}
template <class Tween>
static Exposed<Tween> ExposedVectorTween(const char* name) {
    return ExposedTween<Tween>(name).FIELD(fromVector).FIELD(toVector);
}
static auto alphaTweenExposed =
    ExposedTween<Pex_AlphaTween>("Pex_AlphaTween").FIELD(fromAlpha).FIELD(toAlpha).FIELD(isStartRandomValue);
static auto colorTweenExposed =
    ExposedTween<Pex_ColorTween>("Pex_ColorTween")
        .text("fromColor", colourField(&Pex_ColorTween::fromColor))
        .text("toColor", colourField(&Pex_ColorTween::toColor));
static auto positionTweenExposed = ExposedVectorTween<Pex_PositionTween>("Pex_PositionTween");
static auto rotateTweenExposed = ExposedVectorTween<Pex_RotateTween>("Pex_RotateTween");
static auto scaleTweenExposed = ExposedVectorTween<Pex_ScaleTween>("Pex_ScaleTween");

void Pex_TweenBase::onWake() {
    if (awakePlay) Play();
    else if (!enablePlay && !_isPlaying) setEnabled(false);   // switched on means running
}

void Pex_TweenBase::onEnable() {
    if (enablePlay) Play();
}

void Pex_TweenBase::onUpdate() {
    if (_isPlaying) Apply(currentCurveValue());
}

void Pex_TweenBase::Play() {
    _isPlaying = true;
    NoteTime();
    setEnabled(true);
}

void Pex_TweenBase::StopPlay() {
    // Repeating types only note the time anew. They return below, before the listeners, which
    // therefore hear nothing from them.
    if (playType == Loop || playType == PingPong) NoteTime();
    if (playType == PingPong) isPing = !isPing;
    if (playType != Deful && playType != One) return;
    // Cleared before the calls, so that a Play from one of them isn't undone afterwards.
    _isPlaying = false;
    // Goes through a copy, because a listener may add to the list or clear it.
    for (const auto& call : std::vector(m_onFinish)) call();
    setEnabled(_isPlaying);   // one of them may have played it again
}

// Finds the pair of keys round the progress and eases between them. With the default curve,
// progress 0.25 gives 0.0625 * 2.5 = 0.156. Progress outside the keys is held at the first or last
// value. At least two keys are needed.
float Pex_TweenBase::OnCurve(float progress) const {
    size_t key = 2;
    while (key + 2 < curve.size() && curve[key] < progress) key += 2;
    const float t = std::clamp((progress - curve.at(key - 2)) / (curve.at(key) - curve[key - 2]), 0.f, 1.f);
    return mix(curve[key - 1], curve.at(key + 1), t * t * (3 - 2 * t));
}

float Pex_TweenBase::currentCurveValue() {
    if (!_isPlaying) return 0;
    const float gone = animationTime > 0 ? float(Now() - playTimeNote) / animationTime : 1;
    // Worked out before StopPlay, which flips `isPing`. A forward run at 1.02 thus ends on the
    // last key; read after the flip it would be -0.02 and jump to the first.
    const float progress = isPing ? gone : 1 - gone;
    if (gone >= 1) StopPlay();
    return OnCurve(progress);
}

// Whatever the object lacks stays empty, and Apply passes over it.
void Pex_TintTween::onStart() {
    maskableGraphic = object().get<Graphic>();
    render = object().get<FlatSprite>();
    spriteRender = object().get<SpriteRenderer>();
    particle = object().get<FlatParticles>();
}

void Pex_AlphaTween::Play() {
    Pex_TweenBase::Play();
    // Moves the start into the future. With 0.4 s added, a forward run has negative progress until
    // then and holds its first value. Later rounds of a loop don't wait, as they go through
    // NoteTime and not through Play.
    if (isStartRandomValue) playTimeNote += looks.real(0, animationTime);
}

void Pex_AlphaTween::Apply(float value) {
    const float alpha = mix(fromAlpha, toAlpha, value);
    if (maskableGraphic) maskableGraphic->SetAlpha(alpha);
    // A FlatSprite gets the alpha only where there is no SpriteRenderer; the colour tween below
    // sets both.
    if (spriteRender) spriteRender->color.a = alpha;
    else if (render) render->ink.a = alpha;
    if (particle) particle->ink.a = alpha;
}

void Pex_ColorTween::Apply(float value) {
    const Colour colour = mix(fromColor, toColor, value);
    if (maskableGraphic) maskableGraphic->SetColor(colour);
    if (render) render->ink = colour;
    if (spriteRender) spriteRender->color = colour;
    if (particle) particle->ink = colour;
}

void Pex_VectorTween::Play() {
    Pex_TweenBase::Play();
    // Done at once, so the object doesn't wait at its old place for the next update.
    Put(fromVector);
}

void Pex_PositionTween::Put(Vec3 vector) {
    if (isLocal) object().localPosition(vector);
    else object().position(vector);
}

void Pex_RotateTween::Put(Vec3 vector) {
    if (isLocal) object().localTurn(fromAngles(vector));
    else object().turn(fromAngles(vector));
}

void Pex_ScaleTween::Put(Vec3 vector) {
    // A widget has a single zoom, taken from x, so y and z don't count there. Scale is local
    // whatever `isLocal` says.
    if (auto* widget = object().get<Widget>()) widget->set("zoom", text(vector.x));
    else object().localScale(vector);
}
