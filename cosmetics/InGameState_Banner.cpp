// The board that carries the user's own words, and its editor.
#include <filesystem>

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/TransparentScreenshotRecorder.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/picture.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"

static auto ownBannerExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(popupBanner)
        .FIELD(bannerIsi)
        .FIELD(bannerIsiBawah)
        .FIELD(bannerButtonGenerate)
        .FIELD(bannerButtonPreview)
        .FIELD(bannerEngine)
        .FIELD(matCustomBanner)
        .FIELD(bannerSample)
        .HANDLER(Click_Setting_Banner_Open)
        .HANDLER(Click_Setting_Banner_Close)
        .HANDLER(Click_Banner_Generate)
        .HANDLER(Click_Banner_Preview);

namespace {

constexpr const char* kBetweenBannerLines = "XBNNBX";
constexpr int kShortestBannerText = 3, kBannerWiderThan_px = 100, kBannerWidth_px = 1080, kBannerHeight_px = 180,
              kBannerLooks = 12;
constexpr float kBetweenBannerLooks_s = 0.5f, kBeforeBanner_m = 19;

/// The stored picture's file. A save can come from elsewhere: nothing outside the game's own folder counts.
std::string StoredBannerFile() {
    const std::string stored = store().getCustomBannerFile("");
    // Rebuilds the path from the bare file name and accepts the stored one only if both are equal.
    // A path with "../" in it loses that part in the rebuilding, no longer matches and counts as
    // no banner.
    return !stored.empty() && stored == pathIn(Folders::files(), std::filesystem::path(stored).filename().string())
               ? stored
               : "";
}

bool IsBannerPicture(const std::string& file) {
    // A file cut short while being written fails isWholeImage. The width must exceed 100, so
    // exactly 100 is refused.
    return !file.empty() && isWholeImage(file) && imageSize(file).value_or(ImageSize{}).width > kBannerWiderThan_px;
}

// The search leaves out the separator's last X because the separator itself begins with one. An
// upper line "XBNNB" would be stored as "XBNNBXBNNBX" and split at its very start. The space makes
// it "X BNNB", which cannot match again, so the loop ends.
std::string TypedBannerLine(const InputField& field) {
    std::string line = field.text();
    for (size_t at; (at = line.find("XBNNB")) != line.npos;)
        line.insert(at + 1, " ");   // it would end the line in the store
    return line;
}

}   // namespace

void InGameState_Script::CustomBannerLoad() {
    // Loaded on the first call only and then kept as the fallback for later ones.
    if (!textureDefaultCustomBanner) textureDefaultCustomBanner = painter().art("boards/kustom");
    const std::string own = StoredBannerFile();
    matCustomBanner->picture = IsBannerPicture(own) ? own : textureDefaultCustomBanner->path;
}

void InGameState_Script::Click_Setting_Banner_Open() {
    FirebaseEventLog("game_banner", "open", 1);
    popupMenuSettingNew->setActive(false);
    popupBanner->setActive(true);
    Ui::focus(bannerIsi.get());
    const std::string stored = store().getCustomBannerIsi("");
    // With nothing usable stored, both fields keep what they hold.
    if (utf8::units(stored) < kShortestBannerText) return;
    const auto lines = Utiliti::split(stored, kBetweenBannerLines);
    bannerIsi->text(lines[0]);
    // A stored text without separator has one line; the lower field is then emptied, not left with
    // older words.
    bannerIsiBawah->text(lines.size() > 1 ? lines[1] : "");
}

void InGameState_Script::Click_Setting_Banner_Close() {
    EndPreviews();
    Klik_CloseSplashMessage();
    popupMenuSettingNew->setActive(true);
    popupBanner->setActive(false);
    ApplySetting();
}

