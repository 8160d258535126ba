#pragma once
#include <sqlite3.h>

#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>

constexpr int kPatience_ms = 5000;   // with another game that uses the file

/// A prepared statement that is used again and again.
class Statement {
public:
    Statement(sqlite3* db, const std::string& sql) : db_(db) {
        if (sqlite3_prepare_v3(db, sql.c_str(), -1, SQLITE_PREPARE_PERSISTENT, &statement_, nullptr)) complain();
    }
    Statement(const Statement&) = delete;
    ~Statement() { sqlite3_finalize(statement_); }

    template <class... Values>
    Statement& with(const Values&... values) {
        sqlite3_reset(statement_);
        int place = 0;
        (bind(++place, values), ...);
        return *this;
    }
    /// The next row. False after the last one.
    bool next() {
        const int result = sqlite3_step(statement_);
        if (result == SQLITE_ROW) return true;
        if (result != SQLITE_DONE) complain();
        sqlite3_reset(statement_);
        return false;
    }
    void run() {
        while (next()) {}
    }
    std::string_view text(int column) const {
        const auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
        return bytes ? std::string_view(bytes, size_t(sqlite3_column_bytes(statement_, column))) : std::string_view();
    }
    int64_t number(int column) const { return sqlite3_column_int64(statement_, column); }
    /// Enough read: a statement left open would hold on to its state of the file.
    void finish() { sqlite3_reset(statement_); }

private:
    void bind(int place, std::string_view text) {
        sqlite3_bind_text(statement_, place, text.data() ? text.data() : "", int(text.size()), SQLITE_TRANSIENT);
    }
    void bind(int place, std::integral auto number) { sqlite3_bind_int64(statement_, place, number); }
    [[noreturn]] void complain() {
        const std::string problem = sqlite3_errmsg(db_);
        sqlite3_reset(statement_);
        throw std::runtime_error(problem);
    }
    sqlite3* db_;
    sqlite3_stmt* statement_ = nullptr;
};
