#pragma once
#include <string>

/// A PostgreSQL of its own in a temporary folder, reached through a socket there; gone with the object.
class TestDatabase {
public:
    TestDatabase();
    /// A standby that follows the other one, which from now on acknowledges nothing that its standby does not have.
    explicit TestDatabase(const TestDatabase& primary);
    void promote();   ///< the standby takes over
    ~TestDatabase();

    /// What libpq needs to know. The database itself is empty.
    const std::string& place() const { return place_; }
    void start();
    void kill();   ///< as in a power cut
    /// Carries out the line as the user to whom the database belongs: it takes none that may do everything.
    void run(const std::string& line) const;
    const std::string& folder() const { return folder_; }

private:
    void makeFolder();
    void set(const std::string& settings) const;
    std::string folder_, place_, programs_;
};
