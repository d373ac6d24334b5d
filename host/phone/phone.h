#pragma once

#include <string>

namespace host {

class SdkServer;

// The settings of a build for servers on this machine, given through the environment
// (Classes/build_settings.h) and past any proxy. They are read when the GameApplication is made,
// which in the library is when Java loads it.
void useGameServer(int port, const std::string& salt, int englishPort = 0);  // 0: the same for both editions
void useSdkServer(const SdkServer* server);  // null: the SDK has no server to ask

// What the app's activity does for the SDK, through the natives of the Java side. These work only
// in the binary that holds the game's modules.
void appHasLaunched();  // starts the services, and the downloads of their configurations
void setAppActive(bool isActive);

}  // namespace host
