# What the SDK reads before any package is mounted, assets/loose/, lies beside the package.
add_custom_target(game_loose_assets
  COMMAND ${CMAKE_COMMAND} -E copy_directory ${PROJECT_SOURCE_DIR}/assets/loose ${GAME_ASSETS_FOLDER}
  VERBATIM)
add_dependencies(game_loose_assets game_pictures)
add_dependencies(game_assets game_loose_assets)
