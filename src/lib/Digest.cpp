/*
 * Hashes bytes with OpenSSL in one call and spells the digest in hexadecimal; the public functions
 * differ only in the algorithm they pass on.
 */
#include "lib/Digest.h"

#include <openssl/evp.h>

namespace {
std::string Hex(std::string_view bytes, const EVP_MD* kind) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr);
    std::string text;
    // The upper half of a byte comes first: 0x3f gives "3f".
    for (unsigned i = 0; i < size; ++i) (text += "0123456789abcdef"[digest[i] >> 4]) += "0123456789abcdef"[digest[i] & 15];
    return text;
}
}  // namespace

std::string Digest::Md5(std::string_view bytes) { return Hex(bytes, EVP_md5()); }
std::string Digest::Sha256(std::string_view bytes) { return Hex(bytes, EVP_sha256()); }
std::string Digest::Sm3(std::string_view bytes) { return Hex(bytes, EVP_sm3()); }
