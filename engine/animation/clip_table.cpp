/*
 * Turns clip text into tables of curves and samples a curve at a given time. add() only sorts
 * lines into blocks under "figure/name"; build() later works through each block, and find() builds
 * a clip first when another takes over from it. So all files must be added before build() runs, or
 * a clip named in a later file is not found. Within a block the order counts: standing pose, then
 * what is taken over, then the clip's own options, then its rows. Mistakes go into the list of
 * problems and reading carries on, so a table can exist although something was reported about it.
 */
#include "engine/animation/clip_table.hpp"

#include <algorithm>
#include <cmath>
#include <optional>
#include <sstream>

#include "engine/animation/clip_bake.hpp"
#include "engine/scene/exposed.hpp"

// ---- curves ---------------------------------------------------------------------------------------------------------

/// Monotone cubic: flat at turning points, so an angle never passes the highest and lowest that are written.
float Curve::at(float time, bool cyclic) const {
    const int n = int(times.size());
    if (n == 0) return 0;
    if (n == 1) return values[0];
    // Index -1 is the last key one round earlier, index n the first key one round later. With
    // times 0.1 and 0.6, place(-1) is -0.4 and place(2) is 1.1.
    const auto place = [&](int i) {   // times of neighbours beyond the ends go on into the next round
        return times[(i + n) % n] + (i < 0 ? -1.0f : i >= n ? 1.0f : 0.0f);
    };
    // Who has turned round once begins the next round there, instead of turning back.
    const float round = cyclic ? 360 * std::round((values[n - 1] - values[0]) / 360) : 0;
    // From 0 to 350 degrees, 350/360 rounds to one turn, so value(n) is 360 and the curve goes on
    // upwards. From 0 to 170 it rounds to none and the curve swings back to 0.
    const auto value = [&](int i) { return values[(i + n) % n] + (i < 0 ? -round : i >= n ? round : 0); };
    if (cyclic) {
        time -= std::floor(time);
        // A time before the first key lies in the gap between last and first key. With keys at 0.1
        // and 0.6, 0.05 becomes 1.05 and falls into the stretch from 0.6 to 1.1.
        if (time < times[0]) time += 1;
    } else if (time <= times[0]) {
        return values[0];
    } else if (time >= times[n - 1]) {
        return values[n - 1];
    }
    // The last key not later than the time; of keys with equal times the later one is taken. In a
    // cyclic curve it can be n - 1, whose right neighbour is the first key of the next round.
    int i = int(std::upper_bound(times.begin(), times.end(), time) - times.begin()) - 1;
    i = std::min(i, cyclic ? n - 1 : n - 2);

    // Equal neighbouring times are allowed, so the gap is kept above zero to avoid a division by
    // zero.
    const auto slope = [&](int k) { return (value(k + 1) - value(k)) / std::max(place(k + 1) - place(k), 1e-4f); };
    // The harmonic mean of the slopes on both sides, which stays below twice the flatter one and
    // so prevents overshoot: slopes 10 and 30 give 15, not 20. Where the slopes differ in sign or
    // one is zero, and at the ends of a curve that is not cyclic, the tangent is flat.
    const auto tangent = [&](int k) {
        if (!cyclic && (k == 0 || k == n - 1)) return 0.0f;
        const float before = slope(k - 1), after = slope(k);
        if (before * after <= 0) return 0.0f;
        return 2 * before * after / (before + after);
    };
    const float span = std::max(place(i + 1) - place(i), 1e-4f), s = std::clamp((time - place(i)) / span, 0.0f, 1.0f);
    const float s2 = s * s, s3 = s2 * s;
    // Cubic Hermite form. Tangents are per unit of time while s runs from 0 to 1, hence the factor
    // span.
    return (2 * s3 - 3 * s2 + 1) * value(i) + (s3 - 2 * s2 + s) * span * tangent(i) + (3 * s2 - 2 * s3) * value(i + 1) +
           (s3 - s2) * span * tangent(i + 1);
}

// Repeats the written times in each beat, squeezed to its share of the clip: shares 0 and 0.5 in
// four beats give 0, 0.125, 0.25, 0.375 and so on. There must be a value for each share; readRow()
// checks this before it calls.
Curve ClipReader::Times::spread(const std::vector<float>& values) const {
    Curve curve;
    for (int beat = 0; beat < beats; ++beat)
        for (size_t i = 0; i < share.size(); ++i) {
            curve.times.push_back((float(beat) + share[i]) / float(beats));
            curve.values.push_back(values[i]);
        }
    return curve;
}

// ---- reading --------------------------------------------------------------------------------------------------------

