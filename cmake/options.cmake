set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
# Everything ends in one shared library, and the Java side sees only what is marked for it.
add_compile_options(-fPIC)  # programs too: precompiled headers serve only files with the same options
set(CMAKE_CXX_VISIBILITY_PRESET hidden)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
if(NOT CMAKE_BUILD_TYPE)
  set(CMAKE_BUILD_TYPE RelWithDebInfo)
endif()

add_compile_options(-Wall -Wextra -Wpedantic -Wnon-virtual-dtor -Werror
  -Wno-overloaded-virtual)  # the init() of a class takes what that class needs
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
  add_compile_options(-Wno-array-bounds -Wno-stringop-overflow -Wno-restrict)  # false alarms in std::string
endif()
if(GAME_SANITIZE)
  set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O0 -g1")
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer
    -fno-sanitize=pointer-overflow)  # RapidJSON adds to null pointers
  add_link_options(-fsanitize=address,undefined)
else()
  set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g1")
endif()

find_program(GAME_CCACHE ccache)
if(GAME_CCACHE)
  # The sloppiness is what ccache asks for to work beside precompiled headers. Depending on what the
  # compiler says it read saves a run of the preprocessor. Large pages spare the compiler two thirds of its
  # page faults.
  set(CMAKE_CXX_COMPILER_LAUNCHER env GLIBC_TUNABLES=glibc.malloc.hugetlb=1
      CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 ${GAME_CCACHE})
  if(CMAKE_CXX_COMPILER_ID STREQUAL Clang)  # else no precompiled header equals the one before
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
  endif()
endif()
find_program(GAME_LLD ld.lld)
if(GAME_LLD)
  add_link_options(-fuse-ld=lld)
endif()
