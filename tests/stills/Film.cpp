#include "tests/stills/Film.hpp"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <optional>

#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Teams.hpp"
#include "scenery/figures/figure.hpp"
#include "tests/stills/Composition.hpp"
#include "tests/stills/Looks.hpp"
#include "tests/stills/Sheet.hpp"

namespace {
InGameState_Script& Game() { return *InGameState_Script::instance; }
Sphere& Ball() { return *Game().sphere; }

/// How a strip is filmed.
struct View {
    Vec3 from;
    float shown_m;        // from top to bottom
    float ahead_m;        // of the ball, towards the user's goal, is the middle
    int frames;           // from picture to picture
    int before;           // pictures before the one of the moment itself
    bool followsFlight;   // else it stays where the ball was last at somebody's feet
};

/// Films the ball, and keeps the last pictures until the moment comes that they led to.
class Strips {
    static constexpr int kWide = 375, kHigh = 270;   // pixels
    static constexpr int kColumns = 4, kRows = 3, kPictures = kColumns * kRows;

public:
    Strips(MatchBench& match, std::string files, View view) : match_(match), files_(std::move(files)), view_(view) {
        Prepare();
    }

    /// One frame goes by, in this match or the next. What was filmed before one that is not worth it is forgotten.
    void Run(bool worthFilming = true) {
        match_.Run(0.001f);
        if (match_.IsOver()) PlayAnother();
        if (Ball().owner || view_.followsFlight) place_ = Ball().position();
        if (!worthFilming) pictures_.clear();
        else if (++sinceLast_ == view_.frames) Take();
    }

    /// This is the moment: its picture gets a border. Films what follows; the result names the file and the minute.
    std::string Finish() {
        if (sinceLast_ < view_.frames / 2 && !pictures_.empty()) pictures_.pop_back();   // it would be the same one
        while (int(pictures_.size()) > view_.before) pictures_.pop_front();
        const int first = view_.before - int(pictures_.size()), minute = ScorerTimeHUD::instance->minutes;
        for (Take(); int(pictures_.size()) < kPictures - first;) Run();
        Sheet sheet(kWide * kColumns, kHigh * kRows);
        for (int i = first; i < kPictures; ++i) {
            Bitmap picture = pictures_[size_t(i - first)];
            if (i == view_.before) Sheet::Border(picture);
            sheet.Put(picture, i % kColumns * kWide, i / kColumns * kHigh);
        }
        const std::string file = text(files_, "-", done_++, ".png");
        sheet.Write(file);
        return text(std::filesystem::path(file).filename().string(), ", minute ", minute);
    }

private:
    void Take() {
        constexpr float kGoalIsSeen_z = 48;
        const float z = std::max(place_.z - view_.ahead_m, -kGoalIsSeen_z);
        pictures_.push_back(Sheet::Picture(kWide, kHigh, {place_.x, 1, z}, view_.from, view_.shown_m));
        if (int(pictures_.size()) > kPictures) pictures_.pop_front();
        sinceLast_ = 0;
    }
    static void Prepare() {
        Looks::Choose(0, 2);
        Composition::LeaveOutDisplay();
        Game().goalEffectEnable = false;
    }
    void PlayAnother() {
        ++match_.wayIn->seed;
        match_.wayIn->PlayAnother();
        check(match_.RunUntil(InGameState::PLAYING, 240), "the next match was not kicked off");
        Prepare();
    }

    MatchBench& match_;
    const std::string files_;
    const View view_;
    std::deque<Bitmap> pictures_;
    Vec3 place_;
    int sinceLast_ = 0, done_ = 0;   // frames, strips
};

/// By the number on his shirt.
std::string NameOf(const Player_Script& man) {
    return text(man.isPlayerKita ? "the user's " : "the computer's ", man.object().get<Figure>()->number);
}

std::string PlaceOf(Vec3 place) { return text("(", std::lround(place.x), ", ", std::lround(place.z), ")"); }

/// Within some seconds.
std::string WhoHasItThen(Strips& film, const MatchFigures& before, const MatchFigures& now) {
    constexpr float kWaits_s = 3;
    const auto nothingYet = [&] {
        return Game().state == InGameState::PLAYING && now.goals == before.goals && now.saves == before.saves &&
               !Ball().owner && !Ball().IsHeldByKeeper();
    };
    for (const double end_s = Clock::now + kWaits_s; Clock::now < end_s && nothingYet();) film.Run();
    if (now.goals != before.goals) return "a goal";
    if (now.saves != before.saves) return "saved";
    if (Game().state != InGameState::PLAYING) return "out of play";
    if (Ball().IsHeldByKeeper()) return "a keeper has it";
    return Ball().owner_script ? text(NameOf(*Ball().owner_script), " has it") : "nobody has it";
}

/// Also while a pass of his is on its way.
bool ComputerHasBall() {
    return Game().state == InGameState::PLAYING && Ball().owner_script_prev_tag == tags::kPlayerLawan &&
           !Ball().IsHeldByKeeper();
}
}   // namespace

