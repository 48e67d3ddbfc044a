// Texts in blocks, as the operators write them: announcements, letters.
#pragma once
#include <string>

class GameObject;

enum class AnnouncementContentType { NormalText = 1, LinkText = 2 };

struct BaseAnnouncementContentTypeData {
    // "1#text" or "2#text#link", the text in the mark-up of the tables. Throws for another kind.
    explicit BaseAnnouncementContentTypeData(const std::string& source);
    AnnouncementContentType announcementContentType;
    std::string contentText;    // rich
    std::string link;
    std::string sourceStr;      // as it came, for who keeps it
};

GameObject& ShowContentBlock(const BaseAnnouncementContentTypeData& data, GameObject& parent);