namespace {
// The order must match row::Number, as readRow() takes the position here as the row. The first 14
// names, up to "shrug", have a right and a left row; later ones lie 14 further on in the enum, so
// "pel.turn" at 14 is row 28.
constexpr const char* kRowNames[] = {
    "hip",     "hipab",   "hiprot",  "knee",    "ank",    "toe",      "sh",       "shab",      "shrot",
    "elb",     "palm",    "wr",      "grip",    "shrug",  "pel.turn", "pel.roll", "pel.pitch", "pel.side",
    "pel.fwd", "sp.turn", "sp.bend", "sp.side", "hd.nod", "hd.turn",  "hd.tilt",  "root.fwd"};
/// How a figure stands where a clip says nothing.
constexpr struct {
    row::Number row;
    float value;
} kStanding[] = {{row::hip, 2},  {row::hipab, 4},  {row::hiprot, 5}, {row::knee, 5},  {row::ank, 3},
                 {row::shab, 9}, {row::shrot, 10}, {row::elb, 18},   {row::grip, 16}, {row::spBend, 3}};

std::optional<float> number(const std::string& word) {
    float value;
    if (!exposed::parse(word, value)) return {};
    return value;
}

// A bare side means the foot; a hand has to be named in full.
std::optional<Limb> limb(std::string_view word) {
    if (word == "L" || word == "L.foot") return Limb::LeftFoot;
    if (word == "R" || word == "R.foot") return Limb::RightFoot;
    if (word == "L.hand") return Limb::LeftHand;
    if (word == "R.hand") return Limb::RightHand;
    return {};
}

// One key is enough, as Curve::at() returns its value at whatever time is asked.
Curve constant(float value) { return {{0}, {value}}; }
}   // namespace

void ClipReader::report(const Block& block, const Line& line, std::string_view problem) {
    problems.push_back(text(block.file, ":", line.number, ": ", problem));
}

void ClipReader::add(std::string_view file, std::string_view all) {
    std::istringstream lines{std::string(all)};
    std::string line, figure = "player";
    Block* block = nullptr;
    // Stands in as the block for reports about lines that belong to no clip; only its file name is
    // used.
    Block outside{std::string(file), "", {}, false, nullptr};
    for (int number = 1; std::getline(lines, line); ++number) {
        // Everything from '#' on is dropped; without one, find() gives npos and substr() keeps the
        // whole line.
        std::istringstream words(line.substr(0, line.find('#')));
        Line read{number, {}};
        for (std::string word; words >> word;) read.words.push_back(word);
        if (read.words.empty()) continue;
        const std::string& first = read.words[0];
        if (first == "figure" && read.words.size() == 2) {
            figure = read.words[1];
        } else if (first == "hub") {
            Hub hub{figure, {}};
            // Words go in pairs of position and clip: "hub -1 guard 0 idle" gives (-1, guard) and
            // (0, idle). A last word without a partner is left out, and a position that is no
            // number counts as 0.
            for (size_t i = 1; i + 1 < read.words.size(); i += 2)
                hub.places.push_back({::number(read.words[i]).value_or(0), read.words[i + 1]});
            hubs.push_back(std::move(hub));
        } else if (first == "ways" && read.words.size() > 2) {
            ways.push_back({figure, read.words[1], {read.words.begin() + 2, read.words.end()}});
        } else if (first == "clip" && read.words.size() > 1) {
            const std::string key = figure + "/" + read.words[1];
            if (blocks_.contains(key)) report(outside, read, "there is a second \"" + read.words[1] + "\"");
            // A second clip of the same key replaces the first, lines and all. The pointer stays
            // good while more clips are added, since a std::map does not move its entries.
            block = &(blocks_[key] = Block{std::string(file), figure, {read}, false, nullptr});
        } else if (block) {
            block->lines.push_back(read);
        } else {
            report(outside, read, "stands outside a clip");
        }
    }
}

std::map<std::string, std::shared_ptr<const ClipTable>, std::less<>> ClipReader::build() {
    std::map<std::string, std::shared_ptr<const ClipTable>, std::less<>> all;
    for (auto& [key, block] : blocks_)
        if (auto table = build(block)) all[key] = table;
    return all;
}

// Looks for a full key first, then for the figure's own clip, then for the player's. That lets a
// keeper use player clips without copying them.
std::shared_ptr<const ClipTable> ClipReader::find(std::string_view figure, const std::string& name) {
    if (const auto found = blocks_.find(name); found != blocks_.end()) return build(found->second);   // "keeper/..."
    for (std::string_view whose : {figure, std::string_view("player")}) {
        const auto found = blocks_.find(text(whose, "/", name));
        if (found == blocks_.end()) continue;
        const bool itself = found->second.begun && !found->second.table;   // `clip A from A`: the player's one
        if (!itself || whose == "player") return build(found->second);
    }
    return nullptr;
}

