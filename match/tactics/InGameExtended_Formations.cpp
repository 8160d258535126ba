#include "core/GameCatalogue.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "match/tactics/Tactics.hpp"

namespace {

using SceneSet = Ref<Object> ExtendedFormations::*;
struct FormationSets {
    SceneSet attack, middle, back, model;
};
using Sets = ExtendedFormations;

constexpr FormationSets kUserFormations[] = {
    {&Sets::formasiKita424, &Sets::formasiKitaMiddle424, &Sets::formasiKitaBelakang424, &Sets::formasiKita424Model},
    {&Sets::formasiKita442, &Sets::formasiKitaMiddle442, &Sets::formasiKitaBelakang442, &Sets::formasiKita442Model},
    {&Sets::formasiKita433, &Sets::formasiKitaMiddle433, &Sets::formasiKitaBelakang433, &Sets::formasiKita433Model},
    {&Sets::formasiKita631, &Sets::formasiKitaMiddle631, &Sets::formasiKitaBelakang631, &Sets::formasiKita631Model},
    {&Sets::formasiKita3223, &Sets::formasiKitaMiddle3223, &Sets::formasiKitaBelakang3223, &Sets::formasiKita3223Model},
};
constexpr FormationSets kComputerFormations[] = {
    {&Sets::formasiLawan424, &Sets::formasiLawanMiddle424, &Sets::formasiLawanBelakang424, &Sets::formasiLawan424Model},
    {&Sets::formasiLawan442, &Sets::formasiLawanMiddle442, &Sets::formasiLawanBelakang442, &Sets::formasiLawan442Model},
    {&Sets::formasiLawan433, &Sets::formasiLawanMiddle433, &Sets::formasiLawanBelakang433, &Sets::formasiLawan433Model},
    {&Sets::formasiLawan631, &Sets::formasiLawanMiddle631, &Sets::formasiLawanBelakang631, &Sets::formasiLawan631Model},
    {&Sets::formasiLawan3223, &Sets::formasiLawanMiddle3223, &Sets::formasiLawanBelakang3223,
     &Sets::formasiLawan3223Model},
};
constexpr int kComputerUsual = 0, kComputerOther = 2;   // 4-2-4, 4-3-3

void LoadMarks(const Object& set, std::vector<Ref<Object>>& marks) {
    marks.assign(set.children().begin(), set.children().end());
    check(marks.size() == kOutfieldPlayers, set.path(), " needs a mark for each outfield player");
}

void LoadAttackMarks(const Object& set, std::vector<Ref<Object>>& marks, std::vector<Vec3>& authored) {
    // Play has moved the marks in use. Were they read as they stand, the team would creep upfield with each load.
    for (size_t no = 0; no < marks.size(); ++no) marks[no]->position(authored[no]);
    LoadMarks(set, marks);
    authored.clear();
    for (const auto& mark : marks) authored.push_back(mark->position());
}

void ShowFormationLabel(std::initializer_list<Ref<Text>> places, std::string_view label) {
    for (const auto& place : places)
        if (place) place->text(label);
}

bool ExposeFormations() {
    Exposed<InGameExtended> exposed("InGameExtended");
    const char* const shapes[] = {"424", "442", "433", "631", "3223"};
    for (const auto& [side, formations] : {std::pair{"Kita", kUserFormations}, {"Lawan", kComputerFormations}}) {
        for (int index = 0; index < Sets::kFormations; ++index) {
            const char* shape = shapes[index];
            exposed.field(text("formasi", side, shape).c_str(), formations[index].attack)
                .field(text("formasi", side, "Middle", shape).c_str(), formations[index].middle)
                .field(text("formasi", side, "Belakang", shape).c_str(), formations[index].back)
                .field(text("formasi", side, shape, "Model").c_str(), formations[index].model);
        }
    }
    exposed.FIELD(formasiKitaSeranganTipe).FIELD(formasiKitaBertahanTipe).FIELD(formasiLawanTipe);
    return true;
}
const bool formationsExposed = ExposeFormations();

}   // namespace

