/*
 * Encodes each field of each account part by itself with the message of its page, so that a
 * failure names the file, kind, page and field at once.
 */
#include "local/Accounts.h"

#include <gtest/gtest.h>

#include <cctype>
#include <stdexcept>

#include "engine/Files.h"
#include "protocol/Messages.h"

// A field that its message lacks, or a value that doesn't fit, would fail every login.
TEST(Accounts, HoldOnlyWhatTheSnapshotCanCarry) {
    const std::vector<std::string> files = Files::ListContent("local/accounts");
    // Without files the loops below would check nothing and still pass.
    EXPECT_FALSE(files.empty());
    for (const std::string& file : files) {
        const Json part = Accounts::Part(file, 1000000000);
        for (const auto& [kind, pages] : part.members()) {
            EXPECT_TRUE(Accounts::IsKind(kind)) << file << ": " << kind;
            for (const auto& [page, members] : pages.members()) {
                if (!std::isdigit(static_cast<unsigned char>(page.front()))) continue;  // what the server notes for itself
                for (const auto& [field, value] : members.members()) {
                    // Wrapped in data, as the page's message has it, with a single field, so one
                    // that fails doesn't hide the next.
                    const Json message = Json::object({{"data", Json::object({{field, value}})}});
                    try {
                        // The page number leads to the message: page 4 is encoded as 10000004.
                        Messages::Instance().Encode(10000000 + std::stoi(page), message);
                    } catch (const std::runtime_error& error) {
                        ADD_FAILURE() << file << ", " << kind << ", page " << page << ", " << field << ": " << error.what();
                    }
                }
            }
        }
    }
}
