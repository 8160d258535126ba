/*
 * Keeps keys and values in the order in which they were first set, and writes them as lines of
 * text. Both classes search a plain vector from the front, since the order matters for the output
 * and a map would lose it. Values are text or whole numbers, and reading goes through their text
 * form.
 */
#include "tools/authoring/record.hpp"

#include <algorithm>

#include "engine/base/log.hpp"
#include "engine/base/spelling.hpp"

namespace authoring {

namespace {
std::string Text(const Record::Value& value) {
    if (const int* number = std::get_if<int>(&value)) return text(*number);
    return std::get<std::string>(value);
}
}   // namespace

// The pointer holds only until entries are added, moved or erased.
const Record::Entry* Record::find(std::string_view key) const {
    const auto found = std::ranges::find(entries_, key, &Entry::key);
    return found == entries_.end() ? nullptr : &*found;
}

void Record::set(std::string_view key, Value value) {
    // A line break or the arrow within the value would break the line format of fileText, so such
    // a value is refused before anything changes.
    const std::string written = Text(value);
    check(written.find("==>") == written.npos && written.find('\n') == written.npos, key, ": \"", written,
          "\" would not read back");
    if (const Entry* entry = find(key)) const_cast<Entry*>(entry)->value = std::move(value);
    else entries_.push_back({std::string(key), std::move(value)});
}

void Record::moveBehind(std::string_view key, std::string_view other) {
    const auto from = std::ranges::find(entries_, key, &Entry::key);
    check(from != entries_.end(), "no key ", key);
    // The entry is taken out first and the other key searched afterwards, because erasing shifts
    // the positions. From a, b, c, moving a behind b gives b, a, c. A key cannot be moved behind
    // itself.
    Entry moved = std::move(*from);
    entries_.erase(from);
    const auto to = std::ranges::find(entries_, other, &Entry::key);
    check(to != entries_.end(), "no key ", other);
    entries_.insert(to + 1, std::move(moved));
}

std::string Record::text(std::string_view key) const {
    const Entry* entry = find(key);
    return entry ? Text(entry->value) : std::string();
}

int Record::number(std::string_view key, int otherwise) const { return numberIn<int>(text(key)).value_or(otherwise); }

std::string Record::fileText() const {
    std::string lines;
    for (const auto& [key, value] : entries_) lines += ::text(key, " ==> ", Text(value), '\n');
    return lines;
}

void RecordBook::add(std::string key, Record record) {
    const auto found = std::ranges::find(entries_, key, &Entry::first);
    if (found != entries_.end()) found->second = std::move(record);
    else entries_.emplace_back(std::move(key), std::move(record));
}

// The reference may end with the next add, which can move the records.
const Record& RecordBook::operator[](std::string_view key) const {
    const auto found = std::ranges::find(entries_, key, &Entry::first);
    check(found != entries_.end(), "no record ", key);
    return found->second;
}

}   // namespace authoring
