/*
 * Runs the game through one way file and gathers what is seen at its stops. go starts the game and
 * lets follow read the file line by line; stops go to look, other lines to the flow. look fills
 * sights and parts, and inOthers by way of lookInOthers; if escapeAt is set, it skips the other
 * stops and calls escape at that one. An exception on the way ends it and becomes the failure
 * text, while the sights gathered until then remain.
 */
#include "tests/screens/Way.hpp"

#include <algorithm>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "tests/engine/LoopbackServer.hpp"

Way::Way(const Wishes& wishes, std::string group, std::string language)
    : group(std::move(group)), language(std::move(language)), wishes_(wishes) {}

void Way::go() {
    Flow flow(BUILD "/game", text("--seed ", wishes_.seed, wishes_.pictures ? " --shots" : ""));
    flow.keep("language", language);
    flow.keep("repository", std::filesystem::canonical(WAYS "/../.."));
    const LoopbackServer films([](const std::string&) { return page(requireFile(BUILD "/shipped/house-advert.mp4")); });
    flow.keep("film", films.link);
    // Only the way itself is guarded. If the game or the film server cannot be started, the
    // exception goes on to the caller of go.
    try {
        follow(flow);
        flow.finish();
    } catch (const std::exception& problem) {
        failure = text(at_, "\n  in ", language, ": ", problem.what(), "\n", flow.screen());
    }
}

void Way::follow(Flow& flow) {
    const std::string file = group + ".way";
    int number = 0;
    for (const std::string& line : splitAt(requireFile(WAYS "/" + file), "\n")) {
        // Counted before empty lines and comments are skipped, so that a failure names the line's
        // true number in the file.
        ++number;
        if (line.empty() || line[0] == '#') continue;
        if (std::isalpha(line[0])) flow.settle();   // a refusal belongs to the line before
        // Set only after settling, so that a late refusal is still reported with the line that
        // caused it.
        at_ = text(file, ":", number, ": ", line);
        if (line.starts_with("look ")) look(flow, line.substr(5), "advance 0.5");
        else if (line.starts_with("glance ")) look(flow, line.substr(7), "frames 1");
        else flow.line(line);
        // When escapeAt is set, only escape adds a sight, so a sight means that the stop is done
        // and the rest of the way is not needed.
        if (!escapeAt.empty() && !sights.empty()) return;
    }
    flow.settle();
}

/// Equally much time passes whatever is wished for, so that the way is always the same.
void Way::look(Flow& flow, const std::string& name, const std::string& before) {
    const auto resize = [&](WindowSize size) { flow.value(text("size ", size.width, " ", size.height)); };
    // The wished stops are compared with the bare name, "rank", while escapeAt has the group in
    // front, "home.rank".
    const bool wanted = escapeAt.empty() && (wishes_.stops.empty() || std::ranges::count(wishes_.stops, name));
    Sight sight{group + "." + name, language, {}, {}};
    flow.value(before);
    if (wanted) {
        sight.legible = flow.value("legible");
        const Json known = flow.value("parts");
        for (const auto& [path, shown] : known.items()) parts[path] |= shown.get<bool>();
    }
    if (wanted)
        for (const WindowSize size : wishes_.sizes) {
            resize(size);
            flow.value("frames 1");
            if (wishes_.pictures) flow.value("shot " + wishes_.picture(sight.stop, language, size).string());
            sight.misfits[size.name()] = flow.value("misfits");
            if (wishes_.quick) lookInOthers(flow, sight.stop, size);
        }
    // Fills up to three frames: a stop looked at in one size has had one and gets two more, a
    // skipped one gets all three.
    for (size_t i = wanted ? wishes_.sizes.size() : 0; i < std::size(kWindowSizes); ++i) flow.value("frames 1");
    // The way goes on in the first size, whichever was looked at last.
    resize(kWindowSizes[0]);
    flow.value("frames 1");
    // Asked in the first language only, so that the same keyboard faults are not gathered again in
    // each further one.
    if (wanted && language == wishes_.languages.front()) sight.misfits["keys"] = flow.value("key-faults");
    if (wanted) sights.push_back(std::move(sight));
    else if (sight.stop == escapeAt) escape(flow);
}

/// No time passes meanwhile.
void Way::lookInOthers(Flow& flow, const std::string& stop, WindowSize size) {
    for (const std::string& other : wishes_.languages) {
        if (other == language) continue;
        flow.value("language " + other);
        // One sight for each size and language: two other languages in three sizes add six.
        inOthers.push_back({stop, other, {{size.name(), flow.value("misfits")}}, {}});
    }
    // The next size and the rest of the way need the way's own language again.
    flow.value("language " + language);
}

/// What could be tapped must give way to something else. A field with words in it takes the first press.
void Way::escape(Flow& flow) {
    const Json before = flow.value("tappable");
    // Added before the early return, because follow ends the way only once there is a sight.
    Sight& sight = sights.emplace_back(escapeAt, language);
    if (before.empty() || flow.value("key-faults").dump().find("has no Escape") != std::string::npos)
        return;   // it goes by itself, or meant.txt must tell how it is left
    const auto leaves = [&] {
        flow.value("key Escape");
        flow.value("advance 0.5");
        return flow.value("tappable") != before;
    };
    // The second press comes only if the first has changed nothing. The fault has the same fields
    // as those from the game, so that Findings can treat them alike.
    if (!leaves() && !leaves())
        sight.misfits["keys"].push_back({{"path", escapeAt}, {"text", ""}, {"fault", "stays after Escape"}});
}
