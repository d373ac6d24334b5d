# The packer, and the target game_assets: assets/ as the package 001_cn.zpk, from which the game
# starts, in the folder GAME_ASSETS_FOLDER. It is packed again when a file changes, comes or goes.
add_executable(zpk ${PROJECT_SOURCE_DIR}/tools/zpk.cpp)
target_link_libraries(zpk PRIVATE zp_package)
game_tests(zpk_tests SOURCES ${PROJECT_SOURCE_DIR}/tests/tools/zpk_test.cpp LINKS zp_package)
target_compile_definitions(zpk_tests PRIVATE ZPK_PROGRAM="$<TARGET_FILE:zpk>")
add_dependencies(zpk_tests zpk)

set(GAME_ASSETS_FOLDER ${PROJECT_BINARY_DIR}/assets)
file(GLOB_RECURSE assets CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/assets/*)
list(JOIN assets "\n" names)
file(GENERATE OUTPUT ${PROJECT_BINARY_DIR}/assets.txt CONTENT "${names}\n")
add_custom_command(
  OUTPUT ${GAME_ASSETS_FOLDER}/001_cn.zpk
  COMMAND ${CMAKE_COMMAND} -E make_directory ${GAME_ASSETS_FOLDER}
  COMMAND zpk ${GAME_ASSETS_FOLDER}/001_cn.zpk ${PROJECT_SOURCE_DIR}/assets
  DEPENDS zpk ${assets} ${PROJECT_BINARY_DIR}/assets.txt
  COMMENT "Packing the game's assets"
  VERBATIM)
add_custom_target(game_assets DEPENDS ${GAME_ASSETS_FOLDER}/001_cn.zpk)
