find_package(Threads REQUIRED)
find_package(GTest REQUIRED)

# game_module(NAME FOLDER [LINKS library...] [TEST_LINKS library...] [PRECOMPILE header...])
#
# Makes the static library NAME from the sources directly in FOLDER and below it (FOLDER
# counts from the project's root), and, when tests/FOLDER holds any *_test.cpp, the program
# NAME_tests. Modules that need each other may name each other. FLAT leaves out the folders below
# FOLDER, FLAT_TESTS only those below tests/FOLDER. PRECOMPILE: see game_precompile.
# HOT: it is optimised a little also with the sanitizers, since every frame of every story runs through it.
function(game_module name folder)
  cmake_parse_arguments(MODULE "FLAT;FLAT_TESTS;HOT" "" "LINKS;TEST_LINKS;PRECOMPILE" ${ARGN})
  set(glob GLOB_RECURSE)
  if(MODULE_FLAT)
    set(glob GLOB)
  endif()
  file(${glob} sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${folder}/*.cpp)
  if(sources)
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC Threads::Threads ${MODULE_LINKS})
    if(MODULE_HOT AND GAME_SANITIZE)
      target_compile_options(${name} PRIVATE -O1)  # which the precompiled headers don't fit
    else()
      game_precompile(${name} WITH ${MODULE_PRECOMPILE})
    endif()
  else()
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${PROJECT_SOURCE_DIR})
    target_link_libraries(${name} INTERFACE Threads::Threads ${MODULE_LINKS})
  endif()
  set_property(GLOBAL APPEND PROPERTY GAME_MODULES ${name})

  if(MODULE_FLAT_TESTS)
    set(glob GLOB)
  endif()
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
  game_precompile(${name} FOR_TESTS)
  add_dependencies(${name} game_pictures)
  add_test(NAME ${name} COMMAND ${name} --gtest_brief=1 WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
  set_tests_properties(${name} PROPERTIES TIMEOUT 300 ENVIRONMENT "SDL_VIDEODRIVER=offscreen;SDL_AUDIODRIVER=dummy;${TESTS_ENVIRONMENT}")
endfunction()

# Only headers from outside that many files include: a change in one of them builds everything anew.
set(GAME_STANDARD_HEADERS <algorithm> <array> <atomic> <charconv> <chrono> <cmath> <cstdint> <filesystem> <functional> <limits>
  <map> <memory> <mutex> <optional> <set> <span> <sstream> <string> <string_view> <thread> <unordered_map> <variant>
  <vector> <rapidjson/document.h>)
set(GAME_TEST_HEADERS <gmock/gmock.h> <gtest/gtest.h>)

# game_precompile(TARGET [FOR_TESTS] [WITH header...])
# Gives a target the precompiled standard headers. There is one set for everything and one for all
# tests: each costs seconds and 100 MB, so targets share them. GCC takes them only into files with the
# same options, and quietly does without otherwise; -Winvalid-pch makes that an error.
# A large target gets a set of its own WITH those of our headers that most of its files include. Each file
# still includes what it uses: -DGAME_PCH=OFF builds without any.
function(game_precompile name)
  cmake_parse_arguments(PCH "FOR_TESTS" "" "WITH" ${ARGN})
  if(NOT GAME_PCH)
    return()
  elseif(PCH_WITH)
    list(TRANSFORM PCH_WITH PREPEND ${PROJECT_SOURCE_DIR}/)
    if(PCH_FOR_TESTS)
      list(PREPEND PCH_WITH ${GAME_TEST_HEADERS})
    endif()
    target_precompile_headers(${name} PRIVATE ${GAME_STANDARD_HEADERS} ${PCH_WITH})
  elseif(PCH_FOR_TESTS)
    target_precompile_headers(${name} REUSE_FROM precompiled_for_tests)
  else()
    target_precompile_headers(${name} REUSE_FROM precompiled)
  endif()
endfunction()

if(GAME_PCH)
  file(GENERATE OUTPUT ${PROJECT_BINARY_DIR}/empty.cpp CONTENT "")
  add_library(precompiled OBJECT ${PROJECT_BINARY_DIR}/empty.cpp)
  target_precompile_headers(precompiled PRIVATE ${GAME_STANDARD_HEADERS})
  add_library(precompiled_for_tests OBJECT ${PROJECT_BINARY_DIR}/empty.cpp)
  target_link_libraries(precompiled_for_tests PRIVATE GTest::gmock)
  target_precompile_headers(precompiled_for_tests PRIVATE ${GAME_STANDARD_HEADERS} ${GAME_TEST_HEADERS})
endif()
