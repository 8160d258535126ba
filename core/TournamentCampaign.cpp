
/*
 * Holds the fixed texts of a campaign of six matches: round, pairing, opponent, stadium and the
 * line-ups of both sides. The tables run in parallel, so one level, counted from 0, picks the same
 * match in each; index 4 is the semi final. The getters hand out references to constant tables,
 * not copies.
 */
#include "core/GameCatalogue.hpp"

using Campaign = TournamentCampaign;

const Campaign::Levels Campaign::arrPertandingan{
    "Babak Penyisihan", "Babak Penyisihan", "Babak Penyisihan", "Babak Perempat Final", "Semi Final", "Final"};
// Each pairing repeats the name that arrNamaTim has at the same index, so a renamed team must be
// changed in both.
const Campaign::Levels Campaign::arrVs{
    "Sorvak Bandung vs Persiba Utd", "Sorvak Bandung vs Bonek Utd", "Sorvak Bandung vs Martapura",
    "Sorvak Bandung vs Borneo",      "Sorvak Bandung vs Kukar Utd", "Sorvak Bandung vs Sriwijaya"};
const Campaign::Levels Campaign::arrNamaTim{
    "Persiba Utd", "Bonek Utd", "Martapura", "Borneo", "Kukar Utd", "Sriwijaya"};
const Campaign::Levels Campaign::arrStadion{"Stadion Teluk Merah",  "Stadion Sura Bahari",   "Stadion Intan Raya",
                                            "Stadion Tepi Mahakam", "Stadion Rimba Kencana", "Stadion Musi Agung"};

// Keeper first.
static const Campaign::Names kOurTeam{
    "Raka Wiratama", "Dimas Sasmita",  "Gilang Pranawa", "Yoga Mahardika", "Fajar Lesmana",    "Bayu Kertajaya",
    "Rendi Suhanda", "Arif Wicaksana", "Tegar Nugraha",  "Ilham Setiaji",  "Satria Danurwenda"};
// One row of eleven names per level. The fallback below is the fixed index 5, so it relies on
// there being six rows.
static const Campaign::Names kOpponents[] = {
    {"Hendra Batulayar", "Rudi Tanjungsari", "Anton Palaran", "Joko Wanajaya", "Lukman Sepinggan", "Edo Karangasri",
     "Wahyu Manggarjati", "Taufik Samboja", "Rian Penajamas", "Deni Kariangau", "Agung Telukbayur"},
    {"Slamet Wonosari", "Cahyo Darmokali", "Eko Gubengjaya", "Bagus Tambakrejo", "Imam Kenjeranto", "Yusuf Ampelsari",
     "Guntur Rungkutama", "Arya Jagirsidi", "Novan Ketintangan", "Hadi Semolowaru", "Krisna Perakasa"},
    {"Syahrul Cempakawan", "Fitrah Sungaipaku", "Zainal Astambul", "Rahman Karangintan", "Husni Mataraman",
     "Aulia Sekumpulan", "Irfan Pasayangan", "Nafis Tambangan", "Haris Aranioka", "Munir Gambutjaya", "Rizal Kertak"},
    {"Markus Sambutan", "Yohan Loabakung", "Petrus Sungaikun", "Ferdy Palaranto", "Adi Samarendah", "Leo Mangkupala",
     "Gery Tenggarong", "Bram Loajanan", "Dodi Makroman", "Wisnu Sempajati", "Tito Lempakewa"},
    {"Asrul Lohkulu", "Firman Muarakaman", "Riko Jembayan", "Sandi Sebuluan", "Dani Kotabangun", "Iwan Muarawis",
     "Beni Kenohanda", "Galih Tabangan", "Randi Kembangjati", "Surya Muarabadak", "Yudha Anggana"},
    {"Ferry Ilirbarata", "Tomi Kertapatya", "Andika Seberangulu", "Kiki Plajuwira", "Oki Sukaramai", "Robi Gandusena",
     "Reza Kalidonian", "Budi Sematangan", "Dwiki Alangraya", "Heru Bukitkecil", "Jaya Kemuningan"},
};

// Our line-up is the same in each match, so any level will do.
const Campaign::Names& Campaign::getNamaPemainKitaAt(int /*level*/) { return kOurTeam; }
// Levels 0 to 4 pick their own row; 5 and whatever lies outside, such as -1 or 9, get the last
// one.
const Campaign::Names& Campaign::getNamaPemainLawanAt(int level) {
    return kOpponents[level >= 0 && level < 5 ? level : 5];
}
