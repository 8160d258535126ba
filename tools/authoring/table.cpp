/*
 * Reads a tab-separated table whole into memory, checks its shape while loading and answers
 * lookups by linear search. Each row points back to its table, which knows the column names and
 * the file name for messages. So the table must outlive its rows. WriteFile is independent of that
 * and puts a finished text in place by renaming.
 */
#include "tools/authoring/table.hpp"

#include <fstream>
#include <set>
#include <sstream>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/spelling.hpp"
#include "engine/base/texts.hpp"

namespace authoring {

Table::Table(std::filesystem::path file) : file_(std::move(file)) {
    std::istringstream lines(requireFile(file_));
    std::string line;
    std::getline(lines, line);
    columns_ = splitAt(line, "\t");
    while (std::getline(lines, line)) {
        auto cells = splitAt(line, "\t");
        check(cells.size() == columns_.size(), file_.string(), ", line ", rows_.size() + 2, ": ", cells.size(),
              " cells for ", columns_.size(), " columns");
        rows_.emplace_back(*this, std::move(cells));
    }
}

const Table::Row& Table::find(std::string_view column, std::string_view value) const {
    for (const Row& row : rows_)
        if (row[column] == value) return row;
    fail(file_.string(), ": no row whose ", column, " is ", value);
}

void Table::checkUnique(std::string_view column) const {
    // The views point into the cells of rows_, which do not change while the set lives.
    std::set<std::string_view> seen;
    for (const Row& row : rows_)
        check(seen.insert(row[column]).second, file_.string(), ": two rows whose ", column, " is ", row[column]);
}

const std::string& Table::Row::operator[](std::string_view column) const {
    for (size_t i = 0; i < cells_.size(); ++i)
        if (table_->columns_[i] == column) return cells_[i];
    fail(table_->file_.string(), ": no column ", column);
}

int Table::Row::number(std::string_view column) const {
    const std::string& cell = (*this)[column];
    const auto value = numberIn<int>(cell);
    check(value.has_value(), table_->file_.string(), ": ", column, " \"", cell, "\" is no number");
    return *value;
}

void WriteFile(const std::filesystem::path& file, std::string_view content) {
    auto half = file;
    half += ".half";
    {
        std::ofstream out(half, std::ios::binary);
        out.write(content.data(), std::streamsize(content.size()));
        // Closing flushes the buffer, so a write that fails only now is still seen by the check,
        // before the rename.
        out.close();
        check(bool(out), "cannot write ", half.string());
    }
    std::filesystem::rename(half, file);
}

}   // namespace authoring
