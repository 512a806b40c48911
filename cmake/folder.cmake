# ostrel_folder(NAME [USES folder...] [LIBRARIES library...] [NEEDS target...] [SHARDS n] [WITH_FEATURES] [OPTIMISED])
#
# Makes the targets of one folder under src/ from the names of its files:
#   *_test.cpp      the program NAME_tests, which ./test runs in SHARDS processes side by side
#   testing/*.cpp   fixtures, for the tests of this folder and of all that use it
#   *_bench.cpp     the program NAME_bench, whose figures tools/bench prints
#   *_gallery.cpp   the program NAME_pictures, which tools/gallery draws with and ./test checks
#   X_main.cpp      the program X; under testing/ it gets the fixtures too
#   all others      the library NAME
# NEEDS names what must be built before this folder's code can run, such as a library that is bound at run time.
# WITH_FEATURES puts every feature into the folder's programs.
# OPTIMISED is for a library in which the stories spend their time: it is optimised in every build but debug.
# Libraries are linked whole, because a file that only registers itself is referred to by nobody.
function(ostrel_folder name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "WITH_FEATURES;OPTIMISED" "SHARDS" "USES;LIBRARIES;NEEDS")
  _sort_files()
  _choose_precompiled(${name})
  _add_libraries(${name} "${arg_USES}" ${arg_LIBRARIES})
  if(arg_OPTIMISED)
    target_compile_options(${name}_archive PRIVATE ${optimisation})
  endif()
  if(arg_NEEDS)
    add_dependencies(${name} ${arg_NEEDS})
  endif()

  set(game ${name})
  set(game_with_fixtures ${name}_testing)
  if(arg_WITH_FEATURES)
    list(APPEND game features)
    list(APPEND game_with_fixtures features_testing)
  endif()

  if(gallery)
    _add_program(${name}_pictures ${precompiled}_for_tests "${gallery}" ${game_with_fixtures} gallery_runner)
    add_test(NAME ${name}-gallery COMMAND ${name}_pictures)
  endif()
  if(tests)
    _add_program(${name}_tests ${precompiled}_for_tests "${tests}" ${game_with_fixtures} GTest::gmock_main)
    _add_test_shards(${name} "${arg_SHARDS}")
  endif()
  _add_benches(${name} ${game_with_fixtures})
  foreach(source IN LISTS programs)
    string(REGEX REPLACE "^(.*/)?([^/]+)_main\\.cpp$" "\\2" program ${source})
    if(source MATCHES "(^|/)testing/")
      _add_program(${program} ${precompiled}_for_tests ${source} ${game_with_fixtures})
    else()
      _add_program(${program} ${precompiled} ${source} ${game})
    endif()
  endforeach()
endfunction()

# These also precompile the most used of our own headers.
set(upper_floors board special_cards hud rewards session devtools home app)

macro(_choose_precompiled name)
  set(precompiled precompiled)
  if("${name}" IN_LIST upper_floors)
    set(precompiled precompiled_game)
  endif()
endmacro()

# Sets tests, benches, gallery, programs, fixtures and sources.
macro(_sort_files)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.cpp)
  _take_matching(sources tests "_test[.]cpp$")
  _take_matching(sources benches "_bench[.]cpp$")
  _take_matching(sources gallery "_gallery[.]cpp$")
  _take_matching(sources programs "_main[.]cpp$")
  _take_matching(sources fixtures "(^|/)testing/")
endmacro()

# NAME and NAME_testing. The further arguments are libraries.
function(_add_libraries name uses)
  if(arg_OPTIMISED)
    _add_whole_library(${name} precompiled_optimised ${sources})
  else()
    _add_whole_library(${name} ${precompiled} ${sources})
  endif()
  target_link_libraries(${name} INTERFACE ${uses} ${ARGN} fmt::fmt)
  if(sources)
    target_link_libraries(${name}_archive PRIVATE ${ARGN})
    _compile_files_together(${name}_archive)
  endif()

  list(TRANSFORM uses APPEND _testing)
  _add_whole_library(${name}_testing ${precompiled}_for_tests ${fixtures})
  target_link_libraries(${name}_testing INTERFACE ${name} ${uses} GTest::gmock)
endfunction()

# Files of a directory are compiled together, so that headers are read once: all of them, or as many as the preset
# says. They then share their unnamed namespaces, so a name in one of those must be the only one in its directory:
# tools/check_names.
function(_compile_files_together library)
  set_target_properties(${library} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  foreach(source IN LISTS sources)
    cmake_path(IS_ABSOLUTE source is_generated)
    cmake_path(GET source PARENT_PATH directory)
    if(is_generated OR NOT directory)
      set(directory ${library})
    endif()
    string(MAKE_C_IDENTIFIER ${directory} group)
    if(OSTREL_FILES_TOGETHER)
      math(EXPR count_${group} "0${count_${group}} + 1")
      math(EXPR batch "(${count_${group}} - 1) / ${OSTREL_FILES_TOGETHER}")
      set(group ${group}_${batch})
    endif()
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
  endforeach()
endfunction()

function(_add_benches name)
  if(benches)
    _add_program(${name}_bench ${precompiled}_for_tests "${benches}" ${ARGN} figure_runner)
    set_property(TARGET ${name}_bench PROPERTY EXCLUDE_FROM_ALL ON)
  endif()
endfunction()

function(_take_matching from into pattern)
  set(taken ${${from}})
  list(FILTER taken INCLUDE REGEX "${pattern}")
  list(FILTER ${from} EXCLUDE REGEX "${pattern}")
  set(${into} "${taken}" PARENT_SCOPE)
  set(${from} "${${from}}" PARENT_SCOPE)
endfunction()

function(_add_whole_library name precompiled)
  add_library(${name} INTERFACE)
  if(ARGN)
    add_library(${name}_archive STATIC ${ARGN})
    target_precompile_headers(${name}_archive REUSE_FROM ${precompiled})
    target_link_libraries(${name} INTERFACE "$<LINK_LIBRARY:WHOLE_ARCHIVE,${name}_archive>")
  endif()
endfunction()

function(_add_program name precompiled sources)
  add_executable(${name} ${sources})
  target_precompile_headers(${name} REUSE_FROM ${precompiled})
  target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()

function(_add_test_shards name count)
  if(NOT count)
    set(count 1)
  endif()
  foreach(shard RANGE 1 ${count})
    math(EXPR index "${shard} - 1")
    add_test(NAME ${name}.${shard} COMMAND ${name}_tests --gtest_brief=1 --gtest_filter=-Long*:*/Long*)
    set_tests_properties(${name}.${shard} PROPERTIES
      TIMEOUT 1200 ENVIRONMENT "GTEST_TOTAL_SHARDS=${count};GTEST_SHARD_INDEX=${index}")
  endforeach()
endfunction()

add_library(figure_runner OBJECT EXCLUDE_FROM_ALL ${PROJECT_SOURCE_DIR}/tools/lib/figure_runner.cpp)
add_library(gallery_runner OBJECT EXCLUDE_FROM_ALL ${PROJECT_SOURCE_DIR}/tools/lib/gallery_runner.cpp)
target_precompile_headers(gallery_runner REUSE_FROM precompiled)
