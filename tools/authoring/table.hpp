#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace authoring {

/// A table of assets/content: one row a line, cells between tabs, names of the columns in the first line.
/// "-" says that a row has no such value.
class Table {
public:
    class Row {
    public:
        Row(const Table& table, std::vector<std::string> cells) : table_(&table), cells_(std::move(cells)) {}
        const std::string& operator[](std::string_view column) const;
        bool has(std::string_view column) const { return (*this)[column] != "-"; }
        int number(std::string_view column) const;

    private:
        const Table* table_;
        std::vector<std::string> cells_;
    };

    explicit Table(std::filesystem::path file);
    Table(const Table&) = delete;
    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }
    size_t size() const { return rows_.size(); }
    /// The first row with this value; throws when there is none.
    const Row& find(std::string_view column, std::string_view value) const;
    void checkUnique(std::string_view column) const;   ///< throws when two rows have the same value there

private:
    std::filesystem::path file_;
    std::vector<std::string> columns_;
    std::vector<Row> rows_;
};

/// Through a temporary file, so that nobody ever sees half of it.
void WriteFile(const std::filesystem::path& file, std::string_view content);

}   // namespace authoring
