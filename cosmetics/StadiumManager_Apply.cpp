/*
 * Turns the stored choices of stadium, mood, pitch and crowd into what stands in the scene.
 * ApplyStadium runs the whole sequence, and its order matters: LoadLapangan finds its patterns by
 * selectedNuansa, while crowd, bloom, figures and boards go by selectedStadium. The smaller
 * methods repeat single steps when one choice changes or a preview ends. Most Load methods take a
 * number and leave it to the caller to keep the matching selected field up to date.
 */
#include "backend/files/StorageManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/render/bloom.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/surface.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/widget.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "scenery/figures/figure.hpp"
#include "scenery/stadium/crowd_mood.hpp"
#include "scenery/stadium/quality.hpp"
#include "scenery/stadium/sign.hpp"
#include "scenery/stadium/sky.hpp"

static auto stadiumExposed =
    Exposed<StadiumManager_Script>("StadiumManager_Script")
        .FIELD(stadiumParent)
        .FIELD(stadiumUtama)
        .FIELD(ENABLE_PRELOAD_STADIUM)
        .FIELD(stadiumCircular_Penonton)
        .FIELD(stadiumMewah_Penonton)
        .FIELD(stadiumTavrin_Penonton)
        .FIELD(stadiumOlmeck_Penonton)
        .FIELD(stadiumDusenka_Penonton)
        .FIELD(nuansaSiang)
        .FIELD(nuansaMalam)
        .FIELD(nuansaSiangHot)
        .FIELD(matSkyboxSiang)
        .FIELD(matSkyboxMalam)
        .FIELD(sombrasMat)
        .FIELD(smrArr)
        .FIELD(arrLapanganOptionsWarmDay)
        .FIELD(arrLapanganOptionsNight)
        .FIELD(arrLapanganOptions)
        .FIELD(matStadionLogoKiri)
        .FIELD(matStadionLogoKanan)
        .FIELD(bloomEffects)
        .FIELD(stadiumBalihoKiri)
        .FIELD(stadiumBalihoKanan)
        .FIELD(balihoKiriOnMenu)
        .FIELD(balihoKananOnMenu)
        .FIELD(popupBalihoOnMenu_Kiri)
        .FIELD(popupBalihoOnMenu_Kanan)
        .FIELD(stadiumNamaArr)
        .FIELD(posisiKameraOnStadiumPreview)
        .FIELD(selectedStadium)
        .FIELD(selectedNuansa)
        .FIELD(selectedLapangan)
        .FIELD(selectedPenontonVisible)
        .HANDLER(Klik_Upload_Baliho_Kiri)
        .HANDLER(Klik_Upload_Baliho_Kanan)
        .HANDLER(Klik_DeleteBalihoKiri)
        .HANDLER(Klik_DeleteBalihoKanan)
        .HANDLER(Klik_Test_Shader);

