// stills [--into FOLDER] [--size 1280x800] [--seed 5] [--at 12] [--stadiums 0-4] [--moods 0-2] [--quality 0] [--bare]
//     [--figures looks] [--scenes match] [--user average] [--week 9]
//
// One moment of open play in every stadium by day, evening and night, as PNG files; then figures of the picture that
// must hold (tests/figures.md), measured in the same game. It needs a display; a hidden one will do. The moment is
// the first that fills the picture, --at seconds after the kick-off or later. --figures names those that are wanted,
// else looks: goals (their cost), layout (of picture and display; its pictures go into the folder, too), motion; none.
// The result is 1 when a figure does not hold. --scenes takes other pictures instead: match (corner, throw-in, both
// breaks, goals, close-ups), goals (of both teams in each light), motion (a second of each clip and some turns, close
// up), podium (and every choice of camera), opening, light (opening, play and a corner in every stadium and light),
// penalties, men (each from in front), saves (shots that come near a keeper, close up), attacks (of the computer's, up
// to their ends) and duels (close up). --user and --week as in tests/matches.
#include <cstdio>
#include <filesystem>

#include "engine/base/log.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/ui/stage.hpp"
#include "tests/matches/CommandLine.hpp"
#include "tests/matches/MatchBench.hpp"
#include "tests/stills/Composition.hpp"
#include "tests/stills/Film.hpp"
#include "tests/stills/Goals.hpp"
#include "tests/stills/Looks.hpp"
#include "tests/stills/Motion.hpp"
#include "tests/stills/Scenes.hpp"

namespace {

struct Order {
    Options game;
    std::string into = ".";
    std::vector<int> stadiums{0, 1, 2, 3, 4}, moods{0, 1, 2};
    float after_s = 12;
    int quality = 0;
    bool bare = false;
    std::string figures = "looks", scenes, user = "average";
    int week = 0;
};

std::vector<int> Numbers(std::string_view words) {
    int first = 0, last = 0;
    const size_t dash = words.find('-');
    check(exposed::parse(words.substr(0, dash), first), "not a number: ", words);
    last = first;
    if (dash != words.npos) check(exposed::parse(words.substr(dash + 1), last), "not a number: ", words);
    std::vector<int> all;
    for (int i = first; i <= last; ++i) all.push_back(i);
    return all;
}

Order ReadOrder(std::span<char* const> words) {
    Order order;
    order.game.throwaway = order.game.shots = order.game.headless = true;
    order.game.seed = 5;
    for (CommandLine line(words); !line.Empty();) {
        const std::string_view word = line.NextOption();
        if (word == "--into") order.into = line.Value();
        else if (word == "--stadiums") order.stadiums = Numbers(line.Value());
        else if (word == "--moods") order.moods = Numbers(line.Value());
        else if (word == "--at") check(exposed::parse(line.Value(), order.after_s), "--at needs seconds");
        else if (word == "--seed") order.game.seed = uint64_t(Numbers(line.Value()).front());
        else if (word == "--quality") order.quality = Numbers(line.Value()).front();
        else if (word == "--figures") order.figures = line.Value();
        else if (word == "--scenes") order.scenes = line.Value();
        else if (word == "--user") order.user = line.Value();
        else if (word == "--week") order.week = Numbers(line.Value()).front();
        else if (word == "--bare") order.bare = true;
        else if (word == "--size") {
            const std::string size(line.Value());
            check(std::sscanf(size.c_str(), "%dx%d", &order.game.width, &order.game.height) == 2, "--size 1280x800");
            order.game.sized = true;
        } else fail("there is no option ", word);
    }
    return order;
}

}   // namespace

int main(int count, char** words) try {
    const Order order = ReadOrder({words + 1, words + count});
    MatchBench match(order.user, order.game);
    match.wayIn->week = order.week;
    std::filesystem::create_directories(order.into);
    if (order.bare) Composition::LeaveOutDisplay();
    if (order.scenes == "penalties") return Scenes::Penalties(match, order.into), 0;
    if (order.scenes == "light") return Scenes::Light(match, order.into), 0;
    if (order.scenes == "opening") return Scenes::Open(match, order.into), 0;
    check(match.RunUntil(InGameState::PLAYING, 180), "the match was not kicked off");
    Ui::hands(Ui::Hands::Keys);   // he sees most of the picture
    match.Run(order.after_s);
    if (order.scenes == "match") return Scenes::Remember(match, order.into), 0;
    if (order.scenes == "men") return Scenes::Introduce(match, order.into), 0;
    if (order.scenes == "goals") return Goals::Remember(match, order.into), 0;
    if (order.scenes == "podium") return Scenes::Celebrate(match, order.into), 0;
    if (order.scenes == "saves") return Scenes::FollowShots(match, order.into, 36), 0;
    if (order.scenes == "motion") return Scenes::Follow(match, order.into, 36), 0;
    if (order.scenes == "attacks") return Film::Attacks(match, order.into, 24), 0;
    if (order.scenes == "duels") return Film::Duels(match, order.into, 24), 0;
    Composition::AwaitFullPicture(match);
    for (const int stadium : order.stadiums)
        for (const int mood : order.moods) {
            Looks::Choose(stadium, mood);
            Looks::Shoot(
                text(order.into, "/", Looks::kStadiums[stadium], "-", Looks::kMoods[mood], ".png"), order.quality);
        }
    const auto wanted = [&](std::string_view kind) { return order.figures.find(kind) != order.figures.npos; };
    bool hold = !wanted("looks") || Looks::FiguresHold(match);
    if (wanted("layout")) hold &= Composition::Holds(match, order.into);
    if (wanted("motion")) hold &= Motion::Holds(match);
    if (wanted("goals")) hold &= Goals::CostsHold(match);   // last: after so long a match shops open over the picture
    return hold ? 0 : 1;
} catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
}
