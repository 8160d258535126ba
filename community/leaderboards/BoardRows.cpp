// Also part of the tool that makes the shipped snapshots, which knows nothing of the game.
#include "community/leaderboards/BoardRows.hpp"

#include <algorithm>
#include <ctime>

#include "engine/base/log.hpp"
#include "engine/base/spelling.hpp"

// A field points into one record, so a list of fields serves only while that record lives and
// stays in its place.
Value RowField::Get() const {
    return std::visit([](const auto* field) { return Value(*field); }, place);
}

static bool ReadInto(std::string& field, std::string_view written) { return field = written, true; }

template <std::integral Number>
static bool ReadInto(Number& field, std::string_view written) {
    const auto number = numberIn<Number>(withoutOuterBlanks(written));
    // A text without a number writes 0 over the old value, so a record that is used again keeps
    // nothing of its last row.
    field = number.value_or(0);
    return number.has_value();
}

bool RowField::Set(const Value& value) const {
    return std::visit([&](auto* field) { return ReadInto(*field, value.text()); }, place);
}

RowFields operator+(RowFields first, const RowFields& more) {
    first.insert(first.end(), more.begin(), more.end());
    return first;
}

void ReadFields(const RowFields& fields, const Value& record) {
    for (const RowField& field : fields) field.Set(record[field.key]);
}

// Empty texts are left out, and ReadFields makes them "" again.
Value::Map FieldsAsRecord(const RowFields& fields) {
    Value::Map record;
    for (const RowField& field : fields)
        if (Value value = field.Get(); value != Value("")) record.emplace(field.key, std::move(value));
    return record;
}

std::string WithoutDividers(std::string value, std::initializer_list<std::string_view> dividers) {
    std::erase_if(value, [](char sign) { return sign == '\n' || sign == '\r'; });
    // Passes go on until one leaves the length as it was. "xxCxCx" loses its middle "xCx", the
    // rest closes up to "xCx", and the next pass takes that out too.
    for (size_t before = 0; before != value.size();) {   // taking one out may form another
        before = value.size();
        for (const std::string_view divider : dividers) {
            if (const size_t at = value.find(divider); at != value.npos) value.erase(at, divider.size());
            // Dividers begin and end with the same letter, which the neighbouring one would lend to a value's end.
            if (value.ends_with(divider.substr(0, divider.size() - 1))) value.pop_back();
            // After "kxCx" a value "Lxa" would give "kxCxLxa", where Decode finds a line divider
            // across the seam. Without its first letter the value is "xa", and the pair stays
            // whole.
            if (value.starts_with(divider.substr(1))) value.erase(0, 1);
        }
    }
    return value;
}

std::string PairKeyed::getScoreKey(int a, int b) { return text(std::min(a, b), "-", std::max(a, b)); }

// Only the value is cleaned, so a key must not contain a divider itself.
std::string CacheLine::addData(std::string data, std::string_view key, std::string val) {
    if (!data.empty()) data += DELIMITER_LINE;
    return text(data, key, DELIMITER_COLUMN, WithoutDividers(std::move(val), {DELIMITER_COLUMN, DELIMITER_LINE}));
}

std::string CacheLine::Encode(const RowFields& fields) {
    std::string line;
    for (const RowField& field : fields) line = addData(std::move(line), field.key, field.Get().text());
    return line;
}

Value CacheLine::Decode(std::string_view line) {
    Value::Map record;
    while (!line.empty()) {
        const std::string_view pair = line.substr(0, line.find(DELIMITER_LINE));
        // The last pair has no divider behind it, and the minimum keeps the cut within the line: a
        // last pair of 5 letters removes 5, not 8.
        line.remove_prefix(std::min(pair.size() + DELIMITER_LINE.size(), line.size()));
        const size_t middle = pair.find(DELIMITER_COLUMN);
        // A piece without a column divider, or with a second one, is skipped and the rest still
        // read. When a key comes twice, the later value stays.
        if (middle == pair.npos) continue;
        const std::string_view value = pair.substr(middle + DELIMITER_COLUMN.size());
        if (value.find(DELIMITER_COLUMN) == value.npos) record[std::string(pair.substr(0, middle))] = value;
    }
    return record;
}

// Without a time, or when the conversion fails, the old text stays. The text is in the device's
// time zone and drops the milliseconds.
void DatedRow::ApplyTime() {
    if (last_update <= 0) return;
    const time_t seconds = last_update / 1000;
    tm local{};
    char shown[64];
    if (localtime_r(&seconds, &local) && std::strftime(shown, sizeof shown, "%x %X", &local)) last_update_str = shown;
}
