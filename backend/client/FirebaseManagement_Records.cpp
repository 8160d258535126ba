#include "backend/client/ChatMessage.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/client/Outbox.hpp"
#include "backend/client/RawResults.hpp"
#include "community/leaderboards/Score.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/render/renderer.hpp"
#include "modes/ClassChallengeBarvekResult.hpp"
#include "monetisation/BonusManager_Script.hpp"

// The records are shared with the jobs that make the boards: names, types and values are fixed. A value that is missing
// in the store leaves its field out.

void FirebaseManagement::Send(std::map<Path, Value> records) {
    if (mDatabaseRef) backend.update(std::move(records));   // nobody waits for it
}

/// 1 while the player's own picture has not been uploaded: boards then show the avatar.
static int ShowsAvatar() {
    const auto* profile = ProfileManager_Script::instance.get();
    return !profile || profile->GetInfoUploadPictureDone() == 0;
}

static std::optional<std::string> NameOfAvatar() {
    const auto own = store().getProfileAvatar();
    const auto* profile = ProfileManager_Script::instance.get();
    return own && !own->empty() ? own : profile ? profile->GetUseAvatarName() : std::nullopt;
}

static int FavouriteOfThisMatch() {
    const auto* match = ClassRuntime::instance.get();
    return match && match->teamKita ? match->teamKita->id : -1;
}

// ---- results --------------------------------------------------------------------------------------------------------

void FirebaseManagement::SendSoccerScore(std::string_view hashidCustom, int test_soccer_game_id, int test_soccer_jagoan,
                                         int tim_kita, int tim_lawan, int score_kita, int score_lawan, int score,
                                         int level, int level_max, int super_poin, int rank, Occasion occasion) {
    const std::string key = backend.newKey();
    const RawMatchScore result{
        test_soccer_game_id, test_soccer_jagoan, tim_kita, tim_lawan, score_kita, score_lawan, score, level, level_max};
    Value::Map record = result.Record(key, hashidCustom);
    record.merge(Value::Map{{"avatar_img", NameOfAvatar()},
                            {"use_avatar", ShowsAvatar()},
                            {"super_poin", super_poin},
                            {"rank", rank},
                            {"season_end", occasion == Occasion::SeasonsEnd ? Value(1) : Value()}});
    Outbox::Send(Path(TABLE_SOCCER_RUNTIME, key), std::move(record));
}

void FirebaseManagement::SendSoccerScore_ClasicoFavorit(int test_soccer_game_id, int tim_kita, int tim_lawan,
                                                        int score_kita, int score_lawan) {
    Outbox::Send(
        Path(TABLE_SOCCER_CLASICO_RAW, backend.newKey()),
        Value::Map{{"game_id", test_soccer_game_id},
                   {"tim_kita", tim_kita},
                   {"tim_lawan", tim_lawan},
                   {"duel_key", Utiliti::GetDuelKey(tim_kita, tim_lawan)},
                   {"score", score_kita < score_lawan    ? 0
                             : score_kita == score_lawan ? 1
                                                         : 3}});
}

void FirebaseManagement::SendVantrel_TopGlobal(int game_id, int tim_kita, int tim_lawan, int score_kita,
                                               int score_lawan, int level) {
    const RawTopScore score{
        store().getHashAplikasi(),
        store().getProfileNickname(),
        store().getProfileAsal(),
        NameOfAvatar(),
        ShowsAvatar() == 1,
        game_id,
        tim_kita,
        tim_lawan,
        score_kita,
        score_lawan,
        level};
    Outbox::Send(Path(TABLE_SOCCER_CHALLENGE_TOP_RAW, backend.newKey()), score.Record());
}

void FirebaseManagement::SendNewScore(std::string_view hashid, int tim_kita, int tim_lawan, int score_kita,
                                      int score_lawan, int nilai, int level, int tipe, std::string_view subtipe) {
    const Score score{
        std::string(hashid),   tim_kita, tim_lawan, score_kita,          score_lawan, nilai, Utiliti::getTime(),
        Utiliti::getTanggal(), level,    tipe,      std::string(subtipe)};
    Send({{Path(Score::TABLE, backend.newKey()), score.ToDictionary()}});
}

