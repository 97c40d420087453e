# Compiler, linker and the three configurations. Included before project().

if(NOT DEFINED CMAKE_CXX_COMPILER AND NOT DEFINED ENV{CXX})
  find_program(CLANGXX NAMES clang++-19 clang++)
  find_program(CLANG NAMES clang-19 clang)
  if(CLANGXX AND CLANG)
    set(CMAKE_CXX_COMPILER ${CLANGXX})
    set(CMAKE_C_COMPILER ${CLANG})
  endif()
endif()

if(NOT CMAKE_BUILD_TYPE)
  set(CMAKE_BUILD_TYPE Release CACHE STRING "Release, Test or Dev" FORCE)
endif()
set_property(CACHE CMAKE_BUILD_TYPE PROPERTY STRINGS Release Test Dev)

set(sanitizers "-fsanitize=address,undefined -fno-sanitize-recover=all")
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
set(CMAKE_C_FLAGS_RELEASE "-O2 -DNDEBUG")
set(CMAKE_CXX_FLAGS_TEST "-O1 -gline-tables-only -fno-omit-frame-pointer -D_GLIBCXX_ASSERTIONS ${sanitizers}")
set(CMAKE_C_FLAGS_TEST "-O1 -gline-tables-only -fno-omit-frame-pointer ${sanitizers}")
set(CMAKE_EXE_LINKER_FLAGS_TEST "${sanitizers}")
# Compiles in a third of the time that Test takes. Only the engine is optimised (see src/CMakeLists.txt).
set(CMAKE_CXX_FLAGS_DEV "-O0 -gline-tables-only -fsanitize=address")
set(CMAKE_C_FLAGS_DEV "${CMAKE_CXX_FLAGS_DEV}")
set(CMAKE_EXE_LINKER_FLAGS_DEV "-fsanitize=address")

# Programs that only run during the build are quick in every configuration.
function(without_sanitizers target)
  target_compile_options(${target} PRIVATE -O2 -fno-sanitize=all)
  target_link_options(${target} PRIVATE -fno-sanitize=all)
endfunction()

# Several build folders of one checkout share their results: paths below the checkout are hashed
# relative to the build folder. The namespace keeps other checkouts apart, since a precompiled
# header names its files by their full paths.
find_program(CCACHE ccache)
if(CCACHE AND NOT DEFINED CMAKE_CXX_COMPILER_LAUNCHER)
  set(CMAKE_CXX_COMPILER_LAUNCHER
    env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NAMESPACE=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
    CCACHE_DEPEND=1 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
    ${CCACHE})
  set(CMAKE_C_COMPILER_LAUNCHER ${CMAKE_CXX_COMPILER_LAUNCHER})
endif()
