#include "backend/service/players.hpp"

#include <nettle/base64.h>
#include <nettle/sha2.h>

#include <algorithm>

#include "engine/base/log.hpp"

constexpr size_t kShortestSecret = 32;   // signs
constexpr int kMostWrites = 600;         // of a player in a minute
constexpr int kPlayersAtAddress = 10;    // who write that much; whoever has many secrets is stopped there
constexpr int kMostIds = 10;             // that a secret may claim in an hour
constexpr int kNewPlayers = 50;          // of an address, in a minute
constexpr int kMostWritesOfDay = 200'000, kDay_min = 24 * 60;   // of an address: ten thousand matches, or 800 MB

void preparePlayers(Postgres& database) {
    database.tell("BEGIN");
    database.tell("SELECT pg_advisory_xact_lock(402)");   // two services may begin at the same time
    database.tell(R"(CREATE TABLE IF NOT EXISTS player(id text COLLATE "C" PRIMARY KEY, secret text NOT NULL,
                     since timestamptz DEFAULT now()))");
    database.tell("CREATE INDEX IF NOT EXISTS player_secret ON player(secret, since)");
    database.tell("CREATE TABLE IF NOT EXISTS operator(secret text PRIMARY KEY)");
    // Costs no forced write, and a crash may forget it.
    database.tell(R"(CREATE UNLOGGED TABLE IF NOT EXISTS pace(id text COLLATE "C" PRIMARY KEY, minute bigint,
                     writes bigint) WITH (fillfactor = 50))");
    database.tell(R"(CREATE TABLE IF NOT EXISTS file(location text COLLATE "C" PRIMARY KEY, bytes bytea NOT NULL,
                     at timestamptz DEFAULT now()))");
    database.tell("ALTER TABLE file ALTER bytes SET STORAGE EXTERNAL");   // pictures are packed already
    database.tell("ALTER TABLE file ADD COLUMN IF NOT EXISTS address text");
    database.tell("CREATE INDEX IF NOT EXISTS file_address ON file(address)");
    database.ask("COMMIT");
}

/// Long and random, so one round without salt does.
static std::string hashOf(const std::string& secret) {
    sha256_ctx context;
    sha256_init(&context);
    sha256_update(&context, secret.size(), reinterpret_cast<const uint8_t*>(secret.data()));
    uint8_t digest[SHA256_DIGEST_SIZE];
    sha256_digest(&context, sizeof digest, digest);
    std::string hex;
    for (const uint8_t byte : digest) hex += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return hex;
}

Visitor Players::visitorOf(const Signature& signature) {
    Visitor visitor;
    visitor.self = '/' + signature.address;   // no install's id has a "/"
    if (signature.secret.size() < kShortestSecret) return visitor;
    const std::string hash = hashOf(signature.secret);
    if (signature.asTool) visitor.tool = database_->ask("SELECT 1 FROM operator WHERE secret = $1", {hash}).count() > 0;
    if (!Path::isName(signature.id)) return visitor;
    const Rows known = database_->ask(
        "SELECT secret, (since < now() - interval '1 day')::int FROM player WHERE id = $1", {signature.id});
    if (known.count() && known.text(0, 0) != hash) return visitor;
    // The cloud save belongs to the secret: an address is nothing but a text that anybody can type.
    visitor.id = visitor.self = signature.id, visitor.mail = hash;
    visitor.isNew = !known.count();
    const bool cameToday = visitor.isNew || !known.number(0, 1);
    if (!signature.address.empty()) visitor.crowd = text(cameToday ? "/today/" : "/all/", signature.address);
    return visitor;
}

bool Players::owns(const Signature& signature, const std::string& id) {
    if (!Path::isName(id) || signature.secret.size() < kShortestSecret) return false;
    return database_->ask("SELECT 1 FROM player WHERE id = $1 AND secret = $2", {id, hashOf(signature.secret)}).count();
}

