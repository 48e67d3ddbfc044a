/*
 * Sends two mails to a local server, one accepted and one refused, then searches what the server
 * heard for the encoded parts.
 */
#include "engine/MailSender.h"

#include <gtest/gtest.h>

#include "lib/Base64.h"
#include "support/MailServer.h"

TEST(MailSender, HandsTheMailToItsServerOrSaysWhyNot) {
    MailServer server(2);
    MailSender::Mail mail{"tester@x", "", "developer@x", "日志", "看这个", {{"log.txt", "lines"}}};
    MailSender::Send(mail, "127.0.0.1", server.Port());
    mail.from = "nobody@x";
    EXPECT_THROW(MailSender::Send(mail, "127.0.0.1", server.Port()), std::runtime_error);
    const std::string& heard = server.Heard();
    // The subject travels as a MIME encoded word; body and attachment are looked for in Base64,
    // the file name in plain text.
    for (const std::string& part : {std::string("RCPT TO:<developer@x>"), "=?utf-8?B?" + Base64::Encode("日志") + "?=", Base64::Encode("看这个"), std::string("log.txt"), Base64::Encode("lines")})
        EXPECT_NE(heard.find(part), std::string::npos) << part << "\n" << heard;
}
