/*
 * Lets an operator list, approve and delete chat messages and give or take a moderator's right.
 * Listing, approving and deleting by player start from one collected list, which joins the
 * competitions' channels with the messages that still wait. Approving and deleting then pass
 * through one loop that writes a separate update per message. Each command first lets frames pass
 * until the client is ready, because table names and requests depend on it. A failed request ends
 * a command with false, and what was written before it stays.
 */
#include "tools/authoring/publish/messages.hpp"

#include <algorithm>
#include <cstdio>
#include <vector>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/server/jobs.hpp"
#include "community/chat/Chat.hpp"
#include "config/Settingan.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/texts.hpp"
#include "tools/authoring/publish/run.hpp"

namespace {
struct Message {
    Path place;
    std::string competition;   // nothing for one that waits
    Chat said;
};

// False when a page did not come; messages of earlier pages are then already in the list, so the
// caller must discard it.
bool AddAll(std::vector<Message>& messages, const Path& node, const std::string& competition) {
    return ForEachIn(node, [&](const Child& child) {
        messages.push_back({node / child.key, competition, Chat::FromRecord(child.value)});
    });
}

// No value means that something could not be read, an empty list that there are no messages;
// callers treat only the first as a failure.
std::optional<std::vector<Message>> All() {
    const auto& client = *FirebaseManagement::instance;
    if (!runUntil([&] { return client.firebaseReady; })) return {};
    const auto competitions = AnswerTo(backend.list(Path(client.TABLE_SOCCER_BUNDLE_MATCH)));
    // Keyed by channel, so competitions that share one have it read once, under the name of the
    // first. Otherwise its messages would be listed and changed twice.
    std::map<std::string, std::string> channels;   // with the name of a competition that has it
    for (const Child& match : *competitions)
        if (const std::string channel = match.value["chat_channel_id"].text(); Path::isName(channel))
            channels.emplace(channel, text(channel, " ", match.value["nama_en"].text()));
    std::vector<Message> all;
    bool isWhole = competitions.ok();
    for (const auto& [channel, name] : channels)
        isWhole = isWhole && AddAll(all, Path(client.TABLE_SOCCER_CHAT_V2, channel), name);
    isWhole = isWhole && AddAll(all, Path(client.TABLE_SOCCER_CHAT_TEMP), "");
    // A partial list is withheld: acting on it would pass over some of a player's messages and
    // still report success.
    if (!isWhole) return {};
    // Oldest first across all channels; messages of the same time keep the order in which they
    // were read.
    std::ranges::stable_sort(all, {}, [](const Message& message) { return message.said.last_update; });
    return all;
}

/// Its sender has chosen its key, perhaps so that it looks like another player's id: only the whole place names it.
bool Is(const Message& message, const std::string& which) {
    return message.place.text() == which || message.said.hash_id == which;
}

/// Writes what `change` adds for each of them.
template <class Change>
bool ChangeEach(const std::string& which, const char* done, Change change) {
    // The list is fixed before the first write, so the updates do not disturb the paging.
    const auto all = All();
    if (!all) return false;
    int count = 0;
    for (const Message& message : *all) {
        if (!Is(message, which)) continue;
        std::map<Path, Value> changes;
        change(message, changes);
        // A message for which `change` adds nothing is not counted. With three waiting and two
        // published messages of a player, approving prints "3 approved".
        if (changes.empty()) continue;
        if (!AnswerTo(backend.update(std::move(changes))).ok()) return false;
        ++count;
    }
    std::printf("%d %s\n", count, done);
    // Finding nothing to change counts as failure, so a mistyped id does not pass for success.
    return count > 0;
}

// The id becomes part of a path, so its form is checked before anything is asked of the backend.
bool HasId(const std::string& install) {
    if (!Path::isName(install)) return std::puts("This is no ID of a player."), false;
    return runUntil([] { return FirebaseManagement::instance->firebaseReady; });
}

Path RightOf(const std::string& install) { return Path(text(FirebaseManagement::DB_PRE, kModeratorsTable), install); }
}   // namespace

bool Messages::List() {
    const auto all = All();
    if (!all) return false;
    if (all->empty()) std::puts("There are no messages.");
    for (const Message& message : *all)
        std::printf("%s  %s  %s  %s (%s): %s\n", utf8::printable(message.place.text()).c_str(),
                    Utiliti::GetWaktuFromMilis(message.said.last_update).c_str(),
                    message.competition.empty() ? "waits" : utf8::printable(message.competition).c_str(),
                    utf8::printable(message.said.nama).c_str(), utf8::printable(message.said.hash_id).c_str(),
                    utf8::printable(message.said.pesan).c_str());
    return true;
}

bool Messages::Approve(const std::string& which) {
    return ChangeEach(which, "approved", [](const Message& message, auto& changes) {
        // Only marks the waiting record; nothing here moves it to its channel. Published messages
        // add no change.
        if (message.competition.empty()) changes[message.place / "status"] = 1;
    });
}

/// The log names by its place what the jobs have left out.
static bool DeleteAt(const Path& place) {
    const auto record = AnswerTo(backend.read(place));
    // Only a flat, non-empty record may go. A place whose fields are maps is a node with further
    // records below it, and deleting it would take them all.
    const bool isRecord = Jobs::wants(place) && !record->map().empty() &&
                          std::ranges::none_of(record->map(), [](const auto& field) { return field.second.isMap(); });
    if (!isRecord) return std::puts("No such record waits."), false;
    return AnswerTo(backend.update({{place, {}}})).ok() && std::puts("1 deleted") >= 0;
}

bool Messages::Delete(const std::string& which) {
    // A player's id has no second level, so it falls through to the search among the messages; a
    // deeper place that the jobs watch is deleted directly, even if it is no chat message.
    if (const auto place = Path::fromText(which); place && place->depth() > 1 && Jobs::wants(*place))
        return runUntil([] { return FirebaseManagement::instance->firebaseReady; }) && DeleteAt(*place);
    return ChangeEach(which, "deleted", [](const Message& message, auto& changes) { changes[message.place] = {}; });
}

bool Messages::Appoint(const std::string& install) {
    if (!HasId(install)) return false;
    // Messages would wait for a reader whom there is not.
    const auto account = AnswerTo(backend.read(Path(FirebaseManagement::instance->TABLE_AKUN, install)));
    // A failed read is not taken for a missing player; AnswerTo has already logged it.
    if (account.ok() && !account->exists()) return std::puts("There is no player with that ID."), false;
    if (!account.ok() || !AnswerTo(backend.update({{RightOf(install), 1}})).ok()) return false;
    std::printf("From now on messages wait until a moderator has read them; --set MODERASI_CHAT=0 lets them through.\n"
                "This one changes his nickname to %s1, or the like; an eye in the chat then shows him what waits.\n",
                Settingan::getModeratorNicknamePrefix().c_str());
    return true;
}

/// Others would go on taking him for one by his name: it is free again.
bool Messages::Dismiss(const std::string& install) {
    if (!HasId(install)) return false;
    const auto& client = *FirebaseManagement::instance;
    const auto nickname = AnswerTo(backend.read(Path(client.TABLE_AKUN, install, "username")));
    if (!nickname.ok()) return false;
    // Right and nickname go in one update, so neither is left behind alone. A nickname without the
    // moderators' prefix stays reserved for its owner.
    std::map<Path, Value> changes{{RightOf(install), {}}};
    if (nickname->text().starts_with(Settingan::getModeratorNicknamePrefix()))
        changes[Path(client.TABLE_USERNAME, Path::name(nickname->text()))] = {};
    return AnswerTo(backend.update(std::move(changes))).ok();
}
