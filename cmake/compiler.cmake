set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)

# Thin archives name their objects instead of copying them.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcTS <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qTS <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_FINISH "")

option(OSTREL_RELEASE "Build the game as it ships: compact saves, no developer aids" OFF)
set(OSTREL_FILES_TOGETHER "" CACHE STRING "How many files of a directory are compiled as one; empty: all of them")

# Every file is compiled with the same options, so that all can share the precompiled headers.
include_directories(${PROJECT_SOURCE_DIR}/src)
add_compile_definitions(OSTREL_RELEASE=$<BOOL:${OSTREL_RELEASE}> OSTREL_VERSION="${PROJECT_VERSION}")
# Not with later compilers than the code is written with: what they warn of besides keeps nobody from playing.
if("${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION}" MATCHES "^(Clang 19|GNU 12)[.]")
  set(strictness -Werror)
endif()
add_compile_options(-Wall -Wextra ${strictness} -Wno-missing-field-initializers -Wno-unused-parameter)
add_compile_options(-fPIC -fvisibility=hidden -fvisibility-inlines-hidden -pthread)
# A seed deals the same game with every compiler only if none of them fuses a multiplication with an addition.
add_compile_options(-ffp-contract=off)
# A program loads only the libraries that it calls, not all that its folders name.
add_link_options(-fuse-ld=mold -pthread -Wl,--as-needed)

if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
  add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
  # The standard library of g++ 12 calls a function in stable_sort that it marks as deprecated itself.
  add_compile_options(-Wno-deprecated-declarations)
  set(optimisation -O2)
else()
  # g++ takes the files that are compiled together for headers, in which an unnamed namespace would be a fault.
  add_compile_options(-Wno-subobject-linkage)
  # Beyond this, g++ 12 warns of faults that the standard library doesn't have.
  set(optimisation -O1 -Wno-maybe-uninitialized)
endif()
# A debugger can't show the variables of optimised code.
if(CMAKE_BUILD_TYPE STREQUAL "Debug")
  set(optimisation "")
endif()

# ostrel_precompile(NAME HEADER): a target whose precompiled header others reuse.
function(ostrel_precompile name header)
  file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${PROJECT_BINARY_DIR}/${name}.cpp)
  target_precompile_headers(${name} PRIVATE ${header})
  # The cache takes headers that differ only in comments for the same, but clang refuses one for the other.
  if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")
  endif()
endfunction()

ostrel_precompile(precompiled ${CMAKE_CURRENT_LIST_DIR}/precompiled.h)
ostrel_precompile(precompiled_optimised ${CMAKE_CURRENT_LIST_DIR}/precompiled.h)
target_compile_options(precompiled_optimised PRIVATE ${optimisation})
ostrel_precompile(precompiled_for_tests ${CMAKE_CURRENT_LIST_DIR}/precompiled_for_tests.h)
ostrel_precompile(precompiled_game ${CMAKE_CURRENT_LIST_DIR}/precompiled_game.h)
ostrel_precompile(precompiled_game_for_tests ${CMAKE_CURRENT_LIST_DIR}/precompiled_game_for_tests.h)
