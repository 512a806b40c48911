# The features, and the folders that they are made of. Files are sorted by their names as in folder.cmake, but tests,
# fixtures and gallery entries may run the whole game (app/testing). They are compiled once and linked twice:
#   features_tests, features_pictures   of all these folders, in the whole game: what ./test runs
#   NAME_tests, NAME_pictures           of one folder, in a game that has only the features which it needs. Working on
#                                       a feature thus never waits for the others to compile

foreach(target features features_testing essential_features_testing all_fixtures all_stories all_pictures)
  add_library(${target} INTERFACE)
endforeach()

# ostrel_feature(NAME [ESSENTIAL] [USES feature...] [TESTS_USE feature...] [LIBRARIES library...])
#
# One folder under src/features/. It may include all that stands on a lower floor, and the features that it USES.
# TESTS_USE names further features that meet it in its stories; "features" names them all.
# An ESSENTIAL feature is one that the game can't run without, so it is part of every story.
function(ostrel_feature name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "ESSENTIAL" "" "USES;TESTS_USE;LIBRARIES")
  cmake_path(GET CMAKE_CURRENT_SOURCE_DIR FILENAME folder)
  if(NOT name STREQUAL folder)
    message(FATAL_ERROR "The feature in src/features/${folder} must be called ${folder}.")
  endif()

  _sort_files()
  # One that only the tests have is no part of the whole game.
  if(sources)
    target_link_libraries(features INTERFACE ${name})
    target_link_libraries(features_testing INTERFACE ${name}_testing)
  endif()
  _make_known(${name} ${arg_ESSENTIAL} "${arg_USES}")
  set(uses kit liveops tutorials ${arg_USES})
  _add_folder_with_stories(${name} "${uses}" "${arg_TESTS_USE}" ${arg_LIBRARIES})
  if(arg_ESSENTIAL)
    target_link_libraries(essential_features_testing INTERFACE ${name}_testing)
  endif()
endfunction()

# ostrel_feature_base(NAME [USES folder...] [TESTS_USE feature...] [LIBRARIES library...])
#
# A folder on the floor below the features.
function(ostrel_feature_base name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES;TESTS_USE;LIBRARIES")
  _sort_files()
  _add_folder_with_stories(${name} "${arg_USES}" "${arg_TESTS_USE}" ${arg_LIBRARIES})
endfunction()

# After all folders.
function(ostrel_add_programs_of_all_features)
  cmake_parse_arguments(PARSE_ARGV 0 arg "" "SHARDS" "")
  set(nothing ${PROJECT_BINARY_DIR}/precompiled.cpp)
  add_executable(features_tests ${nothing})
  target_link_libraries(features_tests PRIVATE all_stories all_fixtures app_testing GTest::gmock_main)
  _add_test_shards(features ${arg_SHARDS})

  add_executable(features_pictures ${nothing})
  target_link_libraries(features_pictures PRIVATE all_pictures all_fixtures app_testing gallery_runner)
  _add_test_shards_of_gallery(features ${arg_SHARDS})
endfunction()

# Tells the program that it has this feature: see base/features.h.
function(_make_known name essential uses)
  string(TOLOWER ${essential} essential)
  list(TRANSFORM uses REPLACE "(.+)" "\"\\1\"")
  list(JOIN uses ", " uses)
  set(sample true)
  if(sources)
    set(sample false)
  endif()
  set(file ${CMAKE_CURRENT_BINARY_DIR}/feature.cpp)
  file(CONFIGURE OUTPUT ${file} CONTENT [[
#include "base/features.h"
static const bool isKnown = base::Features::Add({.name = "@name@", .isEssential = @essential@, .isSample = @sample@,
                                                 .uses = {@uses@}});
]] @ONLY)
  if(sources)
    set(sources ${sources} ${file} PARENT_SCOPE)
  else()
    set(fixtures ${fixtures} ${file} PARENT_SCOPE)
  endif()
endfunction()

function(_add_folder_with_stories name uses tests_use)
  set(precompiled precompiled_game)
  _add_libraries(${name} "${uses}" ${ARGN})
  target_link_libraries(all_fixtures INTERFACE ${name}_testing)

  list(TRANSFORM tests_use APPEND _testing)
  set(game ${name}_testing ${tests_use} essential_features_testing app_testing)
  _add_twice_linked(${name}_tests "${tests}" all_stories ${game} GTest::gmock_main)
  _add_twice_linked(${name}_pictures "${gallery}" all_pictures ${game} gallery_runner)
  _add_benches(${name} ${game})
endfunction()

function(_add_twice_linked program sources collection)
  if(sources)
    _add_whole_library(${program}_files precompiled_game_for_tests ${sources})
    target_link_libraries(${collection} INTERFACE ${program}_files)
    add_executable(${program} EXCLUDE_FROM_ALL ${PROJECT_BINARY_DIR}/precompiled.cpp)
    target_link_libraries(${program} PRIVATE ${program}_files ${ARGN})
  endif()
endfunction()

function(_add_test_shards_of_gallery name count)
  foreach(shard RANGE 1 ${count})
    math(EXPR index "${shard} - 1")
    add_test(NAME ${name}-gallery.${shard} COMMAND ${name}_pictures)
    set_tests_properties(${name}-gallery.${shard} PROPERTIES
      TIMEOUT 1200 ENVIRONMENT "GTEST_TOTAL_SHARDS=${count};GTEST_SHARD_INDEX=${index}")
  endforeach()
endfunction()
