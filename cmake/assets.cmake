# The target game_pictures makes all that is generated below assets/ (assets/art/README.md). It lies among
# the sources, ignored by git, because the map editor and the tests look for it there. The tool finds out
# by itself what is to be done, so it runs in every build.
find_program(RSVG_CONVERT rsvg-convert REQUIRED)
set(make_assets ${PROJECT_SOURCE_DIR}/tools/assets/build.py)
add_custom_target(game_pictures ALL COMMAND ${make_assets} COMMENT "Making the assets" VERBATIM)

add_executable(zpk ${PROJECT_SOURCE_DIR}/tools/zpk.cpp)
target_link_libraries(zpk PRIVATE zp_package)
game_tests(zpk_tests SOURCES ${PROJECT_SOURCE_DIR}/tests/tools/zpk_test.cpp LINKS zp_package)
target_compile_definitions(zpk_tests PRIVATE ZPK_PROGRAM="$<TARGET_FILE:zpk>")
add_dependencies(zpk_tests zpk)
add_test(NAME asset_build_tests COMMAND ${PROJECT_SOURCE_DIR}/tests/tools/asset_build_test.py)

# The target game_assets: the packages from which the game starts, in the folder GAME_ASSETS_FOLDER.
# 001_cn.zpk holds the whole game, 001_en.zpk what the English edition has in place of that.
set(GAME_ASSETS_FOLDER ${PROJECT_BINARY_DIR}/assets)
add_custom_target(game_assets COMMAND ${make_assets} --pack $<TARGET_FILE:zpk> ${GAME_ASSETS_FOLDER}
                  COMMENT "Packing the assets" VERBATIM)
add_dependencies(game_assets game_pictures zpk)

# What scripts/show draws screen files with
add_executable(screen_picture ${PROJECT_SOURCE_DIR}/tools/screen_picture.cpp)
target_link_libraries(screen_picture PRIVATE engine_widgets)