namespace {

// Indexed by the number of the stadium, so the order must match the STADIUM_ constants. Each name
// is also that of a scene file.
constexpr const char* kTemplates[] = {"StadiumOptions_Circular", "StadiumOptions_Mewah", "StadiumOptions_Tavrin",
                                      "StadiumOptions_Olmeck", "StadiumOptions_Dusenka"};

/// What the people on the stands wear: twelve looks, chosen by the colour of the user's team.
struct CrowdColours {
    // Red, green and blue between 0 and 1, handed on to crowdMood.
    Vec3 first, second;
};
// CrowdLookOf returns places in this table; a row moved here must be moved there too.
constexpr CrowdColours kCrowd[] = {
    {{0.78f, 0.06f, 0.09f}, {0.95f, 0.93f, 0.90f}},   //  0 red
    {{0.07f, 0.20f, 0.66f}, {0.93f, 0.94f, 0.97f}},   //  1 blue
    {{0.96f, 0.76f, 0.10f}, {0.12f, 0.12f, 0.14f}},   //  2 yellow
    {{0.06f, 0.46f, 0.21f}, {0.95f, 0.95f, 0.90f}},   //  3 green
    {{0.95f, 0.42f, 0.06f}, {0.14f, 0.14f, 0.17f}},   //  4 orange
    {{0.36f, 0.68f, 0.90f}, {0.97f, 0.97f, 0.97f}},   //  5 light blue
    {{0.84f, 0.84f, 0.87f}, {0.42f, 0.44f, 0.50f}},   //  6 white and grey
    {{0.42f, 0.14f, 0.60f}, {0.95f, 0.85f, 0.36f}},   //  7 purple
    {{0.90f, 0.40f, 0.62f}, {0.97f, 0.95f, 0.95f}},   //  8 never chosen, like 9 and 11
    {{0.15f, 0.15f, 0.18f}, {0.85f, 0.12f, 0.14f}},   //  9
    {{0.94f, 0.94f, 0.95f}, {0.74f, 0.10f, 0.13f}},   // 10 white
    {{0.35f, 0.22f, 0.12f}, {0.94f, 0.88f, 0.72f}},   // 11
};

// Both yellows share look 2, and a colour that is not listed gets look 0, red.
int CrowdLookOf(int colour) {
    switch (colour) {
    case GlobalClass::WARNA_BIRU:         return 1;
    case GlobalClass::WARNA_BIRU_MUDA:    return 5;
    case GlobalClass::WARNA_HIJAU:        return 3;
    case GlobalClass::WARNA_KUNING:
    case GlobalClass::WARNA_KUNING_HITAM: return 2;
    case GlobalClass::WARNA_ORANYE:       return 4;
    case GlobalClass::WARNA_PUTIH:        return 10;
    case GlobalClass::WARNA_UNGU:         return 7;
    case GlobalClass::WARNA_PUTIH_ABU:    return 6;
    default:                              return 0;
    }
}

// Silent without a MatchManager_Script, so the stadium can be set up without one. The number stays
// at 18 through all the steps; just the text changes.
void Report(std::string_view message) {
    if (MatchManager_Script::instance) MatchManager_Script::instance->SetProgress(message, 18);
}

/// Shows the chosen one of several and hides the others.
void ShowOnly(std::initializer_list<Ref<Object>> objects, int chosen) {
    // A number outside the list, such as -1, matches none and hides them all. LoadPenonton makes
    // use of that.
    int i = 0;
    for (const auto& object : objects) object->setActive(i++ == chosen);
}

}   // namespace

void StadiumManager_Script::ApplyStadium() {
    const bool optimised = IsOptimised();
    Report("Init Stadium Started..");
    ColourTheCrowd();
    Report("Init Stadium - Lighting..");
    selectedNuansa = GetPilihanNuansa();
    LoadNuansa(selectedNuansa);
    Report("Init Stadium - Field..");
    selectedLapangan = GetPilihanLapangan();   // its colours follow the mood
    LoadLapangan(selectedLapangan);
    Report("Init Stadium - Object..");
    // In optimised mode neither the stadium nor its crowd is touched, and selectedStadium keeps
    // its earlier value, by which the steps below still go.
    if (!optimised) {
        selectedStadium = GetPilihanStadium();
        LoadStadium(selectedStadium);
        Report("Init Stadium - Supporters..");
        selectedPenontonVisible = GetPilihanVisibility();
        LoadPenonton(selectedPenontonVisible, selectedStadium);
    }
    // Switching the glow off here leaves the stored choice alone, because saving is done in
    // Apply_Bloom_Effect.
    if (selectedStadium != STADIUM_COOL || optimised) bloomEffects->object().setActive(false);
    else ApplyStoredBloom();
    Report("Init Stadium - Materials..");
    HangUpBadges();
    Report("Init Stadium - Props..");
    ShowFigures();
    Report("Init Stadium - Baliho..");
    if (selectedStadium == STADIUM_COOL) ApplyBaliho();
    else HideBaliho();
    warmUpPictures();   // the loading popup is still there; a first goal is not the time for it
}

// Without a match state the answer is no, and everything is loaded.
bool StadiumManager_Script::IsOptimised() {
    return InGameState_Script::instance && InGameState_Script::instance->OptimizationNeedModeActive;
}

