#pragma once
#include <string>
#include <string_view>

/// Turns texts into others that only the same password turns back.
class IEncryption {
public:
    virtual ~IEncryption() = default;
    virtual std::string Encrypt(std::string_view plainText, std::string_view password) const = 0;
    virtual bool TryDecrypt(std::string_view cipherText, std::string_view password, std::string& plainText) const = 0;
};

/// The form of stored texts: DES in CBC mode, its key made of the password and the random vector in front of the text,
/// all as Base64. It is too weak to hide secrets; it stays because saved games have it.
class DESEncryption final : public IEncryption {
public:
    static constexpr int Iterations = 1000;

    /// Throws when there is no password.
    std::string Encrypt(std::string_view plainText, std::string_view password) const override;
    /// False, and an empty text, for damaged texts and nearly always for other passwords.
    bool TryDecrypt(std::string_view cipherText, std::string_view password, std::string& plainText) const override;
};
