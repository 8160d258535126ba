/*
 * Runs the service as a child process and learns its port from the first line it prints: start()
 * returns once the child listens, kill() ends and reaps it, and a restart asks for the port kept
 * in port_.
 */
#include "tests/hosted/ServiceProcess.hpp"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>

#include "engine/base/log.hpp"

ServiceProcess::ServiceProcess(const std::string& database) : database_(database) { start(); }
ServiceProcess::~ServiceProcess() { kill(); }

void ServiceProcess::start() {
    int ends[2];
    check(pipe(ends) == 0, "no pipe");
    const std::string port = std::to_string(port_);
    process_ = fork();
    if (!process_) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        dup2(ends[1], 1);
        close(ends[0]), close(ends[1]);
        execl(SERVICE, "quarrix-service", "--database", database_.c_str(), "--port", port.c_str(), "--assets", ASSETS,
              "--shipped", SHIPPED, nullptr);
        _exit(127);
    }
    // The parent's copy of the writing end must go, or fscanf would wait for ever on a child that
    // dies before it prints.
    close(ends[1]);
    FILE* said = fdopen(ends[0], "r");
    const bool listens = std::fscanf(said, "listening on port %d", &port_) == 1;
    std::fclose(said);
    check(listens, "the service has not started");
}

void ServiceProcess::kill() {
    if (!process_) return;
    ::kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
    process_ = 0;
}
