#pragma once
#include <sys/types.h>

#include <string>

#include "tests/hosted/TestDatabase.hpp"

/// The service as a process of its own, on any free port of this computer.
class ServiceProcess {
public:
    explicit ServiceProcess(const TestDatabase& database) : ServiceProcess(database.place()) {}
    explicit ServiceProcess(const std::string& database);
    ~ServiceProcess();
    ServiceProcess(const ServiceProcess&) = delete;

    std::string address() const { return "http://127.0.0.1:" + std::to_string(port_); }
    int port() const { return port_; }
    void start();   ///< at the same port as before
    void kill();
    pid_t process() const { return process_; }

private:
    std::string database_;
    int port_ = 0;
    pid_t process_ = 0;
};
