/*
 * Lets a program or person outside play the game by lines of text, each answered with a JSON
 * object. commandOf() finds the command by its first word and gets a Going from it, a closure that
 * carryOn() asks at once and then again from serve() until it yields a value. Only then is the
 * next line read, so one command is under way at a time. Most of what a player could do is sent as
 * input events, and widgets are found through Probe. An exception on the way becomes an answer
 * with "ok" false. The state below has no lock: keep it to one thread.
 */
#include "engine/control/control.hpp"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <map>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/control/line.hpp"
#include "engine/control/loop.hpp"
#include "engine/device/web.hpp"
#include "engine/input/input.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/workers.hpp"
#include "engine/scene/world.hpp"
#include "engine/ui/fit.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

namespace {
/// What a person could not do either: the answer says why.
struct Refusal : std::runtime_error {
    using std::runtime_error::runtime_error;
};
// Ends the command from any depth: carryOn() catches the exception and answers with its text.
template <class... Parts>
[[noreturn]] void refuse(const Parts&... parts) {
    throw Refusal(text(parts...));
}

/// A command under way: asked once a frame, until it gives its value as JSON (empty: it has none).
using Going = std::function<std::optional<std::string>()>;

ControlLine line;
// Empty while no command is under way; serve() and idle() go by that.
Going going;
std::map<int, Vec2> heldPointers;   // where "press" and "move" have left them
// Its functions are empty until the game calls Control::store(), so "get" and "set" look before
// they use them.
Control::Store gameStore;
std::function<void(bool)> gameConnection;
struct GameCommand {
    std::string name, example;
    std::function<std::string(std::string_view rest)> carryOut;   // returns its value as JSON; empty: it has none
};
// Searched after kCommands: a game command with the name of a built-in one is never reached, and
// of two with the same name the first added wins.
std::vector<GameCommand> gameCommands;

// ---- what commands are made of --------------------------------------------------------------------------------------

Going done(std::string value = {}) {
    return [value] { return std::optional(value); };
}
Going afterFrames(int count) {
    // The goal is fixed when the command begins: at frame 100 a count of 2 answers once the frame
    // is 102, and a count of 0 answers at once.
    return [end = Clock::frame + uint64_t(count)] {
        return Clock::frame >= end ? std::optional(std::string()) : std::nullopt;
    };
}

// Takes the first word and one blank after it off `from`: "hud/goal 60" gives "hud/goal" and
// leaves "60". Without a blank the whole text is the word and nothing is left. The word still
// points into the caller's text, so it must be copied to last beyond the command's beginning.
std::string_view cutWord(std::string_view& from) {
    const auto word = from.substr(0, from.find(' '));
    from.remove_prefix(std::min(from.size(), word.size() + 1));
    return word;
}

// An empty text stands for `missing`, the command's own default; a negative number is refused.
float seconds(std::string_view from, float missing) {
    float value = missing;
    if (!from.empty() && (!exposed::parse(from, value) || value < 0)) refuse("\"", from, "\" is no number of seconds");
    return value;
}

/// "league/week-1" or, for the pitch, "640,400".
Vec2 placeOf(std::string_view target) {
    Vec2 at;
    // Both halves have to be numbers. Otherwise the whole text goes to Probe as a path, even if it
    // has a comma in it.
    const auto comma = target.find(',');
    if (comma != target.npos && exposed::parse(target.substr(0, comma), at.x) &&
        exposed::parse(target.substr(comma + 1), at.y))
        return at;
    const auto reach = Probe::reach(target);
    if (!reach.problem.empty()) refuse(reach.problem);
    return reach.at;
}

// For commands that need a widget on the screen: refuses unknown paths and hidden widgets with
// different words, so the answer tells which it was.
Widget& shown(std::string_view path) {
    Widget* widget = Probe::find(path);
    if (!widget) refuse("there is no widget \"", path, "\"");
    if (!widget->active()) refuse(path, " is not shown");
    return *widget;
}

// Tap and drag share pointer 0 with whatever "press 0" has put down.
void pointer(PointerEvent::Kind kind, Vec2 at) { Input::send(PointerEvent{kind, 0, at, {}}); }

// ---- the commands ---------------------------------------------------------------------------------------------------

Going advance(std::string_view length) {
    // Without a length it is one second.
    return [end = Clock::real + seconds(length, 1)] {
        // The millionth allows for rounding: a clock that ends up a hair short of the goal does
        // not cost another frame.
        return Clock::real >= end - 1e-6 ? std::optional(std::string()) : std::nullopt;
    };
}

Going tap(std::string_view target) {
    const Vec2 at = placeOf(target);
    // The move comes first, so that the pointer is already at the place when it goes down.
    for (const auto kind : {PointerEvent::Move, PointerEvent::Down, PointerEvent::Up}) pointer(kind, at);
    return afterFrames(2);   // down in the first, up in the second
}

Going drag(std::string_view targets) {
    constexpr int kFrames = 8;
    // The order counts: `from` cuts the first word off, and `to` reads what is left.
    const Vec2 from = placeOf(cutWord(targets)), to = placeOf(targets);
    pointer(PointerEvent::Move, from);
    pointer(PointerEvent::Down, from);
    // One step for each ask, the first in the same frame as the Down. From x 0 to 80 the moves go
    // to 10, 20 and so on up to 80; the ninth ask lifts the pointer and the tenth answers, so the
    // game has had a frame to see it.
    return [=, step = 0]() mutable -> std::optional<std::string> {
        if (++step <= kFrames) pointer(PointerEvent::Move, from + (to - from) * (float(step) / kFrames));
        if (step == kFrames + 1) pointer(PointerEvent::Up, to);
        return step > kFrames + 1 ? std::optional(std::string()) : std::nullopt;
    };
}

Going key(std::string_view rest) {
    const auto keys = cutWord(rest);
    // The search leaves out the last sign, so that "Ctrl++" means the key "+". "Shift+Tab" gives
    // "Tab"; with no plus sign rfind() gives npos, npos + 1 is 0, and the whole word is the name.
    const std::string name(keys.substr(keys.rfind('+', keys.size() - 2) + 1));
    KeyEvent press{name, true};
    press.shift = keys.starts_with("Shift+");
    press.control = keys.starts_with("Ctrl+");
    Input::send(press);
    // `name` is a copy, since the line it was cut from is gone by the later frames.
    return [name, end = Clock::real + seconds(rest, 0), released = Going()]() mutable -> std::optional<std::string> {
        if (Clock::real < end - 1e-6) return {};
        // `released` is set together with the key's release, so that goes out once; the asks after
        // it only wait for the two frames.
        if (!released) {
            Input::send(KeyEvent{name});
            released = afterFrames(2);
        }
        return released();
    };
}

// What is held stays so until another command changes it. The game sees it in its next frame.

Going down(std::string_view name) {
    Input::send(KeyEvent{std::string(name), true});
    return done();
}
Going up(std::string_view name) {
    Input::send(KeyEvent{std::string(name)});
    return done();
}

int pointerNumber(std::string_view word) {
    int number = 0;
    if (!exposed::parse(word, number) || number < 0) refuse("\"", word, "\" is no number of a pointer");
    return number;
}

Going putPointer(PointerEvent::Kind kind, std::string_view rest) {
    const int number = pointerNumber(cutWord(rest));
    const Vec2 at = placeOf(rest);
    Input::send(PointerEvent{kind, number, at, {}});
    // Remembered because "release" is given a number and no place: it lifts the pointer where it
    // was last.
    heldPointers[number] = at;
    return done();
}
Going press(std::string_view rest) { return putPointer(PointerEvent::Down, rest); }
Going move(std::string_view rest) { return putPointer(PointerEvent::Move, rest); }

Going release(std::string_view word) {
    // Takes the entry out of the map, so a second release of the same pointer is refused.
    const auto held = heldPointers.extract(pointerNumber(word));
    if (held.empty()) refuse("pointer ", word, " is not down");
    Input::send(PointerEvent{PointerEvent::Up, held.key(), held.mapped(), {}});
    return done();
}

/// A finger of its own pushes the stick; 0 0 lifts it.
Going stick(std::string_view rest) {
    // A number that "press" and "move" should keep clear of, as they would steer the same finger.
    constexpr int kFinger = 99;
    Vec2 axes;
    if (!exposed::parse(rest, axes) || std::max(std::fabs(axes.x), std::fabs(axes.y)) > 1)
        refuse("\"", rest, "\" are not two numbers from -1 to 1");
    const Joystick* shownStick = Probe::stick();
    // This has to come before the refusal below: a finger on a stick that has since been hidden
    // would otherwise stay down.
    if (axes == Vec2{} || !shownStick || !shownStick->pressed())   // also when it was hidden under the finger
        Input::send(PointerEvent{PointerEvent::Up, kFinger, {}, {}});
    if (axes == Vec2{}) return done();
    if (!shownStick) refuse("no stick is shown");
    // Down on the stick first, then the move to the pixel that stands for the axes: the stick has
    // to have the finger before it can follow it.
    Input::send(PointerEvent{PointerEvent::Down, kFinger, placeOf(shownStick->object().path()), {}});
    Input::send(PointerEvent{PointerEvent::Move, kFinger, shownStick->pixelFor(axes), {}});
    return done();
}

Going tappable(std::string_view) { return done(exposed::json(Probe::tappable())); }

/// As the wheel would.
Going reveal(std::string_view path) {
    const Widget& row = shown(path);
    Scroll* list = row.object().getAbove<Scroll>();
    if (!list) refuse(path, " lies in no list");
    list->reveal(row);
    // Answers after a second by the clock; it does not look at whether the list has come to rest.
    return advance("1");
}

/// No person could: for what takes long to come about.
Going call(std::string_view handler) {
    Action(handler).call(world.root());
    return afterFrames(1);
}

/// Nor could anybody do this: for what a test cannot bring about, such as the warning of an empty battery.
Going show(std::string_view path) {
    // Not by way of shown(), which refuses hidden widgets: those are what this command is for.
    Widget* widget = Probe::find(path);
    if (!widget) refuse("there is no widget \"", path, "\"");
    widget->show();
    return done();
}

/// How the display is to take the player; else it goes by what he used last.
Going hands(std::string_view word) {
    const bool keys = word == "keys";
    if (!keys && word != "pointer") refuse("\"", word, "\" is neither keys nor pointer");
    Ui::hands(keys ? Ui::Hands::Keys : Ui::Hands::Pointer);
    return advance("0.2");
}

Going focus(std::string_view) {
    // Without a focus the value is a quoted empty text, so the answer still has a "value".
    return done(exposed::quoted(Ui::focused() ? Fit::pathOf(Ui::focused()->object()) : ""));
}

Going misfits(std::string_view) { return done(Fit::misfits()); }
Going keyFaults(std::string_view) { return done(Fit::keyFaults()); }
Going legible(std::string_view) { return done(Fit::legible()); }
Going parts(std::string_view) { return done(Fit::parts()); }

Going type(std::string_view typed) {
    // Checked first, so that a text which no field would receive is not answered with "ok".
    if (!Input::isTyping()) refuse("no field takes texts: tap one first");
    Input::send(TextEvent{std::string(typed)});
    return afterFrames(1);
}

Going textOn(std::string_view path) { return done(exposed::quoted(Probe::text(shown(path)))); }
Going tree(std::string_view path) { return done(Probe::tree(path)); }

Object& objectAt(std::string_view path) {
    Object* object = world.findObject(path);
    if (!object) refuse("there is no object \"", path, "\"");
    return *object;
}

/// As JSON. "Class.name" is of the active one; "PATH.Class.name" of the one on that object.
std::string valueOfField(std::string_view whole) {
    // Cut from the end, so the path itself may have dots. In "keeper.GoalKeeper_Script.state" the
    // last dot parts off the field "state", and the one before it the path "keeper" from the
    // class. With a single dot there is no path. A dot at place 0 is refused, as dot - 1 would
    // wrap round below.
    const auto dot = whole.rfind('.');
    if (dot == whole.npos || dot == 0) refuse("there is no component for \"", whole, "\"");
    const auto name = whole.substr(dot + 1);
    const auto pathEnd = whole.rfind('.', dot - 1);
    const Object* on = pathEnd == whole.npos ? nullptr : &objectAt(whole.substr(0, pathEnd));
    const ComponentType* type = exposedType(whole.substr(0, dot).substr(on ? pathEnd + 1 : 0));
    if (!type) refuse("there is no component for \"", whole, "\"");
    const auto known = type->fields.find(name);
    if (known == type->fields.end()) refuse(type->name, " has no field \"", name, "\"");
    const Component* found = nullptr;
    for (const Component* c : type->living) {
        if (c->gone() || (on && &c->object() != on)) continue;
        // The first living one stands until an active one turns up, which then stays. An inactive
        // one is thus reported only when no active one is there.
        if (!found || (c->object().active() && !found->object().active())) found = c;
    }
    if (!found) refuse("there is no ", type->name, on ? " there" : " now");
    return known->second->json(*found);
}

Going field(std::string_view name) { return done(valueOfField(name)); }
Going where(std::string_view path) { return done(exposed::json(objectAt(path).position())); }

Going frames(std::string_view number) {
    int count = 0;
    if (!exposed::parse(number, count) || count < 0) refuse("\"", number, "\" is no number of frames");
    return afterFrames(count);
}

Going until(std::string_view rest) {
    // Copies, as the closure outlives the line that the words point into.
    const std::string name(cutWord(rest)), wanted(cutWord(rest));
    const float limit_s = seconds(rest, 10);
    return [=, end = Clock::real + limit_s]() -> std::optional<std::string> {
        // Refuses at once, without waiting for the limit, if the component or the field is not
        // there at this moment.
        const std::string value = valueOfField(name);
        // The value is JSON, so a text comes in quotes: the second comparison lets the command
        // name it without them. Both come before the limit is looked at, so a match in the last
        // frame still counts.
        if (value == wanted || value == exposed::quoted(wanted)) return std::string();
        if (Clock::real >= end - 1e-6) refuse(name, " is ", value, " after ", limit_s, " s, not ", wanted);
        return {};
    };
}

Going get(std::string_view name) {
    if (!gameStore.get) refuse("the game has no store yet");
    const auto value = gameStore.get(std::string(name));
    // A key without a value gives a bare null, which differs from the quoted text "null".
    return done(value ? exposed::quoted(*value) : "null");
}
Going set(std::string_view rest) {
    if (!gameStore.set) refuse("the game has no store yet");
    const std::string name(cutWord(rest));
    // What follows the key is the value as it stands, blanks included.
    gameStore.set(name, std::string(rest));
    return done();
}

Going wait(std::string_view rest) {
    const std::string path(cutWord(rest));
    const float limit_s = seconds(rest, 10);
    return [=, end = Clock::real + limit_s]() -> std::optional<std::string> {
        // A path that leads to no widget is no refusal here, as it would be in shown(): the widget
        // may yet be made.
        const Widget* widget = Probe::find(path);
        if (widget && widget->active()) return std::string();
        if (Clock::real >= end - 1e-6) refuse(path, " was not shown within ", limit_s, " s");
        return {};
    };
}

Going online(std::string_view answer) {
    bool on;
    if (!exposed::parse(answer, on)) refuse("\"", answer, "\" is neither yes nor no");
    // Both are told: the engine's own requests and, if it has asked for it, the game.
    WebRequest::online(on);
    if (gameConnection) gameConnection(on);
    return done();
}

/// "2026-01-05" or "2026-01-05 18:30", by the player's clocks. From then on the wall clock counts frames.
Going date(std::string_view when) {
    tm day{};
    // For a date without a time: sscanf leaves alone what it does not reach, so "2026-01-05" means
    // 10:00.
    day.tm_hour = 10;
    const std::string words(when);
    if (std::sscanf(words.c_str(), "%4d-%2d-%2d %2d:%2d", &day.tm_year, &day.tm_mon, &day.tm_mday, &day.tm_hour,
                    &day.tm_min) < 3)
        refuse("\"", when, "\" is no date like 2026-01-05");
    // A tm counts years from 1900 and months from 0.
    day.tm_year -= 1900;
    day.tm_mon -= 1;
    // timegm() takes the fields for UTC, so the offset comes off: 18:30 with an offset of 60
    // minutes is 17:30 UTC. The clock is given milliseconds.
    Clock::startAt((int64_t(timegm(&day)) - Clock::utcOffset_min() * 60) * 1000, Clock::utcOffset_min());
    return done();
}

Going size(std::string_view rest) {
    Vec2 pixels;
    if (!exposed::parse(rest, pixels) || pixels.x < 1 || pixels.y < 1) refuse("\"", rest, "\" are not two lengths");
    // Headless there is no renderer to resize, but the layout below still takes the new size.
    if (Renderer::isOpen()) Renderer::sizeAtOnce(pixels);
    Ui::size(pixels);
    return done();
}

Going shot(std::string_view file) {
    if (!Renderer::isOpen()) refuse("there is no picture: the game runs headless");
    // Photos are drawn by workers, once two pictures have asked for them.
    for (int picture = 0; world.headless && picture < 2; ++picture) {
        Renderer::prepare(1);
        finishWorkers();
    }
    Renderer::draw(1);   // what the last frame has made
    if (!Renderer::shot(std::string(file))) refuse(file, " was not written");
    return done();
}

/// Its value is the number of faults that the game has caught and logged.
Going quit(std::string_view) {
    Loop::end();
    // The answer still goes out, because carryOn() asks for the value right after this returns.
    return done(text(faultsLogged()));
}

// Declared ahead: the table names it, and its body reads the table.
Going help(std::string_view);

struct Command {
    std::string_view name, example;
    Going (*begin)(std::string_view rest);
};
// A row is all that a new command needs besides its function: commandOf() searches the names and
// "help" lists the examples.
constexpr Command kCommands[] = {
    {"tap", "tap league/week-1, tap 640,400", tap},
    {"drag", "drag A B", drag},
    {"key", "key Space 0.3, key Shift+Tab, key Ctrl+A", key},
    {"down", "down Left Shift", down},
    {"up", "up Left Shift", up},
    {"stick", "stick 0.7 -0.7, stick 0 0", stick},
    {"press", "press 1 controls/shot, press 2 640,400", press},
    {"move", "move 2 700,420", move},
    {"release", "release 2", release},
    {"tappable", "tappable", tappable},
    {"focus", "focus", focus},
    {"hands", "hands keys, hands pointer", hands},
    {"reveal", "reveal league/week-9", reveal},
    {"call", "call RankManager_Script.Klik_InfoRank_Tabs 1", call},
    {"show", "show offers/battery", show},
    {"misfits", "misfits", misfits},
    {"key-faults", "key-faults", keyFaults},
    {"legible", "legible", legible},
    {"parts", "parts", parts},
    {"type", "type TEXT", type},
    {"text", "text hud/clock", textOn},
    {"tree", "tree hud", tree},
    {"field", "field InGameState_Script.score_kita, field keeper.GoalKeeper_Script.state", field},
    {"where", "where Main/Ball", where},
    {"get", "get KEY", get},
    {"set", "set KEY VALUE", set},
    {"advance", "advance 2.5", advance},
    {"frames", "frames 2", frames},
    {"until", "until InGameState_Script.state 0 60", until},
    {"wait", "wait hud/goal 60", wait},
    {"online", "online no", online},
    {"date", "date 2026-01-05 18:30", date},
    {"size", "size 1920 1080", size},
    {"shot", "shot FILE", shot},
    {"quit", "quit", quit},
    {"help", "help", help},
};

Going help(std::string_view) {
    std::string all;
    for (const Command& command : kCommands) all += text(all.empty() ? "[" : ",", exposed::quoted(command.example));
    // The comma needs no check here: the table above is not empty, so the list has already begun.
    for (const GameCommand& command : gameCommands) all += "," + exposed::quoted(command.example);
    return done(all + "]");
}

Going commandOf(std::string_view words) {
    const auto name = cutWord(words);
    const auto* command = std::ranges::find(kCommands, name, &Command::name);
    if (command != std::end(kCommands)) return command->begin(words);
    const auto own = std::ranges::find(gameCommands, name, &GameCommand::name);
    if (own == gameCommands.end()) refuse("there is no command \"", name, "\"; \"help\" lists them");
    // The game's own commands run to their end right here and cannot take several frames.
    return done(own->carryOut(words));
}

/// Begins the command or goes on with the one at hand. False: it needs another frame.
bool carryOn(const std::string* words) {
    try {
        if (words) going = commandOf(*words);
        // A new command is asked in the same call, so one that is done at once needs no further
        // frame.
        const auto value = going();
        if (!value) return false;
        // The value is put in as it is, so it has to be valid JSON already: "get" yields
        // {"ok":true,"value":"x"}, while an empty value yields {"ok":true}.
        line.answer(value->empty() ? "{\"ok\":true}" : text("{\"ok\":true,\"value\":", *value, "}"));
    } catch (const std::exception& problem) {
        line.answer(text("{\"ok\":false,\"problem\":", exposed::quoted(problem.what()), "}"));
    }
    // After a failure, too: a command that has been answered must not be asked again.
    going = nullptr;
    return true;
}

void takeCommands(int wait_ms) {
    // Only the first look for a line may wait; exchange() leaves 0 for those after it. Lines at
    // hand are worked off in one go until a command needs another frame, and that return also
    // skips the check for the end of input.
    while (const auto words = line.next(std::exchange(wait_ms, 0)))
        if (!words->empty() && !carryOn(&*words)) return;
    if (!line.isOpen()) Loop::end();   // standard input has ended: nobody could end the game any more
}
}   // namespace

