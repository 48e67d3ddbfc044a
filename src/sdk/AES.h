// Enciphers and deciphers bytes, texts and whole files under a key derived from a password: AES-256, CBC, PKCS#7.
//
// The initialisation vector and the salt are settings (CATHOTEL_CIPHER_IV, CATHOTEL_CIPHER_SALT: 24 characters of Base64). What was
// enciphered elsewhere can be read with the same two values and the same password only.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace AES {
constexpr std::string_view AESHead = "Vesparo";  // opens an enciphered file

std::string EncryptBytes(std::string_view plain, std::string_view password);  // these throw std::runtime_error
std::string DecryptBytes(std::string_view cipher, std::string_view password);
std::string AESEncrypt(std::string_view text, std::string_view password);     // to Base64
std::string AESDecrypt(std::string_view base64, std::string_view password);

// These log what fails, and leave the file as it was.
void AESFileEncrypt(const std::string& path, std::string_view password);      // unless it is enciphered already
void AESFileDecrypt(const std::string& path, std::string_view password);
std::optional<std::string> AESFileByteDecrypt(const std::string& path, std::string_view password);  // nothing for an unmarked file
}  // namespace AES