void StadiumManager_Script::ColourTheCrowd() {
    try {
        auto& runtime = *ClassRuntime::instance;
        // The user's team may not have been set up yet, and its colour is needed now.
        if (!runtime.teamBundleKita) runtime.SetPropsKita(runtime.teamKitaId);
        // The record is read before either colour is assigned, so a failure here cannot leave one
        // new colour beside an old one.
        const CrowdColours& colours = kCrowd[CrowdLookOf(runtime.teamBundleKita->warna)];
        crowdMood.first = colours.first;
        crowdMood.second = colours.second;
    } catch (const std::exception&) {
        // A team without a usable record leaves the crowd as it was: the match can be played all the same.
    }
}

void StadiumManager_Script::HangUpBadges() {
    const auto badge = [](const Ref<BundleTeam>& team) { return StorageManager_Script::FindImage(false, team->logo); };
    const auto& runtime = *ClassRuntime::instance;
    if (!runtime.teamBundleKita || !runtime.teamBundleLawan)
        return;   // practice without an opponent keeps the last ones
    // With kandang at 1 the badges change places: matStadionLogoKiri gets the opponent's and
    // matStadionLogoKanan the user's.
    const bool away = runtime.kandang == 1;
    matStadionLogoKiri->picture = badge(away ? runtime.teamBundleLawan : runtime.teamBundleKita);
    matStadionLogoKanan->picture = badge(away ? runtime.teamBundleKita : runtime.teamBundleLawan);
    for (const auto& board : {matStadionLogoKiri, matStadionLogoKanan})
        board->readAgain();   // a new logo has the old one's name
}

/// They come out in the middle of a match, where there is no time to make them.
static Routine MakeSpooks(StadiumManager_Script& stadium) {
    // Makes one figure per frame, so that the work is spread out instead of stopping the match,
    // and goes round again until all are ready.
    do
        for (const auto& spook : findAll<Figure>(*stadium.babyParentAll)) {
            // Asked again for each figure, because the renderer may have been closed while the
            // routine waited for the next frame.
            if (!Renderer::isOpen()) co_return;
            spook->buildNow();
            co_await NextFrame();
        }
    while (!Figure::allReady());
}

// For another stadium the spooks are disabled one by one as well, not just hidden with their
// parent.
void StadiumManager_Script::ShowFigures() {
    const bool haunted = selectedStadium == STADIUM_GHOSTLY;
    babyParentAll->setActive(haunted);
    if (haunted) start(MakeSpooks(*this));
    else DisableFigures();
}

// Works in two ways. With preloading, STADIUM_BIG stands ready in the scene as stadiumUtama and is
// switched on and off; the others are loaded from their files. Without it, the old model is
// destroyed each time and the new one loaded.
void StadiumManager_Script::LoadStadium(int no) {
    if (ENABLE_PRELOAD_STADIUM) {
        // noPrev is the number loaded last, with -1 for none. After STADIUM_BIG there is no loaded
        // model to destroy where stadiumUtama stands for it.
        if (noPrev != -1 && noPrev != STADIUM_BIG) DestroyStadium();
        noPrev = no;
        if (stadiumUtama) stadiumUtama->setActive(no == STADIUM_BIG);
        // On this way out neither stadiumAktif nor stadiume is set, so both may be empty
        // afterwards.
        if (stadiumUtama && no == STADIUM_BIG) return;
    } else {
        DestroyStadium();
    }
    stadiume = kTemplates[no];
    // Number 1, for example, loads scenes/StadiumOptions_Mewah.xml.
    const Ref<Object> created = SceneFile::load(text("scenes/", stadiume, ".xml"), *stadiumParent);
    check(bool(created), "there is no stadium ", stadiume);
    stadiumAktif = created->get<StadiumItem_Script>();
    // The boards belong to the model and have to be fetched anew with each one. A model without
    // them leaves this null.
    popupBalihoOnLapangan = stadiumAktif->baliho;
    if (popupBalihoOnLapangan) popupBalihoOnLapangan->setActive(balihoAktif);
    babyParentAll->setActive(selectedStadium == STADIUM_GHOSTLY);
}