std::string Control::open(const std::string& place) { return line.open(place); }
void Control::close() { line.close(); }
bool Control::isOpen() { return line.isOpen(); }

void Control::serve() {
    // Once the command at hand has its answer, the lines behind it are taken in the same frame.
    if (!going || carryOn(nullptr)) takeCommands(0);
}
bool Control::idle() { return !going; }
// Only for when idle() holds: a new line would take the place of a command under way, which would
// then get no answer. It waits up to 200 ms for the first line.
void Control::await() { takeCommands(200); }

void Control::store(Store store) { gameStore = std::move(store); }
void Control::connection(std::function<void(bool on)> change) { gameConnection = std::move(change); }
void Control::command(std::string name, std::string example, std::function<void(std::string_view rest)> carryOut) {
    gameCommands.push_back(
        {std::move(name), std::move(example), [carryOut = std::move(carryOut)](std::string_view rest) {
             // The game's function returns nothing, so the empty text stands in and the answer is
             // a plain "ok".
             carryOut(rest);
             return std::string();
         }});
}
void Control::reportJson(std::string name, std::function<std::string()> make) {
    // The name serves as its own example in "help". What `make` returns has to be JSON; report()
    // below adds the quotes for plain texts.
    gameCommands.push_back({name, name, [make = std::move(make)](std::string_view) { return make(); }});
}
void Control::report(std::string name, std::function<std::string()> make) {
    reportJson(std::move(name), [make = std::move(make)] { return exposed::quoted(make()); });
}
