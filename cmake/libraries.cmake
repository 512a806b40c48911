# The libraries of packages.txt, as a folder names them after LIBRARIES.
find_package(fmt REQUIRED)
find_package(GTest REQUIRED)
find_package(Boost 1.81 REQUIRED CONFIG COMPONENTS json)  # Boost::json
find_package(PkgConfig REQUIRED)
pkg_check_modules(SDL REQUIRED QUIET IMPORTED_TARGET sdl2 SDL2_image)  # PkgConfig::SDL
pkg_check_modules(FONTS REQUIRED QUIET IMPORTED_TARGET freetype2 harfbuzz)
pkg_check_modules(ICU REQUIRED QUIET IMPORTED_TARGET icu-i18n icu-uc)
pkg_check_modules(CRYPTO REQUIRED QUIET IMPORTED_TARGET libcrypto)
pkg_check_modules(CURL REQUIRED QUIET IMPORTED_TARGET libcurl)
pkg_check_modules(RE2 REQUIRED QUIET IMPORTED_TARGET re2)
pkg_check_modules(SQLITE REQUIRED QUIET IMPORTED_TARGET sqlite3)
pkg_check_modules(ODE REQUIRED QUIET IMPORTED_TARGET ode)

# A definition that only some files get would keep them from the shared precompiled headers.
set_property(TARGET fmt::fmt Boost::json Boost::container GTest::gtest GTest::gmock GTest::gmock_main
             PROPERTY INTERFACE_COMPILE_DEFINITIONS "")
set_property(TARGET PkgConfig::SDL PkgConfig::RE2 PkgConfig::FONTS GTest::gtest GTest::gmock GTest::gmock_main
             PROPERTY INTERFACE_COMPILE_OPTIONS "")
