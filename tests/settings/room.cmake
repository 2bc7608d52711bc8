# Are all texts there that code and assets name, in every language?
add_test(NAME Texts COMMAND python3 ${CMAKE_SOURCE_DIR}/tools/texts/check.py)
