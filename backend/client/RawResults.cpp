#include "backend/client/RawResults.hpp"

#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

Value::Map RawMatchScore::Record(const std::string& key, std::string_view hash_id) const {
    constexpr int kPointsPerLevel = 100000;
    return {
        {"firebase_key", key},
        {"hash_id", hash_id.empty() ? store().getHashAplikasi() : std::string(hash_id)},
        {"game_id", game_id},
        {"tipe", Utiliti::GetGameTipe(game_id)},
        {"jagoan", jagoan},
        {"avatar", 0},
        {"token_fcm", Settingan::getEnableSendTokenFcmOnScore() != 0 ? store().getTokenFcm() : ""},
        {"nama", store().getProfileNickname().value_or("")},
        {"asal", store().getProfileAsal().value_or("")},
        {"score_kita", score_kita},
        {"score_lawan", score_lawan},
        {"tim_kita", tim_kita},
        {"tim_lawan", tim_lawan},
        {"level", level},
        {"level_max", level_max},
        {"duel_key", Utiliti::GetDuelKey(tim_kita, tim_lawan)},
        {"score", score},
        {"score_challenge", score + level * kPointsPerLevel}};
}

Value::Map RawTopScore::Record() const {
    constexpr int kAppOfTopScores = 401;   // all packages share one board
    return {{"ap", kAppOfTopScores},
            {"g", game_id},
            {"h", hash_id},
            {"n", nama},
            {"a", asal},
            {"a_i", avatar},
            {"u_a", int(useAvatar)},
            {"t_k", tim_kita},
            {"t_l", tim_lawan},
            {"s_k", score_kita},
            {"s_l", score_lawan},
            {"lv", level}};
}
