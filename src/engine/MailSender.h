// Sends a mail to one person, and waits until the mail server has taken it. Throws what that says otherwise.
#pragma once
#include <string>
#include <vector>

namespace MailSender {
struct Attachment {
    std::string name, bytes;
};
struct Mail {
    std::string from, password, to, title, body;        // the sender's address is the name at the server, too
    std::vector<Attachment> attachments;
};
void Send(const Mail& mail, const std::string& host, int port);
}  // namespace MailSender
