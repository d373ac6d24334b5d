find_package(Threads REQUIRED)
find_package(GTest REQUIRED)

# game_module(NAME FOLDER [LINKS library...] [TEST_LINKS library...])
#
# Makes the static library NAME from the sources directly in FOLDER and below it (FOLDER
# counts from the project's root), and, when tests/FOLDER holds any *_test.cpp, the program
# NAME_tests. Modules that need each other may name each other.
function(game_module name folder)
  cmake_parse_arguments(MODULE "FLAT" "" "LINKS;TEST_LINKS" ${ARGN})
  set(glob GLOB_RECURSE)
  if(MODULE_FLAT)
    set(glob GLOB)
  endif()
  file(${glob} sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${folder}/*.cpp)
  if(sources)
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC Threads::Threads ${MODULE_LINKS})
    game_precompile(${name})
  else()
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${PROJECT_SOURCE_DIR})
    target_link_libraries(${name} INTERFACE Threads::Threads ${MODULE_LINKS})
  endif()
  set_property(GLOBAL APPEND PROPERTY GAME_MODULES ${name})

  file(${glob} tests CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/${folder}/*.cpp)
  if(tests)
    game_tests(${name}_tests SOURCES ${tests} LINKS ${name} ${MODULE_TEST_LINKS})
  endif()
endfunction()

# game_tests(NAME SOURCES file... LINKS library... [ENVIRONMENT NAME=VALUE...])
# One test program. It runs in the project's root, so that tests find assets/ and fixtures.
function(game_tests name)
  cmake_parse_arguments(TESTS "" "" "SOURCES;LINKS;ENVIRONMENT" ${ARGN})
  add_executable(${name} ${TESTS_SOURCES})
  target_link_libraries(${name} PRIVATE ${TESTS_LINKS} GTest::gmock_main GTest::gtest)
  game_precompile(${name} <gtest/gtest.h>)
  add_test(NAME ${name} COMMAND ${name} --gtest_brief=1 WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
  set_tests_properties(${name} PROPERTIES TIMEOUT 300 ENVIRONMENT "SDL_VIDEODRIVER=offscreen;SDL_AUDIODRIVER=dummy;${TESTS_ENVIRONMENT}")
endfunction()

function(game_precompile name)
  if(GAME_PCH)
    target_precompile_headers(${name} PRIVATE
      <algorithm> <atomic> <cstdint> <functional> <map> <memory> <mutex> <string> <string_view>
      <unordered_map> <vector> ${ARGN})
  endif()
endfunction()
