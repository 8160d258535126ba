#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "backend/server/value.hpp"

/// A field of a record under the key that it has in the backend or in a text. Each record lists its fields once, and
/// reading and writing both go by that list.
struct RowField {
    std::string_view key;
    std::variant<int*, int64_t*, std::string*> place;

    Value Get() const;
    /// False for a number that is none or does not fit: the field is 0 then.
    bool Set(const Value& value) const;
};
using RowFields = std::vector<RowField>;

RowFields operator+(RowFields first, const RowFields& more);
/// Never fails: what is missing becomes "" or 0.
void ReadFields(const RowFields& fields, const Value& record);
Value::Map FieldsAsRecord(const RowFields& fields);
/// So that a nickname cannot forge or break a row: without line ends and without these dividers.
std::string WithoutDividers(std::string value, std::initializer_list<std::string_view> dividers);

/// The same for both orders of two teams: 3-7.
struct PairKeyed {
    static std::string getScoreKey(int a, int b);
};

/// The form of a row in a shipped snapshot: keyxCxvaluexLxkeyxCxvalue.
struct CacheLine {
    static constexpr std::string_view DELIMITER_COLUMN = "xCx", DELIMITER_LINE = "xLx";
    static std::string addData(std::string data, std::string_view key, std::string val);
    static std::string Encode(const RowFields& fields);
    static Value Decode(std::string_view line);
};

/// Gives a record that has Fields() its way from a row of the backend.
template <class Row>
Row RowFromRecord(const Value& record) {
    Row row;
    ReadFields(row.Fields(), record);
    return row;
}

/// When a row last changed.
struct DatedRow {
    int64_t last_update = 0;       ///< ms since 1970 UTC
    std::string last_update_str;   ///< the same as text
    std::string ShownTime() const;

protected:
    void ApplyTime();
};
