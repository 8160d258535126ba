/// Prints what the newspaper writes about a match: result sentence, headline and story.
#include <iostream>
#include <random>

#include "commentary/GameScore.hpp"
#include "commentary/GoalGenerator.hpp"
#include "commentary/GoalProcess.hpp"
#include "commentary/HasilAkhir.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/folders.hpp"

constexpr const char* kUsage =
    "news LEVEL [FOLDER]                         the match that the saved games hold for that level of the campaign\n"
    "news LEVEL TEAM SCORERS OPPONENT SCORERS    any match; scorers as \"Slamet : 12;Heru : 80\", or \"\"\n"
    "Levels: 0 to 2 the group, 3 quarter-final, 4 semi-final, 5 final.\n";

// One side of the match: its name and its scorers, in the form the usage text shows.
struct Scorers {
    std::string team, log;
};

/// The men who do not score are those of the campaign's teams.
static void print(int level, const Scorers& ours, const Scorers& theirs) {
    // Even for a match typed in by hand, the level chooses both line-ups and the entry of
    // arrPertandingan.
    const auto &ourMen = GlobalClass::getNamaPemainKitaAt(level), &theirMen = GlobalClass::getNamaPemainLawanAt(level);
    GoalProcess match(ours.log, theirs.log, ours.team, theirs.team, GlobalClass::arrPertandingan[size_t(level)],
                      {ourMen.begin(), ourMen.end()}, {theirMen.begin(), theirMen.end()});
    // Set before the generators run, as they work on this match; the headline and story printed
    // below are read back from it.
    match.level = GoalProcess::StageOfCampaignLevel(level);
    GoalGenerator::generateJudul(match);
    GoalGenerator::generateNarasi(match);
    const std::string result = HasilAkhir::hasilAkhir(match.allTeam, {match.goalKita, match.goalLawan});
    std::cout << Utiliti::trimmed(HasilAkhir::Collapsed(result)) << "\n\n"
              << match.judul << "\n\n"
              << match.narasi << '\n';
}

static void printStored(int level) {
    const auto stored = GameScore::getGameScore(level);
    // A level not yet played has nothing to print; the failure ends in main's catch, with exit
    // code 1.
    check(stored.has_value(), "no match is stored for level ", level);
    print(level, {GameScore::GetNamaTeamKita(), stored->goalerKita},
          {GameScore::GetNamaTeamLawan(level), stored->goalerLawan});
}

int main(int count, char** words) try {
    // The program's own name counts too: five words make six.
    const bool given = count == 6;
    // A missing word and one that is no number both become -1, which the range check below turns
    // away with the usage text. So are counts of 4, 5 or more than 6.
    const int level = count > 1 ? Utiliti::parseInt(words[1], -1) : -1;
    if (level < 0 || level > GlobalClass::BABAK_FINAL || (count > 3 && !given)) return std::cerr << kUsage, 2;

    // Opened before the store is created, and as a local of main it is still there when the world
    // is cleared. A match given by hand works in a fresh folder instead of the usual one.
    const DataFolder folder(count == 3 ? words[2] : "", given ? DataFolder::Fresh : DataFolder::Usual);
    // A new seed each time, so that two runs do not follow the same chances.
    chance.restart(std::random_device()());
    world.create("Store").add<GlobalClass>();
    world.frame();
    if (given) {
        GlobalClass::setCounterJudul(
            Utiliti::getRandomAbs());   // a new store would always begin with the same headline
        print(level, {words[2], words[3]}, {words[4], words[5]});
    } else {
        printStored(level);
    }
    world.clear();
    return 0;
} catch (const std::exception& problem) {
    std::cerr << "news: " << problem.what() << '\n';
    return 1;
}
