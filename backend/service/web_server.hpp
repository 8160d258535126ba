#pragma once
#include "backend/service/service.hpp"

struct MHD_Daemon;

/// Lets a service be reached over HTTP, as a rule from this machine alone: nginx stands before it and speaks to the
/// world.
class WebServer {
public:
    /// Port 0: any free one. `listen` is 0.0.0.0 where nginx runs on another machine.
    WebServer(Service& service, uint16_t port, unsigned threads, const std::string& listen = "127.0.0.1");
    ~WebServer();   ///< closes the service, too
    uint16_t port() const;

private:
    Service& service_;
    MHD_Daemon* daemon_;
};
