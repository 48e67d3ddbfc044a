/*
 * Makes the mailbox's data and its menu template known to the game.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/mail/MailMenu.h"
#include "game/mail/MailPlayerData.h"

void InstallMail() {
    PlayerDataManager::Install<MailPlayerData>();
    Templates::Register<MailMenu>("MailMenu");
}
