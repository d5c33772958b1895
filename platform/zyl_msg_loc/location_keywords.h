#pragma once

// First words of the objects in a location's text.
inline constexpr char NODE_KEYWORD[] = "node";
inline constexpr char TEXT_KEYWORD[] = "text";
inline constexpr char BLOCK_KEYWORD[] = "block";
