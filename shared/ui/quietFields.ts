/** The class of a row whose fields read as text until one types in them. */
export const quietFields =
  '[&_label:not(:focus-within)]:border-transparent [&_label:not(:focus-within)]:bg-transparent [&_label:not(:focus-within)]:shadow-none [&_label:hover:not(:focus-within)]:bg-hover'
