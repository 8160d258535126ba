#include "backend/server/chat_jobs.hpp"

#include <algorithm>
#include <optional>

#include "backend/server/rules.hpp"

constexpr std::string_view kSentMessages = "soccer_chat_v2_temp", kHeldMessages = "soccer_chat_temp",
                           kChannels = "soccer_chat_v2";

/// The message in which the place lies, or nothing: what somebody writes above or below would pass for another one.
static std::optional<Path> MessageAt(Path place) {
    const int names = withoutPrefix(place.first()) == kSentMessages ? 3 : 2;
    while (place.depth() > names) place = place.parent();
    return place.depth() == names ? std::optional(place) : std::nullopt;
}

/// Nobody should wait for a reader whom there is not, and a moderator has read his own message.
static bool IsModerated(TreeDriver& tree, const Path& message, const std::string& sender) {
    auto moderators = tree.children(Path(text(prefixOf(message), kModeratorsTable)));
    std::erase_if(moderators, [](const Child& right) { return right.value.whole() != 1; });
    return settingBeside(message, tree, "MODERASI_CHAT", 1) == 1 && !moderators.empty() &&
           !std::ranges::count(moderators, sender, &Child::key);
}

static Path Published(const Path& message, std::string_view channel) {
    return Path(text(prefixOf(message), kChannels), channel, message.key());
}

static void Forward(TreeDriver& tree, const Path& sent, Value message) {
    const std::string channel(sent.parent().key());
    const Path published = Published(sent, channel), held(text(prefixOf(sent), kHeldMessages), sent.key());
    tree.put(sent, {});
    // Everybody can read the keys of a channel: none of them must serve to put another message in that one's place.
    if (tree.get(published).exists() || tree.get(held).exists()) return;
    if (!IsModerated(tree, sent, message["hash_id"].text())) return tree.put(published, message);
    message.makeMap()["channel"] = channel;
    message.makeMap()["status"] = 0;
    tree.put(held, message);
}

static void PublishHeld(TreeDriver& tree, const Path& held, Value message) {
    const std::string channel = message["channel"].text();
    if (message["status"].whole() != 1 || !Path::isName(channel)) return;
    message.makeMap().erase("channel");
    tree.put(held, {});
    tree.put(Published(held, channel), message);
}

bool ChatJobs::wants(const Path& record) {
    const auto table = withoutPrefix(record.first());
    return table == kSentMessages || table == kHeldMessages;
}

void ChatJobs::run(TreeDriver& tree, const Path& record) {
    const auto place = MessageAt(record);
    const Value message = place ? tree.get(*place) : Value();
    if (!message.isMap()) return;   // done already, or removed meanwhile
    if (withoutPrefix(place->first()) == kSentMessages) Forward(tree, *place, message);
    else PublishHeld(tree, *place, message);
}
