# The target game_pictures: every drawing assets/art/X.svg as the picture assets/X.png. The pictures lie
# among the sources, ignored by git, because the map editor and the tests look for them there.
find_program(RSVG_CONVERT rsvg-convert REQUIRED)
set(art ${PROJECT_SOURCE_DIR}/assets/art)
file(GLOB shared CONFIGURE_DEPENDS ${art}/shared/*.svg)
file(GLOB_RECURSE drawings CONFIGURE_DEPENDS RELATIVE ${art} ${art}/*.svg)
list(FILTER drawings EXCLUDE REGEX "^shared/")
set(pictures "")
foreach(drawing ${drawings})
  cmake_path(REMOVE_EXTENSION drawing LAST_ONLY OUTPUT_VARIABLE name)
  set(picture ${PROJECT_SOURCE_DIR}/assets/${name}.png)
  add_custom_command(
    OUTPUT ${picture}
    COMMAND ${CMAKE_COMMAND} -DRSVG_CONVERT=${RSVG_CONVERT} -DDRAWING=${art}/${drawing} "-DSHARED=${shared}"
            -DPICTURE=${picture} -DSCRATCH=${PROJECT_BINARY_DIR}/art/${name}
            -P ${CMAKE_CURRENT_LIST_DIR}/draw_picture.cmake
    DEPENDS ${art}/${drawing} ${shared} ${CMAKE_CURRENT_LIST_DIR}/draw_picture.cmake
    COMMENT "Drawing assets/${name}.png"
    VERBATIM)
  list(APPEND pictures ${picture})
endforeach()
add_custom_target(game_pictures ALL DEPENDS ${pictures})

# The packer, and the target game_assets: assets/ as the package 001_cn.zpk, from which the game
# starts, in the folder GAME_ASSETS_FOLDER. It is packed again when a file changes, comes or goes.
add_executable(zpk ${PROJECT_SOURCE_DIR}/tools/zpk.cpp)
target_link_libraries(zpk PRIVATE zp_package)
game_tests(zpk_tests SOURCES ${PROJECT_SOURCE_DIR}/tests/tools/zpk_test.cpp LINKS zp_package)
target_compile_definitions(zpk_tests PRIVATE ZPK_PROGRAM="$<TARGET_FILE:zpk>")
add_dependencies(zpk_tests zpk)

set(GAME_ASSETS_FOLDER ${PROJECT_BINARY_DIR}/assets)
file(GLOB_RECURSE assets CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR} ${PROJECT_SOURCE_DIR}/assets/*)
list(FILTER assets EXCLUDE REGEX "^assets/art/")
list(TRANSFORM assets PREPEND ${PROJECT_SOURCE_DIR}/)
# The list is the same before and after the pictures are drawn.
list(APPEND assets ${pictures})
list(REMOVE_DUPLICATES assets)
list(SORT assets)
list(JOIN assets "\n" names)
file(GENERATE OUTPUT ${PROJECT_BINARY_DIR}/assets.txt CONTENT "${names}\n")
add_custom_command(
  OUTPUT ${GAME_ASSETS_FOLDER}/001_cn.zpk
  COMMAND ${CMAKE_COMMAND} -E make_directory ${GAME_ASSETS_FOLDER}
  COMMAND zpk ${GAME_ASSETS_FOLDER}/001_cn.zpk ${PROJECT_SOURCE_DIR}/assets --except art
  DEPENDS zpk ${assets} ${PROJECT_BINARY_DIR}/assets.txt
  COMMENT "Packing the game's assets"
  VERBATIM)
add_custom_target(game_assets DEPENDS ${GAME_ASSETS_FOLDER}/001_cn.zpk)
add_dependencies(game_assets game_pictures)