std::shared_ptr<const ClipTable> ClipReader::build(Block& block) {
    // A block that is begun but has no table is still being built further up the call chain. If A
    // takes from B and B from A, building A builds B, which asks for A again: that is reported, B
    // goes on without A, and A then takes over B. A finished block just hands out its table, so
    // each is built once.
    if (block.begun) {
        if (!block.table) report(block, block.lines[0], "takes over from itself");
        return block.table;
    }
    block.begun = true;
    auto table = std::make_shared<ClipTable>();
    // Comes before readOptions(), because a taken-over clip replaces the whole table, these values
    // included. Rows not listed here stay empty, and an empty curve gives 0.
    for (const auto& [row, value] : kStanding) {
        table->rows[row] = constant(value);
        if (row < row::sided) table->rows[row + row::sided] = constant(value);
    }
    readOptions(block, *table);

    // Starts empty for each clip and is not taken over. A row with several values therefore needs
    // a "t" line above it in the same clip.
    Times times;
    bool own[4] = {};   // the first plant, reach, touch or jump replaces all that were taken over
    // Clears the list at the first line of its kind and leaves it alone afterwards. A bare "plant"
    // thus removes all plants taken over without adding one.
    const auto renew = [&own](int kind, auto& list) {
        if (!std::exchange(own[kind], true)) list.clear();
    };
    for (size_t i = 1; i < block.lines.size(); ++i) {
        const Line& line = block.lines[i];
        const std::string& first = line.words[0];
        std::vector<float> numbers;
        std::optional<Limb> which;
        std::string place;
        bool clean = true;
        for (size_t w = 1; w < line.words.size(); ++w) {
            // Numbers are gathered apart from words, so their index does not count the limb or
            // place: in "touch R.hand face 20 80", numbers[0] is 20. A word that fits nowhere
            // makes the line unclean, and need() then refuses it.
            if (auto value = number(line.words[w])) numbers.push_back(*value);
            else if (w == 1 && first != "t" && limb(line.words[w])) which = limb(line.words[w]);
            else if (w == 2 && first == "touch") place = line.words[w];
            else clean = false;
        }
        // Percent to a share of the clip, so 31 becomes 0.31. The fallback is not divided and must
        // be given as a share already.
        const auto part = [&](size_t at, float otherwise = 0) {
            return at < numbers.size() ? numbers[at] / 100 : otherwise;
        };
        const auto need = [&](size_t least, bool limbed) {
            const bool good = clean && numbers.size() >= least && which.has_value() == limbed;
            if (!good) report(block, line, "\"" + first + "\" has the wrong form");
            return good;
        };
        if (first == "t" || first.starts_with("t*")) {
            if (!need(1, false)) continue;
            times = {numbers, first == "t" ? 1 : int(number(first.substr(2)).value_or(1))};
            for (float& time : times.share) time /= 100;
            // Curve::at() searches the times by halves and relies on their order. Equal times pass
            // this check.
            if (!std::is_sorted(times.share.begin(), times.share.end())) report(block, line, "times must rise");
        } else if (first == "jump") {
            renew(3, table->jumps);
            if (line.words.size() > 1 && need(3, false)) table->jumps.push_back({part(0), part(1), numbers[2]});
        } else if (first == "plant") {
            renew(0, table->plants);
            if (line.words.size() > 1 && need(2, true)) table->plants.push_back({*which, part(0), part(1)});
        } else if (first == "reach") {
            renew(1, table->reaches);
            // Only the three times are shares; the distances stay in centimetres as written.
            if (line.words.size() > 1 && need(6, true))
                table->reaches.push_back({*which, part(0), part(1), part(2), numbers[3], numbers[4], numbers[5]});
        } else if (first == "touch") {
            renew(2, table->touches);
            if (line.words.size() > 1 && need(2, true)) {
                if (!isPlaceOfBody(place)) report(block, line, text("no palm can touch \"", place, "\""));
                else table->touches.push_back({*which, place, part(0), part(1), part(2, 0.08f)});
            }
        } else {
            readRow(block, line, times, *table);
        }
    }
    if (table->length_s <= 0) report(block, block.lines[0], "needs a length in seconds");
    // Set only at the end, since find() and the check at the top read a missing table as "still
    // being built".
    block.table = table;
    return table;
}