void InGameExtended::DoPopulateFormasi(int randomLawan) {
    formasiKitaSeranganTipe = store().getGameFormasiSerangan(0);
    formasiKitaBertahanTipe = store().getGameFormasiBertahan(0);
    formasiLawanTipe = randomLawan == 1 && tactics::Percent() >= 50 ? kComputerOther : kComputerUsual;

    formasiModelKitaArr.clear();
    formasiModelLawanArr.clear();
    for (const auto& formation : kUserFormations) formasiModelKitaArr.push_back(this->*formation.model);
    for (const auto& formation : kComputerFormations) formasiModelLawanArr.push_back(this->*formation.model);
    ChangeFormasiSeranganKita();
    ChangeFormasiBertahanKita();
    ChangeFormasiLawan();

    ShowFormationLabel({inGame->formasiBertahanKitaText, inGame->formasiBertahanKitaMenuText},
                       GlobalClass::arrPilihanFormasiBertahan[formasiKitaBertahanTipe]);
    ShowFormationLabel({inGame->formasiSeranganKitaText, inGame->formasiSeranganKitaMenuText},
                       GlobalClass::arrPilihanFormasiSerangan[formasiKitaSeranganTipe]);
}

void InGameExtended::ChangeFormasiSeranganKita() {
    PopulateFormasiKita_Serangan();
    UpdateFormasiModel(tags::kPlayerKita, formasiKitaSeranganTipe);
}

void InGameExtended::ChangeFormasiBertahanKita() {
    PopulateFormasiKita_Bertahan();
    UpdateFormasiModel(tags::kPlayerKita, formasiKitaBertahanTipe);
}

void InGameExtended::ChangeFormasiLawan() {
    PopulateFormasiLawan();
    UpdateFormasiModel(tags::kPlayerLawan, formasiLawanTipe);
}

void InGameExtended::PopulateFormasiKita() {
    PopulateFormasiKita_Serangan();
    PopulateFormasiKita_Bertahan();
}

void InGameExtended::PopulateFormasiLawan() {
    PopulateFormasiLawan_Serangan();
    PopulateFormasiLawan_Bertahan();
}

/// Any stored number names a formation.
static const FormationSets& ChosenFormation(const FormationSets* formations, int& index) {
    index = std::abs(index % Sets::kFormations);
    return formations[index];
}

void InGameExtended::PopulateFormasiKita_Serangan() {
    const auto& sets = ChosenFormation(kUserFormations, formasiKitaSeranganTipe);
    LoadAttackMarks(*(this->*sets.attack), formasiKitaSeranganArr, formasiKitaResetSeranganArr);
}

void InGameExtended::PopulateFormasiLawan_Serangan() {
    const auto& sets = ChosenFormation(kComputerFormations, formasiLawanTipe);
    LoadAttackMarks(*(this->*sets.attack), formasiLawanSeranganArr, formasiLawanResetSeranganArr);
}

void InGameExtended::PopulateFormasiKita_Bertahan() {
    const auto& sets = ChosenFormation(kUserFormations, formasiKitaBertahanTipe);
    LoadMarks(*(this->*sets.middle), formasiKitaMiddleArr);
    LoadMarks(*(this->*sets.back), formasiKitaBelakangArr);
    ResetFormasiBertahanKita();
}

void InGameExtended::PopulateFormasiLawan_Bertahan() {
    const auto& sets = ChosenFormation(kComputerFormations, formasiLawanTipe);
    LoadMarks(*(this->*sets.middle), formasiLawanMiddleArr);
    LoadMarks(*(this->*sets.back), formasiLawanBelakangArr);
    ResetFormasiBertahanLawan();
}

void InGameExtended::UpdateFormasiModel(std::string_view tipe, int formasi) {
    const auto& models = tipe == tags::kPlayerKita ? formasiModelKitaArr : formasiModelLawanArr;
    for (int index = 0; index < std::ssize(models); ++index) models[index]->setActive(index == formasi);
}

std::string_view InGameExtended::GetFormasiKita_Label() const {
    return FORMASI_LABEL[formasiKitaSeranganTipe % kFormations];
}

std::string_view InGameExtended::GetFormasiLawan_Label() const {
    return FORMASI_LABEL_LAWAN[formasiLawanTipe % kFormations];
}
