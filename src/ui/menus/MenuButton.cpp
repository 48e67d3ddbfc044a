/*
 * Opens the named menu on a tap, and hides the button where SceneManager::HasMenu denies it.
 */
#include "ui/menus/MenuButton.h"

#include "core/SceneManager.h"
#include "engine/Controls.h"

void MenuButton::OnCreate() {
    Object().Need<Button>().OnClick(this, [this] { SceneManager::GetInstance().PushUIPanel(menu); });
    if (!SceneManager::HasMenu(menu)) SetActive(false);
}
