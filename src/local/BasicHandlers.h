/*
 * Declares the call that installs the session's basic request handlers.
 */
#pragma once

void InstallBasicHandlers();
