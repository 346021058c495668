import type { MouseEvent } from 'react'

/** For everything that acts on text while it is being written: the press leaves the focus and the selection in the text. */
export const keepFocus = { onMouseDown: (event: MouseEvent) => event.preventDefault() }
