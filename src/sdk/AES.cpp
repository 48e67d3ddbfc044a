#include "sdk/AES.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/sha.h>

#include <memory>
#include <stdexcept>

#include "engine/Files.h"
#include "lib/Base64.h"
#include "lib/Log.h"
#include "lib/Setting.h"

namespace {
std::string Secret(const char* name, const char* fallback) {
    std::string value = Base64::Decode(Setting(name, fallback));
    if (value.size() != 16) throw std::runtime_error(std::string(name) + " is not 16 bytes");
    return value;
}

std::string Sha1(std::string_view bytes) {
    std::string digest(SHA_DIGEST_LENGTH, '\0');
    SHA1(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()));
    return digest;
}

// PBKDF1 with 100 iterations, carried on past the length of the hash by putting the block's number in front.
std::string KeyOf(std::string_view password) {
    std::string hash = Sha1(std::string(password) + Secret("CATHOTEL_CIPHER_SALT", "Y2F0aG90ZWwtc2FsdC0wMQ=="));
    for (int i = 0; i < 98; ++i) hash = Sha1(hash);
    return (Sha1(hash) + Sha1("1" + hash)).substr(0, 32);
}

std::string Run(std::string_view input, std::string_view password, bool encrypt) {
    if (input.empty()) throw std::runtime_error(encrypt ? "明文不得为空" : "密文不得为空");
    if (password.empty()) throw std::runtime_error("密钥不得为空");
    std::string key = KeyOf(password);
    const std::string vector = Secret("CATHOTEL_CIPHER_IV", "Y2F0aG90ZWwtaXYtMDAwMQ==");
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const auto bytes = [](auto& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    std::string output(input.size() + 32, '\0');
    auto* target = reinterpret_cast<unsigned char*>(output.data());
    int first = 0, last = 0;
    const bool done = EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, bytes(key), bytes(vector), encrypt) &&
                      EVP_CipherUpdate(context.get(), target, &first, bytes(input), static_cast<int>(input.size())) &&
                      EVP_CipherFinal_ex(context.get(), target + first, &last);
    OPENSSL_cleanse(key.data(), key.size());
    if (!done) throw std::runtime_error("the cipher refuses the password or the data");
    output.resize(static_cast<std::size_t>(first + last));
    return output;
}
}  // namespace

std::string AES::EncryptBytes(std::string_view plain, std::string_view password) { return Run(plain, password, true); }
std::string AES::DecryptBytes(std::string_view cipher, std::string_view password) { return Run(cipher, password, false); }
std::string AES::AESEncrypt(std::string_view text, std::string_view password) { return Base64::Encode(EncryptBytes(text, password)); }
std::string AES::AESDecrypt(std::string_view base64, std::string_view password) {
    return DecryptBytes(base64.empty() ? std::string() : Base64::Decode(base64), password);
}

void AES::AESFileEncrypt(const std::string& path, std::string_view password) {
    const auto content = Files::Read(path);
    if (!content || content->starts_with(AESHead)) return;
    Guard("AESFileEncrypt", [&] { Files::Write(path, std::string(AESHead) + EncryptBytes(*content, password)); });
}
void AES::AESFileDecrypt(const std::string& path, std::string_view password) {
    if (const auto plain = AESFileByteDecrypt(path, password)) Files::Write(path, *plain);
}
std::optional<std::string> AES::AESFileByteDecrypt(const std::string& path, std::string_view password) {
    const auto content = Files::Read(path);
    if (!content || !content->starts_with(AESHead)) return std::nullopt;
    std::optional<std::string> plain;
    Guard("AESFileByteDecrypt", [&] { plain = DecryptBytes(std::string_view(*content).substr(AESHead.size()), password); });
    return plain;
}
