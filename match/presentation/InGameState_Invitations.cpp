// What a player sends his friends, by his country.
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "match/engine/InGameState_Script.hpp"

// clang-format off
constexpr struct {
    // A row holds country codes, separated by one space, and the text for them. GetPretext unpacks
    // the two by position, so their order must stay as it is. Codes are written in capitals, like
    // those the rest of this function compares with. The array takes its length from the rows, so
    // a further country needs no other change. No code stands in two rows at present; if one did,
    // the upper row would win.
    std::string_view countries, words;
} kInvitations[] = {
    {"ID", "Quarrix - Game Sepak Bola Api bersama Timnas Garuda di AFF Asean, AFC Asia, sampai Piala Dunia! Seru banget! Jangan sampai ketinggalan.. "},
    {"CN", "Quarrix - 款全新的獨特足球遊戲，帶有超棒的火球！ 發揮並贏得我們的國家隊！ 你必須嘗試！ 我已經嘗試過了，這很有趣。 不要錯過.... "},
    {"HK TW", "Quarrix - 個新穎而獨特的足球遊戲，帶有強大的火球！ 發揮並贏得我們的國家隊！ 你必須嘗試！ 太刺激了！ 我已經嘗試過了，這很有趣。 別錯過了... "},
    {"HR", "Quarrix - Nova i jedinstvena nogometna igra! Borite se za našu reprezentaciju, Vatreni! Morate probati! Pokušao sam, vrlo je uzbudljivo. Ne propustite ... "},
    {"DK", "Quarrix - Nyt & unikt fodboldspil med Awesome Fireball! Vind dit landshold, De Rød-Hvide!. Skal prøve det ! Jeg har prøvet, det er meget spændende. Gå ikke glip af det ... "},
    {"NL", "Quarrix - Nieuw en uniek voetbalspel! geweldige Fireball! Win je nationale team,De Oranje!. Moet het proberen!. Ik heb het geprobeerd, het is heel spannend. Mis het niet .. "},
    {"MY", "Quarrix - Game Bola Sepak Unik dg Bola Api Keren! Main & Menangkan Pasukan Harimau Malaya!. Mesti mencubanya !. Saya sudah mencuba, sangat mengujakan. Jangan terlepas .. "},
    {"SG", "Quarrix - Newly Fresh & Unique Soccer Game with Awesome Fireball! Play & Win The Lions national team! Passion Made Possible!. Must try it! I've tried, it's very exciting. Do not miss it.."},
    {"AU", "Quarrix - Newly Fresh & Unique Soccer Game with Awesome Fireball! Play & Win Socceroos national team!. Must try and don't miss it.."},
    {"CA", "Quarrix - Newly fresh & Unique Soccer Game with Awesome Fireball! Play and Win The Canucks!. Must try and don't miss it.."},
    {"GB", "Quarrix - Newly Fresh & Unique Soccer Game with Awesome Fireball! Play & Win The Three Lions!. Must try and don't miss it.."},
    {"PH", "Quarrix - Bagong Bago at Natatanging Laro ng Soccer! Panalo ang iyong pambansang koponan!. Dapat subukan ito !. "},
    {"FR", "Quarrix - Newly Fresh & Unique Soccer Game with Awesome Fireball! Play & Win The Three Lions!. Doit l'essayer!. "},
    {"DE", "Quarrix - Newly Fresh & Unique Soccer Game with Awesome Fireball! Play & Win The Three Lions!. Muss es versuchen! "},
    {"IN", "Quarrix - नव ताजा और अनोखा फ़ुटबॉल खेल! महान आग का गोला! अपनी राष्ट्रीय टीम जीतें!. इसे अवश्य आजमाएं! "},
    {"IS", "Quarrix - Nýr knattspyrnuleikur með frábæra eldbolta! Spilaðu og vinndu landsliðið þitt!. Verður að prófa það !. "},
    {"IT", "Quarrix - Fresco gioco di calcio unico! Cool Fireball! Vinci la Nazionale, Forza Azzurri!. Deve provarlo!. "},
    {"JP", "Quarrix - 素晴らしいファイアボールを使った、新鮮でユニークなサッカーゲーム！侍、戦いの時が来た！.  絶対試して ！。"},
    {"KR KP", "Quarrix - 신선한 독특한 축구 게임! 멋진 불 덩어리와 함께! 국가 대표팀을 플레이하고 승리하십시오! We, The Reds!. 시도해야합니다!. "},
    {"BR PT", "Quarrix - Novo jogo de futebol impressionante e único, com grande bola de fogo! Jogue e ganhe sua equipe nacional!. Deve tentar!. "},
    {"RU", "Quarrix - Новая удивительная и уникальная игра в футбол! Играй и выигрывай свою сборную!. Надо попробовать!. "},
    {"ES", "Quarrix - Nuevo juego de fútbol impresionante y único! ¡Juega y gana tu equipo nacional!. Debe probarlo!. "},
    {"US", "Quarrix - New fresh and unique Soccer Game with Awesome Fireball ! Exciting and attractive. Must try and don't miss it.."},
    {"SE", "Quarrix - Nytt fantastiskt och unikt fotbollsspel! Spela & vinn ditt landslag!. Måste prova det !. "},
    {"TH", "Quarrix - ใหม่เกมฟุตบอลที่ยอดเยี่ยมและไม่เหมือนใคร! เล่นและรับทีมชาติของคุณ! ช้างศึก!. ต้องลอง!. "},
    {"TR", "Quarrix - Yeni Müthiş ve Benzersiz Futbol Oyunu! Milli takımınızı kazanın! Ay-Yıldızlılar!. Denemek gerekir!. "},
    {"VN", "Quarrix - Trò chơi bóng đá mới và độc đáo! Chiến thắng đội tuyển quốc gia của bạn!. Phải thử nó!. "},
};
// This text is chosen by a test on the country and not by a row of the table, so it has no codes
// beside it.
constexpr std::string_view kInvitationInArabic = "Quarrix  - ... لعبة كرة قدم جديدة وفريدة من نوعها! الكرة مشتعلة! رائع وجذاب . يجب أن تجربها! - مشوق! لقد حاولت ، من الممتع أن تعرف. لا تفوت ";
// The last resort, for a country that neither the test nor the table knows.
constexpr std::string_view kInvitationElsewhere = "Quarrix - New fresh and unique Soccer Game with Awesome Fireball ! Exciting and attractive. Must try it! ";
// clang-format on

std::string InGameState_Script::GetPretext() {
    // The choice follows the country in the store, not the language the game is set to.
    const std::string country = store().getCountry();
    // This test comes before the table, so a row for a country that it accepts is never reached.
    // ID is exempted by name and so gets its own row, whatever isInAsiaTengah says of it.
    if (country != "ID" && Utiliti::isInAsiaTengah(country)) return std::string(kInvitationInArabic);
    // The rows are tried from the top and the codes split on the way. For "TW" the rows "ID" and
    // "CN" do not match, "HK TW" splits into two codes, the second matches, and that text is
    // returned. Splitting lets a whole code be compared, where a search in the joined string could
    // also hit across two codes. The views are turned into a string of the caller's own, with
    // spaces and dots at the end kept as they stand.
    for (const auto& [countries, words] : kInvitations)
        if (Utiliti::isIn(country, Utiliti::split(countries, " "))) return std::string(words);
    // An unknown code ends here, so the caller gets a text in every case and need not test for an
    // empty one.
    return std::string(kInvitationElsewhere);
}
