#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "backend/server/rules.hpp"

struct NoSuchFile : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Keeps uploaded files by their locations, which have been looked at. Throws std::runtime_error.
class FileStore {
public:
    virtual ~FileStore() = default;
    virtual std::optional<int64_t> size(const std::string& location) = 0;   ///< nothing when it is not there
    virtual std::string read(const std::string& location) = 0;
    virtual void write(const std::string& location, const std::string& bytes) = 0;
    virtual bool remove(const std::string& location) = 0;   ///< a file, or all in a folder; false when there was none
};
std::unique_ptr<FileStore> filesInFolder(const std::string& folder);

/// The files of the backend: what players and tools have uploaded, and beneath that what came with the game.
/// A location looks like "profile/ID/PP.jpg". Everything throws NoSuchFile, Refused or
/// std::runtime_error.
class CloudFiles {
public:
    CloudFiles(std::unique_ptr<FileStore> uploaded, std::string shipped)
        : uploaded_(std::move(uploaded)), shipped_(std::move(shipped)) {}

    std::string read(const std::string& location, int64_t largest) const;   ///< refuses larger ones before it reads
    void download(const std::string& location, const std::string& toFile) const;
    /// Players upload only pictures of their own, up to 1 MiB. Each gets its small copies before this returns.
    void upload(const Caller& caller, const std::string& location, const std::string& bytes);
    void remove(const Caller& caller, const std::string& location);

private:
    std::unique_ptr<FileStore> uploaded_;
    std::string shipped_;
};
