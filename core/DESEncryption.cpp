/*
 * Encrypts texts with DES in CBC mode under a password and packs them as Base64, and reverses
 * this. The packed bytes are a random vector of one block, unencrypted, followed by the encrypted
 * blocks. The vector starts the chain and also salts the key derivation, so decrypting needs the
 * password and the text alone. Both directions must agree on iterations, padding and layout, or
 * stored texts can no longer be read.
 */
#include "core/DESEncryption.hpp"

#include <nettle/base64.h>
#include <nettle/cbc.h>
#include <nettle/des.h>
#include <nettle/pbkdf2.h>
#include <sys/random.h>

#include <algorithm>
#include <array>
#include <optional>

#include "engine/base/log.hpp"

namespace {
constexpr size_t kBlock = DES_BLOCK_SIZE;
using Block = std::array<uint8_t, kBlock>;

const uint8_t* bytesOf(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }
uint8_t* bytesOf(std::string& text) { return reinterpret_cast<uint8_t*>(text.data()); }

// The same password gives another key for each vector, so the vector must be known before the key
// can be made.
des_ctx KeyFor(std::string_view password, const Block& vector) {
    std::array<uint8_t, DES_KEY_SIZE> key;
    pbkdf2_hmac_sha1(password.size(), bytesOf(password), DESEncryption::Iterations, vector.size(), vector.data(),
                     key.size(), key.data());
    des_ctx cipher;
    des_set_key(&cipher, key.data());   // weak keys, one in 2^52, work too
    return cipher;
}

Block RandomVector() {
    Block vector;
    check(getrandom(vector.data(), vector.size(), 0) == ssize_t(vector.size()), "the system gives no random numbers");
    return vector;
}

std::string ToBase64(std::string_view bytes) {
    std::string out(BASE64_ENCODE_RAW_LENGTH(bytes.size()), '\0');
    base64_encode_raw(out.data(), bytes.size(), bytesOf(bytes));
    return out;
}

std::optional<std::string> FromBase64(std::string_view text) {
    // Room for the most bytes a text of this length can hold; resize later cuts it to what was
    // decoded.
    std::string bytes(BASE64_DECODE_LENGTH(text.size()), '\0');
    size_t length = bytes.size();
    base64_decode_ctx decoder;
    base64_decode_init(&decoder);
    if (!base64_decode_update(&decoder, &length, bytesOf(bytes), text.size(), text.data())) return {};
    // Fails for a text that breaks off inside a Base64 group.
    if (!base64_decode_final(&decoder)) return {};
    bytes.resize(length);
    return bytes;
}

/// The last byte says how many of them were added to fill the last block; all of those are equal.
bool RemovePadding(std::string& text) {
    const size_t added = text.empty() ? 0 : bytesOf(text)[text.size() - 1];
    // Padding is 1 to 8 bytes long. As TryDecrypt passes at least one whole block, the substr
    // below stays inside the text.
    if (added == 0 || added > kBlock) return false;
    const auto tail = std::string_view(text).substr(text.size() - added);
    if (tail.find_first_not_of(text.back()) != tail.npos) return false;
    text.resize(text.size() - added);
    return true;
}
}   // namespace

std::string DESEncryption::Encrypt(std::string_view plainText, std::string_view password) const {
    check(!password.empty(), "password: a text cannot be encrypted without one");
    const Block vector = RandomVector();
    const des_ctx cipher = KeyFor(password, vector);
    // There is padding even when the text fills its blocks: 5 bytes get 3 more, 16 get 8. The last
    // byte can thus be read as a count without doubt.
    const size_t added = kBlock - plainText.size() % kBlock;

    std::string out;
    out.reserve(kBlock + plainText.size() + added);
    out.append(vector.begin(), vector.end());
    out += plainText;
    out.append(added, char(added));
    // A copy, because cbc_encrypt moves the chain on with each block.
    Block chain = vector;
    // Encrypts in place behind the vector, which must stay readable. Five bytes of text make 8 + 8
    // = 16 bytes, or 24 characters of Base64.
    uint8_t* const text = bytesOf(out) + kBlock;
    cbc_encrypt(&cipher, reinterpret_cast<nettle_cipher_func*>(des_encrypt), kBlock, chain.data(), out.size() - kBlock,
                text, text);
    return ToBase64(out);
}

bool DESEncryption::TryDecrypt(std::string_view cipherText, std::string_view password, std::string& plainText) const {
    // Emptied first, so the caller finds no old text there after a failure.
    plainText.clear();
    if (cipherText.empty() || password.empty()) return false;
    const auto bytes = FromBase64(cipherText);
    // The least is the vector and one block, since padding makes even an empty text a full block.
    if (!bytes || bytes->size() < 2 * kBlock || bytes->size() % kBlock != 0) {
        logLine("a stored text is no encrypted one");
        return false;
    }
    Block chain;
    std::copy_n(bytes->begin(), kBlock, chain.begin());
    // Before cbc_decrypt, which changes the chain; the key needs the vector as it was stored.
    const des_ctx cipher = KeyFor(password, chain);
    std::string text(bytes->size() - kBlock, '\0');
    cbc_decrypt(&cipher, reinterpret_cast<nettle_cipher_func*>(des_decrypt), kBlock, chain.data(), text.size(),
                bytesOf(text), bytesOf(*bytes) + kBlock);
    // A wrong password mostly shows here, but may leave fitting padding by chance, so true alone
    // does not prove the password right.
    if (!RemovePadding(text)) {
        logLine("a stored text is damaged or was made with another password");
        return false;
    }
    plainText = std::move(text);
    return true;
}