void ClipReader::readOptions(const Block& block, ClipTable& table) {
    const Line& line = block.lines[0];
    const std::string name = line.words[1];
    // Moves i on to the word after the option, so the loop does not read that word as an option
    // itself: the 5.0 in "speed 5.0" would otherwise become the length. At the end of the line it
    // returns an empty string and i stays.
    const auto option = [&](size_t& i) -> const std::string& {
        static const std::string none;
        return i + 1 < line.words.size() ? line.words[++i] : none;
    };
    // Needs a pass of its own, because the copy replaces the whole table: in "clip b 0.5 from a"
    // the 0.5 would be lost if it were read first. With several sources the last one found wins
    // entirely.
    for (size_t i = 2; i < line.words.size(); ++i) {   // first what it takes over, then its own
        const bool mirror = line.words[i] == "mirror";
        if (!mirror && line.words[i] != "from") continue;
        const std::string other = option(i);
        const auto original = find(block.figure, other);
        if (!original) {
            report(block, line, "there is no clip \"" + other + "\"");
            continue;
        }
        table = *original;
        // Rows are copied as they stand even for a mirrored clip; the pointer to the original is
        // what marks it as mirrored.
        table.original = mirror ? original : nullptr;
        table.after.clear();
    }
    // Set after the copying, which brings along the name of the other clip.
    table.name = name;
    for (size_t i = 2; i < line.words.size(); ++i) {
        const std::string& word = line.words[i];
        // A bare number is the length. "clip run 0.66 half speed 5.0 soft 9" gives 0.66 s, looping
        // with half set, speed 5 and soft 0.09. "once" is there to undo a loop or half that was
        // taken over.
        if (const auto length = number(word)) table.length_s = *length;
        else if (word == "loop") table.loops = true;
        else if (word == "sided") table.sided = true;
        else if (word == "half") table.loops = table.half = true;
        else if (word == "once") table.loops = table.half = false;
        else if (word == "speed") table.speed = number(option(i)).value_or(0);
        else if (word == "side") table.side = number(option(i)).value_or(0);
        else if (word == "soft") table.soft = number(option(i)).value_or(0) / 100;
        else if (word == "rounds") table.rounds = int(number(option(i)).value_or(1));
        else if (word == "after") table.after.push_back(option(i));
        else if (word == "pace") table.pace = option(i);
        else if (word == "from" || word == "mirror") ++i;
        else report(block, line, "unknown option \"" + word + "\"");
    }
}

// A faulty row is reported and dropped as a whole, so what was taken over or the standing value
// remains in its place.
void ClipReader::readRow(const Block& block, const Line& line, const Times& times, ClipTable& table) {
    std::string_view name = line.words[0];
    const bool right = name.starts_with("R."), left = name.starts_with("L.");
    if (right || left) name.remove_prefix(2);
    const int number = int(std::find(std::begin(kRowNames), std::end(kRowNames), name) - std::begin(kRowNames));
    if (number == std::size(kRowNames) || ((right || left) && number >= row::sided))
        return report(block, line, text("there is no row \"", line.words[0], "\""));

    Curve curve;
    for (size_t i = 1; i < line.words.size(); ++i) {
        // The local number hides the function of that name, hence the leading colons.
        const auto value = ::number(line.words[i]);
        if (!value) return report(block, line, text("\"", line.words[i], "\" is no number"));
        curve.values.push_back(*value);
    }
    if (curve.values.size() == 1) curve.times = {0};
    else if (curve.values.size() != times.share.size())
        return report(block, line, text("has ", curve.values.size(), " values for ", times.share.size(), " times"));
    else curve = times.spread(curve.values);

    if (number >= row::sided) {
        table.rows[number + row::sided] = std::move(curve);
        return;
    }
    if (!right) {
        // The left side gets a copy, so the shift below leaves the right side's curve as written.
        Curve& of = table.rows[number + row::sided] = curve;
        // Only rows written without a side are shifted; "L." rows count as they stand, and rows
        // taken over are not touched again. Times 0, 0.3, 0.6 with values 10, 20, 30 become 0.5,
        // 0.8, 1.1; the last wraps to 0.1, and rotating both lists gives 0.1, 0.5, 0.8 with 30,
        // 10, 20, in rising order again.
        if (table.half && !left && of.times.size() > 1) {   // half a cycle later
            for (float& time : of.times) time += 0.5f;
            const auto wrapped = std::find_if(of.times.begin(), of.times.end(), [](float time) { return time >= 1; });
            const auto first = wrapped - of.times.begin();
            for (auto time = wrapped; time != of.times.end(); ++time) *time -= 1;
            std::rotate(of.times.begin(), of.times.begin() + first, of.times.end());
            std::rotate(of.values.begin(), of.values.begin() + first, of.values.end());
        }
    }
    if (!left) table.rows[number] = std::move(curve);
}
