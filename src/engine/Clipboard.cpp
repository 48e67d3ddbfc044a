/*
 * Passes text to and from SDL's clipboard, copying SDL's buffer before it is freed.
 */
#include "engine/Clipboard.h"

#include <SDL_clipboard.h>

void Clipboard::Set(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string Clipboard::Get() {
    char* held = SDL_GetClipboardText();
    const std::string text = held ? held : "";
    SDL_free(held);
    return text;
}
