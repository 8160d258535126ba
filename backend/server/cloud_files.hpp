#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>

#include "backend/server/rules.hpp"

struct NoSuchFile : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// The files of the hosted backend: what players and tools have uploaded, and beneath that what came with the game.
/// A location looks like "profile/ID/PP.jpg". Everything throws NoSuchFile, Refused or
/// std::runtime_error.
class CloudFiles {
public:
    CloudFiles(std::string folder, std::string shipped) : folder_(std::move(folder)), shipped_(std::move(shipped)) {}

    std::string read(const std::string& location, int64_t largest) const;   ///< refuses larger ones before it reads
    void download(const std::string& location, const std::string& toFile) const;
    /// Players upload only pictures of their own, up to 1 MiB. Each gets its small copies before this returns.
    void upload(const Caller& caller, const std::string& location, const std::string& bytes);
    void remove(const Caller& caller, const std::string& location);

private:
    std::string find(const std::string& location) const;
    std::string folder_, shipped_;
};