static std::map<Path, Value> BarvekRecord(const char* table, const ClassChallengeBarvekResult& result) {
    const std::string key = backend.newKey();
    return {{Path(table, key),
             Value::Map{{"firebase_key", key},
                        {"hash_id", store().getHashAplikasi()},
                        {"tanggal", Utiliti::getTanggal()},
                        {"waktu", Utiliti::getTime()},
                        {"level", result.level},
                        {"score", result.score},
                        {"nama", store().getProfileNickname()},
                        {"asal", store().getProfileAsal()},
                        {"info", "-"}}}};
}
void FirebaseManagement::SendChallengeBarvek(const ClassChallengeBarvekResult& challengeBarvekResult) {
    Send(BarvekRecord(ClassChallengeBarvekResult::TABLE_FIREBASE, challengeBarvekResult));
}
void FirebaseManagement::SendChallengeBarvekSuper(const ClassChallengeBarvekResult& challengeBarvekResult) {
    Send(BarvekRecord(ClassChallengeBarvekResult::TABLE_FIREBASE_SUPER, challengeBarvekResult));
}

// ---- statistics -----------------------------------------------------------------------------------------------------

void FirebaseManagement::SendStatistik(int jagoan, std::string_view jagoan_str) {
    Send({{Path("statistik", backend.newKey()),
           Value::Map{{"hash_id", store().getHashAplikasi()},
                      {"versi", Machine::version},
                      {"last_update", Utiliti::getTime()},
                      {"last_update_str", Utiliti::getTanggal()},
                      {"jagoan", jagoan},
                      {"jagoan_str", jagoan_str}}}});
}

void FirebaseManagement::SendStatistikNew() {
    auto& bonus = *BonusManager_Script::instance;
    const std::string key = backend.newKey();
    const int days = bonus.GetDayNumOfBonus();
    const Value record = Value::Map{
        {"firebase_key", key},
        {"hash_id", store().getHashAplikasi()},
        {"last_update", Utiliti::getTime()},
        {"last_update_str", Utiliti::getTanggal()},
        {"app_id", GlobalClass::APP_ID},
        {"country", store().getCountry()},
        {"tanggal", bonus.tanggal},
        {"day_num", days}};
    // Date and country come from outside.
    const Path byDay(TABLE_SOCCER_STATISTIK, GlobalClass::APP_ID, Path::name(bonus.tanggal),
                     days < 2 ? "new" : "existing", Path::name(store().getCountry()), key);
    Send({{Path(TABLE_SOCCER_STATISTIK, "raw", key), record}, {byDay, record}});
}

// ---- what players write ---------------------------------------------------------------------------------------------

void FirebaseManagement::SendSaran(std::string_view pesan, int star) {
    Send({{Path(TABLE_SOCCER_SARAN, backend.newKey()),
           Value::Map{{"last_update_str", Utiliti::getTanggal()},
                      {"jagoan", FavouriteOfThisMatch()},
                      {"hash_id", store().getHashAplikasi()},
                      {"token", store().getTokenFcm()},
                      {"pesan", pesan},
                      {"nama", store().getProfileNickname()},
                      {"asal", store().getProfileAsal()},
                      {"country", store().getCountry()},
                      {"city", store().getCity()},
                      {"status", 0},
                      {"star", star}}}});
}

Request<void> FirebaseManagement::SendChat(std::string_view channelId, std::string_view nama, std::string_view asal,
                                           std::string_view pesan) {
    return SendChatMessage(backend.newKey(), channelId, nama, asal, pesan);
}

int TeamOfSender() {
    const int playing = FavouriteOfThisMatch();
    return playing >= 0 ? playing : store().getTimJagoanHome(-1);
}

