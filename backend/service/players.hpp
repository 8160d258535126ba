#pragma once
#include <memory>
#include <string>

#include "backend/server/cloud_files.hpp"
#include "backend/server/rules.hpp"
#include "backend/service/postgres.hpp"

/// What a call says about who makes it.
struct Signature {
    std::string id;       ///< the install id, which everybody may know
    std::string secret;   ///< which only the install knows
    bool asTool = false;
    std::string address = {};   ///< from where, as nginx says; many players may share one
};

/// Somebody who calls, and among whom it counts what he writes and reads.
struct Visitor : Caller {
    bool isNew = false;   ///< nothing is kept of him yet
    std::string self;     ///< his id; all strangers at an address count as one player
    std::string crowd;    ///< all players at his address, those apart who came today: anybody can invent many of them
};

/// Who is who. An install id belongs to the secret that first wrote with it, of which only the hash is kept.
class Players {
public:
    explicit Players(std::shared_ptr<Postgres> database) : database_(std::move(database)) {}

    /// Somebody whose secret is not that of his id is nobody: he may read what all may read.
    Visitor visitorOf(const Signature& signature);
    bool owns(const Signature& signature, const std::string& id);
    /// Before he writes for the first time. False when the id has become another's, or he has claimed too many.
    bool welcome(const Visitor& visitor);
    /// False when he, or all at his address together, have written too much in this minute, through whichever service.
    bool mayWrite(const Visitor& visitor, int amount);
    /// The same for reading, which counts by itself: who has written enough may still look at the boards.
    bool mayRead(const Visitor& visitor);
    void hasRead(const Visitor& visitor, int64_t rows);
    void makeOperator(const std::string& secret);   ///< whoever has it may use the tools

private:
    bool count(const std::string& id, int amount, int most, int period_min = 1);
    std::shared_ptr<Postgres> database_;
};

/// While it lives, nothing else that this player sends is carried out, through whichever service: else each of two
/// would find his old nickname, and room for what both bring.
class Turn {
public:
    Turn(Postgres& database, const std::string& player);   ///< nobody: no matter
    ~Turn();
    Turn(const Turn&) = delete;
    explicit operator bool() const { return isHis_; }   ///< false: another one is under way

private:
    Postgres& database_;
    const bool isLocked_, isHis_;
};

/// Uploaded files in the database, where every service sees them; from that address.
std::unique_ptr<FileStore> filesInDatabase(std::shared_ptr<Postgres> database, std::string address);

/// Makes the tables of both that are missing.
void preparePlayers(Postgres& database);
