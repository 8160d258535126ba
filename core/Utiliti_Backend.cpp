#include "backend/server/value.hpp"
#include "core/Utiliti.hpp"

// Members that a record does not have are nothing, whose text is empty: no number, so the default.

int Utiliti::ParseMapAsInt(const Value& record, std::string_view key, int def) {
    return parseInt(record[key].text(), def);
}
int64_t Utiliti::ParseMapAsLong(const Value& record, std::string_view key) { return parseLong(record[key].text()); }
std::string Utiliti::ParseMapAsString(const Value& record, std::string_view key) { return record[key].text(); }

std::optional<std::string> Utiliti::cleanFirebaseKolom(const Value& record, std::string_view key) {
    const Value& value = record[key];
    if (!value.exists()) return record.map().contains(key) ? std::nullopt : std::optional<std::string>("");
    check(value.isText(), "\"", key, "\" is no text but ", value.json());
    return *value.asText();
}