void InGameState_Script::Click_Banner_Generate() {
    if (!bannerButtonGenerate->active()) return;   // Enter in a field, while the last one is being made
    FirebaseEventLog("game_banner", "generate", 1);
    // The same lines go into the picture and the store, so an inserted space is visible on the
    // board too.
    const std::string upper = TypedBannerLine(*bannerIsi), lower = TypedBannerLine(*bannerIsiBawah);
    // Only the upper line has a minimum length; the lower one may be empty.
    if (utf8::units(upper) < kShortestBannerText)
        return DisplaySplashMessageDirect("Isi Banner tidak boleh kosong dan minimal 3 karakter. ");
    const std::string name = text("banner_", Utiliti::GetTimeMillis());   // the old file must not pass for the new one
    bannerEngine->CaptureImage(name, text(upper, "\n", lower), nullptr, -1,
                               TransparentScreenshotRecorder::BANNER_TEXTURE, kBannerWidth_px, kBannerHeight_px);
    // The capture reports nothing back here, so this routine watches for the file. It adds ".png"
    // to the name itself.
    start(BannerCreateValidation(upper, lower, name));
}

void InGameState_Script::Click_Banner_Preview() {
    FirebaseEventLog("game_banner", "preview", 1);
    // The recorder also makes other kinds of picture, so its latest one counts only if it was a
    // banner. Otherwise the stored banner is shown.
    const bool justMade =
        bannerEngine->textureLatest && bannerEngine->typeLatest == TransparentScreenshotRecorder::BANNER_TEXTURE;
    const std::string file = justMade ? bannerEngine->textureLatest->path : StoredBannerFile();
    // Without a usable picture the board keeps its present one and the message appears, but the
    // camera still goes there.
    if (IsBannerPicture(file)) matCustomBanner->picture = file;
    else DisplaySplashMessageDirect("Silakan Isi dan Simpan terlebih dahulu");

    Lens& lens = *CameraManager_Script::instance->CameraMainScript;
    // Saved on the first press only. A second press during the preview would otherwise record the
    // preview's own pose as the one to return to.
    if (!poseBeforePreview) poseBeforePreview = lens.object().pose();
    // The camera stands 19 m out along the board's forward direction and is then turned back
    // towards it.
    lens.object().place(bannerSample->position() + bannerSample->forward() * kBeforeBanner_m);
    LookAtCustom(lens.object(), bannerSample->position());
    lens.cut(lens.object().position(), lens.object().turn(), lens.view);
}

// The strings are taken by value because the routine runs on after the caller's locals are gone.
Routine InGameState_Script::BannerCreateValidation(std::string isi, std::string isiTambahan, std::string nama) {
    const std::string path = pathIn(Folders::files(), nama + ".png");
    // Hiding the generate button also blocks a second run, since Click_Banner_Generate returns
    // while it is inactive.
    for (const auto& button : {bannerButtonGenerate, bannerButtonPreview}) button->setActive(false);
    bool written = false;
    // Looks every half second, at most 12 times, so it gives up after about 6 s.
    for (int look = 0; look < kBannerLooks && !written; ++look) {
        co_await RealSeconds(kBetweenBannerLooks_s);   // the match stands still under its menu
        written = std::filesystem::exists(path);
    }
    // The store changes only once the new file exists, so a failed attempt leaves the former
    // banner and its words in place.
    if (written) {
        std::error_code stays;   // an old picture that stays does no harm
        // The older path must be read before setCustomBannerFile replaces it below, or the old
        // file could no longer be found.
        if (const std::string older = StoredBannerFile(); !older.empty() && older != path)
            std::filesystem::remove(older, stays);
        store().setCustomBannerFile(path);
        store().setCustomBannerIsi(isi + kBetweenBannerLines + isiTambahan);
        store().SetAllowedToUpdate();
        // Reads the path back from the store, so it has to follow the lines that set it.
        CustomBannerLoad();
    }
    DisplaySplashMessageDirect(written ? "Banner Sukses Dibuat" : "Banner Gagal Dibuat");
    for (const auto& button : {bannerButtonGenerate, bannerButtonPreview}) button->setActive(true);
}
