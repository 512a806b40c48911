# ostrel_folder(NAME [USES folder...] [LIBRARIES library...] [NEEDS target...] [SHARDS n])
#
# Makes the targets of one folder under src/ from the names of its files:
#   *_test.cpp      the program NAME_tests, which ./test runs in SHARDS processes side by side
#   testing/*.cpp   fixtures, for the tests of this folder and of all that use it
#   *_bench.cpp     the program NAME_bench, whose figures tools/bench prints
#   *_gallery.cpp   the program NAME_pictures, which tools/gallery draws with and ./test checks
#   X_main.cpp      the program X; under testing/ it gets the fixtures too
#   all others      the library NAME
# NEEDS names what must be built before this folder's code can run, such as a library that is bound at run time.
# Libraries are linked whole, because a file that only registers itself is referred to by nobody.
function(ostrel_folder name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "SHARDS" "USES;LIBRARIES;NEEDS")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.cpp)
  _take_matching(sources tests "_test\\.cpp$")
  _take_matching(sources benches "_bench\\.cpp$")
  _take_matching(sources gallery "_gallery\\.cpp$")
  _take_matching(sources programs "_main\\.cpp$")
  _take_matching(sources fixtures "(^|/)testing/")

  _add_whole_library(${name} precompiled ${sources})
  target_link_libraries(${name} INTERFACE ${arg_USES} ${arg_LIBRARIES} fmt::fmt)
  if(sources)
    target_link_libraries(${name}_archive PRIVATE ${arg_LIBRARIES})
  endif()
  if(arg_NEEDS)
    add_dependencies(${name} ${arg_NEEDS})
  endif()

  list(TRANSFORM arg_USES APPEND _testing OUTPUT_VARIABLE used_fixtures)
  _add_whole_library(${name}_testing precompiled_for_tests ${fixtures})
  target_link_libraries(${name}_testing INTERFACE ${name} ${used_fixtures} GTest::gmock)

  if(gallery)
    list(APPEND gallery ${PROJECT_SOURCE_DIR}/tools/lib/gallery_runner.cpp)
    _add_program(${name}_pictures precompiled_for_tests "${gallery}" ${name}_testing)
    add_test(NAME ${name}-gallery COMMAND ${name}_pictures)
  endif()
  if(tests)
    _add_program(${name}_tests precompiled_for_tests "${tests}" ${name}_testing GTest::gmock_main)
    _add_test_shards(${name} "${arg_SHARDS}")
  endif()
  if(benches)
    _add_program(${name}_bench precompiled_for_tests "${benches}" ${name}_testing figure_runner)
    set_property(TARGET ${name}_bench PROPERTY EXCLUDE_FROM_ALL ON)
  endif()
  foreach(source IN LISTS programs)
    string(REGEX REPLACE "^(.*/)?([^/]+)_main\\.cpp$" "\\2" program ${source})
    if(source MATCHES "(^|/)testing/")
      _add_program(${program} precompiled_for_tests ${source} ${name}_testing)
    else()
      _add_program(${program} precompiled ${source} ${name})
    endif()
  endforeach()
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