bool Players::welcome(const Visitor& visitor) {
    if (!visitor.isNew) return true;
    // An install has one id, and another when its player takes an old account back.
    database_->tell("INSERT INTO player(id, secret) SELECT $1::text, $2::text WHERE (SELECT count(*) FROM player "
                    "WHERE secret = $2::text AND since > now() - interval '1 hour') < $3::int ON CONFLICT DO NOTHING",
                    {visitor.id, visitor.mail, kMostIds});
    return database_->ask("SELECT 1 FROM player WHERE id = $1 AND secret = $2", {visitor.id, visitor.mail}).count();
}

/// What has come together in a minute, or in several.
bool Players::count(const std::string& id, int amount, int most, int period_min) {
    if (id.empty()) return true;
    return database_
        ->ask(
            "INSERT INTO pace AS p(id, minute, writes) "   // the period's last minute
            "VALUES($1, (extract(epoch FROM now())::bigint / 60 / $4::int + 1) * $4::int - 1, $2::int) "
            "ON CONFLICT (id) DO UPDATE SET minute = excluded.minute, writes = excluded.writes + "
            "CASE WHEN p.minute = excluded.minute THEN p.writes ELSE 0 END RETURNING (writes - $2::int < $3::int)::int",
            {id, amount, most, period_min})
        .number(0, 0);
}

/// Whoever is stopped by himself takes nothing from the others at his address.
bool Players::mayWrite(const Visitor& visitor, int amount) {
    if (amount > kMostWrites) throw Refused("this is too much at once");   // it would be so in the next minute, too
    if (visitor.crowd.empty()) return count(visitor.self, amount, kMostWrites);
    if (visitor.isNew && !count(visitor.crowd + "/new", 1, kNewPlayers)) return false;
    return count(visitor.self, amount, kMostWrites) && count(visitor.crowd, amount, kMostWrites * kPlayersAtAddress) &&
           count(visitor.crowd + "/day", amount, kMostWritesOfDay, kDay_min);
}

// In the same table.
static std::string readerIn(const std::string& name) { return name.empty() ? name : name + '/'; }

bool Players::mayRead(const Visitor& visitor) {
    const Rows rows = database_->ask(
        "SELECT 1 FROM pace WHERE minute = extract(epoch FROM now())::bigint / 60 AND "
        "(id = $1 AND writes >= $2 OR id = $3 AND writes >= $4)",
        {readerIn(visitor.self), kMostWrites, readerIn(visitor.crowd), kMostWrites * kPlayersAtAddress});
    return !rows.count();
}

void Players::hasRead(const Visitor& visitor, int64_t rows) {
    constexpr int64_t kUsual = 1000, kRowsOfWrite = 200;   // what a screen shows costs nothing
    if (rows <= kUsual) return;
    const int amount = int(std::min<int64_t>(rows / kRowsOfWrite, kMostWrites));
    if (count(readerIn(visitor.self), amount, kMostWrites)) count(readerIn(visitor.crowd), amount, INT32_MAX);
}

void Players::makeOperator(const std::string& secret) {
    check(secret.size() >= kShortestSecret, "the operator's secret is too short");
    database_->ask("INSERT INTO operator(secret) VALUES($1) ON CONFLICT DO NOTHING", {hashOf(secret)});
}

static bool lockPlayer(Postgres& database, const std::string& player) {
    constexpr int kTurns = 403;   // locks apart from those of the tree
    return !player.empty() &&
           database.ask("SELECT pg_try_advisory_lock($1, hashtext($2))::int", {kTurns, player}).number(0, 0);
}
Turn::Turn(Postgres& database, const std::string& player)
    : database_(database), isLocked_(lockPlayer(database, player)), isHis_(isLocked_ || player.empty()) {}
Turn::~Turn() {
    if (!isLocked_) return;
    database_.forgetTold();   // a statement that has failed would take this one along
    try {
        database_.ask("SELECT pg_advisory_unlock_all()");
    } catch (const std::exception&) {}   // the line is gone, and the lock with it
}

