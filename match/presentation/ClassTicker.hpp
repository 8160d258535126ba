#pragma once
#include <string>
#include <string_view>

/// An item of the supporters' ticker: somebody's message, or an advert.
class ClassTicker {
public:
    /// A message; an advert that the game handles; one that opens a link.
    static constexpr int TIPE_NORMAL = 0, TIPE_IKLAN_INSIDE = 1, TIPE_IKLAN_OUTSIDE = 2;
    static inline bool ENABLE_KLIK = false;   ///< taps count

    std::string nama, asal, pesan;   ///< its sender, his city, its words
    int tipe = TIPE_NORMAL;
    std::string url = "-";
    float xPos = 0, yPos = 0, wPos = 0, hPos = 0;   ///< px: where it was drawn last

    bool IsKlikInner(float x, float y) const { return tipe == TIPE_IKLAN_INSIDE && IsHit(x, y); }
    bool IsKlik(float x, float y) const;   ///< and then opens the link
    void GoToUrl() const;
    std::string ToString() const;
    std::string Query() const;   ///< as the ticker's service takes a new message
    static int parseInt(std::string_view str);

private:
    bool IsHit(float x, float y) const;
};
