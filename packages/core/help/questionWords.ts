/** How people ask where something is, and how to begin it: patterns that articles share. */
export const asksWhere = /\b(find|view|see|show|where|locate|access|open|manage|get to|go to|browse)\b/i
export const asksHow =
  /\b(create|make|new|start|build|add|set ?up|configure|write|draft|launch|send|begin|get(ting)? ?started|how do i|how to)\b/i