void Film::Attacks(MatchBench& match, const std::string& into, int strips) {
    constexpr float kUsersThird_z = -kGoalLine_z / 3, kFilmedFrom_z = 20;
    Strips film(match, into + "/attacks", {{15, 12, 0}, 12, 4, 15, 8, true});
    const MatchFigures& now = match.notes->figures;
    for (int strip = 0; strip < strips; ++strip) {
        MatchFigures before;
        Vec3 ball;
        Ref<Player_Script> man;   // who has it, or had it last
        bool shoots = false, loses = false;
        for (bool attacks = false; !shoots && !loses;) {
            before = now, ball = Ball().position(), man = Ball().owner_script_prev;
            film.Run(Game().state == InGameState::PLAYING && ball.z < kFilmedFrom_z);
            shoots = now.shots[1] > before.shots[1];
            loses = attacks && !ComputerHasBall() && ball.z < kUsersThird_z;
            attacks = ComputerHasBall() && (attacks || Ball().owner);   // what bounces off the keeper is no new one
        }
        const std::string where = film.Finish();
        std::printf("%s: %s %s at %s, %.0f m from the goal; then %s\n", where.c_str(), NameOf(*man).c_str(),
                    shoots ? "shoots" : "has lost the ball", PlaceOf(ball).c_str(),
                    flatDistance(ball, {0, 0, -kGoalLine_z}), WhoHasItThen(film, before, now).c_str());
        std::fflush(stdout);
    }
}

namespace {
struct Duel {
    const Player_Script *man, *carrier;
    bool tackles;
    float gap_m, from_deg;   // before the carrier: 0
};

/// Of the men of one team, who goes for the other's carrier now.
std::optional<Duel> DuelOf(bool users, bool tackles) {
    constexpr float kTackles_m = 3, kMeets_m = 1;
    const Player_Script* carrier = Ball().owner_script.get();
    if (Game().state != InGameState::PLAYING || !carrier || carrier->isPlayerKita == users) return {};
    for (const auto& man : TeamOf(Game(), users)) {
        const float gap_m = flatDistance(man->position(), Ball().position());
        const bool slides = man->state == Player_State::TACKLE || man->state == Player_State::TACKLE_AND_SHOOT;
        if (slides != tackles || gap_m > (tackles ? kTackles_m : kMeets_m)) continue;
        const float from_deg = std::fabs(signedAngle(carrier->forward(), flat(man->position() - carrier->position())));
        return Duel{man.get(), carrier, tackles, gap_m, from_deg};
    }
    return {};
}

/// Somebody may soon go for it.
bool IsContested() {
    constexpr float kNear_m = 8;
    const auto isNear = [](const auto& man) { return flatDistance(man->position(), Ball().position()) < kNear_m; };
    return Game().state == InGameState::PLAYING && std::ranges::any_of(Game().playersScript, isNear) &&
           std::ranges::any_of(Game().oponentsScript, isNear);
}
}   // namespace

void Film::Duels(MatchBench& match, const std::string& into, int strips) {
    Strips film(match, into + "/duels", {{9, 5, 0}, 4.6f, 0, 6, 4, false});
    constexpr float kAwaitsTackle_s = 20;   // the rarer of the two
    const MatchFigures& now = match.notes->figures;
    for (int strip = 0; strip < strips; ++strip) {
        std::optional<Duel> duel;
        const double meetingWillDo_s = Clock::now + kAwaitsTackle_s;
        for (bool begins = false, before = true; !begins; before = duel.has_value()) {
            film.Run(IsContested());
            duel = DuelOf(strip % 2 == 0, Clock::now < meetingWillDo_s);
            begins = duel && !before;
        }
        const MatchFigures before = now;
        const Vec3 place = Ball().position();
        const std::string where = film.Finish();
        std::printf(
            "%s: %s %s %s at %s, from %.1f m %s; then %s\n", where.c_str(), NameOf(*duel->man).c_str(),
            duel->tackles ? "tackles" : "meets", NameOf(*duel->carrier).c_str(), PlaceOf(place).c_str(), duel->gap_m,
            duel->from_deg < 60    ? "before him"
            : duel->from_deg < 120 ? "beside him"
                                   : "behind him",
            WhoHasItThen(film, before, now).c_str());
        std::fflush(stdout);
    }
}
