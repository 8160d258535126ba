#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "commentary/HasilAkhir.hpp"

/// Ways to say one thing. As a part of a text it stands for one of them, drawn anew each time: text(greeting, name).
/// Nothing is put between parts, so the blanks at the ends of a wording matter.
struct OneOf {
    OneOf(std::initializer_list<std::string_view> wordings) : rows(wordings) {}
    int drawRow() const { return HasilAkhir::rand(int(rows.size())); }
    std::string_view operator[](int row) const { return rows.at(size_t(row)); }
    std::vector<std::string_view> rows;
};

inline void appendTo(std::string& out, const OneOf& wordings) { out += HasilAkhir::getRandString(wordings.rows); }
