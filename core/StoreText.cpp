#include "core/StoreText.hpp"

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

namespace {
constexpr std::string_view delimiterRow = "x_RGGR_x", delimiterColumn = "x_CGGC_x";

// What players type can hold a delimiter, or complete one with the delimiter beside it: the middle of both is then
// written in another way. Nearly every text goes byte for byte.
constexpr std::string_view kMark = "_EGGE_";
constexpr std::array<std::pair<std::string_view, char>, 3> kEscapes{{{kMark, '0'}, {"_RGGR_", '1'}, {"_CGGC_", '2'}}};
constexpr size_t kEscaped = kMark.size() + 1;

char EscapeOf(std::string_view text) {
    for (const auto& [what, sign] : kEscapes)
        if (text.starts_with(what)) return sign;
    return 0;
}

void AppendEscaped(std::string& out, std::string_view text) {
    size_t done = 0;   // all three have "GG" at their third place
    for (size_t at = text.find("GG"); at != text.npos; at = text.find("GG", at + 1)) {
        if (at < done + 2) continue;
        const char sign = EscapeOf(text.substr(at - 2));
        if (!sign) continue;
        out += text.substr(done, at - 2 - done);
        out += kMark;
        out += sign;
        done = at - 2 + kMark.size();
    }
    out += text.substr(done);
}

std::string Unescaped(std::string_view text) {
    std::string out;
    for (size_t at = text.find(kMark); at != text.npos; at = text.find(kMark)) {
        const auto escape = text.substr(at, kEscaped);
        out += text.substr(0, at);
        text.remove_prefix(at + escape.size());
        std::string_view meant = escape;   // an older save, which knew no escapes
        for (const auto& [what, sign] : kEscapes)
            if (escape.size() == kEscaped && escape.back() == sign) meant = what;
        out += meant;
    }
    out += text;
    return out;
}
}   // namespace

std::string store_text::write(const StoreValues& values) {
    size_t size = 0;
    for (const auto& [key, value] : values)
        if (value) size += key.size() + value->size() + delimiterRow.size() + delimiterColumn.size();
    std::string out;
    out.reserve(size);
    bool first = true;
    for (const auto& [key, value] : values) {
        if (!value) continue;
        if (!std::exchange(first, false)) out += delimiterRow;
        AppendEscaped(out, key);
        out += delimiterColumn;
        AppendEscaped(out, *value);
    }
    return out;
}

/// As string_view::find, which is slow when the text is full of the first letter: records are full of "x".
static size_t Find(std::string_view text, std::string_view part) {
    const void* found = memmem(text.data(), text.size(), part.data(), part.size());
    return found ? size_t(static_cast<const char*>(found) - text.data()) : text.npos;
}

bool store_text::isOne(std::string_view text) { return text.empty() || Find(text, delimiterColumn) != text.npos; }

void store_text::read(std::string_view text, const std::function<void(std::string, std::string)>& entry) {
    for (size_t end = 0; end != text.npos;) {
        end = Find(text, delimiterRow);
        const auto row = text.substr(0, end);
        const size_t column = std::min(Find(row, delimiterColumn), row.size());
        const auto value = row.substr(std::min(column + delimiterColumn.size(), row.size()));
        if (Find(value, delimiterColumn) == value.npos) entry(Unescaped(row.substr(0, column)), Unescaped(value));
        if (end != text.npos) text.remove_prefix(end + delimiterRow.size());
    }
}
