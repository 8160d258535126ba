#pragma once
#include "core/Utiliti.hpp"

/// Table soccer's choice of the shared helpers. Three of them are its own: they take texts as they are.
class Utiliti2D : private Utiliti {
public:
    using Utiliti::arrayToString, Utiliti::cleanFirebaseKolom, Utiliti::GetLast, Utiliti::getRandomAbs,
        Utiliti::Increment, Utiliti::parseInt, Utiliti::replace, Utiliti::split, Utiliti::vectorToString,
        Utiliti::vectorToStringArr;
    using Utiliti::arrBulan, Utiliti::getTanggal, Utiliti::getTanggalIndo, Utiliti::getTanggalIndoDanWaktu,
        Utiliti::getTanggalJam, Utiliti::getTanggalNoJam, Utiliti::getTime, Utiliti::JavaTimestampFromDateTime,
        Utiliti::TimeFromJavaTimestamp, Utiliti::TimeFromUnixTimestamp, Utiliti::UnixTimestampFromDateTime;

    static bool isEmpty(MaybeText text) { return !text || text->empty(); }
    static std::string toTitleCase(MaybeText text) { return isEmpty(text) ? "" : ToTitleCase(text); }   ///< bOLA: BOLA
    static std::string toTitleCaseArr(MaybeText text) {   ///< word by word
        std::string all;
        for (const std::string& word : split(text.value_or(""), " ")) all += toTitleCase(word) + ' ';
        return std::string(trimmed(all));
    }
};
