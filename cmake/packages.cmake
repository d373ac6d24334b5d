# The libraries that the system stands on; scripts/install-packages installs them.
find_package(PkgConfig REQUIRED)
pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_ttf SDL2_mixer glesv2)
# Its options do nothing here, but keep GCC from using the precompiled headers.
set_target_properties(PkgConfig::SDL PROPERTIES INTERFACE_COMPILE_OPTIONS "")
# The server that tests talk to, and the local game server.
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
find_package(nlohmann_json REQUIRED)
pkg_check_modules(BOX2D REQUIRED IMPORTED_TARGET box2d)
find_package(tinyxml2 REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
find_package(Boost REQUIRED)

# The JDK to which the javac on the path belongs, unless JAVA_HOME names another.
if(NOT JAVA_HOME AND NOT DEFINED ENV{JAVA_HOME})
  find_program(GAME_JAVAC javac REQUIRED)
  file(REAL_PATH ${GAME_JAVAC} javac)
  cmake_path(GET javac PARENT_PATH javac_folder)
  cmake_path(GET javac_folder PARENT_PATH JAVA_HOME)
endif()
find_package(JNI REQUIRED COMPONENTS JVM)
find_package(Java 17 REQUIRED COMPONENTS Development)
