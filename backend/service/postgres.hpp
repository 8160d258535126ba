#pragma once
#include <libpq-fe.h>

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

/// Another transaction was quicker: nothing has changed, and the same call may well succeed now.
struct Outrun : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// The question has had its time. What it was about has not changed, unless its last word was on the way already.
struct TookTooLong : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// The rows of one answer.
class Rows {
public:
    Rows() : result_(nullptr, PQclear) {}
    explicit Rows(PGresult* result) : result_(result, PQclear) {}
    int count() const { return PQntuples(result_.get()); }
    bool isNull(int row, int column) const { return PQgetisnull(result_.get(), row, column); }
    std::string_view text(int row, int column) const {
        return {PQgetvalue(result_.get(), row, column), size_t(PQgetlength(result_.get(), row, column))};
    }
    int64_t number(int row, int column) const;

private:
    std::unique_ptr<PGresult, void (*)(PGresult*)> result_;
};

/// What stands for $1 and so on in a statement.
class Argument {
public:
    Argument(std::string_view text) : text_(text) {}
    Argument(const std::string& text) : text_(text) {}
    Argument(const char* text) : text_(text) {}
    Argument(std::integral auto number) : text_(std::to_string(number)) {}
    const std::string& text() const { return text_; }

private:
    std::string text_;
};

/// A connection to PostgreSQL that never waits for what nobody wants to know: `tell` only sends, and what went wrong
/// shows at the next `ask`. So a whole transaction takes as many round trips as it has questions.
/// Everything throws Refused for data that cannot be stored, Outrun, or std::runtime_error.
class Postgres {
public:
    /// `place` as libpq has it: "host=/run/postgresql dbname=quarrix". Several hosts: the one that takes writes.
    explicit Postgres(const std::string& place);

    void tell(const std::string& sql, const std::vector<Argument>& arguments = {});
    Rows ask(const std::string& sql, const std::vector<Argument>& arguments = {});
    /// Waits for everything that was told. The rows of all that had some, in the order of their statements.
    std::vector<Rows> settle();
    void send();         ///< what was told, without waiting for it
    void forgetTold();   ///< nobody wants to know any more what came of it
    /// Rows since it was opened, large ones as several: a measure of the work.
    int64_t received() const { return received_; }
    /// For an answer of one row: to look at others takes less than to send them.
    void lookedAt(int64_t rows) { received_ += rows / 20; }
    bool isLost() const { return hasGivenUp_ || PQstatus(connection_.get()) != CONNECTION_OK; }

    /// Asked before each statement and while one is carried out. Once it says yes, the database stops whatever it does
    /// here, TookTooLong is thrown, and the line is lost.
    std::function<bool()> givesUp;

private:
    const std::string& prepared(const std::string& sql);
    void collect(), waitForResult(), giveUpInTime();
    [[noreturn]] void complain(const std::string& state, const std::string& problem) const;

    std::unique_ptr<PGconn, void (*)(PGconn*)> connection_;
    std::map<std::string, std::string> statements_;   // by their text: the names under which the server knows them
    std::vector<Rows> rows_;                          // that have come and were not given out yet
    int64_t received_ = 0;
    int told_ = 0, sent_ = 0;   // statements since the last wait; marks on their way
    bool hasGivenUp_ = false;
};
