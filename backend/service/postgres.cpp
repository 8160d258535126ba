#include "backend/service/postgres.hpp"

#include <poll.h>

#include "backend/server/rules.hpp"
#include "engine/base/log.hpp"

/// What the given place may say otherwise. A line that is cut is noticed after ten seconds.
constexpr const char* kUsualPlace =
    "application_name=quarrix connect_timeout=5 target_session_attrs=read-write client_encoding=UTF8 "
    "keepalives_idle=5 keepalives_interval=2 keepalives_count=3 tcp_user_timeout=10000 "
    "options='-c statement_timeout=60s -c idle_in_transaction_session_timeout=30s -c "
    "plan_cache_mode=force_generic_plan -c jit=off' ";
constexpr int kMostTold = 500;         // else both sides may wait for the other to read
constexpr size_t kBytesOfRow = 1024;   // a larger one counts as several

int64_t Rows::number(int row, int column) const { return std::stoll(std::string(text(row, column))); }

Postgres::Postgres(const std::string& place) : connection_(PQconnectdb((kUsualPlace + place).c_str()), PQfinish) {
    if (isLost() || !PQenterPipelineMode(connection_.get()))
        throw std::runtime_error(text("no database: ", PQerrorMessage(connection_.get())));
    PQsetNoticeProcessor(connection_.get(), [](void*, const char*) {}, nullptr);
}

const std::string& Postgres::prepared(const std::string& sql) {
    const auto known = statements_.find(sql);
    if (known != statements_.end()) return known->second;
    // Waited for: in a transaction that has failed it would not be prepared, though we believed it.
    collect();
    const std::string name = text("s", statements_.size());
    PQsendPrepare(connection_.get(), name.c_str(), sql.c_str(), 0, nullptr);
    collect();
    return statements_[sql] = name;
}

void Postgres::tell(const std::string& sql, const std::vector<Argument>& arguments) {
    giveUpInTime();
    const std::string& name = prepared(sql);
    std::vector<const char*> values;
    for (const Argument& argument : arguments) values.push_back(argument.text().c_str());
    if (!PQsendQueryPrepared(connection_.get(), name.c_str(), int(values.size()), values.data(), nullptr, nullptr, 0))
        complain("", PQerrorMessage(connection_.get()));
    if (++told_ >= kMostTold) collect();
}

Rows Postgres::ask(const std::string& sql, const std::vector<Argument>& arguments) {
    tell(sql, arguments);
    auto all = settle();
    return all.empty() ? Rows() : std::move(all.back());
}

void Postgres::send() {
    PQpipelineSync(connection_.get());
    ++sent_;
    told_ = 0;
}

std::vector<Rows> Postgres::settle() {
    collect();
    return std::exchange(rows_, {});
}

void Postgres::forgetTold() {
    try {
        if (told_ || sent_) collect();
    } catch (const std::exception&) {}
    rows_.clear();
}

void Postgres::giveUpInTime() {
    if (!hasGivenUp_ && !(givesUp && givesUp())) return;
    if (!std::exchange(hasGivenUp_, true)) {
        char problem[256];
        const std::unique_ptr<PGcancel, void (*)(PGcancel*)> cancel(PQgetCancel(connection_.get()), PQfreeCancel);
        PQcancel(cancel.get(), problem, sizeof problem);
    }
    throw TookTooLong("this takes too long");
}

void Postgres::waitForResult() {
    while (PQisBusy(connection_.get())) {
        giveUpInTime();
        pollfd line{PQsocket(connection_.get()), POLLIN, 0};
        poll(&line, 1, 100);
        if (!PQconsumeInput(connection_.get())) return;   // the line is gone, as the result will say
    }
}

void Postgres::collect() {
    giveUpInTime();
    send();
    std::string state, problem;
    for (int ends = 0; sent_ > 0;) {
        waitForResult();
        PGresult* result = PQgetResult(connection_.get());
        if (!result) {   // the end of one statement; two in a row: nothing more will come
            if (++ends > 1) break;
            continue;
        }
        ends = 0;
        const auto status = PQresultStatus(result);
        if (status == PGRES_TUPLES_OK) {
            rows_.emplace_back(result);
            received_ += rows_.back().count() + int64_t(PQresultMemorySize(result) / kBytesOfRow);
            continue;
        }
        if (status == PGRES_PIPELINE_SYNC) --sent_;
        else if (status == PGRES_FATAL_ERROR && problem.empty()) {
            const char* code = PQresultErrorField(result, PG_DIAG_SQLSTATE);
            state = code ? code : "";
            problem = PQresultErrorMessage(result);
        }
        PQclear(result);
    }
    if (isLost() || sent_ > 0 || !problem.empty()) rows_.clear();
    if (isLost() || sent_ > 0) {
        sent_ = 0;
        throw std::runtime_error(text("the database is gone: ", problem));
    }
    if (!problem.empty()) complain(state, problem);
}

void Postgres::complain(const std::string& state, const std::string& problem) const {
    const std::string kind = state.substr(0, 2);
    if (kind == "40") throw Outrun(problem);
    // What cannot be stored stays so: a sign that no text may hold, a number, a name or a record that is too long.
    if (kind == "22" || kind == "54" || state == "23514") throw Refused("this cannot be stored");
    throw std::runtime_error(problem);
}
