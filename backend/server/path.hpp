#pragma once
#include <compare>
#include <concepts>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/log.hpp"

/// A place in the backend's tree, made of checked names and never by joining texts:
///
///     Path(client.TABLE_SOCCER_CHAT_V2, channelId, key)
///
/// A name that is none is our own mistake and throws. Texts from outside (country, server date, e-mail, nickname) go
/// through Path::name first, which encodes what a name may not hold.
class Path {
public:
    Path() = default;   ///< the root
    template <class... Names>
        requires(sizeof...(Names) > 0 && (!std::same_as<Names, Path> && ...))
    explicit Path(const Names&... names) {
        (add(::text(names)), ...);
    }

    template <class Name>
    Path operator/(const Name& name) const {
        Path below = *this;
        below.add(::text(name));
        return below;
    }

    /// From the form with "/" between the names, as tools and stored texts have it. Nothing when a name is none.
    static std::optional<Path> fromText(std::string_view text);
    /// Any text as one name: what a name may not hold becomes "%" and two digits, an empty text "_".
    static std::string name(std::string_view outside);
    static bool isName(std::string_view name);
    /// Where the client tells whether it is connected: ".info/connected".
    static const Path& connection();

    const std::string& text() const { return text_; }
    bool isRoot() const { return text_.empty(); }
    int depth() const;
    Path parent() const;                     ///< of the root: the root
    std::string_view key() const;            ///< the last name
    std::string_view first() const;          ///< the first name
    bool isAbove(const Path& other) const;   ///< and not the same

    auto operator<=>(const Path&) const = default;

private:
    void add(std::string_view name);
    std::string text_;
};
