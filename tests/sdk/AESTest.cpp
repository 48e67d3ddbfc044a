/*
 * Covers encryption with a password at three levels: bytes, texts and files. The byte functions
 * throw on a wrong password, whereas those for files leave the file as it is or return nothing.
 */
#include "sdk/AES.h"

#include <gtest/gtest.h>

#include "engine/Files.h"
#include "lib/Log.h"

TEST(AES, TextsAndBytesComeBack) {
    for (const std::size_t length : {1, 15, 16, 1000}) {
        const std::string plain(length, 'x'), cipher = AES::EncryptBytes(plain, "secret");
        // The padding adds 1 to 16 bytes, so 15 become 16 but 16 become 32.
        EXPECT_EQ(cipher.size(), length / 16 * 16 + 16);
        EXPECT_EQ(AES::DecryptBytes(cipher, "secret"), plain);
        EXPECT_THROW(AES::DecryptBytes(cipher, "other"), std::runtime_error);
    }
    EXPECT_EQ(AES::AESDecrypt(AES::AESEncrypt("猫咪旅馆", "p"), "p"), "猫咪旅馆");
}

TEST(AES, SaysWhatIsMissing) {
    // Gives the text of what was thrown, or an empty one if nothing was.
    const auto message = [](auto call) {
        try {
            call();
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    EXPECT_EQ(message([] { AES::AESEncrypt("", ""); }), "明文不得为空");
    EXPECT_EQ(message([] { AES::AESDecrypt("", "p"); }), "密文不得为空");
    EXPECT_EQ(message([] { AES::AESEncrypt("a", ""); }), "密钥不得为空");
}

TEST(AES, AFileIsEncipheredOnceAndSurvivesAWrongPassword) {
    Log::SetQuiet(true);
    const std::string path = testing::TempDir() + "aes-test";
    Files::Write(path, "content");
    // A plain file is told from an encrypted one. That is also why encrypting a second time
    // changes nothing and one decryption is enough.
    EXPECT_FALSE(AES::AESFileByteDecrypt(path, "p"));
    AES::AESFileEncrypt(path, "p");
    const auto once = Files::Read(path);
    AES::AESFileEncrypt(path, "p");
    AES::AESFileDecrypt(path, "wrong");
    EXPECT_EQ(Files::Read(path), once);
    EXPECT_EQ(AES::AESFileByteDecrypt(path, "p"), "content");
    AES::AESFileDecrypt(path, "p");
    EXPECT_EQ(Files::Read(path), "content");
    Files::Delete(path);
}
