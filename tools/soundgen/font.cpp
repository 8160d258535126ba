/*
 * Plays written parts with FluidSynth and returns each as a stereo wave of its own. Every part
 * sits on its own MIDI channel with its own pair of outputs, so one pass of the synth gives them
 * all apart. Notes become events counted in samples, which are sorted; the synth then renders the
 * stretch from one event to the next. A second synth, kept for the whole run of the program, holds
 * the instruments, and is filled before each player is made.
 */
#include "tools/soundgen/font.hpp"

#include <fluidsynth.h>

#include <algorithm>
#include <array>
#include <mutex>
#include <set>

#include "engine/base/log.hpp"

namespace soundgen {

constexpr const char* kFont = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3";

namespace {
class Synth {
public:
    // The settings must be complete before new_fluid_synth, which reads them when it builds the
    // synth. Reverb and chorus are off, so the outputs are dry and no effect buffers are needed
    // when rendering.
    Synth(int parts, int channels) : settings_(new_fluid_settings()) {
        fluid_settings_setnum(settings_, "synth.sample-rate", kRate);
        fluid_settings_setint(settings_, "synth.audio-channels", parts);   // each part comes out on its own
        fluid_settings_setint(settings_, "synth.audio-groups", parts);
        fluid_settings_setint(settings_, "synth.midi-channels", channels);
        fluid_settings_setint(settings_, "synth.reverb.active", 0);
        fluid_settings_setint(settings_, "synth.chorus.active", 0);
        fluid_settings_setint(settings_, "synth.dynamic-sample-loading", 1);
        fluid_settings_setint(settings_, "synth.polyphony", 256);
        fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
        fluid_set_log_function(FLUID_INFO, nullptr, nullptr);
        synth = new_fluid_synth(settings_);
        check(synth && fluid_synth_sfload(synth, kFont, 1) >= 0, kFont, " cannot be loaded");
    }
    // The synth goes first, as it still uses the settings.
    ~Synth() {
        delete_fluid_synth(synth);
        delete_fluid_settings(settings_);
    }
    Synth(const Synth&) = delete;
    fluid_synth_t* synth;

private:
    fluid_settings_t* settings_;
};

struct Event {
    size_t at;
    int channel, key, velocity;   // velocity 0: let go
};
constexpr int kSwell = -1;   // in place of a key: the velocity is the player's breath or bow then
}   // namespace

/// Bowed, blown and sung notes: they live while they last.
static bool isHeld(const FontPart& part) {
    // Numbers count from 0 as in General MIDI. Within 40 to 79 the ones left out are plucked or
    // struck: pizzicato, harp, timpani and the orchestra hit.
    return !part.drums && ((part.program >= 40 && part.program < 80 && part.program != 45 && part.program != 46 &&
                            part.program != 47 && part.program != 55) ||
                           (part.program >= 109 && part.program <= 111) || part.program == 21);
}

// Expression belongs to the whole channel, so notes of one part that overlap share one swell. The
// values stay between 88 and 122, within the 127 that MIDI allows; a short note gets a single 110.
static void swell(std::vector<Event>& events, int channel, const FontPart::Note& note) {
    constexpr double kLong_s = 0.4, kStep_s = 0.04;
    constexpr float kSoftest = 88, kGrows = 34;
    if (note.length_s < kLong_s) return events.push_back({frames(note.at_s), channel, kSwell, int(kSoftest + 22)});
    for (double at = 0; at < note.length_s; at += kStep_s) {
        const float share = float(at / note.length_s);   // fullest a little after the middle
        events.push_back({frames(note.at_s + at), channel, kSwell,
                          int(kSoftest + kGrows * std::sin(kTurn / 2 * std::pow(share, 0.8f)))});
    }
}

static int nearestKey(float key) { return std::clamp(int(std::lround(key)), 0, 127); }

/// Gamelan and other scales: each key that the part uses gets the pitch that it means.
static void tune(fluid_synth_t* synth, int channel, const FontPart& part) {
    // Starts from the usual 100 cents a key. A note at 61.3 is struck as key 61, which is then
    // tuned to 6130 cents. A key has one pitch for the whole part: if two notes round to the same
    // key, the later in the list decides.
    std::array<double, 128> cents;
    for (size_t key = 0; key < 128; ++key) cents[key] = double(key) * 100;
    for (const auto& note : part.notes) cents[size_t(nearestKey(note.key))] = double(note.key) * 100;
    // The channel's number also names the tuning, so that parts with different scales do not
    // overwrite each other.
    fluid_synth_activate_key_tuning(synth, 0, channel, "part", cents.data(), 0);
    fluid_synth_activate_tuning(synth, channel, 0, channel, 0);
}

static void seat(fluid_synth_t* synth, int channel, const FontPart& part) {
    fluid_synth_set_channel_type(synth, channel, part.drums ? CHANNEL_TYPE_DRUM : CHANNEL_TYPE_MELODIC);
    fluid_synth_bank_select(synth, channel, part.drums ? 128 : 0);
    fluid_synth_program_change(synth, channel, part.program);
    // Place runs from -1, left, to 1, right, and becomes 1 to 127; 0 gives the middle, 64.
    fluid_synth_cc(synth, channel, 10, int(64 + 63 * part.place));
    fluid_synth_cc(synth, channel, 7, 110);
    if (!part.drums) tune(synth, channel, part);
}

/// Unpacking an instrument takes long. One synth keeps all that were ever asked for; the others find them unpacked.
static void keepUnpacked(const std::vector<FontPart>& parts) {
    static std::mutex lock;
    static std::set<std::pair<bool, int>> kept;
    static const Synth keeper(1, 256);
    // Guards both the set and the keeper, so that several threads may play at once.
    const std::lock_guard hold(lock);
    for (const FontPart& part : parts)
        if (kept.insert({part.drums, part.program}).second) seat(keeper.synth, int(kept.size()) - 1, part);
}

std::vector<Stage> playFont(const std::vector<FontPart>& parts, double seconds) {
    if (parts.empty()) return {};
    keepUnpacked(parts);
    // Channels come in sixteens: 17 parts get 32.
    const Synth player(int(parts.size()), std::max(16, int(parts.size() + 15) / 16 * 16));
    std::vector<Event> events;
    for (size_t channel = 0; channel < parts.size(); ++channel) {
        seat(player.synth, int(channel), parts[channel]);
        for (const auto& note : parts[channel].notes) {
            // Loud 0 gives 30 and loud 1 gives 120. It must not fall to 0, which means letting go
            // in an Event.
            const int key = nearestKey(note.key), velocity = std::clamp(int(30 + 90 * note.loud), 1, 127);
            events.push_back({frames(note.at_s), int(channel), key, velocity});
            events.push_back({frames(note.at_s + note.length_s), int(channel), key, 0});
            if (isHeld(parts[channel])) swell(events, int(channel), note);
        }
    }
    std::ranges::stable_sort(events, [](const Event& a, const Event& b) {
        return a.at != b.at ? a.at < b.at : a.velocity < b.velocity;   // a key is let go before it is struck again
    });

    std::vector<Stage> stages(parts.size(), Stage(seconds));
    std::vector<float*> left(parts.size()), right(parts.size());
    size_t now = 0, next = 0;
    while (now < stages[0].size()) {
        for (; next < events.size() && events[next].at <= now; ++next) {
            const Event& event = events[next];
            if (event.key == kSwell) fluid_synth_cc(player.synth, event.channel, 11, event.velocity);
            else if (event.velocity) fluid_synth_noteon(player.synth, event.channel, event.key, event.velocity);
            else fluid_synth_noteoff(player.synth, event.channel, event.key);
        }
        // All events up to now are done, so the next one lies later and every round gets further.
        // Events after the end are never played.
        const size_t until = next < events.size() ? std::min(events[next].at, stages[0].size()) : stages[0].size();
        // The synth writes from the start of the buffers it is given, so they are moved on to the
        // present sample each time.
        for (size_t k = 0; k < parts.size(); ++k) left[k] = &stages[k].left[now], right[k] = &stages[k].right[now];
        fluid_synth_nwrite_float(player.synth, int(until - now), left.data(), right.data(), nullptr, nullptr);
        now = until;
    }
    return stages;
}

}   // namespace soundgen
