/*
 * Builds a throwaway PostgreSQL with the server's own command line programs. Both constructors
 * make the folder first, because the later commands need folder_ and programs_; then they fill the
 * data directory, append settings and start the server. The destructor kills the server before it
 * deletes the files.
 */
#include "tests/hosted/TestDatabase.hpp"

#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/log.hpp"

namespace fs = std::filesystem;

void TestDatabase::makeFolder() {
    char name[] = "/tmp/quarrix-database-XXXXXX";   // short: a socket's path has at most 107 bytes
    check(mkdtemp(name), "no folder for the database");
    folder_ = name;
    // mkdtemp opens the folder to its maker alone; when the tests run as root, the commands run as
    // postgres, who must write here too.
    fs::permissions(folder_, fs::perms::all);
    place_ = text("host=", folder_, " dbname=postgres user=postgres");
    for (const auto& version : fs::directory_iterator("/usr/lib/postgresql")) programs_ = version.path() / "bin/";
}

TestDatabase::TestDatabase() {
    makeFolder();
    run(text(programs_, "initdb -D ", folder_, "/data -U postgres -A trust -E UTF8 --locale=C -N >/dev/null"));
    set("max_connections = 200\n");
    start();
}

TestDatabase::TestDatabase(const TestDatabase& primary) {
    makeFolder();
    run(text(
        programs_, "pg_basebackup -h ", primary.folder_, " -U postgres -D ", folder_, "/data -R -X stream -c fast"));
    set("");
    start();
    // Comes after start(), since from here on a commit at the primary waits until a standby has
    // it.
    run(text(programs_, "psql -q -h ", primary.folder_,
             " -U postgres -c \"ALTER SYSTEM SET synchronous_standby_names = '*'\" -c \"SELECT pg_reload_conf()\" "
             ">/dev/null"));
}

void TestDatabase::promote() { run(text(programs_, "pg_ctl -D ", folder_, "/data -w -s promote")); }

void TestDatabase::set(const std::string& settings) const {
    std::ofstream(folder_ + "/settings") << "listen_addresses = ''\nunix_socket_directories = '" << folder_ << "'\n"
                                         << settings;
    // Appended, because PostgreSQL takes the last value of a setting: a standby's copied file
    // still names the primary's socket folder further up.
    run(text("sh -c 'cat ", folder_, "/settings >> ", folder_, "/data/postgresql.conf'"));
}

TestDatabase::~TestDatabase() {
    kill();
    std::error_code ignored;
    fs::remove_all(folder_, ignored);
    if (fs::exists(folder_)) run("rm -rf " + folder_);
}

void TestDatabase::run(const std::string& line) const {
    const std::string as = geteuid() ? "" : "setpriv --reuid=postgres --regid=postgres --clear-groups ";
    check(std::system(text("cd / && ", as, line).c_str()) == 0, "this failed: ", line);
}

/// After a kill it waits until the last of its old processes has gone.
void TestDatabase::start() {
    run(text("sh -c 'for try in 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20; do ", programs_, "pg_ctl -D ",
             folder_, "/data -w -s -l ", folder_, "/data/log start 2>/dev/null && exit; sleep 0.5; done; exit 1'"));
}

void TestDatabase::kill() {
    int process = 0;
    // The first line of that file is the server's process number; without the file, process stays
    // 0 and nothing is signalled.
    std::ifstream(folder_ + "/data/postmaster.pid") >> process;
    if (process > 0) ::kill(process, SIGKILL);
}
