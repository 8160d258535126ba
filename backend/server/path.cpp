/*
 * Builds and takes apart places in the tree, kept as one text with "/" between the names. Names
 * enter through add, which throws on a bad one, while fromText tests first and returns nothing
 * instead. The other methods find their answer by looking for "/", which isName keeps out of
 * names.
 */
#include "backend/server/path.hpp"

#include <algorithm>

#include "engine/base/texts.hpp"

constexpr size_t kLongestName = 300;   // bytes
constexpr int kDeepest = 12;
constexpr std::string_view kReserved = ".#$[]/";

// Bytes from 0x80 on pass, so letters in UTF-8 stay whole; "%" passes too, or encoded names would
// be refused.
static bool mayStand(char c) {
    return static_cast<unsigned char>(c) >= 0x20 && c != 0x7f && kReserved.find(c) == kReserved.npos;
}

bool Path::isName(std::string_view name) {
    return !name.empty() && name.size() <= kLongestName && std::ranges::all_of(name, mayStand) && utf8::isValid(name);
}

std::string Path::name(std::string_view outside) {
    if (outside.empty()) return "_";
    std::string out;
    for (const char c : utf8::mended(outside)) {
        // "%" is encoded as well, to keep texts apart: "." becomes "%2E", but a typed "%2E"
        // becomes "%252E".
        if (mayStand(c) && c != '%') {
            out += c;
            continue;
        }
        constexpr char digits[] = "0123456789ABCDEF";
        out += {'%', digits[static_cast<unsigned char>(c) >> 4], digits[c & 15]};
    }
    return std::string(utf8::firstBytes(out, kLongestName));
}

void Path::add(std::string_view name) {
    check(isName(name), "\"", name, "\" cannot be a name in the backend; texts from outside go through Path::name");
    if (!text_.empty()) text_ += '/';
    text_ += name;
    check(depth() <= kDeepest, "\"", text_, "\" is too deep for the backend");
}

std::optional<Path> Path::fromText(std::string_view text) {
    Path path;
    if (text.starts_with('/')) text.remove_prefix(1);
    while (!text.empty()) {
        const auto end = std::min(text.find('/'), text.size());
        // Both tests come before add, which would throw. "/a/b/" gives a/b, while "a//b" has an
        // empty name and gives nothing.
        if (!isName(text.substr(0, end)) || path.depth() == kDeepest) return {};
        path.add(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return path;
}

const Path& Path::connection() {
    static const Path path = [] {
        Path p;
        // Set directly, since add would refuse the "." in it.
        p.text_ = ".info/connected";
        return p;
    }();
    return path;
}

int Path::depth() const { return text_.empty() ? 0 : 1 + int(std::ranges::count(text_, '/')); }

Path Path::parent() const {
    Path above;
    const auto end = text_.rfind('/');
    if (end != text_.npos) above.text_ = text_.substr(0, end);
    return above;
}

// Without a "/" rfind gives npos, and npos + 1 is 0: the whole text is the key.
std::string_view Path::key() const { return std::string_view(text_).substr(text_.rfind('/') + 1); }

std::string_view Path::first() const { return std::string_view(text_).substr(0, text_.find('/')); }

bool Path::isAbove(const Path& other) const {
    if (text_.empty()) return !other.text_.empty();
    // The "/" right after the shared beginning matters: "a/b" is above "a/b/c" but not above
    // "a/bc".
    return other.text_.size() > text_.size() && other.text_[text_.size()] == '/' && other.text_.starts_with(text_);
}