// ---- files ----------------------------------------------------------------------------------------------------------

constexpr int kFilesOfPlayer = 12;
constexpr int64_t kBytesOfPlayer = 2 << 20, kBytesFromAddress = 64 << 20;   // a small copy has some 5 KB

class FilesInDatabase final : public FileStore {
public:
    FilesInDatabase(std::shared_ptr<Postgres> database, std::string address)
        : database_(std::move(database)), address_(std::move(address)) {}

    std::optional<int64_t> size(const std::string& location) override {
        const Rows rows = database_->ask("SELECT length(bytes) FROM file WHERE location = $1", {location});
        return rows.count() ? std::optional(rows.number(0, 0)) : std::nullopt;
    }
    std::string read(const std::string& location) override {
        const Rows rows = database_->ask("SELECT encode(bytes, 'base64') FROM file WHERE location = $1", {location});
        if (!rows.count()) throw NoSuchFile(text("there is no file ", location));   // removed meanwhile
        const std::string_view packed = rows.text(0, 0);
        std::string bytes(BASE64_DECODE_LENGTH(packed.size()), '\0');
        base64_decode_ctx context;
        base64_decode_init(&context);
        size_t length = bytes.size();
        if (!base64_decode_update(
                &context, &length, reinterpret_cast<uint8_t*>(bytes.data()), packed.size(), packed.data()))
            throw std::runtime_error(text(location, " is damaged"));
        bytes.resize(length);
        return bytes;
    }
    void write(const std::string& location, const std::string& bytes) override {
        if (location.starts_with(kProfiles)) checkRoom(location, int64_t(bytes.size()));
        std::string packed(BASE64_ENCODE_RAW_LENGTH(bytes.size()), '\0');
        base64_encode_raw(packed.data(), bytes.size(), reinterpret_cast<const uint8_t*>(bytes.data()));
        database_->ask("INSERT INTO file(location, bytes, address) VALUES($1, decode($2, 'base64'), $3) "
                       "ON CONFLICT (location) DO UPDATE SET bytes = excluded.bytes, address = excluded.address, "
                       "at = now()",
                       {location, packed, address_});
    }
    bool remove(const std::string& location) override {
        return database_
                   ->ask("DELETE FROM file WHERE location = $1 OR location > $2 AND location < $3 RETURNING 1",
                         {location, location + '/', location + '0'})   // '0' follows '/'
                   .count() > 0;
    }

private:
    static constexpr std::string_view kProfiles = "profile/";

    /// The game removes the large picture soon, so players keep little here.
    void checkRoom(const std::string& location, int64_t bytes) {
        const std::string player =
            location.substr(0, location.find('/', kProfiles.size()));   // with folders in his own
        const Rows his = database_->ask("SELECT count(*), coalesce(sum(length(bytes)), 0)::bigint FROM file "
                                        "WHERE location > $1 AND location < $2 AND location <> $3",
                                        {player + '/', player + '0', location});
        if (his.number(0, 0) >= kFilesOfPlayer || his.number(0, 1) + bytes > kBytesOfPlayer)
            throw Refused("there are too many files of this player");
        if (address_.empty()) return;   // on this computer
        const Rows neighbours = database_->ask(
            "SELECT coalesce(sum(length(bytes)), 0)::bigint FROM file "
            "WHERE address = $1 AND location <> $2",
            {address_, location});
        if (neighbours.number(0, 0) + bytes > kBytesFromAddress)
            throw Refused("there are too many files from this address");
    }

    std::shared_ptr<Postgres> database_;
    std::string address_;
};

std::unique_ptr<FileStore> filesInDatabase(std::shared_ptr<Postgres> database, std::string address) {
    return std::make_unique<FilesInDatabase>(std::move(database), std::move(address));
}