Request<void> SendChatMessage(const std::string& key, std::string_view channelId, std::string_view nama,
                              std::string_view asal, std::string_view pesan) {
    // Messages that somebody looks through first wait in a table of their own.
    const std::string table =
        FirebaseManagement::instance->TABLE_SOCCER_CHAT_V2 + (Settingan::getModerasiChat() == 1 ? "_temp" : "");
    return backend.update(
        {{Path(table, Path::name(channelId), key),
          Value::Map{{"last_update", Utiliti::GetTimeMillis()},
                     {"hash_id", store().getHashAplikasi()},
                     {"pesan", pesan},
                     {"nama", nama},
                     {"asal", asal},
                     {"jagoan", TeamOfSender()},
                     {"avt", ShowsAvatar()},
                     {"avt_img", store().getProfileAvatar()},
                     {"status", 0}}}});
}

// ---- this install ---------------------------------------------------------------------------------------------------

static Value::Map Screen() {
    const Vec2 size = Renderer::isOpen() ? Renderer::size() : Vec2{1280, 800};
    return {{"width", int(size.x)}, {"height", int(size.y)}, {"versi", Machine::version}};
}

/// When this install first registered. What cannot be read counts as never, or the account would never be written.
static std::pair<int64_t, std::string> FirstRegistration() {
    const int64_t known = Utiliti::parseLong(store().getTimestamp());
    if (!store().isUserBaru() && known > 0) return {known, store().getTanggal()};
    const int64_t now = Utiliti::getTime();
    store().setTimestamp(text(now));
    store().setTanggal(Utiliti::getTanggal());
    return {now, Utiliti::getTanggal()};
}

void FirebaseManagement::RegisterOrUpdateAkun() {
    const auto [timestamp, date] = FirstRegistration();
    Value::Map record = Screen();
    record.merge(Value::Map{
        {"hash_id", store().getHashAplikasi()},
        {"token_fcm", store().getTokenFcm()},
        {"nickname", store().getProfileNickname()},
        {"asal", store().getProfileAsal()},
        {"ip", store().getIpAddress()},
        {"user_agent", store().getUserAgent()},
        {"country", store().getCountry()},
        {"city", store().getCity()},
        {"timestamp", timestamp},
        {"tanggal", date},
        {"client_timestamp", Utiliti::getTime()}});
    if (!mDatabaseRefAkun) return;
    UpdateFields(*mDatabaseRefAkun / store().getHashAplikasi(), record);
}

/// Only the given fields change: profile and cloud save write others of the same record.
void FirebaseManagement::UpdateFields(const Path& record, const Value::Map& fields) {
    std::map<Path, Value> changes;
    for (const auto& [name, value] : fields)
        if (value.exists()) changes.emplace(record / name, value);
    Send(std::move(changes));
}

/// What both identity writers tell.
static Value::Map Identity() {
    Value::Map record = Screen();
    record.merge(Value::Map{{"hash_id", store().getHashAplikasi()},
                            {"key", store().getHashAplikasi()},
                            {"last_update", Utiliti::getTime()},
                            {"last_update_str", Utiliti::getTanggal()}});
    return record;
}

void FirebaseManagement::SendIPIdentity(std::string_view info, std::string_view user_agent) {
    Value::Map record = Identity();
    record["user_agent"] = user_agent;
    const Value place = Value::fromJson(info).value_or(Value());
    for (const char* field : {"city", "connection_type", "ip", "ipcountry", "isp_name", "latitude", "longitude",
                              "organization_name", "stateprov", "timezone_name", "timezone_offset"})
        if (place.isMap()) record[field] = place[field].text();
    UpdateFields(Path("akun", store().getHashAplikasi()), record);
}

void FirebaseManagement::UpdateProfileIdentity() {
    Value::Map record = Identity();
    record.merge(Value::Map{{"nickname", store().getProfileNickname()},
                            {"asal", store().getProfileAsal()},
                            {"ip", store().getIpAddress()},
                            {"user_agent", store().getUserAgent()}});
    UpdateFields(Path("akun", store().getHashAplikasi()), record);
}