// Goes by the name of the loaded template; after DestroyStadium that is empty and the answer is
// no.
bool StadiumManager_Script::IsSmallestShown() const { return stadiume == kTemplates[STADIUM_MINI]; }

/// The weak machine's menu may have destroyed it already.
void StadiumManager_Script::DestroyStadium() {
    if (stadiumAktif) destroy(stadiumAktif);
    stadiumAktif = nullptr;
    stadiume.clear();
    // Comes after the model has been given up, so that what it alone used can be released.
    Drawable::releaseUnused();
}

// The five stand in the order of kTemplates, so one number picks both the model and its crowd.
// When not visible, -1 hides them all.
void StadiumManager_Script::LoadPenonton(bool visible, int no) {
    ShowOnly({stadiumCircular_Penonton, stadiumMewah_Penonton, stadiumTavrin_Penonton, stadiumOlmeck_Penonton,
              stadiumDusenka_Penonton},
             visible ? no : -1);
}

// The 0 has no effect, as the number is ignored for a hidden crowd. selectedPenontonVisible stays
// as it was, and ShowPenontonSelected uses it to bring the crowd back.
void StadiumManager_Script::HidePenontonAll() { LoadPenonton(false, 0); }

void StadiumManager_Script::ShowPenontonSelected() {
    selectedStadium = GetPilihanStadium();
    LoadPenonton(selectedPenontonVisible, selectedStadium);
}

// The two day moods share sky, shadow and figure shader; night has its own. selectedNuansa is not
// set here, so the caller must do that before LoadLapangan.
void StadiumManager_Script::LoadNuansa(int no) {
    const bool night = no == NUANSA_MALAM;
    ShowOnly({nuansaSiang, nuansaMalam, nuansaSiangHot}, no);
    if (Sky::instance) Sky::instance->look = night ? matSkyboxMalam : matSkyboxSiang;
    sombrasMat->picture = night ? sombrasLight : sombrasNormal;
    Figure::shader(night ? shaderMalam : shaderSiang);
}

void StadiumManager_Script::LoadLapangan(int no) {
    // In the order of the moods, as in LoadNuansa: 0 warm day, 1 night, 2 hot day. selectedNuansa
    // must be one of these.
    const std::vector<Ref<Object>>* const sets[] = {
        &arrLapanganOptionsWarmDay, &arrLapanganOptionsNight, &arrLapanganOptions};
    // All three sets are cleared, since the pattern shown last may belong to another mood.
    for (const auto* set : sets)
        for (const auto& pattern : *set) pattern->setActive(false);
    sets[selectedNuansa]->at(size_t(no))->setActive(true);
    if (placeholderSelectedLapanganText) placeholderSelectedLapanganText->text(arrLapanganLabel[no]);
}

// The pitch is loaded again because the same number means another object in the new mood's set.
// Nothing is stored.
void StadiumManager_Script::SelectNuansa(int no) {
    selectedNuansa = no;
    LoadNuansa(no);
    LoadLapangan(selectedLapangan);
}

// Goes back to the stored stadium and crowd, whatever a preview has put in their place.
void StadiumManager_Script::RestoreStadium() {
    selectedStadium = GetPilihanStadium();
    LoadStadium(selectedStadium);
    selectedPenontonVisible = GetPilihanVisibility();
    LoadPenonton(selectedPenontonVisible, selectedStadium);
}

// selectedStadium keeps its value, so the small model does not replace the player's choice.
void StadiumManager_Script::LoadStadiumMini() {
    LoadStadium(STADIUM_MINI);
    selectedPenontonVisible = GetPilihanVisibility();
    LoadPenonton(selectedPenontonVisible, STADIUM_MINI);
}

// There may be no loaded model, as after DestroyStadium; then nothing happens.
void StadiumManager_Script::EnableStadiumAktif(bool val) {
    if (stadiumAktif) stadiumAktif->object().setActive(val);
}
