# What the content network has for the game: the language files, in build/PRESET/content.
file(GLOB texts CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.txt)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/content/texts.stamp
    COMMAND python3 ${CMAKE_CURRENT_LIST_DIR}/pack.py ${CMAKE_BINARY_DIR}/content
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/content/texts.stamp
    DEPENDS ${texts} ${CMAKE_SOURCE_DIR}/assets/Localizations/DefaultLocalization.txt ${CMAKE_CURRENT_LIST_DIR}/pack.py VERBATIM)
add_custom_target(texts ALL DEPENDS ${CMAKE_BINARY_DIR}/content/texts.stamp)
add_dependencies(local-server texts)
foreach(target IN ITEMS test_settings test_journeys)
    if(TARGET ${target})
        add_dependencies(${target} texts)
    endif()
endforeach()
